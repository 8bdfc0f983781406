namespace Willowgate;

/// <summary>Lights along the borders of the safe areas. One is created each frame, so that a long border causes no hitch.</summary>
public sealed class SafeBorder : Component
{
    const string Light = "an_quan_qu_yu";

    static SafeBorder? s_shown;

    readonly Queue<Vector2> _pending = [];

    /// <summary>Replaces the previous map's lights with this map's.</summary>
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
                    s_shown._pending.Enqueue(place);
    }

    /// <summary>Buildings are part of the ground picture, so a light there would lie on a roof.</summary>
    static bool IsOpen(int x, int z) => MapControl.Instance.IsWalkOrRun(x, z) && !MapControl.Instance.IsLucency(x, z);

    /// <summary>One for each cell's length along each edge, from one corner to the next; in cells.</summary>
    internal static IEnumerable<Vector2> Along(IReadOnlyList<Vector2> corners)
    {
        for (int i = 0; i < corners.Count; i++)
        {
            Vector2 from = corners[i], edge = corners[(i + 1) % corners.Count] - from;
            float length = edge.Length();
            for (int step = 1; step <= length; step++)
                yield return from + edge / length * step;
        }
    }

    protected override void OnFrame()
    {
        if (_pending.TryDequeue(out var place))
            IUnitEffects.Current.On(Owner, Light, new(new(place.X * Define.MapGridX, 0, place.Y * Define.MapGridZ), default), once: false);
        else
            Enabled = false;
    }
}
