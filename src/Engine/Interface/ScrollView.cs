using System.Numerics;

namespace Engine;

public enum Movement { Vertical, Horizontal, Both }

/// <summary>Scrolls the contents of its object's panel by drag, fling and wheel: the panel and its clip rectangle move in opposite
/// directions. Their positions are the only state; code may set both as a pair.</summary>
public sealed class ScrollView : Component
{
    /// <summary>Decay of the momentum per second: after a drag, after a wheel turn, past the end.</summary>
    const float DragFade = 4, WheelFade = 12, PastFade = 30;

    /// <summary>The speed, in units per second, below which the motion stops.</summary>
    const float Slowest = 8;

    /// <summary>Below this speed what was aimed at still lies under the finger when it comes down.</summary>
    const float SlowFling = 100;

    Vector2 _speed, _lastOffset, _reportedOffset;
    float _fade;
    bool _held, _dragging, _settles, _stopDue, _setsBar;
    Rect? _bounds;
    Slider? _barX, _barY;

    public Movement Movement { get; set; }

    /// <summary>The contents can be dragged past their ends and spring back.</summary>
    public bool Elastic { get; set; } = true;

    /// <summary>Contents that fit do not move.</summary>
    public bool OnlyIfNeeded { get; set; } = true;

    /// <summary>How far the contents glide on after a drag; 0 = not at all.</summary>
    public float Momentum { get; set; } = 1;

    /// <summary>Units per wheel notch.</summary>
    public float WheelStep { get; set; } = 120;

    /// <summary>The horizontal scroll bar; hidden while the content fits.</summary>
    public Slider? BarX { get => _barX; set => SetBar(ref _barX, value); }

    /// <summary>The vertical scroll bar; hidden while the content fits.</summary>
    public Slider? BarY { get => _barY; set => SetBar(ref _barY, value); }

    public Signal DragStarted { get; } = new();
    public Signal DragFinished { get; } = new();

    /// <summary>Raised in each frame in which the scroll position has changed, for any reason.</summary>
    public Signal Moved { get; } = new();

    /// <summary>Once after each drag, wheel turn or move of a bar, when the motion has stopped.</summary>
    public Signal Stopped { get; } = new();

    /// <summary>The content bounds, in the panel's units. An assigned value is kept; `null` = measure the widgets again.</summary>
    [Own]
    public Rect? Bounds
    {
        get => _bounds ?? Ui.Bounds(Owner, Owner);
        set => _bounds = value;
    }

    Panel? Panel => Owner.Get<Panel>();

    /// <summary>How far the contents have scrolled from the start: up, and to the left.</summary>
    [Own]
    public Vector2 Offset
    {
        get => Panel is { } panel ? -panel.ClipOffset : default;
        set => MoveBy(value - Offset);
    }

    internal bool IsFlung => _fade == DragFade && _speed.Length() > SlowFling;

    /// <summary>It is dragged or glides on; `Stopped` follows.</summary>
    public bool IsMoving => _dragging || _stopDue;

    internal bool CanMove => Enabled && IsAlive && (!OnlyIfNeeded || Range() != default);

    /// <summary>The largest offset; the smallest is 0.</summary>
    Vector2 Range()
    {
        if (Panel is not { } panel)
            return default;
        Vector4 clip = panel.ClipRect;
        Rect bounds = Bounds!.Value;
        float x = Movement == Movement.Vertical ? 0 : Math.Min(clip.X + clip.Z / 2 - bounds.Right, 0);
        float y = Movement == Movement.Horizontal ? 0 : Math.Max(clip.Y - clip.W / 2 - bounds.Y, 0);
        // Less than a unit counts as no range.
        return new(x > -1 ? 0 : x, y < 1 ? 0 : y);
    }

    static Vector2 Inside(Vector2 offset, Vector2 end) => new(Math.Clamp(offset.X, end.X, 0), Math.Clamp(offset.Y, 0, end.Y));

    public void ToStart()
    {
        Halt();
        Offset = default;
    }

    /// <summary>0 = start, 1 = end. Does nothing while the content fits.</summary>
    public void ScrollTo(float x, float y)
    {
        Vector2 end = Range();
        if (end == default)
            return;
        Halt();
        Offset = end * new Vector2(Math.Clamp(x, 0, 1), Math.Clamp(y, 0, 1));
    }

    /// <summary>Brings overscrolled content back into range. False when there is nothing to do.</summary>
    public bool Restrict(bool atOnce)
    {
        Vector2 offset = Offset, way = Inside(offset, Range()) - offset;
        if (way == default)
            return false;
        if (atOnce)
            MoveBy(way);
        else
            Spring.Begin(Owner, Owner.Position + new Vector3(way, 0));
        return true;
    }

    /// <summary>The smallest move that brings an area, in the panel's units, into view; zero if it is.</summary>
    public Vector2 OffsetToShow(Vector2 min, Vector2 max)
    {
        if (Panel is not { } panel)
            return default;
        Vector4 clip = panel.ClipRect;
        Vector2 centre = new Vector2(clip.X, clip.Y) + panel.ClipOffset, half = new(clip.Z / 2, clip.W / 2);
        return new(Way(min.X, max.X, centre.X - half.X, centre.X + half.X), Way(min.Y, max.Y, centre.Y - half.Y, centre.Y + half.Y));

        static float Way(float min, float max, float from, float to)
        {
            float low = from - min, high = to - max;
            // An area larger than the view is shown when it fills the view.
            return low > 0 == high > 0 && low != 0 && high != 0 ? (Math.Abs(low) < Math.Abs(high) ? low : high) : 0;
        }
    }

    public void MoveBy(Vector2 delta)
    {
        if (Panel is { } panel)
            Move(panel, delta);
    }

    /// <summary>Moves a panel and its clip rectangle in opposite directions.</summary>
    internal static void Move(Panel panel, Vector2 delta)
    {
        panel.Owner.Position += new Vector3(delta, 0);
        panel.ClipOffset -= delta;
    }

    /// <summary>A press stops the motion; `on` false is the release.</summary>
    public void Press(bool on)
    {
        if (on)
        {
            if (!Enabled)
                return;
            _held = true;
            Halt();
            Rest();
            return;
        }
        if (!_held)
            return;
        _held = false;
        if (!_dragging)
        {
            Restrict(atOnce: false);
            return;
        }
        _dragging = false;
        _stopDue = _settles = true;
        _fade = DragFade;
        _speed *= Momentum;
        DragFinished.Raise(Owner);
        if (!Running)
            Finish();
    }

    public void Drag(Vector2 delta)
    {
        if (!Enabled || !_held)
            return;
        if (!_dragging)
        {
            _dragging = true;
            _speed = default;
            _lastOffset = Offset;
            DragStarted.Raise(Owner);
        }
        Vector2 end = Range();
        if (OnlyIfNeeded && end == default)
            return;
        delta = Along(delta);
        if (Elastic)
            MoveBy(DampOverscroll(UndampOverscroll(Offset, end) + delta, end) - Offset);
        else
            Offset = Inside(Offset + delta, end);
    }

    /// <summary>Scrolls by wheel notches; wheel up = toward the start.</summary>
    public void Wheel(float delta)
    {
        Vector2 end = Range();
        if (!Enabled || _held || (OnlyIfNeeded && end == default))
            return;
        if (_fade != WheelFade)
            Halt();
        _fade = WheelFade;
        _stopDue = _settles = true;
        _speed += (end.Y == 0 && end.X != 0 ? new(1, 0) : new Vector2(0, -1)) * (delta * WheelStep * WheelFade);
    }

    protected override void OnEnabled()
    {
        _lastOffset = _reportedOffset = Offset;
        Listen(_barX, true);
        Listen(_barY, true);
    }

    protected override void OnDisabled()
    {
        Listen(_barX, false);
        Listen(_barY, false);
        if (!_held)
            Finish();
    }

    private protected override void OnMove()
    {
        float seconds = Math.Clamp(Clock.RealDelta, 0.001f, 0.1f);
        if (_dragging)
            // Only the last few frames count, so that a pause before the release means no fling.
            _speed = Vector2.Lerp(_speed, (Offset - _lastOffset) / seconds, 1 - MathF.Exp(-25 * seconds));
        else if (_speed != default)
            ApplyMomentum(seconds);
        else if (_stopDue && Owner.Get<Spring>() is not { Enabled: true } && !(_settles && Restrict(atOnce: false)))
            Rest();
        else
            _settles = false;
        _lastOffset = Offset;
        ShowBars();
        if (_reportedOffset == _lastOffset)
            return;
        _reportedOffset = _lastOffset;
        Moved.Raise(Owner);
    }

    void ApplyMomentum(float seconds)
    {
        // Code has set the position meanwhile: that ends the motion.
        if (Offset != _lastOffset)
        {
            _speed = default;
            _settles = false;
            return;
        }
        Vector2 end = Range(), way = _speed * ((1 - MathF.Exp(-_fade * seconds)) / _fade);
        _speed *= MathF.Exp(-_fade * seconds);
        if (_speed.Length() < Slowest)
        {
            way += _speed / _fade;
            _speed = default;
        }
        Vector2 aim = Offset + way, inside = Inside(aim, end);
        if (aim != inside)
        {
            if (Elastic && _fade != WheelFade)
                _speed *= MathF.Exp(-PastFade * seconds);
            else
            {
                aim = inside;
                _speed = default;
            }
        }
        Offset = aim;
    }

    /// <summary>Stops momentum and spring where they are.</summary>
    void Halt()
    {
        _speed = default;
        if (Owner.Get<Spring>() is { } spring)
            spring.Enabled = false;
    }

    void Rest()
    {
        if (!_stopDue)
            return;
        _stopDue = false;
        Stopped.Raise(Owner);
    }

    /// <summary>It is hidden, so the motion can end at once. With the view, what listens to it may be destroyed too.</summary>
    void Finish()
    {
        if (!_stopDue || !IsAlive)
            return;
        Halt();
        Restrict(atOnce: true);
        Rest();
    }

    Vector2 Along(Vector2 delta) => new(Movement == Movement.Vertical ? 0 : delta.X, Movement == Movement.Horizontal ? 0 : delta.Y);

    // Past an end the contents follow the drag at half speed.

    static Vector2 DampOverscroll(Vector2 offset, Vector2 end) => offset - (offset - Inside(offset, end)) / 2;
    static Vector2 UndampOverscroll(Vector2 offset, Vector2 end) => offset + (offset - Inside(offset, end));

    // Bars

    void SetBar(ref Slider? bar, Slider? value)
    {
        if (Running)
            Listen(bar, false);
        bar = value;
        if (Running)
            Listen(bar, true);
    }

    void Listen(Slider? bar, bool on)
    {
        if (bar is null)
            return;
        bar.View = on ? this : null;
        if (!on)
        {
            bar.Changed.Remove(FollowBar);
            return;
        }
        bar.Changed.Add(FollowBar);
        // The contents may reach below the bar, which must be hit all the same.
        if (bar.IsAlive)
            bar.Owner.GetOrAdd<Panel>().Depth = (Panel?.Depth ?? 0) + 1;
    }

    void FollowBar()
    {
        if (_setsBar)
            return;
        Vector2 end = Range();
        Halt();
        Offset = new(_barX is null ? Offset.X : end.X * _barX.Value, _barY is null ? Offset.Y : end.Y * _barY.Value);
        _stopDue = true;
    }

    void ShowBars()
    {
        if (_barX.Live() is null && _barY.Live() is null)
            return;
        Vector2 end = Range(), offset = Offset;
        Vector4 clip = Panel?.ClipRect ?? default;
        _setsBar = true;
        ShowBar(_barX, -offset.X, -end.X, clip.Z);
        ShowBar(_barY, offset.Y, end.Y, clip.W);
        _setsBar = false;
    }

    static void ShowBar(Slider? bar, float offset, float end, float view)
    {
        if (bar.Live() is null)
            return;
        bar!.Owner.Active = end > 0;
        if (end <= 0)
            return;
        bar.ThumbShare = view / (view + end);
        bar.Value = offset / end;
    }
}
