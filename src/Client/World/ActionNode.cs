namespace Willowgate;

/// <summary>A queued state and its start time in server milliseconds.</summary>
public readonly record struct ActionNode(RemoteState m_state, long m_time);
