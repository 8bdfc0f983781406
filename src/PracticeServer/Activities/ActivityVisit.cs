namespace Willowgate.PracticeServer;

/// <summary>The daily activity that a role has joined, and what happens for it on that activity's map.</summary>
sealed class ActivityVisit : RoleState
{
    ActivityDef? _joined;

    /// <summary>Null while the role is on no activity's map.</summary>
    public ActivityRun? Run { get; private set; }

    /// <summary>An activity's map may be that of a copy.</summary>
    public static int MapOf(ActivityDef row) => Copy_infoDefManager.GetDataByID(row.m_mapId)?.m_mapID ?? row.m_mapId;

    public static Map_Type? KindOf(ActivityDef row) => MapDefManager.GetDataByID(MapOf(row))?.Kind;

    public void Join(int id)
    {
        var row = ActivityDefManager.GetDataByID(id);
        if (MayJoin(MapDefManager.GetDataByID(row?.m_mapId ?? 0) is null ? null : row))
            Session.Of<Travel>().Announce(TravelKind.Activity, row!.m_mapId, arrived: () => Begin(row),
                announcement: at =>
                    new gs2c_pre_enter_map_activity { map_data_id = row.m_mapId, x = Ground.Wire(at.X), y = Ground.Wire(at.Z) });
    }

    /// <summary>The role goes into that copy from the hall.</summary>
    public bool TryJoinInCopy(int copy)
    {
        var row = ActivityDefManager.data.Values.FirstOrDefault(row => row.m_mapId == copy);
        return MayJoin(row) && MapsFeature.TryCopy(Session, copy, arrived: () => Begin(row!));
    }

    /// <summary>Also after a lost connection: then the activity goes on.</summary>
    public void OnArrived()
    {
        if (_joined is not null && MapOf(_joined) != Session.Of<RoleLocation>().Map)
        {
            Stop();
            _joined = null;
        }
        if (_joined is null || LeaveIfClosed())
            return;
        if (Run is null)
        {
            Run = ActivityRun.For(Session, _joined);
            Run?.Begin();
            Run?.Explain();
        }
        Run?.Report();
    }

    /// <summary>True when the activity has closed. From a map of its own the role goes home, if need
    /// be again after a lost connection.</summary>
    public bool LeaveIfClosed()
    {
        if (_joined is not { } row || Session.Server.Activities.IsOpen(row.m_iD))
            return false;
        Stop();
        Session.Tip($"{row.m_des}已结束");
        if (KindOf(row) == Map_Type.World_Map)
            _joined = null;
        else
            Session.Of<Travel>().AnnounceReturn();
        return true;
    }

    bool MayJoin(ActivityDef? row)
    {
        if (row is not null && Session.Server.Activities.IsOpen(row.m_iD) && Session.Of<Progress>().Level >= row.m_level)
            return true;
        Session.AnswerNpc(NpcResult.ActivityNotOpen);
        return false;
    }

    void Begin(ActivityDef row)
    {
        Stop();
        _joined = row;
        OnArrived();
    }

    public void Stop()
    {
        Run?.End();
        Run = null;
    }
}

/// <summary>The requests of the activity maps, and the report of the time offline.</summary>
sealed class ActivityMapsFeature : IServerFeature
{
    const int CastleActivity = 75, OfflineSeconds = 3600, OfflineExperience = 1200;

    public void Register(Server server)
    {
        server.On<c2gs_pre_enter_map_activity>(static (session, request) =>
            session.Of<ActivityVisit>().Join(session.Refusal == 0 ? request.activity_id : 0));
        server.On<c2gs_enter_map_activity>(static (session, _) => session.Of<Travel>().Complete(TravelKind.Activity));
        server.On<c2gs_buy_map_exp>(static (session, _) => (RunOf(session) as FeastRun)?.BuyNextStep());
        server.OnNpcOperation(NpcOperation.AskPlayersLeft, static (session, _) => (RunOf(session) as HuntRun)?.Report());
        server.OnNpcOperation(NpcOperation.FinishTrial, static (session, _) => (RunOf(session) as TrialRun)?.Finish());
        server.OnNpcOperation(NpcOperation.AskCastleCountdown, (session, _) =>
            session.AnswerNpc(NpcResult.TrialTime, server.Activities.SecondsLeft(CastleActivity)));
        foreach (var kind in ScoreRun.MapKinds)
            server.Shared<Boards>().Sources[(int)kind] = static session => (RunOf(session) as ScoreRun)?.Board ?? new([], 0, 0);

        server.Entered += static session =>
            session.Send(new gs2c_offline_exp { offline_time = OfflineSeconds, offline_exp = OfflineExperience });
        server.Arrived += static session => session.Of<ActivityVisit>().OnArrived();
        server.Left += static session => session.Of<ActivityVisit>().Stop();
        server.TimeChanged += static session => (RunOf(session) as FeastRun)?.Report();
        server.Deed += static deed =>
        {
            if (deed.Kind == DeedKind.Killed)
                RunOf(deed.Session)?.OnKill(deed.Id);
        };
        server.Every(1, () =>
        {
            foreach (var session in server.Playing)
                if (session.Of<RoleLocation>().IsOnMap && !session.Of<ActivityVisit>().LeaveIfClosed())
                    RunOf(session)?.Tick();
        });

        server.Command("score", "sets the hero's score in the trial", static (Session session, int score) =>
            (RunOf(session) as TrialRun ?? throw new CommandException("the hero is not in the trial")).SetScore(score));
    }

    static ActivityRun? RunOf(Session session) => session.Of<ActivityVisit>().Run;
}
