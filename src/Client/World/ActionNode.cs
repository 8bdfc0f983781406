namespace Willowgate;

/// A state that is to be shown at a time, in the server's milliseconds.
public readonly record struct ActionNode(RemoteState m_state, long m_time);
