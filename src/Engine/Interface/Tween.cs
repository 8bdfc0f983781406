using System.Numerics;

namespace Engine;

/// <summary>What a tween changes. `Angles` interpolates each axis separately, not by the shortest arc; `Look` turns to face the point `To`;
/// a shake has its amounts in `To`, fades out and ends where it began.</summary>
public enum TweenOf { Position, Angles, Scale, Color, Alpha, Size, World, Look, ShakePosition, ShakeAngles, ShakeScale }

public enum Ease { Linear, In, Out, InOut }

public enum Repeat { Once, Loop, PingPong }

/// <summary>Animates its object's position, rotation, colour or size over time. Runs while it is enabled.</summary>
public sealed class Tween : Component
{
    float _way, _wait;
    bool _backward, _begun;
    long _since = -1;
    Vector4 _rest;
    Quaternion _turned;

    public TweenOf Of { get; set; }

    /// <summary>The value at the start. An alpha is in the first component, a size in the first two.</summary>
    public Vector4 From { get; set; }

    /// <summary>The value at the end, in the same form as `From`. For a look and a shake see `TweenOf`.</summary>
    public Vector4 To { get; set; }

    public float Duration { get; set; } = 1;

    /// <summary>Seconds before it starts from either end.</summary>
    public float Delay { get; set; }

    public Ease Ease { get; set; }
    public Repeat Repeat { get; set; }

    /// <summary>Uses real time, so it continues while game time is slowed or stopped.</summary>
    public bool Real { get; set; }

    /// <summary>Raised at the end: true at `To`, false back at `From`.</summary>
    public Signal<bool> Ended { get; } = new();

    bool Shakes => Of >= TweenOf.ShakePosition;

    /// <summary>Tweens from the current value to a new one.</summary>
    public static Tween Begin(SceneObject o, TweenOf of, Vector4 to, float seconds)
    {
        var tween = Find(o, of) ?? o.Add<Tween>();
        tween.Rest();
        tween.Of = of;
        tween.From = tween.Value;
        tween.To = to;
        tween.Duration = seconds;
        tween.Delay = 0;
        tween.Ease = Ease.Linear;
        tween.Repeat = Repeat.Once;
        tween.Real = false;
        tween._way = 0;
        tween.Play();
        if (seconds <= 0)
            tween.Show(1);
        return tween;
    }

    public static Tween Begin(SceneObject o, TweenOf of, Vector3 to, float seconds) => Begin(o, of, to.AsVector4(), seconds);
    public static Tween Begin(SceneObject o, TweenOf of, float to, float seconds) => Begin(o, of, new Vector4(to, 0, 0, 0), seconds);

    /// <summary>The time that a move takes at a speed in units a second.</summary>
    public static float Seconds(Vector3 from, Vector3 to, float speed) => speed <= 0 ? 0 : Vector3.Distance(from, to) / speed;

    /// <summary>Starts, or reverses where it is.</summary>
    public void Play(bool forward = true)
    {
        if (_backward == forward)
            _wait = 0;
        _backward = !forward;
        _since = Clock.Frame;
        Enabled = true;
    }

    /// <summary>Puts the object back to `From`.</summary>
    public void ToStart()
    {
        Rest();
        _way = 0;
        _backward = false;
        Show(0);
    }

    protected override void OnEnabled() => _since = Clock.Frame;

    protected override void OnDisabled()
    {
        if (Shakes)
            Rest();
    }

    private protected override void OnMove()
    {
        if (!_begun)
        {
            _begun = true;
            _rest = Value;
            _turned = Owner.WorldRotation;
            _wait = _way == (_backward ? 1 : 0) ? Delay : 0;
        }
        // The time before it was started does not count.
        bool fresh = _since == Clock.Frame;
        float seconds = fresh ? 0 : Real ? Clock.RealDelta : Clock.Delta;
        float late = seconds - _wait;
        _wait = Math.Max(-late, 0);
        if (late > 0)
            _way += (_backward ? -1 : 1) * (Duration > 0 ? late / Duration : 1);
        // Allows for rounding in the sum of frame times.
        bool arrived = _wait == 0 && (_backward ? _way <= 1e-5f : _way >= 1 - 1e-5f);
        if (arrived && !fresh)
            Arrive();
        else
            Show(Math.Clamp(_way, 0, 1));
    }

    void Arrive()
    {
        switch (Repeat)
        {
            case Repeat.Loop when Duration > 0:
                _way -= MathF.Floor(_way + 1e-5f);
                Show(Math.Clamp(_way, 0, 1));
                return;
            case Repeat.PingPong when Duration > 0:
                _way = Math.Clamp(_backward ? -_way : 2 - _way, 0, 1);
                _backward = !_backward;
                Show(_way);
                return;
        }
        bool forward = !_backward;
        _way = forward ? 1 : 0;
        Show(_way);
        _begun = false;
        Enabled = false;
        Ended.Raise(Owner, forward);
    }

    /// <summary>An interrupted shake restores the original position.</summary>
    void Rest()
    {
        if (_begun && Shakes)
            Value = _rest;
        _begun = false;
    }

    void Show(float way)
    {
        float eased = Ease switch
        {
            Ease.In => way * way,
            Ease.Out => way * (2 - way),
            Ease.InOut => way * way * (3 - 2 * way),
            _ => way,
        };
        if (Of == TweenOf.Look)
            Owner.WorldRotation =
                Maths.Slerp(_begun ? _turned : Owner.WorldRotation, Maths.Look(To.AsVector3() - Owner.WorldPosition), eased);
        else if (!Shakes)
            Value = Vector4.Lerp(From, To, eased);
        else if (_begun)
            Value = _rest + To * new Vector4(RandomUnit, RandomUnit, RandomUnit, 0) * (1 - eased);
    }

    static float RandomUnit => Maths.Random(-1f, 1f);

    /// <summary>The present value of what it changes.</summary>
    Vector4 Value
    {
        get => Of switch
        {
            TweenOf.Position or TweenOf.ShakePosition => Owner.Position.AsVector4(),
            TweenOf.Angles or TweenOf.ShakeAngles => Owner.Angles.AsVector4(),
            TweenOf.Scale or TweenOf.ShakeScale => Owner.Scale.AsVector4(),
            TweenOf.World => Owner.WorldPosition.AsVector4(),
            TweenOf.Color => Widget?.Color ?? Vector4.One,
            TweenOf.Alpha => new(Widget?.Alpha ?? Owner.Get<Panel>()?.Alpha ?? 1, 0, 0, 0),
            TweenOf.Size => new(Widget?.Width ?? 0, Widget?.Height ?? 0, 0, 0),
            _ => default,
        };
        set
        {
            var v = value.AsVector3();
            switch (Of)
            {
                case TweenOf.Position or TweenOf.ShakePosition: Owner.Position = v; break;
                case TweenOf.Angles or TweenOf.ShakeAngles: Owner.Angles = v; break;
                case TweenOf.Scale or TweenOf.ShakeScale: Owner.Scale = v; break;
                case TweenOf.World: Owner.WorldPosition = v; break;
                case TweenOf.Color when Widget is { } widget: widget.Color = value; break;
                case TweenOf.Alpha when Widget is { } widget: widget.Alpha = value.X; break;
                case TweenOf.Alpha when Owner.Get<Panel>() is { } panel: panel.Alpha = value.X; break;
                case TweenOf.Size when Widget is { } widget:
                    widget.Width = Maths.Round(value.X);
                    widget.Height = Maths.Round(value.Y);
                    break;
            }
        }
    }

    Widget? Widget => Owner.Get<Widget>();

    static Tween? Find(SceneObject o, TweenOf of)
    {
        foreach (var component in o.Components)
            if (component is Tween { IsAlive: true } tween && tween.Of == of)
                return tween;
        return null;
    }
}
