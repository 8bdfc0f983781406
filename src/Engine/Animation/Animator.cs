using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Animation state machine: plays the states of its file and follows their transition rules. Without a file nothing plays.
/// Figures made of sprites need no model.</summary>
public sealed class Animator : Component
{
    /// <summary>Length in seconds of a state whose clip is missing.</summary>
    const float UnknownLength = 1;

    readonly Dictionary<string, AnimatorValue> _values = new(StringComparer.Ordinal);
    AnimatorFile? _file;
    AnimatorState? _state;
    Skeleton? _skeleton;
    Playing _now, _before;
    float _length, _fade, _faded, _speedBefore;
    int _round;
    bool _stale, _restarts = true;

    /// <summary>A loop may run for days. By then a single frame no longer changes a float.</summary>
    double _passes, _raisedUpTo;

    /// <summary>May be changed at any time; playback restarts in its first state.</summary>
    public AnimatorFile? File
    {
        get => _file;
        set
        {
            if (_file == value)
                return;
            _file = value;
            _state = null;
            if (Running)
                Restart();
        }
    }

    /// <summary>0 freezes.</summary>
    public float Speed { get; set; } = 1;

    [Own] public string State => _state?.Name ?? "";
    [Own] public string Clip => _state?.Clip ?? "";

    /// <summary>Normalised time in the state: 1.5 = the middle of the second loop.</summary>
    [Own] public double StateTime => _passes;

    /// <summary>Seconds of one loop.</summary>
    [Own] public float StateLength => _length;

    // Parameters. Those that no rule reads are kept and do nothing.

    public void Set(string name, bool value)
    {
        ref var known = ref Value(name);
        _stale |= known.Flag != value;
        known.Flag = value;
    }

    public void Set(string name, int value)
    {
        ref var known = ref Value(name);
        _stale |= known.Number != value;
        known.Number = value;
    }

    public void Set(string name, float value)
    {
        ref var known = ref Value(name);
        _stale |= known.Amount != value;
        known.Amount = value;
    }

    /// <summary>Stays set until a rule consumes it.</summary>
    public void Trigger(string name)
    {
        Value(name).Trigger = true;
        _stale = true;
    }

    ref AnimatorValue Value(string name) => ref CollectionsMarshal.GetValueRefOrAddDefault(_values, name, out _);

    // Playing

    public bool Has(string state) => _file?.Find(state) is not null;

    /// <summary>Switches to a state, bypassing the rules; they apply again from the next frame. `at` is a fraction of the first loop.
    /// `ended` is called once, after one loop plus the fade, whatever is playing by then.</summary>
    public void Play(string state, float at = 0, float fade = 0, Action? ended = null)
    {
        if (_file?.Find(state) is not { } found)
            return;
        Enter(found, at, fade);
        if (ended is not null)
            After(Math.Max((1 - at) * _length + fade, 0.001f), ended, real: true);
    }

    /// <summary>Restarts in the first state.</summary>
    public void Restart()
    {
        _restarts = false;
        if (_file is { States: [var first, ..] })
            Enter(first, 0, 0);
    }

    void Enter(AnimatorState state, float at, float fade)
    {
        (_before, _speedBefore) = (_now, _state is { Once: false } left ? left.Speed : 0);
        _state = state;
        var clip = (_file!.Clips ?? _skeleton.Live()?.Model)?.Clip(state.Clip);
        _now = new(clip, at * (clip?.Length ?? 0));
        float length = state.Frames.Length > 0
            ? (state.Frames.AsSpan().Count('/') + 1) / Math.Max(state.Rate, 0.01f)
            : clip?.Length ?? UnknownLength;
        _length = Math.Max(length / Math.Max(state.Speed, 0.001f), 0.001f);
        _passes = at;
        // An event at exactly this time has not fired yet.
        _raisedUpTo = at - 1e-5f;
        (_fade, _faded) = (_before.Clip is null ? 0 : fade, 0);
        _stale = true;
        _round++;
        if (state.Frames.Length > 0 && Owner.Get<FramePlayer>() is { } frames)
            (frames.Interval, frames.Loop, frames.Frames) = (1 / Math.Max(state.Rate, 0.01f), !state.Once, state.Frames);
        Show();
    }

    protected override void OnEnabled()
    {
        Attach(Owner.Get<Skeleton>() ?? Owner.Below<Skeleton>() ?? Owner.Above<Skeleton>());
        if (_restarts)
            Restart();
    }

    /// <summary>Pauses; only an animator that was hidden restarts.</summary>
    protected override void OnDisabled() => _restarts = !Owner.ActiveInScene;

    /// <summary>Sets the skeleton that it moves; one that is created later calls this itself.</summary>
    internal void Attach(Skeleton? skeleton)
    {
        if (skeleton is null || _skeleton == skeleton)
            return;
        _skeleton = skeleton;
        if (_state is not null && _now.Clip is null)
            _now = new((_file?.Clips ?? skeleton.Model)?.Clip(_state.Clip), 0);
        Show();
    }

    private protected override void OnMove()
    {
        if (_state is null)
            return;
        float seconds = Clock.Delta * Math.Max(Speed, 0);
        if (seconds > 0)
        {
            double passes = _passes;
            _passes += seconds / _length;
            _faded += seconds;
            Show();
            int round = _round;
            RaiseEvents(round);
            if (round != _round)
                return;
            foreach (var rule in _state.Rules)
                _stale |= rule.After > passes && rule.After <= _passes;
        }
        if (_stale)
            Follow();
    }

    /// <summary>Raises, in order, the clip events passed since the last call, also when a frame skipped several.</summary>
    void RaiseEvents(int round)
    {
        var events = _state!.Events;
        double from = _raisedUpTo, to = _state.Once ? Math.Min(_passes, 1) : _passes;
        _raisedUpTo = to;
        if (events.Length == 0)
            return;
        for (int pass = (int)Math.Max(from, 0); pass <= to; pass++)
            foreach (var one in events)
            {
                double at = pass + one.At;
                if (at <= from || at > to)
                    continue;
                Raise(one);
                // A handler may have started another state.
                if (round != _round || !IsAlive)
                    return;
            }
    }

    void Raise(in ClipEvent one)
    {
        for (int i = 0; i < Owner.Components.Count; i++)
        {
            if (Owner.Components[i] is not IClipEvents listener || !Owner.Components[i].IsAlive)
                continue;
            try
            {
                listener.OnClipEvent(one.Call, one.Text);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    /// <summary>Takes the first transition whose conditions hold, one per frame. Rules are evaluated only after a change.</summary>
    void Follow()
    {
        _stale = false;
        foreach (var rule in _state!.Rules)
        {
            if (_passes < rule.After || !Holds(rule))
                continue;
            foreach (var condition in rule.When)
                if (condition.Kind == ConditionKind.Trigger)
                    Value(condition.Name).Trigger = false;
            Enter(rule.To, 0, rule.Fade);
            return;
        }
    }

    bool Holds(AnimatorRule rule)
    {
        foreach (var condition in rule.When)
            if (!condition.Holds(_values.GetValueOrDefault(condition.Name)))
                return false;
        return true;
    }

    /// <summary>Gives the skeleton its clips and times; the pose is computed only when it is drawn.</summary>
    void Show()
    {
        if (_skeleton.Live() is not { } skeleton || _state is null)
            return;
        float pass = (float)(_state.Once ? Math.Min(_passes, 1) : _passes - Math.Floor(_passes));
        _now = _now with { Time = pass * (_now.Clip?.Length ?? 0) };
        float fade = _fade <= 0 ? 1 : Math.Min(_faded / _fade, 1);
        if (fade < 1 && _before.Clip is { } before)
            _before = _before with { Time = (_before.Time + Clock.Delta * Speed * _speedBefore) % Math.Max(before.Length, 0.001f) };
        skeleton.Show(_now, _before, fade);
    }
}
