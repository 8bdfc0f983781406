namespace Willowgate;

/// Lights along the border of the areas where nobody may be attacked. They come one by one, so that a long border holds up no frame.
public sealed class SafeBorder : Component
{
    const string Light = "an_quan_qu_yu";

    static SafeBorder? s_shown;

    readonly Queue<Vector2> _dark = [];

    /// Lights the border on this map, and takes away that of the last one.
    public static void Show(int map)
    {
        s_shown.Live()?.Owner.Destroy();
        s_shown = null;
        if (MapDefManager.GetSafeAreaInfoByID(map) is not { Count: > 0 } areas)
            return;
        s_shown = new SceneObject("SafeAreas").Add<SafeBorder>();
        foreach (var area in areas)
            foreach (var place in Along(area.safeArea))
                if (IsOpen((int)MathF.Round(place.X), (int)MathF.Round(place.Y)))
                    s_shown._dark.Enqueue(place);
    }

    /// What is tall is part of the ground's picture: no light may lie on a roof.
    static bool IsOpen(int x, int z) => MapControl.Instance.IsWalkOrRun(x, z) && !MapControl.Instance.IsLucency(x, z);

    /// One for each cell's length along each edge, from one corner to the next; in cells.
    internal static IEnumerable<Vector2> Along(IReadOnlyList<Vector2> corners)
    {
        for (int i = 0; i < corners.Count; i++)
        {
            Vector2 from = corners[i], way = corners[(i + 1) % corners.Count] - from;
            float length = way.Length();
            for (int step = 1; step <= length; step++)
                yield return from + way / length * step;
        }
    }

    protected override void OnFrame()
    {
        if (_dark.TryDequeue(out var place))
            IUnitEffects.Current.On(Owner, Light, new(new(place.X * Define.MapGridX, 0, place.Y * Define.MapGridZ), default), once: false);
        else
            Enabled = false;
    }
}
