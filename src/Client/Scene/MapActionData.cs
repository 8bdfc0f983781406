namespace Willowgate;

/// The address of ground tiles that the server has named. The tiles themselves come from `Define.MapDataUrl`.
public sealed class MapActionData : SingleInstance<MapActionData>
{
    public string m_resources { get; private set; } = "";

    public void S2C_GetCallBackMapData(gs2c_map_cfg message) => m_resources = message.resources;
}

/// Orders monsters by rank, then by level; a missing one comes last.
public sealed class CompareInfo : IComparer<MonsterInfo?>
{
    public int Compare(MonsterInfo? first, MonsterInfo? second) => KeyOf(first).CompareTo(KeyOf(second));

    static (int, int) KeyOf(MonsterInfo? monster) =>
        monster is not null && MonsterPropertyDefManager.GetDataByID(monster.id) is { } row
            ? (row.m_monster_type, row.m_level)
            : (int.MaxValue, 0);
}
