using Willowgate.Story;

namespace Willowgate;

/// <summary>The speech window of a story. None is built in: it shows nothing and never calls back.</summary>
public static class UI_PlotTalking
{
    public static void ShowMessage(int dialogId, int count, int flag, Action done) { }
}

public sealed partial class StoryFile
{
    public const int ObjectStep = 0, WalkStep = 1, AnimationStep = 2, TweenStep = 3;

    /// <summary>What an object step does.</summary>
    public const int Place = 0, LookAt = 1, ShowOrHide = 2, Say = 3;

    const string HeroPrefab = "MainPlayer";

    readonly Dictionary<string, SceneObject?> _actors = [];

    /// <summary>The steps that are acting now. One that is reached again from itself waits a frame.</summary>
    readonly HashSet<int> _acting = [];

    /// <summary>Delays run here, so that a hidden actor can act again.</summary>
    SceneObject? _timers;

    SceneObject Timers => _timers = _timers.Live() ?? new SceneObject("Story");

    public void Play()
    {
        _actors.Clear();
        foreach (var actor in whoList.Where(actor => actor.create && SceneObject.Find(actor.name) is null))
        {
            if (actor.prefab == HeroPrefab)
                actor.prefab = Viviri.Session.HeroModelName;
            ResMan.LoadSceneObject($"Player/{actor.prefab}")?.Name = actor.name;
        }
        play_todo(0, 0);
    }

    public void play_todo(int id, float delay)
    {
        if (get_todo_by_id(id) is { } step)
            DelayHelper.DelayDo(Timers, delay, () => play_todo(step));
    }

    public void play_todo(Todo step)
    {
        if (step.delay <= 0 && _acting.Contains(step.todoId))
            DelayHelper.DelayDo(Timers, float.Epsilon, () => Act(step));
        else
            DelayHelper.DelayDo(Timers, step.delay, () => Act(step));
    }

    public SceneObject? get_todo_gameobject(Todo step)
    {
        if (get_who_by_id(step.whoOrder) is not { } actor)
            return null;
        if (!_actors.TryGetValue(actor.name, out var found))
            _actors[actor.name] = found = step.whoOrder == 0 ? Camera.Main?.Owner : SceneObject.Find(actor.name);
        return found.Live();
    }

    /// <summary>A step without an actor, or of an unknown kind, ends its branch.</summary>
    void Act(Todo step)
    {
        if (get_todo_gameobject(step) is not { } actor)
            return;
        Action<SceneObject, Todo>? action = (step.type, step.what) switch
        {
            (ObjectStep, Place or LookAt or ShowOrHide) => ChangeAtOnce,
            (ObjectStep, Say) => Speak,
            (WalkStep, 0) => Walk,
            (AnimationStep, 0) => Animate,
            (TweenStep, 0) => Glide,
            _ => null,
        };
        _acting.Add(step.todoId);
        action?.Invoke(actor, step);
        _acting.Remove(step.todoId);
    }

    void ChangeAtOnce(SceneObject actor, Todo step)
    {
        var vector = new Vector3(step.x1, step.y1, step.z1);
        if (step.what == LookAt)
            actor.LookAt(vector);
        else if (step.what == ShowOrHide)
            actor.Active = step.bv1;
        else
        {
            if (step.bv1)
                actor.WorldPosition = vector;
            if (step.bv2)
                actor.WorldRotation = Quaternion.Normalize(new(vector, 1));
            if (step.bv3)
                actor.Scale = vector;
        }
        play_todo(step.right, 0);
        play_todo(step.next, 0);
    }

    void Speak(SceneObject actor, Todo step)
    {
        play_todo(step.right, 0);
        UI_PlotTalking.ShowMessage(step.iv1, 1, 0, () => play_todo(step.next, 0));
    }

    /// <summary>The branch goes on only after an animation at arrival.</summary>
    void Walk(SceneObject actor, Todo step)
    {
        if (step.bv1)
            AnimatorHelper.Play(actor, step.sv1);
        NavMeshHelper.MoveTo(actor, new(step.x1, step.y1, step.z1), () =>
        {
            if (step.bv2)
                AnimatorHelper.Play(actor, step.sv2, ended: () => play_todo(step.next, 0));
        });
        play_todo(step.right, 0);
    }

    void Animate(SceneObject actor, Todo step)
    {
        play_todo(step.right, 0);
        AnimatorHelper.Play(actor, step.sv1, ended: () => play_todo(step.next, 0));
    }

    void Glide(SceneObject actor, Todo step)
    {
        if (step.bv1)
            TweenHelper.MoveTo(actor, step.x1, step.y1, step.z1, step.fv1, isLocal: false, 0, null);
        if (step.bv2)
            TweenHelper.RotateTo(actor, step.x1, step.y1, step.z1, step.fv1, 0, null);
        if (step.bv3)
            TweenHelper.ScaleTo(actor, step.x1, step.y1, step.z1, step.fv1, 0, null);
        play_todo(step.right, 0);
        play_todo(step.next, step.fv1);
    }
}
