namespace Willowgate;

/// A character that goes only where the server sends it.
public abstract class MessageCharacterController : CharacterBase
{
    [Own] public bool m_bDead { get; protected set; }

    /// The gait of its present move.
    [Own] public MoveOrWalkState move_state { get; set; } = MoveOrWalkState.Run;

    [Own] public MessageCharacterMachine m_machine { get; } = new();

    /// A move from cell to cell, with the server's times in milliseconds.
    public virtual void Move(Vector3 from, Vector3 to, long start, long end, MoveOrWalkState gait) { }
    public virtual void Stop(Vector3 from, Vector3 to, long start, long end, float rotate) { }

    public void Skill(gs2c_use_skill cast) { }
    public virtual void SkillEffect(gs2c_skill_special_effect effect) { }

    public void Idle() { }
    public void FightIdle() { }
    public void Grow() { }
    public void OtherActionPlay(RoleActionDef row) { }

    /// The record names another figure, or another weapon.
    public virtual void ChangeModelMesh() { }
    public void ChangeWeaponMesh() { }

    public override void OnHit(long caster) { }
    public override void OnDead(long caster) { }
    public override void OnAnimationDead(long caster) { }
    public override void ResetAlive() { }
    public override void OnPushMove(long caster, Vector3 cell, int skill, Vector3 casterCell) { }
    public override void OnSkillMove(Vector3 cell, int skill) { }
    public override void OnShowHitEffect(SkillDef row) { }
    public override void Teleport(Vector3 cell) { }
}

public sealed class MessageCharacterMachine : FSMMachine<MessageCharacterController, CharacterState<CharacterStateType, MessageCharacterController>>;
