namespace Willowgate;

/// <summary>One floating number: it rises, fastest at the start, and fades in the last third. Distances are interface units.</summary>
public sealed class MoveTextEffect : Component
{
    const float Seconds = 0.7f, Rise = 70, FadeShare = 1 / 3f;
    const float CriticalScale = 1.6f, LandSeconds = 0.12f;

    /// <summary>One for each `HitNumberStyle`; only their looks are used.</summary>
    public List<Label> styles = [];

    [Field] Label lable = null!;
    [Field] Panel panel = null!;

    /// <summary>Its middle drifts from the first place to the second, and starts at that height.</summary>
    float _from, _to, _height;

    float _elapsed;
    bool _isCritical;

    [Own] public HitNumber Number { get; private set; }

    /// <summary>The id of the unit over which it floats.</summary>
    [Own] public long Unit { get; private set; }

    /// <summary>What it needs beside a number that starts now, seen from the foot of its unit's sign: the width of its whole way. Numbers
    /// rise faster at first, so the lower edge is where the new one comes nearest.</summary>
    internal Rect Area =>
        new(Math.Min(_from, _to) - lable.Width / 2f, _height + Rise * Age * Age, Math.Abs(_to - _from) + lable.Width, lable.Size);

    float Age => Math.Min(_elapsed / Seconds, 1);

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
        _to = number.Direction switch
        {
            HUDMoveDirectionType.LEFT => -64,
            HUDMoveDirectionType.RIGHT => 64,
            HUDMoveDirectionType.RIGHTLITTLE => 32,
            _ => 0,
        };
        _isCritical = number.Style == HitNumberStyle.Critical;
        (_elapsed, _height, _from) = (0, height, _to / 2);
        float detour = FaceArea.Detour(place, Area with { Height = Rise + lable.Size });
        (_from, _to) = (_from + detour, _to + detour);
        Owner.WorldPosition = place;
        Owner.Active = true;
        Draw();
    }

    /// <summary>Makes room for a newer number.</summary>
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
        float eased = 1 - (1 - Age) * (1 - Age);
        Vector2 middle = new(Maths.Lerp(_from, _to, eased), _height + Rise * eased + lable.Size / 2f);
        float scale = _isCritical ? Maths.Lerp(CriticalScale, 1, _elapsed / LandSeconds) : 1;
        (panel.Owner.Position, panel.Owner.Scale) = (new(middle, 0), new(scale));
        // The moment in which it is larger is too short to matter.
        float sight = FaceArea.Sight(Owner.WorldPosition, middle, new(lable.Width / 2f, lable.Size / 2f));
        panel.Alpha = Math.Min((1 - Age) / FadeShare, sight);
    }
}
