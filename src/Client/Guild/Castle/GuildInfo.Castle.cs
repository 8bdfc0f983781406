/*
 * Holds what the client knows of the castle war, sends the war's requests and stores the replies.
 * `CastleMessages` receives the server's messages and passes most of them to the one `GuildInfo`
 * instance, which overwrites its fields. Whenever the award fields change, `TipsManager` is called
 * afterwards, so that it works from the new values. The host reply also brings the three times,
 * from which `CheckSandTime` works out the phase and announces it by an event.
 */
namespace Willowgate;

/// <summary>The castle war: its holder, times, applicants and awards.</summary>
public sealed partial class GuildInfo
{
    /// <summary>
    /// Kept as ints because the award fields hold the raw numbers of the messages.
    /// </summary>
    const int Claimable = (int)CastleAwardState.Claimable, Claimed = (int)CastleAwardState.Claimed, WarRunning = 1, ClaimedText = 70390;

    public readonly List<castle_war_league_info> m_CastleApplyList = [];
    public readonly List<winer_player> m_Winer_Players = [];
    public string host_player_name = "", host_league_name = "";
    public int war_round_type, m_ApplyState, m_ActivityState, m_Temple_Num;

    /// <summary>The player's `CastleSide`.</summary>
    public int m_HostType;

    /// <summary>Each a `CastleAwardState`.</summary>
    public int host_player_award, winer_award, loser_award, host_league_daily_award;

    /// <summary>In seconds of server time.</summary>
    public int m_End_apply_time, m_Castle_begin_time, m_Castle_end_time;

    /// <summary>The applicants have been received.</summary>
    public bool m_RefApplyList;

    /// <summary>
    /// On the holder's side the daily and the winner's award count for any member, but
    /// `host_player_award` only for the leader: a member for whom nothing else is claimable gets
    /// false. Every other side except `None` looks at `loser_award` alone.
    /// </summary>
    public bool CanGetReward => (CastleSide)m_HostType switch
    {
        CastleSide.None => false,
        CastleSide.Holder =>
            host_league_daily_award == Claimable || winer_award == Claimable || (IsLeader && host_player_award == Claimable),
        _ => loser_award == Claimable,
    };

    public void SendOpenCastleMsg() => Send(new c2gs_castle_war_host());
    public void SendCastleApplyListMsg() => Send(new c2gs_castle_war_apply_list());
    public void SendApplyCastleMsg() => SendApplyCastleWarMsg(0);
    public void SendApplyCastleWarMsg(int number) => Send(new c2gs_apply_castle_war { num = number });
    public void SendGetCastleAward(int type) => Send(new c2gs_get_castle_war_award { type = type });

    /// <summary>
    /// Names that are missing become empty strings. The times and `m_ActivityState` must be stored
    /// before `CheckSandTime` runs, since it reads the times and may overwrite the state.
    /// </summary>
    public void GetOpenCastleMsg(gs2c_castle_war_host war)
    {
        (host_player_name, host_league_name, m_HostType) = (war.host_player_name ?? "", war.host_league_name ?? "", war.self_position);
        (host_player_award, winer_award, loser_award) = (war.host_player_award, war.winer_award, war.loser_award);
        (host_league_daily_award, m_ApplyState, m_ActivityState) = (war.host_league_daily_award, war.apply_state, war.activity_state);
        (war_round_type, m_Temple_Num) = (war.war_round, war.devote_num);
        TipsManager.instance.GetSandRe();
        (m_End_apply_time, m_Castle_begin_time, m_Castle_end_time) = (war.end_apply_time, war.castle_begin_time, war.castle_end_time);
        Replace(m_Winer_Players, war.winer_players);
        CheckSandTime();
    }

    /// <summary>Announces the phase that runs now; nothing when the war is over.</summary>
    public void CheckSandTime()
    {
        // The first end still ahead marks the current phase, which relies on the three times being
        // in ascending order. With ends 100, 200 and 300 and a server time of 150 the index is 1,
        // so the event carries phase 2 and its end 200. At exactly 200 the third phase has begun,
        // and from 300 on the index is -1.
        int[] ends = [m_End_apply_time, m_Castle_begin_time, m_Castle_end_time];
        int index = Array.FindIndex(ends, end => Helpers.serverTime < end);
        // Only the last phase sets the state here; in the earlier ones the value from the server
        // stands.
        if (index == ends.Length - 1)
            m_ActivityState = WarRunning;
        if (index >= 0)
            UIEventManager.instance.OnEvent(UIEventEnum.CastlePhase, true, index + 1, ends[index]);
    }

    public void GetCastleApplyListMsg(gs2c_castle_war_apply_list message)
    {
        // The flag is set for an empty list too, so it tells "no applicants" from "not received
        // yet".
        Replace(m_CastleApplyList, message.apply_list);
        m_RefApplyList = true;
    }

    /// <summary>
    /// The number replaces the old one and is not added to it.
    /// </summary>
    public void GetApplyCastleWar(int count) => m_Temple_Num = count;

    public void GetCastleAwardRecard(gs2c_get_castle_war_award message)
    {
        // Any code but 0 leaves the awards as they were and shows no tip.
        if (message.ret_code != 0)
            return;
        switch ((CastleAward)message.type)
        {
            case CastleAward.Holder: host_player_award = Claimed; break;
            case CastleAward.Winner: winer_award = Claimed; break;
            case CastleAward.Loser: loser_award = Claimed; break;
            case CastleAward.Daily: host_league_daily_award = Claimed; break;
        }
        TipsManager.instance.GetSandRe();
        GuildDialog.Tip(ClaimedText);
    }

    /// <summary>
    /// Names, times and applicants are left alone; only the side, the activity and the awards go
    /// back to 0.
    /// </summary>
    void ForgetCastleAwards()
    {
        m_HostType = m_ActivityState = host_player_award = winer_award = loser_award = host_league_daily_award = 0;
        TipsManager.instance.GetSandRe();
    }
}

static class CastleMessages
{
    const int TooLateText = 70387, NoOfficerText = 70388;

    [MessageHandler]
    static void Processergs2c_castle_war_host(gs2c_castle_war_host message) => GuildInfo.instance.GetOpenCastleMsg(message);

    [MessageHandler]
    static void Processergs2c_castle_war_apply_list(gs2c_castle_war_apply_list message) =>
        GuildInfo.instance.GetCastleApplyListMsg(message);

    /// <summary>
    /// Only an accepted application brings a number to store. The two known refusals show a tip,
    /// and any other code passes silently.
    /// </summary>
    [MessageHandler]
    static void Processergs2c_apply_castle_war(gs2c_apply_castle_war message)
    {
        switch ((CastleApplication)message.ret_code)
        {
            case CastleApplication.Accepted: GuildInfo.instance.GetApplyCastleWar(message.num); break;
            case CastleApplication.TooLate: GuildDialog.Tip(TooLateText); break;
            case CastleApplication.NoOfficer: GuildDialog.Tip(NoOfficerText); break;
        }
    }

    [MessageHandler]
    static void Processergs2c_get_castle_war_award(gs2c_get_castle_war_award message) => GuildInfo.instance.GetCastleAwardRecard(message);

    /// <summary>
    /// Stores nothing: the new name goes to the listeners, and `host_league_name` keeps its value
    /// until the next host reply.
    /// </summary>
    [MessageHandler]
    static void Processergs2c_update_castle_info(gs2c_update_castle_info message) =>
        UIEventManager.instance.OnEvent(UIEventEnum.CastleHolderChanged, message.league_name);
}
