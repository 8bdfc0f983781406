using System.Collections;
using System.Runtime.CompilerServices;

namespace Engine;

/// A piece of behaviour or appearance on a scene object.
public abstract partial class Component : Handle
{
    internal ComponentType Kind = null!;
    internal TickSlots Slots;
    internal bool Created, Running, Started, AwaitsStart;

    /// Generation counters: coroutines and delayed calls of an earlier generation are cancelled.
    internal int RoutineRound, CallRound;

    bool _enabled = true;

    [Own] public SceneObject Owner { get; internal set; } = null!;

    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value || !IsAlive)
                return;
            MainThread.Check();
            _enabled = value;
            Lifecycle.Settle(this);
        }
    }

    /// Once, when the object is first active in the scene, before the call that made it so returns.
    protected virtual void OnCreated() { }

    /// Each time that object and component become active.
    protected virtual void OnEnabled() { }

    /// Once, before the first tick: the object's creator has set it up by now.
    protected virtual void OnStart() { }

    /// Each fixed step of 0.02 game seconds.
    protected virtual void OnStep() { }

    /// Each frame.
    protected virtual void OnFrame() { }

    /// Each frame, between `OnFrame` and `OnLate`: tweens, animators, particles, scroll momentum.
    private protected virtual void OnMove() { }

    /// Each frame, after everything has moved.
    protected virtual void OnLate() { }

    /// Each time that it stops being active.
    protected virtual void OnDisabled() { }

    /// Once, when it is destroyed.
    protected virtual void OnDestroyed() { }

    /// The game ends; network and files still work.
    protected virtual void OnQuit() { }

    /// Called by `Destroy` at once, before the object is removed at the end of the frame.
    internal virtual void OnMarkedDestroyed() { }

    protected virtual void OnFocus(bool focused) { }

    protected virtual void OnPause(bool paused) { }

    /// Starts a coroutine: at once up to its first wait, then frame by frame until it ends or the object is hidden.
    public Routine Run(IEnumerator body) => Routines.Begin(this, body);

    public void StopRoutines() => RoutineRound++;

    /// Calls back after some game seconds (or real ones), also while the object is hidden.
    public DelayedCall After(float seconds, Action action, bool real = false) => DelayedCalls.Begin(this, seconds, 0, action, real);

    /// Calls back repeatedly, at most once a frame.
    public DelayedCall Every(float first, float interval, Action action, bool real = false) =>
        DelayedCalls.Begin(this, first, Math.Max(interval, float.Epsilon), action, real);

    public void CancelCalls() => CallRound++;

    public void Destroy() => Lifecycle.Destroy(this);
    public void DestroyNow() => Lifecycle.DestroyNow(this);

    internal void Call(Callback callback, bool value = false)
    {
        try
        {
            switch (callback)
            {
                case Callback.Created: OnCreated(); break;
                case Callback.Enabled: OnEnabled(); break;
                case Callback.Start: OnStart(); break;
                case Callback.Step: OnStep(); break;
                case Callback.Frame: OnFrame(); break;
                case Callback.Move: OnMove(); break;
                case Callback.Redraw: RunRedraws(); break;
                case Callback.Late: OnLate(); break;
                case Callback.Disabled: OnDisabled(); break;
                case Callback.Destroyed: OnDestroyed(); break;
                case Callback.Quit: OnQuit(); break;
                case Callback.Focus: OnFocus(value); break;
                case Callback.Pause: OnPause(value); break;
            }
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}

enum Callback { Created, Enabled, Start, Step, Frame, Move, Redraw, Late, Disabled, Destroyed, Quit, Focus, Pause }

/// Its index plus one in each of the five tick lists; 0 = not in the list.
[InlineArray(5)]
struct TickSlots
{
    int _first;
}

/// Notified when the pose of its object, or of one above, has changed since it was last read.
interface IPoseWatcher
{
    void PoseChanged();
}
