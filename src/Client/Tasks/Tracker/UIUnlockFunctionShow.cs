namespace Willowgate;

/// <summary>The banner that names a function which a task has unlocked.</summary>
public sealed class UIUnlockFunctionShow : Component
{
    internal const float ShowSeconds = HoldUntil + ShrinkSeconds;
    const float GrowSeconds = 0.1f, HoldUntil = 3, ShrinkSeconds = 0.5f, ReadSeconds = 1;

    [Field] SceneObject m_go = null!;
    [Field] Label m_text = null!;

    /// <summary>Names that came before the one on show could be read.</summary>
    readonly Queue<string> _waiting = [];

    /// <summary>Counts only while the main screen shows, so that a banner under a window is not missed.</summary>
    float _elapsed;

    protected override void OnCreated() => ListenAlways(UIEventEnum.TaskHandedIn, Ref);

    public void Ref(int taskId)
    {
        if (UnlockFunctionManager.instance.IsUnlockByTaskID(taskId))
            _waiting.Enqueue(UnlockFunctionManager.instance.GetName(taskId));
    }

    void Restart(string name)
    {
        _elapsed = 0;
        m_text.Text = name;
        m_go.Active = false;
        m_go.Scale = Vector3.Zero;
        m_go.Active = true;
    }

    protected override void OnFrame()
    {
        if ((!m_go.Active || _elapsed >= ReadSeconds) && _waiting.TryDequeue(out string? next))
            Restart(next);
        if (!m_go.Active)
            return;
        _elapsed += Clock.Delta;
        float size = Math.Min(_elapsed / GrowSeconds, (ShowSeconds - _elapsed) / ShrinkSeconds);
        m_go.Scale = new(Math.Clamp(size, 0, 1));
        m_go.Active = size >= 0;
    }
}
