namespace Engine;

/// <summary>A rectangle of one colour.</summary>
sealed class Plain : Widget
{
    internal override void Draw(Canvas canvas)
    {
        Rect area = Area;
        canvas.Use(null);
        canvas.Quad(area.X, area.Y, area.Right, area.Top, default, Color);
    }
}
