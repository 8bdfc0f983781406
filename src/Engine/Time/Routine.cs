using System.Collections;

namespace Engine;

/// <summary>A coroutine: a method that runs over many frames.</summary>
public sealed class Routine : IPending
{
    readonly Component _owner;
    readonly IEnumerator _body;
    readonly int _round;
    object? _wait;
    double _begun;
    long _frame;
    bool _done;

    internal Routine(Component owner, IEnumerator body)
    {
        (_owner, _body, _round) = (owner, body, owner.RoutineRound);
        _done = !owner.IsAlive || !owner.Owner.ActiveInScene;
    }

    public bool Done => _done || _owner.RoutineRound != _round;

    public void Stop() => _done = true;

    internal bool IsDue(bool endOfFrame)
    {
        bool atEnd = ReferenceEquals(_wait, Wait.EndOfFrame);
        if (atEnd != endOfFrame || (!atEnd && _frame == Clock.Frame))
            return false;
        return _wait switch
        {
            Wait wait => wait.IsOver(_begun),
            IPending pending => pending.Done,
            _ => true,
        };
    }

    /// <summary>Runs until the next yield.</summary>
    internal void Continue()
    {
        if (Done)
            return;
        try
        {
            if (!_body.MoveNext())
            {
                _done = true;
                return;
            }
            _wait = _body.Current;
            if (_wait is not (null or Wait or IPending))
                throw new InvalidOperationException($"A routine cannot wait for {_wait.GetType().Name}.");
            _begun = _wait is Wait wait ? wait.Begin() : 0;
            _frame = Clock.Frame;
        }
        catch (Exception e)
        {
            _done = true;
            Log.Exception(e);
        }
    }
}

static class Routines
{
    static readonly List<Routine> s_all = [];

    public static Routine Begin(Component owner, IEnumerator body)
    {
        MainThread.Check();
        var routine = new Routine(owner, body);
        routine.Continue();
        if (!routine.Done)
            s_all.Add(routine);
        return routine;
    }

    public static void Run(bool endOfFrame)
    {
        int count = s_all.Count, kept = 0;
        for (int i = 0; i < count; i++)
        {
            var routine = s_all[i];
            if (!routine.Done && IsDue(routine, endOfFrame))
                routine.Continue();
            if (!routine.Done)
                s_all[kept++] = routine;
        }
        // Coroutines started meanwhile move up behind the surviving ones.
        s_all.RemoveRange(kept, count - kept);
    }

    static bool IsDue(Routine routine, bool endOfFrame)
    {
        try
        {
            return routine.IsDue(endOfFrame);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            routine.Stop();
            return false;
        }
    }

    public static void Clear() => s_all.Clear();
}
