namespace Willowgate;

/// The way of a character from where it stands to the cell that the server named last.
public sealed class CharacterMovePath
{
    /// How much of the way to a new direction a figure turns in a sixtieth of a second.
    const float TurnRate = 0.35f;

    Vector3 _target;
    Quaternion _facing = Quaternion.Identity;
    float _speedFactor = 1;
    bool _isTurned, _hasExtrapolated;

    /// It stands on the last cell that was named.
    public bool IsDone { get; private set; } = true;

    /// The server has said that the way ends there.
    public bool IsFinalTarget { get; private set; }

    /// When it came there.
    public double ArrivalTime { get; private set; }

    public Vector3 Target => _target;

    /// The next part of the way. Who has run on beyond the last one runs so fast that both meet at its end.
    public void AddNode(Vector3 from, Vector3 to, bool isEnd)
    {
        _speedFactor = 1;
        if (_hasExtrapolated && to.X != _target.X && to.Z != _target.Z && from != to)
            _speedFactor = Vector3.Distance(World(_target), World(to)) / Vector3.Distance(World(from), World(to));
        _hasExtrapolated = false;
        _target = to;
        (IsDone, IsFinalTarget, _isTurned) = (false, isEnd, false);
    }

    /// What is left of it is not gone.
    public void Cancel() => IsDone = true;

    /// Goes on for so many seconds, and lands exactly.
    public void Advance(MessageCharacterController unit, float seconds)
    {
        var goal = World(_target);
        var place = unit.Owner.Position;
        if (!_isTurned || !IsDone)
            Turn(unit, goal - place with { Y = 0 });
        if (IsDone)
            return;
        place = Maths.Towards(place with { Y = 0 }, goal, unit.Pace(place, goal) * _speedFactor * seconds);
        unit.Owner.Position = place;
        if (place == goal)
            Arrive(unit);
    }

    void Arrive(MessageCharacterController unit)
    {
        var last = unit.m_info.m_pos;
        unit.m_info.m_pos = _target;
        if (unit.Extrapolates && !IsFinalTarget && last != _target)
        {
            _target += _target - last;
            (_hasExtrapolated, _speedFactor) = (true, 0.8f);
            return;
        }
        (IsDone, ArrivalTime) = (true, Clock.Time);
        unit.OnArrived();
    }

    void Turn(MessageCharacterController unit, Vector3 way)
    {
        if (way.LengthSquared() > 1e-8f)
        {
            _facing = Maths.Look(way);
            unit.m_info.m_dir = Maths.Normal(way);
        }
        else if (_isTurned)
            return;
        var now = unit.Owner.Rotation;
        _isTurned = Maths.Same(now, _facing);
        if (!_isTurned)
            unit.Owner.Rotation = Maths.Slerp(now, _facing, 1 - MathF.Pow(1 - TurnRate, Clock.Delta * 60));
    }

    /// Where a cell lies.
    public static Vector3 World(Vector3 cell) => new(cell.X * Define.MapGridX, 0, cell.Z * Define.MapGridZ);
}
