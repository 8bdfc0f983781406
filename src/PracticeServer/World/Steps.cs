namespace Willowgate.PracticeServer;

/// Follows the hero's steps, and puts him back where one is not as it should be.
sealed class Steps : IServerFeature
{
    /// World units a second on foot. Walking is half as fast.
    const float Speed = 4;

    /// Milliseconds by which clocks and cuts may differ.
    const long Slack = 20;

    /// Milliseconds for which a step may still be a rider's after he has got off: it was under way.
    const long Dismounts = 1000;

    const int Walking = 1, RideOperation = 55, MountAnswer = 2, OwnMount = 201, OwnMountEntry = 12, SpeedProperty = 20, Wire = 100000;

    /// When his last step ends, by his own clock, and on which map; until when, by the server's, his steps may be a rider's.
    sealed class Course
    {
        public long Ends { get; set; }
        public int Map { get; set; }
        public long Rides { get; set; }
    }

    public void Register(Server server)
    {
        server.On<c2gs_player_move>((session, step) => Move(server, session, step));
        server.On<c2gs_player_stop_move>(static (session, question) => session.Send(new gs2c_player_stop_move
        {
            player_id = session.Role, pos_x = question.pos_x, pos_y = question.pos_y, pos_z = question.pos_z, time = question.time,
        }));
        server.Entering += static (session, property) =>
        {
            session.Of<Course>().Rides = 0;
            property.grade.Add(new() { id = OwnMountEntry, value = OwnMount });
        };
        server.On<c2gs_npc_operator>((session, asked) =>
        {
            if (asked.operator_type == RideOperation)
                Ride(server, session, int.Parse(asked.content, null));
        });
        server.Command("place", "X Z: the hero is put on that cell", words =>
        {
            foreach (var session in server.Sessions)
                if (session.IsGame && session.Of<Whereabouts>() is { IsIn: true } place)
                    PutBack(session, place.At = new(int.Parse(words[0], null), int.Parse(words[1], null)));
        });
    }

    /// 0: he gets off.
    static void Ride(Server server, Session session, int mount)
    {
        session.Of<Course>().Rides = mount > 0 ? long.MaxValue : server.Now + Dismounts;
        session.Send(new gs2c_wing_train { type = MountAnswer, wing = mount > 0 ? mount : OwnMount, value = mount });
        session.Send(new gs2c_player_single_property { type = SpeedProperty, value = (long)(Pace(mount) * 100) });
    }

    /// Mounts are faster by so many parts of a hundred as their rows say.
    static float Pace(int mount) => Speed * (1 + (ChibangDefManager.GetDataByID(mount)?.m_speed ?? 0) / 100f);

    static void Move(Server server, Session session, c2gs_player_move step)
    {
        var place = session.Of<Whereabouts>();
        var course = session.Of<Course>();
        Cell from = new(step.pos_x / Wire, step.pos_y / Wire), to = new(step.pos_infos.x / Wire, step.pos_infos.y / Wire);
        if (Fault(place, course, server.Now < course.Rides, from, to, step) is { } fault)
        {
            server.Say($"A step from {from} to {to} is refused: {fault}");
            PutBack(session, place.At);
            return;
        }
        place.At = to;
        (course.Map, course.Ends) = (place.Map, step.pos_infos.time);
    }

    static string? Fault(Whereabouts place, Course course, bool isRiding, Cell from, Cell to, c2gs_player_move step)
    {
        int x = to.X - from.X, z = to.Z - from.Z, cells = Math.Max(Math.Abs(x), Math.Abs(z));
        if (from != place.At)
            return $"he stands on {place.At}";
        bool isStraight = x == 0 || z == 0 || Math.Abs(x) == Math.Abs(z);
        if (cells < 1 || !isStraight || cells > (isRiding && step.state != Walking ? 2 : 1))
            return "no neighbour";
        for (int i = 1; i <= cells; i++)
            if (!Ground.IsFree(place.Map, new(from.X + Math.Sign(x) * i, from.Z + Math.Sign(z) * i)))
                return "not free";
        if (course.Map == place.Map && step.time < course.Ends - Slack)
            return $"{course.Ends - step.time} ms before the last one has ended";
        float pace = isRiding ? Pace(OwnMount) : Speed;
        double lasts = Ground.Length(place.Map, from, to) / (step.state == Walking ? pace / 2 : pace) * 1000;
        return step.pos_infos.time - step.time < lasts - Slack ? $"{step.pos_infos.time - step.time} ms instead of {lasts:0}" : null;
    }

    static void PutBack(Session session, Cell cell) =>
        session.Send(new gs2c_player_sync_pos { player_id = session.Role, pos_x = cell.X * Wire, pos_y = cell.Z * Wire });
}
