using System.Numerics;

namespace Engine;

/// <summary>A value from 0 to 1 along a track: slider, progress bar or scroll bar. Works without any widget too.</summary>
public sealed class Slider : Component, IPointer
{
    float _value, _thumbShare, _grip;
    Widget? _bar, _thumb;

    public float Value
    {
        get => _value;
        set
        {
            if (Set(value))
                Changed.Raise(Owner, _value);
        }
    }

    /// <summary>Raised at every change, also by code.</summary>
    public Signal<float> Changed { get; } = new();
    public Signal DragEnded { get; } = new();

    /// <summary>The widget that follows the value: a sprite with its `Fill`, any other with its length.</summary>
    public Widget? Bar { get => _bar; set { _bar = value; Show(); } }

    /// <summary>Full length of `Bar`; 0 = as long as it is now.</summary>
    public int BarLength { get; set; }

    /// <summary>The widget that is moved along the track.</summary>
    public Widget? Thumb { get => _thumb; set { _thumb = value; Show(); } }

    /// <summary>Length of the thumb as a fraction of the track; 0 = it keeps its own.</summary>
    public float ThumbShare
    {
        get => _thumbShare;
        set { if (_thumbShare != value) { _thumbShare = value; Show(); } }
    }

    /// <summary>The number of discrete positions; 0 = continuous.</summary>
    public int Steps { get; set; }

    /// <summary>From the top down instead of from left to right.</summary>
    public bool Vertical { get; set; }

    /// <summary>The view that it scrolls. The wheel over the bar scrolls it too.</summary>
    internal ScrollView? View { get; set; }

    /// <summary>Shows a value and ignores input.</summary>
    public bool ReadOnly { get; set; }

    /// <summary>Raises no signal.</summary>
    public void SetQuietly(float value) => Set(value);

    bool IPointer.TakesDrags => Enabled && !ReadOnly;

    protected override void OnCreated() => Show();

    bool Set(float value)
    {
        value = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
        if (Steps > 1)
            value = MathF.Round(value * (Steps - 1)) / (Steps - 1);
        if (value == _value)
            return false;
        _value = value;
        Show();
        return true;
    }

    void IPointer.OnPointer(in PointerEvent e)
    {
        if (!Enabled || ReadOnly)
            return;
        switch (e.Kind)
        {
            case PointerKind.Press when e.On:
                // A press on the thumb keeps its offset; one beside it moves the thumb there.
                _grip = Along(e.Position) - ThumbMiddle;
                if (Math.Abs(_grip) > ThumbLength / 2)
                {
                    _grip = 0;
                    Follow(e.Position);
                }
                break;
            case PointerKind.Drag:
                Follow(e.Position);
                break;
            case PointerKind.Wheel:
                View?.Wheel(e.Delta.Y);
                break;
            case PointerKind.Press:
                DragEnded.Raise(Owner);
                break;
        }
    }

    void Follow(Vector2 screenPoint)
    {
        float way = Length - ThumbLength;
        if (way > 0)
            Value = (Along(screenPoint) - _grip - ThumbLength / 2) / way;
    }

    /// <summary>The track, around the object.</summary>
    Rect Track => Owner.Get<Widget>()?.Area ?? Owner.Get<Box>()?.Area ?? default;

    float Length => Vertical ? Track.Height : Track.Width;
    float ThumbLength => Thumb.Live() is not { } thumb ? 0 : Vertical ? thumb.Height : thumb.Width;
    float ThumbMiddle => ThumbLength / 2 + _value * (Length - ThumbLength);

    /// <summary>Units from the beginning of the track.</summary>
    float Along(Vector2 screenPoint)
    {
        Vector3 point = Owner.ToLocal(Ui.ToWorld(screenPoint));
        return Vertical ? Track.Top - point.Y : point.X - Track.X;
    }

    void Show()
    {
        if (!Created)
            return;
        if (Bar.Live() is { } bar)
        {
            if (BarLength == 0)
                BarLength = Vertical ? bar.Height : bar.Width;
            int length = Maths.Round(_value * BarLength);
            if (bar is Sprite sprite)
                sprite.Fill = _value;
            else if (Vertical)
                bar.Height = length;
            else
                bar.Width = length;
        }
        if (Thumb.Live() is { } thumb)
            ShowThumb(thumb);
    }

    void ShowThumb(Widget thumb)
    {
        if (_thumbShare > 0)
        {
            // The thumb stays long enough to grab, however long the list.
            int length = (int)Math.Min(Math.Max(_thumbShare * Length, 32), Length);
            if (Vertical)
                thumb.Height = length;
            else
                thumb.Width = length;
        }
        Vector2 middle = thumb.Area.Centre;
        Vector3 place = thumb.Owner.Position;
        if (Vertical)
            place.Y = Track.Top - ThumbMiddle - middle.Y;
        else
            place.X = Track.X + ThumbMiddle - middle.X;
        thumb.Owner.Position = place;
    }
}
