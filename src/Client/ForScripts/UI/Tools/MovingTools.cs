namespace Willowgate;

/// <summary>Bobs up and down, after a random delay.</summary>
public sealed class Tool_Floating : Component
{
    /// <summary>The phase grows by this much each sixtieth of a second.</summary>
    public float perRadian = 0.1f;
    public float radius = 3;

    Vector3 _home;
    double _startsAt;

    protected override void OnStart()
    {
        _home = Owner.WorldPosition;
        _startsAt = Clock.Time + Maths.Random(0.3f, 2f);
    }

    protected override void OnFrame()
    {
        if (Clock.Time >= _startsAt)
            Owner.WorldPosition = _home + new Vector3(0, (float)Math.Cos((Clock.Time - _startsAt) * 60 * perRadian) * radius, 0);
    }
}

/// <summary>Shakes by up to `aspect` along each axis.</summary>
public sealed class Tool_Shake : Component
{
    public Vector3 aspect;
    public float time = 3;
    public bool loop;

    public void onShakeComplete()
    {
        if (loop)
            After(0, Shake);
    }

    protected override void OnStart() => Shake();

    void Shake() => Tween.Begin(Owner, TweenOf.ShakePosition, aspect, time).Ended.Set(onShakeComplete);
}

public sealed class Tool_Destroy : Component
{
    public float delaySeconds = 4;

    protected override void OnStart() => Owner.Destroy(delaySeconds);
}

/// <summary>Flies along a curve, then closes in on a target, if there is one, and destroys its object.</summary>
public sealed class HelperCurve : Component
{
    const float NearEnough = 0.2f;

    static readonly Vector3 s_aboveTarget = new(0, 0.8f, 0);

    public enum AXIS { X, Y, Z }

    /// <summary>`Left_Right` chooses at random.</summary>
    public enum OffsetDir { Left, Right, Left_Right }

    public Vector3 StartPoint, EndPoint;
    public Vector2 MidOffset = new(0.5f);
    public AXIS axis;
    public OffsetDir offsetDir = OffsetDir.Left_Right;
    public float Speed = 2;
    public SceneObject? tragetTran;

    /// <summary>Has no effect: the object goes, and this component with it.</summary>
    public bool RemoveOnEnd;

    Bezier? _curve;

    public void Reset()
    {
        _curve = new(StartPoint, EndPoint, Speed, axis, MidOffset, offsetDir);
        Owner.Position = StartPoint;
    }

    protected override void OnStart() => Reset();

    protected override void OnStep()
    {
        if (_curve is { bEnd: false })
            Owner.Position = _curve.UpdatePos();
        else if (tragetTran.Live()?.Position + s_aboveTarget is { } goal && Vector3.Distance(Owner.Position, goal) > NearEnough)
            Owner.Position = (Owner.Position + goal) / 2;
        else
            Owner.Destroy();
    }
}

/// <summary>A quadratic curve. `midOffset` places its control point: along and beside the straight line,
/// both as fractions of its length.</summary>
public sealed class Bezier
{
    readonly Vector3 _start, _end, _along, _aside;
    readonly float _speed;
    readonly HelperCurve.OffsetDir _side;

    Vector3 _control;
    float _time;

    public Bezier(Vector3 start, Vector3 end, float speed, HelperCurve.AXIS axis, Vector2 midOffset, HelperCurve.OffsetDir side)
    {
        (_start, _end) = (start, end);
        (_speed, _side) = (speed, side);
        var way = end - start;
        var normal = axis switch { HelperCurve.AXIS.X => Vector3.UnitX, HelperCurve.AXIS.Y => Vector3.UnitY, _ => Vector3.UnitZ };
        _along = way * midOffset.X;
        _aside = Maths.Normal(Vector3.Cross(way, normal)) * way.Length() * midOffset.Y;
        Reset();
    }

    public bool bEnd => _time > 1;

    public void Reset()
    {
        bool isLeft = _side == HelperCurve.OffsetDir.Left || (_side == HelperCurve.OffsetDir.Left_Right && Maths.Random(0, 2) == 0);
        _control = _start + _along + (isLeft ? -_aside : _aside);
        _time = 0;
    }

    /// <summary>The point one frame or step further on.</summary>
    public Vector3 UpdatePos()
    {
        _time += Clock.Delta * _speed;
        return Maths.Lerp(Maths.Lerp(_start, _control, _time), Maths.Lerp(_control, _end, _time), _time);
    }
}
