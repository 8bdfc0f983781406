namespace Willowgate.PracticeServer;

/// <summary>The deer on the field gives its activity's prize once a day to a role that comes near.</summary>
sealed class DeerFeature : IServerFeature
{
    const int Activity = 66, Deer = 80066, NearCells = 4;

    sealed class Gift
    {
        public bool IsGiven { get; set; }
    }

    public void Register(Server server) => server.Every(1, () =>
    {
        foreach (var session in server.Playing)
            if (!session.Today<Gift>().IsGiven && IsNearDeer(session))
                Give(session);
    });

    static bool IsNearDeer(Session session) => NpcDefManager.GetDataByID(Deer)?.Place is var (map, cell)
        && session.Of<RoleLocation>() is { IsOnMap: true } place && place.Map == map && Ground.Steps(place.At, cell) <= NearCells;

    static void Give(Session session)
    {
        var activity = ActivityDefManager.GetDataByID(Activity)!;
        if (!session.Server.Activities.IsOpen(Activity) || session.Of<Progress>().Level < activity.m_level)
            return;
        session.Today<Gift>().IsGiven = true;
        session.Tip("灵鹿送来了今日的福礼");
        session.GiveOrMail(activity.m_des, ActivityRun.PrizeOf(session, activity));
    }
}
