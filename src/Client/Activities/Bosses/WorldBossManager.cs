namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>A report of boss states was applied.</summary>
    public static readonly UIEvent WorldBossesReported = new(19001);

    /// <summary>One boss state of a report was applied.</summary>
    public static readonly UIEvent WorldBossStateChanged = new(19004);

    /// <summary>The challenges left of the boss with this id have changed.</summary>
    public static readonly UIEvent<int> WorldBossChallengesChanged = new(19005);
}

/// <summary>What the client knows of one world boss. It counts as alive until the server says otherwise.</summary>
public sealed class WorldBossInfo(WorldBossDef def)
{
    public WorldBossDef m_def { get; } = def;
    public bool m_bAlive { get; internal set; } = true;

    /// <summary>The time until it returns; null while it is alive.</summary>
    public SystemTimeSpan? m_count { get; internal set; }
    public int m_line { get; internal set; }
    public int restChallengeTime { get; internal set; } = def.m_kuaijie_number;

    public MonsterPropertyDef? Monster => MonsterPropertyDefManager.GetDataByID(m_def.m_id);
}

/// <summary>The world bosses, and the queue of those that are still to be announced.</summary>
public sealed class WorldBossManager : RoleStore<WorldBossManager>
{
    const int Alive = 0, HoursMinutesSeconds = -1;

    readonly Dictionary<int, WorldBossInfo> m_data = [];

    public WorldBossManager()
    {
        foreach (var row in WorldBossDefManager.data.Values.Where(static row => row.m_type1 >= 0))
        {
            typeList.TryAdd(row.m_type1, []);
            typeList[row.m_type1].Add(m_data[row.m_id] = new(row));
        }
    }

    /// <summary>The bosses of each tab, in the table's order.</summary>
    public Dictionary<int, List<WorldBossInfo>> typeList { get; } = [];

    /// <summary>Ids of the bosses to announce, the earliest first.</summary>
    public List<int> showBossList { get; } = [];

    /// <summary>Ids of the bosses that the player has muted.</summary>
    public List<int> notshowBossList { get; } = [];

    /// <summary>The tab on which the boss window opens; 0 until one was shown.</summary>
    public int curBossType { get; set; }

    public WorldBossInfo? GetBossById(int id) => m_data.GetValueOrDefault(id);

    public bool HavBossAlive() => m_data.Values.Any(static boss => boss.m_bAlive);

    /// <summary>The whole list comes again after a lost connection. What it only repeats is not announced anew.</summary>
    public void ChangeAllStates(List<boss_info> reports)
    {
        int[] queued = [.. showBossList];
        int[] known =
            [.. m_data.Values.Where(static boss => boss is { m_bAlive: true, m_line: not 0 }).Select(static boss => boss.m_def.m_id)];
        reports.ForEach(ChangeBossState);
        showBossList.RemoveAll(id => known.Contains(id) && !queued.Contains(id));
    }

    public void ChangeBossState(boss_info report)
    {
        if (GetBossById(report.monster_data_id) is { } boss)
            Apply(boss, report);
        UIEventManager.instance.OnEvent(UIEventEnum.WorldBossStateChanged);
    }

    /// <summary>The entry holds a boss id and the challenges used.</summary>
    public void GetBossChallengeTime(properity used)
    {
        if (GetBossById(used.id) is not { } boss || boss.restChallengeTime == boss.m_def.m_kuaijie_number - used.value)
            return;
        boss.restChallengeTime = boss.m_def.m_kuaijie_number - used.value;
        UIEventManager.instance.OnEvent(UIEventEnum.WorldBossChallengesChanged, used.id);
    }

    void Apply(WorldBossInfo boss, boss_info report)
    {
        int id = boss.m_def.m_id;
        boss.m_bAlive = report.state == Alive;
        boss.m_count = boss.m_bAlive ? null : new(report.next_time, HoursMinutesSeconds);
        if (!boss.m_bAlive)
        {
            showBossList.Remove(id);
            return;
        }
        boss.m_line = report.line_id;
        bool isAnnounced = boss.m_def.m_boss_tips > 0 && Helpers.level >= boss.m_def.m_boss_tips && boss.restChallengeTime > 0;
        if (isAnnounced && !notshowBossList.Contains(id) && !showBossList.Contains(id))
            showBossList.Add(id);
    }
}
