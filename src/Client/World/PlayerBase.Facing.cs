namespace Willowgate;

/// <summary>Another player's facing, and the distance to their stop cell.</summary>
public sealed partial class PlayerBase
{
    const float Unset = -1;

    float _finalYaw = Unset;

    /// <summary>Sets the yaw, in degrees, that is applied when the path ends.</summary>
    public void UpdateRotate(float heading) => (_finalYaw, isServerStop) = (heading, true);

    /// <summary>Faces a cell, in one of the eight directions.</summary>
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

    /// <summary>The sprite index of a 2D figure: 1 to 8 standing or walking, 9 to 16 running, 0
    /// when the direction is not one step.</summary>
    public static float GetDirectionAnimIndex(Vector3 direction, MoveOrWalkState state)
    {
        if (Toward(direction) is not { } way || !Maths.Same(direction with { Y = 0 }, new(way.X, 0, way.Z)))
            return 0;
        return way.Sprite + (state == MoveOrWalkState.Run ? 8 : 0);
    }

    /// <summary>True while the player is more than a world unit from their stop cell.</summary>
    public bool GetReachTarget() =>
        MovePath.IsFinalTarget && !MovePath.IsDone && Vector3.Distance(Owner.Position, CharacterMovePath.World(MovePath.Target)) > 1;

    /// <summary>Snaps to the stop cell when near, else walks on to it.</summary>
    public void BestCoordinate()
    {
        if (MovePath.IsFinalTarget && !MovePath.IsDone)
            Stop(MovePath.Target, MovePath.Target, 0, 0, Unset);
    }
}
