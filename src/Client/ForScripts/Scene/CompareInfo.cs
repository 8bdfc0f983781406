namespace Willowgate;

/// <summary>Orders monsters by rank, then by level; a missing one comes last.</summary>
public sealed class CompareInfo : IComparer<MonsterInfo?>
{
    public int Compare(MonsterInfo? first, MonsterInfo? second) => KeyOf(first).CompareTo(KeyOf(second));

    static (int, int) KeyOf(MonsterInfo? monster) =>
        monster is not null && MonsterPropertyDefManager.GetDataByID(monster.id) is { } row
            ? (row.m_monster_type, row.m_level)
            : (int.MaxValue, 0);
}
