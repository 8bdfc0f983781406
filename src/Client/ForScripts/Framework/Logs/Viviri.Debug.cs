namespace Willowgate;

/// <summary>Switches for developers.</summary>
public static partial class Viviri
{
    /// <summary>Enables the test keys of components.</summary>
    public static bool DebugMode { get; set; }

    public static int FrameRate { get => Clock.TargetRate; set => Clock.TargetRate = value; }

    /// <summary>Shows the frame rate in the lower left corner.</summary>
    public static bool ShowPfs
    {
        get => MagicRuntime.Get<Tool_ShowFPS>() is { Enabled: true };
        set => MagicRuntime.GetOrAdd<Tool_ShowFPS>().Enabled = value;
    }
}

/// <summary>The frame rate display behind `Viviri.ShowPfs`. On any other object than the tool container it removes itself.</summary>
public sealed class Tool_ShowFPS : Component
{
    public float updateInterval = 0.5f;

    SceneObject? _display;

    protected override void OnStart()
    {
        if (Owner == Viviri.MagicRuntime)
            Every(0, updateInterval, Draw, real: true);
        else
            Destroy();
    }

    protected override void OnDisabled() => _display.Live()?.Destroy();

    void Draw()
    {
        if (!Enabled || SceneObject.Find("UI Root") is not { } root)
            return;
        _display = _display.Live() ?? Assets.Load<Template>("Shared/FrameRate")?.Clone(root);
        _display?.Below<Label>()?.Text = $"Viviri {Clock.Rate:f2}";
    }
}

[Scripted]
public static class AppDebug
{
    public static bool is_show = true;

    public static void Debug(string message) => DebugHelper.Log(DebugTypeEnum.RunningLog, is_show ? message : null);
    public static void LogError(string message) => Debug(message);
}
