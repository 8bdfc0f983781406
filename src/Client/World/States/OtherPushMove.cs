namespace Willowgate;

/// <summary>The caster's cell and the push's target cell.</summary>
public readonly record struct PushMoveInfo(Vector3 casterPos, Vector3 targetPos);

/// <summary>A knock-back: slides to the target, fastest at the start.</summary>
public sealed class OtherPushMove(PushMoveInfo push) : RemoteState
{
    const float SlideSeconds = 0.15f, DurationSeconds = 0.6f;

    Vector3 _from;
    bool _isCancelled;

    public override CharacterStateType Kind => CharacterStateType.PUSH_MOVE_STATE;

    public override bool BlocksNextState(MessageCharacterController unit) => !_isCancelled && !unit.m_machine.IsOver;
    public override void CancelSlide() => _isCancelled = true;

    public override void Enter(MessageCharacterController unit)
    {
        _from = unit.Owner.Position;
        unit.Pose = Pose.Flinch;
        // Towards the blow, or, if nobody is seen to deal it, towards where it comes from.
        unit.Face(push.casterPos != default ? push.casterPos : unit.m_info.m_pos * 2 - push.targetPos);
    }

    public override void Frame(MessageCharacterController unit, float seconds)
    {
        if (!_isCancelled)
            unit.Owner.Position =
                Maths.Lerp(_from, CharacterMovePath.World(push.targetPos), MathF.Sqrt(unit.m_machine.ElapsedSeconds / SlideSeconds));
    }

    public override void Update(MessageCharacterController unit)
    {
        if (unit.m_machine.ElapsedSeconds >= DurationSeconds)
            unit.FinishState();
    }

    public override void OnEvent(MessageCharacterController unit, string text)
    {
        if (text == "HitOver" && unit.m_machine.ElapsedSeconds >= SlideSeconds)
            unit.FinishState();
    }

    /// <summary>A path that arrived during the push continues from its target.</summary>
    public override void Release(MessageCharacterController unit)
    {
        if (!_isCancelled)
            unit.SnapTo(push.targetPos, endsPath: unit.MovePath.IsDone);
    }

    public override void Skip(MessageCharacterController unit) => Release(unit);

    public override void ResetAnimat(MessageCharacterController unit) => unit.Pose = Pose.Flinch;
}
