namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>A boss has been summoned.</summary>
    public static readonly UIEvent Summon_Boss = new(19006);
}

/// <summary>The boss that somebody has summoned.</summary>
public sealed class SummonManager : RoleStore<SummonManager>
{
    public int m_lineID, m_mapID, m_monsterID, m_posX, m_posY;

    public bool m_bShowCountDown { get; private set; } = true;

    /// <summary>Runs since the summon; null while there is none.</summary>
    public TimeCounter? m_time { get; private set; }

    /// <summary>The player may travel there.</summary>
    public bool m_worldBoss { get; private set; }
    public float m_worldBossTime { get; private set; }

    /// <summary>Negative seconds mean no end.</summary>
    public void OpenWorldBoss(float seconds, bool canTravel)
    {
        (m_worldBossTime, m_worldBoss, m_bShowCountDown, m_time) = (seconds, canTravel, seconds >= 0, new());
        UIEventManager.instance.OnEvent(UIEventEnum.Summon_Boss);
    }

    public void CloseWorldBoss()
    {
        Clear();
        UIEventManager.instance.OnEvent(UIEventEnum.Summon_Boss_Dead);
    }

    public void Clear() => (m_time, m_worldBoss, m_worldBossTime) = (null, false, 0);
}
