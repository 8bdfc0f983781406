namespace Willowgate;

public enum CharacterStateType
{
    IDLE_STATE, FIGHT_IDLE_STATE, DEAD_STATE, MOVE_STATE, PUSH_MOVE_STATE, SKILL_STATE, HIT_STATE, GROW_STATE,
    ZUOJI_IDLE_START, COMMON_STATE, SINGLE_STUNTSTATE, PAIR_MOVE, ON_MOUNT, DOWN_MOUNT,
}

/// Holds nothing; scripts may make one.
public sealed class OtherStateType;

/// What a character does at the moment. Heroes, pets and all whom the server drives have states of this form.
public abstract class CharacterState<T, U> : IState<U> where T : struct, Enum
{
    /// Its own kind; scripts and other folders ask by it.
    public abstract T Kind { get; }

    public virtual bool KindOf(T kind) => EqualityComparer<T>.Default.Equals(kind, Kind);

    public virtual bool IsCanMove() => true;
    public virtual bool IsCanSkill() => true;

    /// The figure has raised an event of its clip.
    public virtual void OnEvent(U owner, string text) { }

    /// The figure has come, or another one: it takes the pose of this state.
    public virtual void ResetAnimat(U owner) { }

    public override void Enter(U owner) { }
    public override void Update(U owner) { }
    public override void FixedUpdate(U owner) { }
    public override void Release(U owner) { }
}
