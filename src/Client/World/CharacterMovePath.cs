namespace Willowgate;

/// <summary>Moves a unit from its position to the cell that the server sent last.</summary>
public sealed class CharacterMovePath
{
    /// <summary>Fraction of the remaining turn made in 1/60 s.</summary>
    const float TurnRate = 0.35f;

    Vector3 _target;
    Quaternion _facing = Quaternion.Identity;
    float _speedFactor = 1;
    bool _isTurned, _hasExtrapolated;

    /// <summary>The unit has reached the target.</summary>
    public bool IsDone { get; private set; } = true;

    /// <summary>The target came with a stop: no further move is expected.</summary>
    public bool IsFinalTarget { get; private set; }

    public double ArrivalTime { get; private set; }

    public Vector3 Target => _target;

    /// <summary>Sets the next target. A unit that extrapolated in the wrong direction adjusts its speed to arrive on time.</summary>
    public void AddNode(Vector3 from, Vector3 to, bool isEnd)
    {
        _speedFactor = 1;
        if (_hasExtrapolated && to.X != _target.X && to.Z != _target.Z && from != to)
            _speedFactor = Vector3.Distance(World(_target), World(to)) / Vector3.Distance(World(from), World(to));
        _hasExtrapolated = false;
        _target = to;
        (IsDone, IsFinalTarget, _isTurned) = (false, isEnd, false);
    }

    public void Cancel() => IsDone = true;

    /// <summary>Moves for that long, ending exactly on the target.</summary>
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
            unit.Owner.Rotation = unit.TurnsAtOnce ? _facing : Maths.Slerp(now, _facing, 1 - MathF.Pow(1 - TurnRate, Clock.Delta * 60));
    }

    /// <summary>A cell's world position.</summary>
    public static Vector3 World(Vector3 cell) => new(cell.X * Define.MapGridX, 0, cell.Z * Define.MapGridZ);
}
