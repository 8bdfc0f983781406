using SkiaSharp;

namespace Willowgate.ContentBuilder.Art.Ground;

/// The part of the ground that is painted now, in scene units.
sealed record View(SKCanvas Canvas, Vector2 From, Vector2 To, int Seed)
{
    /// Calls `paint` once for each square of a grid that may reach into the view, at a chance place within the square.
    public void Each(int layer, float side, float reach, Action<Dice, Vector2> paint)
    {
        for (int z = (int)MathF.Floor((From.Y - reach) / side); z * side < To.Y + reach; z++)
            for (int x = (int)MathF.Floor((From.X - reach) / side); x * side < To.X + reach; x++)
            {
                var dice = new Dice(Seed, layer, x, z);
                var place = new Vector2(x + dice.Next(), z + dice.Next()) * side;
                paint(dice, place);
            }
    }
}
