namespace Willowgate;

/// <summary>Where a neighbour lies, as seen on the screen.</summary>
public enum EightDirection { Left, Right, Top, Down, LeftTop, LeftDown, RightTop, RightDown }

/// <summary>Data of one direction: the neighbour's cell offset, a figure's rotation (0 = down the screen), the joystick arrow's rotation,
/// the sprite of a 2D figure, and the order in which `Scan` visits the others.</summary>
public readonly record struct Direction(EightDirection Kind, int X, int Z, float Yaw, float Arrow, int Sprite, bool ScansRight)
{
    /// <summary>Clockwise from the top.</summary>
    static readonly Direction[] s_round =
    [
        new(EightDirection.Top, 0, -1, 180, 0, 1, true),
        new(EightDirection.RightTop, 1, -1, 135, -45, 2, false),
        new(EightDirection.Right, 1, 0, 90, -90, 3, true),
        new(EightDirection.RightDown, 1, 1, 45, -135, 4, false),
        new(EightDirection.Down, 0, 1, 0, 180, 5, false),
        new(EightDirection.LeftDown, -1, 1, 315, 135, 6, false),
        new(EightDirection.Left, -1, 0, 270, 90, 7, false),
        new(EightDirection.LeftTop, -1, -1, 225, 45, 8, true),
    ];

    public bool IsStraight => X == 0 || Z == 0;

    /// <summary>On the ground, of length 1.</summary>
    public Vector3 Vector => Vector3.Normalize(new(X, 0, Z));

    public static IReadOnlyList<Direction> All => s_round;

    public static Direction Of(EightDirection kind) => s_round[Array.FindIndex(s_round, row => row.Kind == kind)];

    /// <summary>Null from a cell to itself.</summary>
    public static Direction? Between(Cell from, Cell to)
    {
        int x = Math.Sign(to.X - from.X), z = Math.Sign(to.Z - from.Z);
        foreach (var row in s_round)
            if (row.X == x && row.Z == z)
                return row;
        return null;
    }

    /// <summary>The nearest of the eight to a screen vector, y up. Each angle belongs to exactly one.</summary>
    public static Direction? Toward(Vector2 way) => way == Vector2.Zero ? null
        : s_round[(int)MathF.Floor(MathF.Atan2(way.X, way.Y) / (MathF.PI / 4) + 0.5f) & 7];

    public Cell From(Cell cell, int steps = 1) => new(cell.X + X * steps, cell.Z + Z * steps);

    /// <summary>All eight, this one first.</summary>
    public static IEnumerable<EightDirection> Scan(EightDirection first)
    {
        int at = Array.FindIndex(s_round, row => row.Kind == first), turn = s_round[at].ScansRight ? 1 : 7;
        for (int i = 0; i < 8; i++)
            yield return s_round[(at + i * turn) & 7].Kind;
    }
}
