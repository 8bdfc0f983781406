namespace Willowgate;

/// One floating number: it rises, fastest at the start, and fades in the last third. Distances are interface units.
public sealed class MoveTextEffect : Component
{
    const float Seconds = 0.7f, Rise = 70, FadeShare = 1 / 3f;
    const float CriticalScale = 1.6f, LandSeconds = 0.12f;

    /// One for each `HitNumberStyle`; only their looks are used.
    public List<Label> styles = [];

    [Field] Label lable = null!;
    [Field] Panel panel = null!;

    float _elapsed, _drift, _detour, _height;
    bool _isCritical;

    [Own] public HitNumber Number { get; private set; }

    /// The id of the unit over which it floats.
    [Own] public long Unit { get; private set; }

    /// How far above the head its lower and upper edges are now.
    internal float Bottom => _height + Rise * Eased;
    internal float Top => Bottom + lable.Size;

    internal float Width => lable.Width;

    /// To the right of the other number, and above it, as the camera sees them: now or after their drift, whichever is nearer.
    /// Numbers of one unit drift apart by themselves.
    internal Vector2 AwayFrom(MoveTextEffect other)
    {
        if (Camera.Main?.Owner is not { } view)
            return default;
        var away = UIBind.OnScreen(Owner.WorldPosition - other.Owner.WorldPosition, view);
        float now = away.X + panel.Owner.Position.X - other.panel.Owner.Position.X;
        float later = away.X + _detour + _drift - other._detour - other._drift;
        return away with { X = Math.Abs(now) < Math.Abs(later) ? now : later };
    }

    float Eased => 1 - MathF.Pow(1 - Math.Min(_elapsed / Seconds, 1), 2);

    public void StartMove(HitNumber number, Vector3 place, long unit, float height)
    {
        (Number, Unit) = (number, unit);
        var style = styles[(int)number.Style];
        lable.Text = number.Text;
        lable.Size = style.Size;
        lable.TopColor = style.TopColor;
        lable.BottomColor = style.BottomColor;
        lable.Outline = style.Outline;
        lable.OutlineWidth = style.OutlineWidth;
        _drift = number.Direction switch
        {
            HUDMoveDirectionType.LEFT => -64,
            HUDMoveDirectionType.RIGHT => 64,
            HUDMoveDirectionType.RIGHTLITTLE => 32,
            _ => 0,
        };
        _isCritical = number.Style == HitNumberStyle.Critical;
        (_elapsed, _height) = (0, height);
        float scale = _isCritical ? CriticalScale : 1;
        _detour = FaceArea.Detour(place, lable.Width / 2f, scale, _drift / 2, _drift, height, height + Rise + style.Size);
        Owner.WorldPosition = place;
        Owner.Active = true;
        Draw();
    }

    /// Makes room for a newer number.
    internal void Lift(float by) => _height += by;

    protected override void OnFrame()
    {
        _elapsed += Clock.Delta;
        if (_elapsed < Seconds)
            Draw();
        else
            HUDText.instance.Free(this);
    }

    void Draw()
    {
        Vector2 middle = new(_detour + _drift * (0.5f + Eased / 2), Bottom + lable.Size / 2f);
        float scale = _isCritical ? Maths.Lerp(CriticalScale, 1, _elapsed / LandSeconds) : 1;
        (panel.Owner.Position, panel.Owner.Scale) = (new(middle, 0), new(scale));
        float sight = FaceArea.Sight(Owner.WorldPosition, middle, new Vector2(lable.Width, lable.Size) * scale / 2);
        panel.Alpha = Math.Min((1 - _elapsed / Seconds) / FadeShare, sight);
    }
}
