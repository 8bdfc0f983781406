/*
 * Turns each kind of guild upgrade into a server request guarded by ordered checks. A factory,
 * `OfGuild` or one of the `Of` overloads, builds the record, and `Begin` runs it: the checks, then
 * the question if there is one, then `Send` with the last check. The checks are delegates that
 * read the guild's state when they run, while prices and texts are fixed when the record is built,
 * so the record has to be made at the press of the button and not kept.
 */
namespace Willowgate;

/// <summary>Raising something by a level: checks in their order, a question, a request.</summary>
sealed record GuildUpgrade(IMessage Request, params GuildUpgrade.Check[] Checks)
{
    const int FundsUnit = 10000;
    const int TopLevelText = 80000021, FundsQuestion = 920101, NoFundsText = 920102, GuildTooLowText = 920103, NoBonusFundsText = 920104;
    const int BonusBuildingText = 920105, SkillBuildingText = 920107, LevelText = 920108, ContributionText = 920109, SkillQuestion = 920110;
    const int CoinsText = 920114, ItemText = 920115;

    /// <summary>When it does not hold, `Refusal` floats as a tip or stands in a dialog.</summary>
    public sealed record Check(Func<bool> Holds, string Refusal, bool IsDialog = false);

    /// <summary>Null sends at once.</summary>
    public string? Question { get; init; }

    /// <summary>Checked when the question is confirmed.</summary>
    public Check? LastCheck { get; init; }

    static GuildInfo Guild => GuildInfo.instance;

    /// <summary>A table without a top level leaves it to the server.</summary>
    public static GuildUpgrade OfGuild() => new(new c2gs_level_up_league(),
        Need(static () => Helpers.globalVariable is { m_guild_max_level: var top } && (top == 0 || Guild.m_level < top), TopLevelText));

    public static GuildUpgrade Of(GuildBuilding building)
    {
        // The row of the current level holds the price of the next one. Without a row the cost
        // falls to 0, but the third check then refuses, so a question with that price is never
        // shown.
        var row = GuildInfo.GetBuildDef((int)building, Guild.LevelOf(building));
        int cost = row?.m_up_needs ?? 0;
        return new(new c2gs_level_up_leaguebuilding { buildingtype = (int)building },
            new Check(static () => Guild.m_role != GuildRole.Member, "只有帮主和副帮主才能升级帮会建筑"),
            Need(() => Guild.LevelOf(building) < Guild.m_level, GuildTooLowText) with { IsDialog = true },
            Need(() => row is not null, TopLevelText))
        {
            // Whole units only: a cost of 25000 is shown as 2. The check below compares the full
            // cost.
            Question = GuildDialog.Text(FundsQuestion, cost / FundsUnit),
            LastCheck = Need(() => Guild.m_fund >= cost, NoFundsText),
        };
    }

    public static GuildUpgrade Of(CollecBonusData bonus) => new(new c2gs_league_lv_cjg { id = bonus.id },
        Need(() => Guild.m_collecBouns >= bonus.m_limit, BonusBuildingText),
        Need(() => Guild.m_fund > bonus.m_upNeed, NoBonusFundsText))
    {
        Question = GuildDialog.Text(FundsQuestion, bonus.m_upNeed / FundsUnit),
    };

    /// <summary>
    /// The item is tested last, and an `itemId` of 0 means that none is needed.
    /// </summary>
    public static GuildUpgrade Of(PerBonusData skill) => new(new c2gs_league_lv_building_skill { skill_id = skill.id },
        Need(() => Guild.m_personBouns >= skill.buildingLv, SkillBuildingText),
        new Check(() => Helpers.level >= skill.playerLv, GuildDialog.Text(LevelText, skill.playerLv)),
        Need(() => Guild.m_roleDevote >= skill.devoteCost, ContributionText),
        Need(() => Helpers.playerData.m_coin >= skill.coinCost, CoinsText),
        Need(() => skill.itemId == 0 || UIHelper.GetItemNumber(skill.itemId) >= skill.itemCost, ItemText))
    {
        // Without an item the last two places of the text stay empty, and the space they leave at
        // the end is trimmed.
        Question = skill.itemId == 0
            ? GuildDialog.Text(SkillQuestion, skill.devoteCost, skill.coinCost, "", "").TrimEnd()
            : GuildDialog.Text(SkillQuestion, skill.devoteCost, skill.coinCost, $"{ItemDefManager.NameOf(skill.itemId)}:", skill.itemCost),
    };

    /// <summary>
    /// `All` stops at the first check that fails, so the player sees one refusal at a time and no
    /// question after it.
    /// </summary>
    public async void Begin()
    {
        if (Checks.All(Passes) && (Question is null || await IStage.Current.Confirm(Question)))
            Send();
    }

    /// <summary>
    /// The guild's funds can change while the question is open, which is why this check waits until
    /// now.
    /// </summary>
    void Send()
    {
        if (LastCheck is null || Passes(LastCheck))
            GatewayClient.Inst.Send(Request);
    }

    static Check Need(Func<bool> holds, int refusal) => new(holds, Helpers.Language(refusal));

    /// <summary>
    /// Not a pure test: a failed check also shows its refusal, so call it once per attempt.
    /// </summary>
    static bool Passes(Check check)
    {
        if (check.Holds())
            return true;
        if (check.IsDialog)
            UIHelper.ShowHintOnlyOK(check.Refusal);
        else
            UIMessageNew.AddString(check.Refusal);
        return false;
    }
}
