namespace Willowgate.ContentBuilder.Art.Ground;

/// What the ground is at a cell; where nothing else is said, it is meadow.
enum Soil { Meadow, Earth, Paving, Water }

/// How the cells of a map flow into each other: soft, slightly uneven borders instead of corners.
sealed class Soils(Func<int, int, Soil> at, Vector2 cell, int seed, Place? laid)
{
    // From the middle of a path that is laid by hand to its rim.
    const float HalfPath = .72f;

    /// Above a half a place is of this soil; the value grows by some 1.3 a scene unit away from the border.
    public float Share(Soil soil, Vector2 place) => soil == Soil.Earth && laid is not null
        ? MathF.Max(OfCells(soil, place), .5f + (HalfPath - laid.FromPath(place)) * 1.3f + .08f * (Noise(Turned(place, 4.7f)) - .5f))
        : OfCells(soil, place);

    float OfCells(Soil soil, Vector2 place)
    {
        float x = place.X / cell.X, z = place.Y / cell.Y, sum = 0;
        int column = (int)MathF.Floor(x), row = (int)MathF.Floor(z);
        for (int j = -1; j <= 2; j++)
            for (int i = -1; i <= 2; i++)
                if (Lies(soil, at(column + i, row + j)))
                    sum += Weight(x - column - i) * Weight(z - row - j);
        return sum is 0 or > .9999f ? sum : sum + .16f * (Noise(Turned(place, 1.1f)) - .5f) + .13f * (Noise(Turned(place, 4.7f)) - .5f);
    }

    /// Whether any cell near this rectangle is of the soil.
    public bool Touches(Soil soil, Vector2 from, Vector2 to)
    {
        if (soil == Soil.Earth && laid is not null)
            return true;
        for (int z = (int)MathF.Floor(from.Y / cell.Y) - 2; z <= to.Y / cell.Y + 2; z++)
            for (int x = (int)MathF.Floor(from.X / cell.X) - 2; x <= to.X / cell.X + 2; x++)
                if (Lies(soil, at(x, z)))
                    return true;
        return false;
    }

    // Paving is laid on earth, so paths run up to it.
    static bool Lies(Soil soil, Soil cell) => cell == soil || (soil == Soil.Earth && cell == Soil.Paving);

    // A soft bell, two cells to each side; the weights of all cells make one.
    static float Weight(float away)
    {
        away = MathF.Abs(away);
        return away < 1 ? (4 - 6 * away * away + 3 * away * away * away) / 6 : away < 2 ? (2 - away) * (2 - away) * (2 - away) / 6 : 0;
    }

    // Borders often run along the axes; the noise does not, or they would wave evenly.
    static Vector2 Turned(Vector2 place, float fine) => new((place.X * .8f - place.Y * .6f) * fine, (place.X * .6f + place.Y * .8f) * fine);

    float Noise(Vector2 place)
    {
        int x = (int)MathF.Floor(place.X), z = (int)MathF.Floor(place.Y);
        float u = place.X - x, v = place.Y - z;
        u = u * u * (3 - 2 * u);
        v = v * v * (3 - 2 * v);
        return float.Lerp(float.Lerp(Value(x, z), Value(x + 1, z), u), float.Lerp(Value(x, z + 1), Value(x + 1, z + 1), u), v);
    }

    float Value(int x, int z) => new Dice(seed, -1, x, z).Next();
}
