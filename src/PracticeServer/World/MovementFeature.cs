namespace Willowgate.PracticeServer;

/// <summary>Checks the hero's steps, and corrects the position after an invalid one.</summary>
sealed class MovementFeature : IServerFeature
{
    /// <summary>World units a second on foot. Walking is half as fast.</summary>
    const float Speed = 4;

    /// <summary>Tolerance for clock differences and rounding, in milliseconds.</summary>
    const long ToleranceMs = 20;

    /// <summary>A step that seems earlier than this comes from a clock that was set back, not from excessive speed.</summary>
    const long ClockJumpMs = 5000;

    /// <summary>A step that was under way at the dismount may still have a rider's speed.</summary>
    const double DismountSeconds = 1;

    const int Walking = 1;

    /// <summary>On a slow line he makes so many steps before he notices that it is lost.</summary>
    const int LostCells = 8;

    sealed class Movement
    {
        /// <summary>When the last step ends, by the client's clock.</summary>
        public long StepEnds { get; set; }

        /// <summary>The map of the last step.</summary>
        public int Map { get; set; }

        /// <summary>The uptime until which steps may have a rider's speed.</summary>
        public double RidesUntil { get; set; }
        public float RiderSpeed { get; set; } = Speed;
    }

    public void Register(Server server)
    {
        server.On<c2gs_player_move>((session, step) => Move(server, session, step));
        server.On<c2gs_player_stop_move>(static (session, question) =>
        {
            // It ends a reconnect. The steps that were lost with the connection he has made all the same; from further away he is put back,
            // as after a teleport of which he has not heard, but not onto a door, which would send him on.
            var (place, cell) = (session.Of<RoleLocation>(), Ground.FromWire(question.pos_x, question.pos_y));
            if (place.Map == question.map_data_id && Ground.Steps(place.At, cell) <= LostCells && MapGrids.IsReachable(place.Map, cell))
                place.At = cell;
            else if (place.Map == question.map_data_id && place.At != cell)
                PutOn(session, MapGrids.FreeCellNear(place.Map, place.At, suits: free => MapsFeature.DoorAt(place.Map, free) is null));
            session.Send(new gs2c_player_stop_move
            {
                player_id = session.Role, pos_x = question.pos_x, pos_y = question.pos_y, pos_z = question.pos_z, time = question.time,
            });
        });
        server.Entering += static (session, _) => session.States.Put(new Movement());
        server.TimeChanged += static session => session.Of<Movement>().StepEnds = 0;
        server.Command("place", "the hero is put on that cell", static (Session session, int x, int z) =>
        {
            var place = session.Of<RoleLocation>();
            if (!Ground.IsFree(place.Map, new(x, z)))
                throw new CommandException($"cell {x} {z} of map {place.Map} is blocked or outside the map");
            PutOn(session, new(x, z));
        });
    }

    /// <summary>The role rides this mount, or with 0 dismounts. Returns its speed as sent to the client.</summary>
    public static int SetMount(Session session, int mount)
    {
        var movement = session.Of<Movement>();
        movement.RidesUntil = mount > 0 ? double.MaxValue : session.Server.Uptime + DismountSeconds;
        // A step that is under way may have the speed of the mount before.
        movement.RiderSpeed = Math.Max(movement.RiderSpeed, SpeedOn(mount));
        return (int)MathF.Round(SpeedOn(mount) * 100);
    }

    /// <summary>Mounts are faster by the percentage in their rows.</summary>
    static float SpeedOn(int mount) => Speed * (1 + (ChibangDefManager.GetDataByID(mount)?.m_speed ?? 0) / 100f);

    static void Move(Server server, Session session, c2gs_player_move step)
    {
        var place = session.Of<RoleLocation>();
        var movement = session.Of<Movement>();
        Cell from = Ground.FromWire(step.pos_x, step.pos_y), to = Ground.FromWire(step.pos_infos.x, step.pos_infos.y);
        if (from != place.At && place.JustPutOn(server.Uptime) is { } put)
        {
            // Until he hears of it he goes on from where he was. Such steps may even have led across the cell on which he was put.
            if (from != put)
                return;
            // Now he has heard of it, and begins anew from there, maybe out of a step that was accepted.
            (place.At, movement.StepEnds) = (put, 0);
        }
        if (Fault(place, movement, server.Uptime < movement.RidesUntil, from, to, step) is { } fault)
        {
            server.Print($"A step from {from} to {to} is refused: {fault}");
            PutOn(session, place.At);
            return;
        }
        place.At = to;
        (movement.Map, movement.StepEnds) = (place.Map, step.pos_infos.time);
    }

    static string? Fault(RoleLocation place, Movement movement, bool isRiding, Cell from, Cell to, c2gs_player_move step)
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
        if (movement.Map == place.Map && movement.StepEnds - step.time is > ToleranceMs and < ClockJumpMs)
            return $"{movement.StepEnds - step.time} ms before the last one has ended";
        float pace = isRiding ? movement.RiderSpeed : Speed;
        double lasts = Ground.Length(place.Map, from, to) / (step.state == Walking ? pace / 2 : pace) * 1000;
        return step.pos_infos.time - step.time < lasts - ToleranceMs ? $"{step.pos_infos.time - step.time} ms instead of {lasts:0}" : null;
    }

    static void PutOn(Session session, Cell cell)
    {
        session.Of<RoleLocation>().Put(cell, session.Server.Uptime);
        session.Send(new gs2c_player_sync_pos { player_id = session.Role, pos_x = Ground.Wire(cell.X), pos_y = Ground.Wire(cell.Z) });
    }
}
