namespace Willowgate;

/// <summary>Under a control of the main screen, on the hero's face and under his sign only a faint name is left of a unit's overhead sign.
/// A monster's is hidden on his face, and a companion's on its owner's and under its owner's sign. That of his target goes aside instead.
/// Titles reach so high that they fade by themselves where a control covers nothing else.</summary>
public sealed class SignFade : Component
{
    const float CoveredAlpha = 0.4f;

    [Field] SceneObject health = null!, name = null!;
    [Field] Panel titles = null!;

    internal CharacterBase Unit = null!;

    Panel _panel = null!;
    int _testedVersion = -1;
    float _wantedAlpha = 1, _wantedTitleAlpha = 1;

    protected override void OnCreated() => _panel = Owner.Get<Panel>()!;

    protected override void OnFrame()
    {
        if (_testedVersion != SignCovers.Version && Camera.Main is { } camera && HeadOf(Unit) is { } sign)
        {
            _testedVersion = SignCovers.Version;
            bool isOnHero = !Unit.mMainCharacter && Unit != GameGlobalData.instance.seleteCharacter
                && LiesOn(MainCharacter.instance?.controller, sign, camera.Owner);
            bool isCovered = isOnHero || IsUnderControl(camera, sign, 0, sign.TitlesFrom);
            _wantedAlpha = (isOnHero && Unit is MonsterBase) || LiesOn(Master, sign, camera.Owner) ? 0 : isCovered ? CoveredAlpha : 1;
            _wantedTitleAlpha = !isCovered && IsUnderControl(camera, sign, sign.TitlesFrom, sign.Extent.Y) ? CoveredAlpha : 1;
            // Without a name the bar stays.
            health.Active = !isCovered || !name.Active;
        }
        SignCovers.Fade(_panel, _wantedAlpha);
        SignCovers.Fade(titles, _wantedTitleAlpha);
    }

    /// <summary>Whether a control covers the part of the sign between these heights.</summary>
    static bool IsUnderControl(Camera camera, HUDHead sign, float from, float to) => from < to
        && SignCovers.Cover(camera, sign.Owner.ToWorld(new(0, (from + to) / 2, 0)), sign.Owner.ToWorld(new(sign.Extent.X, from, 0)));

    CharacterBase? Master => Unit.m_info.masterId == 0 ? null : CharacterManager.instance.GetCharacter(Unit.m_info.masterId);

    static HUDHead? HeadOf(CharacterBase? unit) => (unit?.mBind as UIBind)?.Head;

    /// <summary>Whether the sign lies on this person's face or under his sign; a monster's is needed in a
    /// fight, and only leaves the face.</summary>
    bool LiesOn(CharacterBase? person, HUDHead sign, SceneObject view) => HeadOf(person) is { Owner.ActiveInScene: true } other
        && FaceArea.IsOn(other, sign.Owner.WorldPosition, sign.Extent, view, withSign: Unit is not MonsterBase);
}

/// <summary>Tracks the screen rectangles of the controls below its object, for whatever stands in the world and fades under them.</summary>
public sealed class SignCovers : Component
{
    const float RefreshSeconds = 0.1f, FadeSeconds = 0.15f;

    /// <summary>The fraction of a control's sprite that counts as covering; the rest is its shadow or rounded corners.</summary>
    const float CoveringShare = 0.8f;

    /// <summary>The picture behind texts of the main screen.</summary>
    const string Ground = "hud";

    static readonly List<(Vector2 Middle, Vector2 HalfSize)> s_areas = [];

    readonly List<Widget> _controls = [];

    /// <summary>Incremented whenever the rectangles are measured again. Whatever stands in the world looks then what it covers.</summary>
    public static int Version { get; private set; }

    /// <summary>Whether a control overlaps the upright rectangle in the world with this middle and corner.</summary>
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
        _controls.RemoveAll(static control => !Covers(control) || control.Owner.Above<ScrollView>() is not null);
        Every(0, RefreshSeconds, Measure);
    }

    protected override void OnDisabled() => Clear();

    static void Clear()
    {
        s_areas.Clear();
        Version++;
    }

    /// <summary>A control, the caption of a button, and what lies behind texts.</summary>
    static bool Covers(Widget widget) => widget switch
    {
        Label => widget.Owner.Parent?.Get<Button>() is not null,
        Sprite sprite => sprite.Picture == Ground || widget.Owner.Get<Box>() is not null,
        _ => false,
    };

    void Measure()
    {
        Clear();
        foreach (var control in _controls)
        {
            if (!control.IsAlive || !control.Owner.ActiveInScene)
                continue;
            var area = control.Area;
            if (area.Width == 0)
                continue;
            var middle = Ui.ToScreen(control.Owner.ToWorld(new(area.Centre, 0)));
            var corner = Ui.ToScreen(control.Owner.ToWorld(new(area.X, area.Y, 0)));
            s_areas.Add((middle, Vector2.Abs(corner - middle) * CoveringShare));
        }
    }
}
