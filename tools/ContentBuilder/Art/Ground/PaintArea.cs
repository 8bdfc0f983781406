using SkiaSharp;

namespace Willowgate.ContentBuilder.Art.Ground;

/// <summary>The part of the ground that is being painted, in scene units.</summary>
sealed record PaintArea(SKCanvas Canvas, Vector2 From, Vector2 To, int Seed)
{
    public bool IsNear(Vector2 point, float reach) => point.X > From.X - reach && point.X < To.X + reach && point.Y > From.Y - reach && point.Y < To.Y + reach;

    /// <summary>Calls `paint` once for each grid square within `reach` of the area, with a random point in that square.</summary>
    public void Each(int layer, float side, float reach, Action<GridRandom, Vector2> paint)
    {
        for (int z = (int)MathF.Floor((From.Y - reach) / side); z * side < To.Y + reach; z++)
            for (int x = (int)MathF.Floor((From.X - reach) / side); x * side < To.X + reach; x++)
            {
                var random = new GridRandom(Seed, layer, x, z);
                var place = new Vector2(x + random.Next(), z + random.Next()) * side;
                paint(random, place);
            }
    }
}
