namespace Willowgate;

/// <summary>One state of an owner whose data it gets with each call.</summary>
public abstract class IState<TData>
{
    public abstract void Enter(TData data);
    public abstract void Update(TData data);
    public abstract void FixedUpdate(TData data);
    public abstract void Release(TData data);
}

/// <summary>Runs one state at a time. A requested state takes over after the present one has had its tick.</summary>
public class FSMMachine<TData, TState> where TState : IState<TData>
{
    /// <summary>The running state, the previous one, and the requested one.</summary>
    public TState? m_curState, m_preState, m_nextState;

    /// <summary>A later request replaces an earlier one; null cancels it.</summary>
    public void NextState(TState? state) => m_nextState = state;

    public TState? GetNextState() => m_nextState;

    /// <summary>The running state; before any runs, the requested one.</summary>
    public TState? GetState() => m_curState ?? m_nextState;

    public virtual void Update(TData data)
    {
        if (m_curState is { } current)
            Guard(current, data, static (state, data) => state.Update(data));
        Switch(data);
    }

    public virtual void FixedUpdate(TData data)
    {
        if (m_curState is { } current)
            Guard(current, data, static (state, data) => state.FixedUpdate(data));
        Switch(data);
    }

    /// <summary>Whether the requested state takes over now. Until it does it waits.</summary>
    protected virtual bool CanSwitch(TData data) => true;

    void Switch(TData data)
    {
        if (m_nextState is not { } requested || !CanSwitch(data))
            return;
        if (m_curState is { } old)
            Guard(old, data, static (state, data) => state.Release(data));
        // Leaving a state may request another one. Cancelling is too late by then: the old one is released.
        var next = m_nextState ?? requested;
        Guard(next, data, static (state, data) => state.Enter(data));
        m_preState = m_curState;
        m_curState = next;
        // A request made during `Enter` is dropped.
        m_nextState = null;
    }

    /// <summary>A state that throws must not be entered again in each frame.</summary>
    static void Guard(TState state, TData data, Action<TState, TData> call)
    {
        try
        {
            call(state, data);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}
