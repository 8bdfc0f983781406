namespace Willowgate;

/// Where another player looks, and how near he is to where he was stopped.
public sealed partial class PlayerBase
{
    const float Unset = -1;

    float _finalYaw = Unset;

    /// He will look that way, in degrees, when he has come to the end of his way.
    public void UpdateRotate(float heading) => (_finalYaw, isServerStop) = (heading, true);

    /// He looks toward a cell, in one of the eight directions.
    public void UpdateRotate(Vector3 own, Vector3 target)
    {
        if (Toward(target - own) is { } way)
            Owner.Angles = new(0, way.Yaw, 0);
    }

    void ApplyFinalYaw()
    {
        if (_finalYaw == Unset)
            return;
        Owner.Angles = new(0, _finalYaw, 0);
        _finalYaw = Unset;
    }

    static Direction? Toward(Vector3 way) => Direction.Between(default, new(Math.Sign(way.X), Math.Sign(way.Z)));

    /// The picture of a flat figure: 1 to 8 for one who stands or walks, 9 to 16 for one who runs, 0 when the way is no step.
    public static float GetDirectionAnimIndex(Vector3 direction, MoveOrWalkState state)
    {
        if (Toward(direction) is not { } way || !Maths.Same(direction with { Y = 0 }, new(way.X, 0, way.Z)))
            return 0;
        return way.Sprite + (state == MoveOrWalkState.Run ? 8 : 0);
    }

    /// He is still more than a world unit away from where he was stopped.
    public bool GetReachTarget() =>
        MovePath.IsFinalTarget && !MovePath.IsDone && Vector3.Distance(Owner.Position, CharacterMovePath.World(MovePath.Target)) > 1;

    /// Stands on the cell where he was stopped if he is nearly there, else goes on to it.
    public void BestCoordinate()
    {
        if (MovePath.IsFinalTarget && !MovePath.IsDone)
            Stop(MovePath.Target, MovePath.Target, 0, 0, Unset);
    }
}
