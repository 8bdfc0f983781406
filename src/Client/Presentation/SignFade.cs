namespace Willowgate;

/// Under a control of the main screen only a faint name is left of a unit's overhead sign. A companion's sign is hidden under its owner's,
/// where both would be unreadable, and on the face of an owner who rides.
public sealed class SignFade : Component
{
    const float FadeSeconds = 0.15f, CoveredAlpha = 0.4f;

    /// How far a rider's face reaches below his sign.
    const float FaceHeight = 110;

    /// The usual size of a sign, in its own units.
    static readonly Vector3 s_halfSize = new(50, 36, 0);

    [Field] SceneObject health = null!, name = null!;

    internal CharacterBase Unit = null!;

    int _testedVersion = -1;
    float _alpha = 1, _wantedAlpha = 1;

    protected override void OnFrame()
    {
        if (_testedVersion != SignCovers.Version && Camera.Main is { } camera)
        {
            _testedVersion = SignCovers.Version;
            bool isCovered = IsCovered(camera);
            _wantedAlpha = IsUnderOwner(camera.Owner) ? 0 : isCovered ? CoveredAlpha : 1;
            // Without a name the bar stays.
            health.Active = !isCovered || !name.Active;
        }
        if (_alpha == _wantedAlpha)
            return;
        float step = Clock.Delta / FadeSeconds;
        _alpha = Math.Clamp(_wantedAlpha, _alpha - step, _alpha + step);
        Owner.Get<Panel>()!.Alpha = _alpha;
    }

    bool IsCovered(Camera camera)
    {
        var middle = camera.WorldToScreen(Owner.ToWorld(new(0, s_halfSize.Y, 0))).AsVector2();
        var corner = camera.WorldToScreen(Owner.ToWorld(new(s_halfSize.X, 0, 0))).AsVector2();
        return SignCovers.Overlap(middle, Vector2.Abs(corner - middle));
    }

    bool IsUnderOwner(SceneObject view)
    {
        var master = Unit.m_info.masterId == 0 ? null : CharacterManager.instance.GetCharacter(Unit.m_info.masterId);
        if ((master?.mBind as UIBind)?.Head is not { Owner.ActiveInScene: true } other || Owner.Below<HUDHead>() is not { } own)
            return false;
        var offset = (other.Owner.WorldPosition - own.Owner.WorldPosition) / UIBind.Scale;
        float right = Vector3.Dot(offset, view.Right), up = Vector3.Dot(offset, view.Up);
        float face = master?.IsMount() == true ? FaceHeight : 0;
        return Math.Abs(right) < own.Extent.X + other.Extent.X && up < own.Extent.Y + face && -up < other.Extent.Y;
    }
}

/// Tracks the screen rectangles of the controls below its object, for `SignFade`.
public sealed class SignCovers : Component
{
    const float RefreshSeconds = 0.1f;

    /// The fraction of a control's sprite that counts as covering; the rest is its shadow or rounded corners.
    const float CoveringShare = 0.8f;

    static readonly List<(Vector2 Middle, Vector2 HalfSize)> s_areas = [];

    readonly List<Sprite> _controls = [];

    /// Incremented whenever the rectangles are measured again.
    public static int Version { get; private set; }

    /// Whether a control overlaps this area of the screen.
    public static bool Overlap(Vector2 middle, Vector2 halfSize)
    {
        foreach (var area in s_areas)
            if (Vector2.Abs(area.Middle - middle) - area.HalfSize - halfSize is { X: < 0, Y: < 0 })
                return true;
        return false;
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
