/*
 * Keeps the state of each guild boss and tells the rest of the client when it changes. A full list
 * replaces the dictionary, a single reply updates one entry, and both end in `OnBossesChanged`,
 * which raises `GuildBossOpen` with whether any boss is open. `GuildCopyMessages` routes the
 * server's messages here, and moves the player to the boss map when entry is answered.
 */
namespace Willowgate;

/// <summary>The guild's bosses, each in a map of its own.</summary>
public sealed partial class GuildInfo
{
    public const int BossOpen = 1, BossKilled = 2;

    /// <summary>The state of each boss, by its id in `LeaguebossDef`.</summary>
    public readonly Dictionary<int, int> m_copyInfo = [];
    public readonly List<int> m_copyreward = [80000001, 80000005, 80000014];
    public int m_endtime, m_currentDamage;

    /// <summary>A boss state with an end time has come since the last request to enter.</summary>
    public bool m_isKill;
    public bool m_copyRe;

    public bool IsHaveOpenBoss => m_copyInfo.ContainsValue(BossOpen);

    public void SendOpenCopyLeagueMsg() => Send(new c2gs_open_copy_league());
    public void SendCopyLeague(int id) => Send(new c2gs_copy_league { id = id });

    /// <summary>
    /// Clearing the flag means that it can only be true again through an end time that arrives
    /// after this request.
    /// </summary>
    public void SendPreEnterCopyLeague(int id)
    {
        Send(new c2gs_pre_enter_league { id = id });
        m_isKill = false;
    }

    public void OpenCopyLeagueMsgRecaver(gs2c_open_copy_league message)
    {
        m_copyInfo.Clear();
        foreach (var boss in message.copys)
            m_copyInfo[boss.id] = boss.state;
        OnBossesChanged();
    }

    public void CopyLeague(gs2c_copy_league message)
    {
        // The parts of this message are independent: a null boss, an end time of 0 or funds marked
        // `Unchanged` each leave the stored value as it is.
        if (message.copy is { } boss)
            m_copyInfo.SetBounded(boss.id, boss.state);
        if (message.end_time > 0)
            (m_isKill, m_endtime) = (true, message.end_time);
        if (message.fund != (int)GuildFund.Unchanged)
        {
            m_fund = message.fund;
            // Raised only when funds came, so pages that show them redraw without waiting for a
            // full guild reply.
            Raise(UIEventEnum.GuildDataChanged);
        }
        OnBossesChanged();
    }

    void ForgetBosses()
    {
        m_copyInfo.Clear();
        OnBossesChanged();
    }

    void OnBossesChanged()
    {
        TipsManager.instance.GetCopyRe();
        UIEventManager.instance.OnEvent(UIEventEnum.GuildBossOpen, IsHaveOpenBoss);
    }
}

static class GuildCopyMessages
{
    [MessageHandler]
    static void Processergs2c_open_copy_league(gs2c_open_copy_league message) => GuildInfo.instance.OpenCopyLeagueMsgRecaver(message);

    [MessageHandler]
    static void Processergs2c_copy_league(gs2c_copy_league message) => GuildInfo.instance.CopyLeague(message);

    [MessageHandler]
    static void Processergs2c_pre_enter_league(gs2c_pre_enter_league message)
    {
        // The guild window is closed first, so it does not stay open over the new map.
        UIManager.instance.CloseUI<UIGuild>();
        MapMessages.Go(ChangeMapTypeEnum.Guild_Copy_Map, message.map_data_id, message.x, message.y);
    }

    [MessageHandler]
    static void Processergs2c_enter_league(gs2c_enter_league message) => GuildInfo.instance.m_currentDamage = message.damage;
}
