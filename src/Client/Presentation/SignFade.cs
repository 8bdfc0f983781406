namespace Willowgate;

/// Under a control of the main screen only a faint name is left of a unit's overhead sign. A companion's sign is hidden under its owner's,
/// where both would be unreadable, and on the face of an owner who rides; that of a monster on the hero's face, unless it is his target.
public sealed class SignFade : Component
{
    const float CoveredAlpha = 0.4f;

    /// The usual size of a sign, in its own units.
    static readonly Vector3 s_halfSize = new(50, 36, 0);

    [Field] SceneObject health = null!, name = null!;

    internal CharacterBase Unit = null!;

    Panel _panel = null!;
    int _testedVersion = -1;
    float _wantedAlpha = 1;

    protected override void OnCreated() => _panel = Owner.Get<Panel>()!;

    protected override void OnFrame()
    {
        if (_testedVersion != SignCovers.Version && Camera.Main is { } camera)
        {
            _testedVersion = SignCovers.Version;
            bool isCovered = SignCovers.Cover(camera, Owner.ToWorld(new(0, s_halfSize.Y, 0)), Owner.ToWorld(new(s_halfSize.X, 0, 0)));
            _wantedAlpha = IsUnderOwner(camera.Owner) || IsOnHerosFace(camera.Owner) ? 0 : isCovered ? CoveredAlpha : 1;
            // Without a name the bar stays.
            health.Active = !isCovered || !name.Active;
        }
        SignCovers.Fade(_panel, _wantedAlpha);
    }

    bool IsUnderOwner(SceneObject view)
    {
        var master = Unit.m_info.masterId == 0 ? null : CharacterManager.instance.GetCharacter(Unit.m_info.masterId);
        if ((master?.mBind as UIBind)?.Head is not { Owner.ActiveInScene: true } other || Owner.Below<HUDHead>() is not { } own)
            return false;
        var away = UIBind.OnScreen(own.Owner.WorldPosition - other.Owner.WorldPosition, view);
        return (Math.Abs(away.X) < own.Extent.X + other.Extent.X && away.Y < other.Extent.Y && away.Y + own.Extent.Y > 0)
            || (master.IsMount() && FaceArea.IsCovered(away, own.Extent));
    }

    /// The sign of his target goes aside instead.
    bool IsOnHerosFace(SceneObject view) => Unit is MonsterBase && Unit != GameGlobalData.instance.seleteCharacter
        && (Unit.mBind as UIBind)?.Head is { } own && FaceArea.IsHeroCoveredBy(own, view);
}

/// Tracks the screen rectangles of the controls below its object, for whatever stands in the world and fades under them.
public sealed class SignCovers : Component
{
    const float RefreshSeconds = 0.1f, FadeSeconds = 0.15f;

    /// The fraction of a control's sprite that counts as covering; the rest is its shadow or rounded corners.
    const float CoveringShare = 0.8f;

    static readonly List<(Vector2 Middle, Vector2 HalfSize)> s_areas = [];

    readonly List<Sprite> _controls = [];

    /// Incremented whenever the rectangles are measured again.
    public static int Version { get; private set; }

    /// Whether a control overlaps the upright rectangle in the world with this middle and corner.
    public static bool Cover(Camera camera, Vector3 middle, Vector3 corner)
    {
        var centre = camera.WorldToScreen(middle).AsVector2();
        var halfSize = Vector2.Abs(camera.WorldToScreen(corner).AsVector2() - centre);
        foreach (var area in s_areas)
            if (Vector2.Abs(area.Middle - centre) - area.HalfSize - halfSize is { X: < 0, Y: < 0 })
                return true;
        return false;
    }

    public static void Fade(Panel panel, float alpha)
    {
        if (panel.Alpha != alpha)
            panel.Alpha = Maths.Towards(panel.Alpha, alpha, Clock.Delta / FadeSeconds);
    }

    protected override void OnStart()
    {
        Owner.AllBelow(_controls);
        _controls.RemoveAll(static sprite => sprite.Owner.Get<Box>() is null || sprite.Owner.Above<ScrollView>() is not null);
        Every(0, RefreshSeconds, Measure);
    }

    protected override void OnDisabled() => Clear();

    static void Clear()
    {
        s_areas.Clear();
        Version++;
    }

    void Measure()
    {
        Clear();
        foreach (var control in _controls)
        {
            if (!control.IsAlive || !control.Owner.ActiveInScene)
                continue;
            var area = control.Area;
            var middle = Ui.ToScreen(control.Owner.ToWorld(new(area.Centre, 0)));
            var corner = Ui.ToScreen(control.Owner.ToWorld(new(area.X, area.Y, 0)));
            s_areas.Add((middle, Vector2.Abs(corner - middle) * CoveringShare));
        }
    }
}
