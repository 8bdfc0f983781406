namespace Willowgate;

/// Who leads the hero.
public enum SteeringSource { None, Stick, Press, Wander, Route }

/// The one place that knows who leads the hero, and where to. Whoever leads next takes over from the one before.
public sealed class HeroSteering
{
    /// Seconds after which a frightened hero runs another way.
    const float WanderTurnSeconds = 0.5f;

    float _wanderSeconds;

    public SteeringSource Source { get; private set; }

    /// Where stick, press or fear point.
    public Direction? Heading { get; private set; }

    public MoveOrWalkState Gait { get; private set; } = MoveOrWalkState.Walk;

    /// A person leads him by hand.
    public bool IsManual => Source is SteeringSource.Stick or SteeringSource.Press;

    /// The next use of a leader who has a direction of its own.
    public void Steer(SteeringSource source, Direction way, MoveOrWalkState gait)
    {
        if (source != SteeringSource.Wander && Source == SteeringSource.Wander)
            return;
        if (source is SteeringSource.Stick or SteeringSource.Press && AutoRealize.instance.IsAutoMove)
            AutoRealize.instance.StopFindWay(false);
        (Source, Heading, Gait) = (source, way, gait);
        PublishFlags();
    }

    /// The way of `AutoRealize` leads; refused while a person does.
    public bool FollowRoute()
    {
        if (IsManual || Source == SteeringSource.Wander)
            return false;
        (Source, Heading, Gait) = (SteeringSource.Route, null, MoveOrWalkState.Run);
        PublishFlags();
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

    /// Nobody leads any more, if it was that one.
    public void Release(SteeringSource source)
    {
        if (Source != source)
            return;
        (Source, Heading) = (SteeringSource.None, null);
        PublishFlags();
    }

    public void ReleaseAll() => Release(Source);

    /// True when fear drives him another way from now on.
    public bool Advance(float seconds, Cell at)
    {
        if (Source != SteeringSource.Wander || (_wanderSeconds += seconds) < WanderTurnSeconds)
            return false;
        _wanderSeconds = 0;
        Heading = RandomHeading(at);
        return true;
    }

    /// One that leads somewhere, if there is any.
    static Direction RandomHeading(Cell at)
    {
        int first = Maths.Random(0, 8);
        for (int i = 0; i < 8; i++)
            if (Direction.All[(first + i) & 7] is var way && way.From(at) is var next && MapControl.Instance.IsWalkOrRun(next.X, next.Z))
                return way;
        return Direction.All[first];
    }

    /// Other folders read who leads from these.
    void PublishFlags()
    {
        var flags = Helpers.instance;
        flags.MIsJoykeyPress = Source == SteeringSource.Stick;
        flags.RsRoleStop = flags.YgRoleStop = !IsManual;
    }
}
