namespace Willowgate;

/// <summary>Builds the message for one step.</summary>
static class MoveMessage
{
    const int WireScale = 100000;

    /// <summary>Null when the step has no length or the speed is zero.</summary>
    public static c2gs_player_move? For(int map, Cell from, Cell to, MoveOrWalkState gait, float speed, long now)
    {
        if (from == to || speed <= 0)
            return null;
        int isRunning = gait == MoveOrWalkState.Walk ? 0 : 1;
        return new()
        {
            map_data_id = map,
            pos_x = from.X * WireScale,
            pos_y = from.Z * WireScale,
            pos_z = isRunning,
            time = now,
            pos_infos = new()
            {
                x = to.X * WireScale, y = to.Z * WireScale, z = isRunning,
                time = now + StepMilliseconds(from, to, Pace(gait, speed))
            },
            state = (int)gait,
        };
    }

    /// <summary>Walking is half as fast as running.</summary>
    public static float Pace(MoveOrWalkState gait, float speed) => gait == MoveOrWalkState.Walk ? speed * 0.5f : speed;

    /// <summary>Rounded down twice, as the server does.</summary>
    static long StepMilliseconds(Cell from, Cell to, float pace)
    {
        int x = Math.Abs(to.X - from.X), z = Math.Abs(to.Z - from.Z);
        float one = x == 0 ? Define.MapGridZTimes : z == 0 ? Define.MapGridXTimes : Define.MapBaseGridBevelEdge;
        return (long)MathF.Floor(Math.Max(x, z) * MathF.Floor(one / pace));
    }
}
