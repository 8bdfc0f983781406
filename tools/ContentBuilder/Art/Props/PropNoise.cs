namespace Willowgate.ContentBuilder.Art.Props;

/// <summary>Repeatable irregularity for props.</summary>
static class PropNoise
{
    public static Random Seeded(Recipe recipe) => new((int)recipe.Number("seed", 1));

    /// <summary>From `-reach` to `reach`.</summary>
    public static float Around(this Random random, float reach) => ((float)random.NextDouble() * 2 - 1) * reach;

    /// <summary>From -1 to 1, smooth over directions; a higher `frequency` gives smaller lumps.</summary>
    public static float Lumps(Vector3 direction, float frequency, float seed) => MathF.Sin(direction.X * frequency + seed)
        * MathF.Sin(direction.Y * frequency * 1.3f + seed * 2) * MathF.Sin(direction.Z * frequency * .9f + seed * 3);
}
