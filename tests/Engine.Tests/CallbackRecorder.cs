namespace Engine.Tests;

/// <summary>Records its callbacks, and may run an action in them.</summary>
public sealed class CallbackRecorder : Component
{
    [Own] public static List<string> Heard { get; } = [];

    [Own] public Action<string>? Does { get; set; }

    public string Tag { get; set; } = "";
    public SceneObject? Friend;
    public List<CallbackRecorder> Others { get; set; } = [];

    protected override void OnCreated() => Hear("created");
    protected override void OnEnabled() => Hear("enabled");
    protected override void OnStart() => Hear("start");
    protected override void OnStep() => Hear("step");
    protected override void OnFrame() => Hear("frame");
    protected override void OnLate() => Hear("late");
    protected override void OnDisabled() => Hear("disabled");
    protected override void OnDestroyed() => Hear("destroyed");

    void Hear(string what)
    {
        Heard.Add($"{Owner.Name} {what}");
        Does?.Invoke(what);
    }
}
