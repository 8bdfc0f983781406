namespace Willowgate;

/// <summary>The state machine of a server-driven unit.</summary>
public sealed class MessageCharacterMachine
    : FSMMachine<MessageCharacterController, CharacterState<CharacterStateType, MessageCharacterController>>
{
    double _entered;

    public MessageCharacterMachine() => m_nextState = PoseState.Idle;

    public float ElapsedSeconds => (float)(Clock.Time - _entered);

    /// <summary>The current state has finished and blocks no other.</summary>
    internal bool IsOver { get; set; }

    public bool Is(CharacterStateType kind) => m_curState?.KindOf(kind) ?? false;
    public bool IsRequested(CharacterStateType kind) => m_nextState?.KindOf(kind) ?? false;

    public void OnEvent(MessageCharacterController unit, string text) => m_curState?.OnEvent(unit, text);

    protected override bool CanSwitch(MessageCharacterController unit)
    {
        bool isUrgent = m_nextState!.Kind is CharacterStateType.DEAD_STATE or CharacterStateType.PUSH_MOVE_STATE
            or CharacterStateType.HIT_STATE;
        if (!isUrgent && m_curState is RemoteState running && running.BlocksNextState(unit))
            return false;
        _entered = Clock.Time;
        IsOver = false;
        return true;
    }
}
