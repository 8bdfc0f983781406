namespace Willowgate;

/// <summary>Positions on the wire: column, row and height in hundred-thousandths of a cell, height
/// last. In the game the height is Y.</summary>
public static class Vector3SCChange
{
    const float Scale = 100000;

    public static void C2S(float x, float y, float z, out int serverX, out int serverY, out int serverZ) =>
        (serverX, serverY, serverZ) = ((int)(x * Scale), (int)(z * Scale), (int)(y * Scale));

    public static Vector3 S2C(int x, int y, int z) => new(S2CF(x), S2CF(z), S2CF(y));

    public static float S2CF(int value) => value / Scale;
}
