namespace Willowgate;

/// What steers the hero.
public enum SteeringSource { None, Stick, Press, Wander, Route }

/// What steers the hero, and in which direction. A new source replaces the previous one.
public sealed class HeroSteering
{
    /// A feared hero changes direction at this interval.
    const float WanderTurnSeconds = 0.5f;

    float _wanderSeconds;

    public SteeringSource Source { get; private set; }

    /// The direction of stick, press or fear.
    public Direction? Heading { get; private set; }

    public MoveOrWalkState Gait { get; private set; } = MoveOrWalkState.Walk;

    /// The player is steering manually.
    public bool IsManual => Source is SteeringSource.Stick or SteeringSource.Press;

    /// Steers in a direction. Fear overrides all other sources.
    public void Steer(SteeringSource source, Direction way, MoveOrWalkState gait)
    {
        if (source != SteeringSource.Wander && Source == SteeringSource.Wander)
            return;
        if (source is SteeringSource.Stick or SteeringSource.Press && AutoRealize.instance.IsAutoMove)
            AutoRealize.instance.StopFindWay(false);
        (Source, Heading, Gait) = (source, way, gait);
    }

    /// Hands the steering to the route of `AutoRealize`; refused during manual steering and fear.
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

    /// Ends the steering if that source has it.
    public void Release(SteeringSource source)
    {
        if (Source != source)
            return;
        (Source, Heading) = (SteeringSource.None, null);
    }

    public void ReleaseAll() => Release(Source);

    /// True when fear has just picked a new direction.
    public bool Advance(float seconds, Cell at)
    {
        if (Source != SteeringSource.Wander || (_wanderSeconds += seconds) < WanderTurnSeconds)
            return false;
        _wanderSeconds = 0;
        Heading = RandomHeading(at);
        return true;
    }

    /// A direction whose next cell is walkable, if there is one.
    static Direction RandomHeading(Cell at)
    {
        int first = Maths.Random(0, 8);
        for (int i = 0; i < 8; i++)
            if (Direction.All[(first + i) & 7] is var way && way.From(at) is var next && MapControl.Instance.IsWalkOrRun(next.X, next.Z))
                return way;
        return Direction.All[first];
    }
}
