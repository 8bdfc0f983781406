namespace Willowgate;

/// Lights along the border of the areas where nobody may be attacked. They come one by one, so that a long border holds up no frame.
public sealed class SafeBorder : Component
{
    const string Light = "an_quan_qu_yu";

    static SafeBorder? s_shown;

    readonly Queue<Cell> _dark = [];

    /// Lights the border on this map, and takes away that of the last one.
    public static void Show(int map)
    {
        s_shown.Live()?.Owner.Destroy();
        s_shown = null;
        if (MapDefManager.GetSafeAreaInfoByID(map) is not { Count: > 0 } areas)
            return;
        s_shown = new SceneObject("SafeAreas").Add<SafeBorder>();
        foreach (var area in areas)
            foreach (var cell in Along(area.safeArea))
                // What is tall is part of the ground's picture: no light may lie on a roof.
                if (MapControl.Instance.IsWalkOrRun(cell.X, cell.Z) && !MapControl.Instance.IsLucency(cell.X, cell.Z))
                    s_shown._dark.Enqueue(cell);
    }

    /// A cell for each step along each edge, from one corner to the next.
    internal static IEnumerable<Cell> Along(IReadOnlyList<Vector2> corners)
    {
        for (int i = 0; i < corners.Count; i++)
        {
            Vector2 from = corners[i], way = corners[(i + 1) % corners.Count] - from;
            float length = way.Length();
            for (int step = 1; step <= length; step++)
                yield return new((int)MathF.Round(from.X + way.X / length * step), (int)MathF.Round(from.Y + way.Y / length * step));
        }
    }

    protected override void OnFrame()
    {
        if (_dark.TryDequeue(out var cell))
            IUnitEffects.Current.On(Owner, Light, new(Define.CellToWorld(cell), default), once: false);
        else
            Enabled = false;
    }
}
