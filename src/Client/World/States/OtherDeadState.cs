namespace Willowgate;

/// <summary>Lasts until the unit is revived or removed.</summary>
public sealed class OtherDeadState(long killer) : RemoteState
{
    public override CharacterStateType Kind => CharacterStateType.DEAD_STATE;

    public override bool IsCanMove() => false;
    public override bool IsCanSkill() => false;

    public override void Enter(MessageCharacterController unit)
    {
        unit.Pose = Pose.Fall;
        unit.CloseAllStateEffect();
        unit.ShowCorpse(killer);
    }

    /// <summary>A unit killed in mid-step still ends on its cell.</summary>
    public override void Frame(MessageCharacterController unit, float seconds)
    {
        if (!unit.MovePath.IsDone)
            unit.MovePath.Advance(unit, seconds);
    }

    /// <summary>A figure that appears after the fall lies already.</summary>
    public override void ResetAnimat(MessageCharacterController unit)
    {
        unit.Pose = Pose.Fall;
        unit.Play("dead", 0, 1);
    }

    public override void Release(MessageCharacterController unit) => unit.UndoDeath();
}
