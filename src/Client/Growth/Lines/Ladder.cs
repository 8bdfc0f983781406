namespace Willowgate;

/// <summary>One row of a growth table. Cost and condition are those of reaching it.</summary>
public sealed record GrowthStep(int Id, int Level, string Attributes, string Cost, string Condition, string Buffs)
{
    /// <summary>The value of its first condition, whatever the kind; 0 without one.</summary>
    public int ConditionValue => Cells.Numbers(Condition, least: 2) is [var first, ..] ? first[1] : 0;

    /// <summary>The value of its last condition of that kind; 0 without one.</summary>
    public int Needed(Condition_Type kind) => Cells.Numbers(Condition, least: 2).LastOrDefault(entry => entry[0] == (int)kind)?[1] ?? 0;

    public static GrowthStep? Of(Attribute_summaryDef? row) =>
        row is null ? null : new(row.m_id, row.m_level, row.m_rpg_add, row.m_consume, row.m_strengthening_conditions, row.m_buff);

    public static GrowthStep? Of(ReincarnationDef? row) =>
        row is null
            ? null
            : new(row.m_level, row.m_level, row.m_add, row.m_consume, $"{(int)Condition_Type.Level},{row.m_player_level}", $"{row.m_buff}");

    public static GrowthStep? Of(OfficialtitleDef? row) =>
        row is null ? null : new(row.m_level, row.m_level, row.m_rpg_add, row.m_consume, row.m_levlimit, "");

    /// <summary>"name：" and the description of each of its buffs; `afterName` stands between them.</summary>
    public string BuffText(string afterName = "") => string.Join('\n', Cells.Numbers(Buffs)
        .Select(entry => BuffDefManager.GetDataByID(entry[0])).OfType<BuffDef>()
        .Select(buff => $"{buff.m_name}：{afterName}\n{buff.m_desc}"));
}

/// <summary>Where a player stands on a growth line, on rebirth or on rank. Before the first step `Current` is null or a
/// row of level 0; at the top `Next` is null. Of a growth line, `IsBegun` tells more than the level: the only row of one
/// that cannot be raised has level 0.</summary>
public readonly record struct Ladder(GrowthStep? Current, GrowthStep? Next, bool IsBegun = false)
{
    public int Level => Current?.Level ?? 0;

    /// <summary>The table has no row for it.</summary>
    public bool IsEmpty => Current is null && Next is null;

    /// <summary>The hero meets the next step's condition and can pay it.</summary>
    public bool CanRise => Next is { } next && SynthesisDefManager.IsHaveCondition(next.Condition)
        && SynthesisDefManager.IsPriceMet(next.Cost, notify: false);

    /// <summary>The hero's line with this function id.</summary>
    public static Ladder OfHero(int function) => AtRow(function, Helpers.PlayerInfo.npcFuncUpLevFunIds.GetValueOrDefault(function));

    /// <summary>The line of the player whom the role window shows.</summary>
    public static Ladder OfShown(int function) =>
        LookedAtPlayer.IsShown ? AtRow(function, LookedAtPlayer.GrowthRow(function)) : OfHero(function);

    public static Ladder OfRebirth(int level) =>
        new(GrowthStep.Of(ReincarnationDefManager.GetDataByID(level)), GrowthStep.Of(ReincarnationDefManager.GetDataByID(level + 1)));

    public static Ladder OfRank(int rank) =>
        new(GrowthStep.Of(OfficialtitleDefManager.GetDataByID(rank)), GrowthStep.Of(OfficialtitleDefManager.GetDataByID(rank + 1)));

    static Ladder AtRow(int function, int id)
    {
        if (id < 1)
            return GrowthStep.Of(Attribute_summaryDefManager.GetData(function, 1)) is { } first
                ? new(GrowthStep.Of(Attribute_summaryDefManager.GetData(function, 0)), first)
                : new(null, GrowthStep.Of(Attribute_summaryDefManager.GetInitData(function)));
        var row = Attribute_summaryDefManager.GetDataByID(id);
        return new(GrowthStep.Of(row),
            GrowthStep.Of(row is { m_level2: > 0 } ? Attribute_summaryDefManager.GetDataByID(row.m_level2) : null), IsBegun: true);
    }
}
