namespace Willowgate;

/// <summary>What steers the hero.</summary>
public enum SteeringSource { None, Stick, Press, Wander, Route }

/// <summary>What steers the hero, and in which direction. A new source replaces the previous one.</summary>
public sealed class HeroSteering
{
    /// <summary>A feared hero changes direction at this interval.</summary>
    const float WanderTurnSeconds = 0.5f;

    float _wanderSeconds;

    public SteeringSource Source { get; private set; }

    /// <summary>The direction of stick, press or fear.</summary>
    public Direction? Heading { get; private set; }

    public MoveOrWalkState Gait { get; private set; } = MoveOrWalkState.Walk;

    /// <summary>The player is steering manually.</summary>
    public bool IsManual => Source is SteeringSource.Stick or SteeringSource.Press;

    /// <summary>Steers in a direction. Fear overrides all other sources.</summary>
    public void Steer(SteeringSource source, Direction way, MoveOrWalkState gait)
    {
        if (source != SteeringSource.Wander && Source == SteeringSource.Wander)
            return;
        if (source is SteeringSource.Stick or SteeringSource.Press && AutoRealize.instance.IsAutoMove)
            AutoRealize.instance.StopFindWay(false);
        (Source, Heading, Gait) = (source, way, gait);
    }

    /// <summary>Hands the steering to the route of `AutoRealize`; refused during manual steering and fear.</summary>
    public bool FollowRoute()
    {
        if (IsManual || Source == SteeringSource.Wander)
            return false;
        (Source, Heading, Gait) = (SteeringSource.Route, null, MoveOrWalkState.Run);
        return true;
    }

    public void Wander(bool on, Cell at)
    {
        if (!on)
        {
            Release(SteeringSource.Wander);
            return;
        }
        _wanderSeconds = 0;
        Steer(SteeringSource.Wander, RandomHeading(at), MoveOrWalkState.Run);
    }

    /// <summary>Ends the steering if that source has it.</summary>
    public void Release(SteeringSource source)
    {
        if (Source != source)
            return;
        (Source, Heading) = (SteeringSource.None, null);
    }

    public void ReleaseAll() => Release(Source);

    /// <summary>True when fear has just picked a new direction.</summary>
    public bool Advance(float seconds, Cell at)
    {
        if (Source != SteeringSource.Wander || (_wanderSeconds += seconds) < WanderTurnSeconds)
            return false;
        _wanderSeconds = 0;
        Heading = RandomHeading(at);
        return true;
    }

    /// <summary>A direction whose next cell is walkable, if there is one.</summary>
    static Direction RandomHeading(Cell at)
    {
        int first = Maths.Random(0, 8);
        for (int i = 0; i < 8; i++)
            if (Direction.All[(first + i) & 7] is var way && way.From(at) is var next && MapControl.Instance.IsWalkOrRun(next.X, next.Z))
                return way;
        return Direction.All[first];
    }
}
