namespace Willowgate;

/// <summary>The frame rate on its object's label, while the account's debug setting is on.</summary>
public sealed class DisplayFrames : Component
{
    protected override void OnEnabled() => Draw();
    protected override void OnStart() => Every(0.5f, 0.5f, Draw, real: true);

    void Draw() => Owner.Get<Label>()?.Text = LocallySaveFile.instance.IsShowDebug ? $"FPS: {MathF.Ceiling(Clock.Rate)}" : "";
}

/// <summary>Frame rate, round trip and this process's CPU usage, on three labels.</summary>
public sealed class WguiMgr : Component
{
    public bool isShowTimer = true;
    public int updateInterval = 1;

    [Field] Label frames = null!;
    [Field] Label ping = null!;
    [Field] Label load = null!;

    TimeSpan _usedBefore;
    long _sampledAt;

    /// <summary>In percent, between the last two samples.</summary>
    [Own] public float CpuUsage { get; private set; }

    protected override void OnStart()
    {
        Sample();
        Every(0, Math.Max(updateInterval, 1), Draw, real: true);
    }

    void Sample()
    {
        var used = Environment.CpuUsage.TotalTime;
        double share = (used - _usedBefore) / System.Diagnostics.Stopwatch.GetElapsedTime(_sampledAt) / Environment.ProcessorCount;
        CpuUsage = _sampledAt == 0 ? 0 : (float)Math.Clamp(share * 100, 0, 100);
        _usedBefore = used;
        _sampledAt = System.Diagnostics.Stopwatch.GetTimestamp();
    }

    void Draw()
    {
        Sample();
        frames.Text = isShowTimer ? $"帧数: {(int)Clock.Rate}" : "";
        ping.Text = isShowTimer ? $"Ping:{WinMain.CurPing}ms" : "";
        load.Text = isShowTimer ? $"Cpu:{CpuUsage:F1}%" : "";
    }
}
