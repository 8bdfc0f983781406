namespace Willowgate;

/// Who leads the hero.
public enum HeroLeader { None, Stick, Press, Wander, Route }

/// The one place that knows who leads the hero, and where to. Whoever leads next takes over from the one before.
public sealed class HeroSteering
{
    /// Seconds after which a frightened hero runs another way.
    const float WanderTurn = 0.5f;

    float _wandered;

    public HeroLeader Leader { get; private set; }

    /// Where stick, press or fear point.
    public Direction? Way { get; private set; }

    public MoveOrWalkState Gait { get; private set; } = MoveOrWalkState.Walk;

    /// A person leads him by hand.
    public bool IsByHand => Leader is HeroLeader.Stick or HeroLeader.Press;

    /// The next use of a leader who has a direction of its own.
    public void Lead(HeroLeader leader, Direction way, MoveOrWalkState gait)
    {
        if (leader != HeroLeader.Wander && Leader == HeroLeader.Wander)
            return;
        if (leader is HeroLeader.Stick or HeroLeader.Press && AutoRealize.instance.IsAutoMove)
            AutoRealize.instance.StopFindWay(false);
        (Leader, Way, Gait) = (leader, way, gait);
        Tell();
    }

    /// The way of `AutoRealize` leads; refused while a person does.
    public bool FollowRoute()
    {
        if (IsByHand || Leader == HeroLeader.Wander)
            return false;
        (Leader, Way, Gait) = (HeroLeader.Route, null, MoveOrWalkState.Run);
        Tell();
        return true;
    }

    public void Wander(bool on, Cell at)
    {
        if (!on)
        {
            Release(HeroLeader.Wander);
            return;
        }
        _wandered = 0;
        Lead(HeroLeader.Wander, RandomWay(at), MoveOrWalkState.Run);
    }

    /// Nobody leads any more, if it was that one.
    public void Release(HeroLeader leader)
    {
        if (Leader != leader)
            return;
        (Leader, Way) = (HeroLeader.None, null);
        Tell();
    }

    public void ReleaseAll() => Release(Leader);

    /// True when fear drives him another way from now on.
    public bool Advance(float seconds, Cell at)
    {
        if (Leader != HeroLeader.Wander || (_wandered += seconds) < WanderTurn)
            return false;
        _wandered = 0;
        Way = RandomWay(at);
        return true;
    }

    /// One that leads somewhere, if there is any.
    static Direction RandomWay(Cell at)
    {
        int first = Maths.Random(0, 8);
        for (int i = 0; i < 8; i++)
            if (Direction.All[(first + i) & 7] is var way && way.From(at) is var next && MapControl.Instance.IsWalkOrRun(next.X, next.Z))
                return way;
        return Direction.All[first];
    }

    /// Other folders read who leads from these.
    void Tell()
    {
        var notes = Helpers.instance;
        notes.MIsJoykeyPress = Leader == HeroLeader.Stick;
        notes.RsRoleStop = notes.YgRoleStop = !IsByHand;
    }
}
