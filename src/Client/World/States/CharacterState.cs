namespace Willowgate;

public enum CharacterStateType
{
    IDLE_STATE, FIGHT_IDLE_STATE, DEAD_STATE, MOVE_STATE, PUSH_MOVE_STATE, SKILL_STATE, HIT_STATE, GROW_STATE,
    ZUOJI_IDLE_START, COMMON_STATE, SINGLE_STUNTSTATE, PAIR_MOVE, ON_MOUNT, DOWN_MOUNT,
}

/// <summary>A state of the hero, a pet or a server-driven unit.</summary>
public abstract class CharacterState<T, U> : IState<U> where T : struct, Enum
{
    public abstract T Kind { get; }

    public virtual bool KindOf(T kind) => EqualityComparer<T>.Default.Equals(kind, Kind);

    public virtual bool IsCanMove() => true;
    public virtual bool IsCanSkill() => true;

    /// <summary>An animation event of the model.</summary>
    public virtual void OnEvent(U owner, string text) { }

    /// <summary>Applies this state's pose to a newly loaded model.</summary>
    public virtual void ResetAnimat(U owner) { }

    public override void Enter(U owner) { }
    public override void Update(U owner) { }
    public override void FixedUpdate(U owner) { }
    public override void Release(U owner) { }
}
