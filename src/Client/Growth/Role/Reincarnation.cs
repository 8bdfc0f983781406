using System.Globalization;

namespace Willowgate;

/// <summary>The rebirth page, and the text formatters that all growth pages share.</summary>
public sealed class Reincarnation : LadderPage
{
    const int RequestType = 1, LevelTooLowText = 920524;

    [Field] SceneObject shop = null!;

    protected override BottomRemindType Reminder => BottomRemindType.Rein;
    protected override Ladder Ladder => Ladder.OfRebirth(LookedAtPlayer.Record?.reinLev ?? Helpers.PlayerInfo.m_reinLev);
    protected override string ActionCaption => "转生";

    /// <summary>The NPC who sells the last material of the cost, if its row names one.</summary>
    NpcDef? Seller =>
        Cells.Numbers(Ladder.Next?.Cost ?? "").LastOrDefault(entry => entry[0] > ItemManager.LastCurrency) is [var material, ..]
        ? NpcDefManager.GetDataByID(ItemDefManager.GetDataByID(material)?.m_param4 ?? 0)
        : null;

    /// <summary>A line for each entry "attribute,value,divisor"; a minimum shares one with the maximum
    /// after it. `extra` is the last line.</summary>
    public static List<string> GetAttrStrList(string cell, bool isZero, string extra = "")
    {
        List<string> lines = [];
        int[][] entries = Cells.Numbers(cell, least: 2);
        for (int i = 0; i < entries.Length; i++)
        {
            int[] entry = entries[i];
            if (AttributeDefManager.GetDataByID(entry[0]) is not { } row)
                continue;
            int third = entry.ElementAtOrDefault(2), factor = isZero ? 0 : 1;
            bool isMinimum = (Attribute_Type)entry[0] is Attribute_Type.Min_PhyAttack or Attribute_Type.Min_MagAttack
                or Attribute_Type.Min_TasAttack or Attribute_Type.Phy_Defen or Attribute_Type.Mag_Defen or Attribute_Type.mingongmodao;
            if (isMinimum && i + 1 < entries.Length)
                lines.Add($"{row.m_name}:{entry[1] * factor}-{entries[++i][1] * factor}");
            else if (SkillAttribute.IsOfSkill(entry[0]))
                lines.Add(SkillDefManager.GetDataByID(entry[1])?.m_name + row.m_name
                    + (isZero ? "0" : AttributeDefManager.GetPlayerAttributeVal(row.m_id, third)));
            else
                lines.Add($"{row.m_name}: +{Amount(third > 0 ? (double)entry[1] * factor / third : 0, isPercentage: row.m_type2 == 1)}");
        }
        if (extra.Length > 0)
            lines.Add(extra);
        return lines;
    }

    /// <summary>"name*count" for each entry of a cost, each followed by two spaces.</summary>
    public static string GetNeedMat(string cost) => string.Concat(Cells.Numbers(cost, least: 2).Select(entry =>
        (entry[0] < ItemManager.LastCurrency
            ? ItemManager.GetMoneyNameByType((Currency_Type)entry[0])
            : ItemDefManager.NameOf(entry[0])) + $"*{entry[1]}  "));

    static string Amount(double value, bool isPercentage) =>
        ((float)(isPercentage ? value * 100 : value)).ToString("0.#######", CultureInfo.InvariantCulture) + (isPercentage ? "%" : "");

    protected override string NowCaption(int level) => $"当前转生:  {level}转";
    protected override string NextCaption(int level) => $"下一转生:  {level}转";

    protected override string ConditionText(GrowthStep next) =>
        $"需要等级 {Judged($"{Helpers.level}级/{next.ConditionValue}级", Refusal(next) is null)}"
        + $"    转生后降低{Helpers.GetLevel(ReincarnationDefManager.GetDataByID(next.Id)!.m_reduce_level)}";

    protected override string? Refusal(GrowthStep next) => Helpers.level < next.ConditionValue ? Helpers.Language(LevelTooLowText) : null;

    protected override void Send(GrowthStep next) => GatewayClient.Inst.Send(new c2gs_zhuan_sheng { type = RequestType });

    protected override void DrawStage(Ladder ladder)
    {
        stage.Show("rebirth", "转生", LevelLabel(ladder, "转"), "舍去部分等级，换来更强的根基。");
        shop.Active = IsOwn && Seller is not null;
    }

    /// <summary>A step without a buff of its own keeps the present one.</summary>
    protected override GrowthView View(Ladder ladder) =>
        base.View(ladder is { Current: { } now, Next: { } next } && next.BuffText().Length == 0
            ? ladder with { Next = next with { Buffs = now.Buffs } }
            : ladder);

    void OnOpenItemShop()
    {
        if (Seller is { } npc)
            (UIManager.instance.OpenUI("UINPCTrans") as UINpc)?.SetNPCData(npc);
    }
}
