using System.Collections;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>A piece of behaviour or appearance on a scene object.</summary>
public abstract partial class Component : Handle
{
    internal ComponentType Kind = null!;
    internal TickSlots Slots;
    internal bool Created, Running, Started, AwaitsStart;

    /// <summary>Generation counters: coroutines and delayed calls of an earlier generation are cancelled.</summary>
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

    /// <summary>Once, when the object is first active in the scene, before the call that made it so returns.</summary>
    protected virtual void OnCreated() { }

    /// <summary>Each time that object and component become active.</summary>
    protected virtual void OnEnabled() { }

    /// <summary>Once, before the first tick: the object's creator has set it up by now.</summary>
    protected virtual void OnStart() { }

    /// <summary>Each fixed step of 0.02 game seconds.</summary>
    protected virtual void OnStep() { }

    /// <summary>Each frame.</summary>
    protected virtual void OnFrame() { }

    /// <summary>Each frame, between `OnFrame` and `OnLate`: tweens, animators, particles, scroll momentum.</summary>
    private protected virtual void OnMove() { }

    /// <summary>Each frame, after everything has moved.</summary>
    protected virtual void OnLate() { }

    /// <summary>Each time that it stops being active.</summary>
    protected virtual void OnDisabled() { }

    /// <summary>Once, when it is destroyed.</summary>
    protected virtual void OnDestroyed() { }

    /// <summary>The game ends; network and files still work.</summary>
    protected virtual void OnQuit() { }

    /// <summary>Called by `Destroy` at once, before the object is removed at the end of the frame.</summary>
    internal virtual void OnMarkedDestroyed() { }

    protected virtual void OnFocus(bool focused) { }

    protected virtual void OnPause(bool paused) { }

    /// <summary>Starts a coroutine: at once up to its first wait, then frame by frame until it ends or the object is hidden.</summary>
    public Routine Run(IEnumerator body) => Routines.Begin(this, body);

    public void StopRoutines() => RoutineRound++;

    /// <summary>Calls back after some game seconds (or real ones), also while the object is hidden.</summary>
    public DelayedCall After(float seconds, Action action, bool real = false) => DelayedCalls.Begin(this, seconds, 0, action, real);

    /// <summary>Calls back repeatedly, at most once a frame.</summary>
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

/// <summary>Its index plus one in each of the five tick lists; 0 = not in the list.</summary>
[InlineArray(5)]
struct TickSlots
{
    int _first;
}

/// <summary>Notified when the pose of its object, or of one above, has changed since it was last read.</summary>
interface IPoseWatcher
{
    void PoseChanged();
}
