namespace Willowgate;

/// <summary>Gathers for a task: clicks the nearest gathering point again and again until it is stopped.</summary>
public sealed class AutoPick : SingleInstance<AutoPick>
{
    const float IntervalSeconds = 0.5f;

    /// <summary>In world units.</summary>
    const float Range = 6;

    readonly List<(NPCBase Npc, float Distance)> _nearby = [];
    TimeTask? _timer;

    public bool enabled => _timer is not null;

    public void Start()
    {
        TimeTaskManager.instance.RemoveTask(_timer);
        _timer = TimeTaskManager.instance.AddTask(_ => UpdatePick(), 0, IntervalSeconds, null);
    }

    public void Stop()
    {
        if (!enabled)
            return;
        TimeTaskManager.instance.RemoveTask(_timer);
        _timer = null;
        UIEventManager.instance.OnEvent(UIEventEnum.GatheringStopped);
    }

    public void UpdatePick()
    {
        if (!enabled || Progress.progress)
            return;
        // The player has taken over, or the hero has fallen.
        if (MainCharacter.instance?.controller is { Steering.IsManual: true } or { mDead: true })
        {
            Stop();
            return;
        }
        _nearby.Clear();
        NpcManager.instance.GetPickNpc(Range, _nearby);
        if (_nearby.Count > 0)
            _nearby.MinBy(static point => point.Distance).Npc.OnClick();
    }
}

sealed class CombatGatheringFeature : IFeature
{
    public void Register()
    {
        EventDeleManager.instance.progressPlay += static finish => Gathering.instance.Begin(finish);
        UIEventEnum.GatheringStopped.Subscribe(static () => Gathering.instance.Cancel());
        SceneHelper.At(Stage.Clear, static () => Gathering.instance.Cancel());
        SceneHelper.At(Stage.Close, static () => AutoPick.instance.Stop());
        WorldReset.Register(ResetStep.Stop, static () => AutoPick.instance.Stop());
        CharacterManager.instance.Teleported += static unit =>
        {
            if (unit is MainCharacterController)
                AutoPick.instance.Stop();
        };
    }
}
