namespace Willowgate;

/// <summary>Follows the path that the server has sent.</summary>
public sealed class OtherMoveState : RemoteState
{
    /// <summary>Moves come cell by cell; the walk animation continues this long in case the next one is late.</summary>
    const double NextMoveGraceSeconds = 0.2;

    public static readonly OtherMoveState Instance = new();

    public override CharacterStateType Kind => CharacterStateType.MOVE_STATE;

    static Pose PoseOf(MessageCharacterController unit) =>
        unit.move_state is MoveOrWalkState.Walk or MoveOrWalkState.ZuoJiWalk ? Pose.Walk : Pose.Run;

    public override void Enter(MessageCharacterController unit) => unit.Pose = PoseOf(unit);
    public override void ResetAnimat(MessageCharacterController unit) => unit.Pose = PoseOf(unit);

    public override void Frame(MessageCharacterController unit, float seconds)
    {
        unit.Pose = PoseOf(unit);
        unit.MovePath.Advance(unit, seconds);
    }

    public override void Update(MessageCharacterController unit)
    {
        if (unit.MovePath.IsDone && (unit.MovePath.IsFinalTarget || Clock.Time >= unit.MovePath.ArrivalTime + NextMoveGraceSeconds))
            unit.FinishState();
    }
}
