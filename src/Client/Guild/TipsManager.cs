namespace Willowgate;

/// <summary>Reminder flags: four of the guild, and whether a skill can be raised or a gem combined.</summary>
public sealed class TipsManager() : RoleStore<TipsManager>(ResetStep.Role)
{
    const int GemsToCombine = 3;

    /// <summary>The row of the skill that `HavCanSkillUp` found; row 0 is the plain attack.</summary>
    public int m_rowIndex = 1;

    /// <summary>A donation is left; applications wait; a boss can be fought; the castle war runs or has an award.</summary>
    public bool m_devoteRe, m_applyRe, m_copuRe, m_sandRe;

    /// <summary>The rows of the active skills by name, as they were at the first use. Of two with one name the first counts.</summary>
    public Dictionary<string, int> m_skillIndexDicA => field ??= RowsByName(ActiveSkills.Skip(1));

    /// <summary>The rows of the passive skills by name, as they were at the first use. Of two with one name the first counts.</summary>
    public Dictionary<string, int> m_skillIndexDicP =>
        field ??= RowsByName(MainCharacterSkills.instance.GetSkillListByType(SkillType.Passivity));

    public bool HavGuildRe => IsUnlocked(Function_Type.Guild_Fun) && Guild.m_haveGuild && m_applyRe;

    public bool HavCanSkillUp
    {
        get
        {
            if (!IsUnlocked(Function_Type.Skill_Fun))
                return false;
            int row = ActiveSkills is [_, ..] skills ? skills.FindIndex(1, CanLearnOrRaise) : -1;
            m_rowIndex = Math.Max(row, 1);
            return row > 0;
        }
    }

    public bool HavCanGemCompound =>
        IsUnlocked(Function_Type.Gem_Fun) && ItemManager.instance.GetPackageTypeItem(ITEM_TYPE.GEM_ITEM).Exists(CanCombine);

    static GuildInfo Guild => GuildInfo.instance;
    static List<Skill> ActiveSkills => MainCharacterSkills.instance.GetSkillListByType(SkillType.Actively);

    public void GetGuildDevoteRe()
    {
        m_devoteRe = Guild.DonationsLeft > 0;
        UIEventManager.instance.OnEvent(UIEventEnum.GuildRemindersChanged);
    }

    public void GetGuildApplyInfoRe() => Set(ref m_applyRe, Guild.HasApplicationsToAnswer);

    public void GetCopyRe()
    {
        Guild.m_copyRe = Guild.m_copyInfo.Any(boss => boss.Value != GuildInfo.BossKilled && boss.Key >= Guild.m_level);
        Set(ref m_copuRe, Guild.m_copyRe);
    }

    public void GetSandRe() => Set(ref m_sandRe,
        Guild is { m_ActivityState: 1 } or { host_league_daily_award: 1 } or { host_player_award: 1 } or { loser_award: 1 }
            or { winer_award: 1 });

    static void Set(ref bool flag, bool value)
    {
        if (flag == value)
            return;
        flag = value;
        UIEventManager.instance.OnEvent(UIEventEnum.GuildRemindersChanged);
    }

    static bool IsUnlocked(Function_Type function) => UnlockFunctionManager.instance.IsUnlockByFunctionType(function);

    static bool CanLearnOrRaise(Skill skill) => skill.m_isLearn
        ? skill.exp == skill.m_info.m_proficiency && skill.CanBeRaised
        : Helpers.level >= skill.m_info.m_limit_level && Skill.CanLearn(skill.m_info.m_level_up);

    static bool CanCombine(Item gem) => StoneDefManager.GetDataByID(gem.ItemID) is { m_compose_id: not 0 } stone
        && ItemManager.instance.GetPackageIDItemNum(gem.ItemID) >= GemsToCombine && Helpers.playerData.m_coin >= stone.m_compose_coin;

    static Dictionary<string, int> RowsByName(IEnumerable<Skill> skills)
    {
        var rows = new Dictionary<string, int>();
        foreach (var (index, skill) in skills.Index())
            rows.TryAdd(skill.m_info.m_name, index + 1);
        return rows;
    }
}
