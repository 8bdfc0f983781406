namespace Willowgate;

/// <summary>Draws copies of a mesh for thirty frames, once, and scores the device by draws a millisecond.</summary>
public sealed class PerformanceTest : Component
{
    const int Passes = 30, DrawsPerPass = 100;

    /// <summary>The copies are drawn, but too small to be seen.</summary>
    const float CopyScale = 0.0001f;

    public Mesh? mesh;
    public Material? mat;

    SceneObject _copies = null!;
    int _FrameCount;
    double _TotalDrawMilliseconds;

    /// <summary>The most recently started test.</summary>
    public static PerformanceTest? Instance { get; private set; }

    public DevicePerformanceLevel cur_device_performance => DevicePerformanceUtil.GetDevicePerformanceLevel();

    /// <summary>The score so far.</summary>
    [Own] public float TestScore { get; private set; }

    /// <summary>The sum of the scores after each pass.</summary>
    [Own] public float end_test_score { get; private set; }

    /// <summary>The mean of the scores after each pass.</summary>
    public float cur_test_score => end_test_score / Passes;

    protected override void OnStart()
    {
        Instance = this;
        Log.Info("测试机能");
        _copies = new SceneObject("copies", Owner) { Scale = new(CopyScale) };
        for (int i = 0; i < DrawsPerPass; i++)
        {
            var copy = new SceneObject("copy", _copies).Add<MeshRenderer>();
            (copy.Mesh, copy.Shared) = (mesh ?? Mesh.Quad, [mat ?? new()]);
        }
    }

    protected override void OnFrame()
    {
        _FrameCount++;
        _TotalDrawMilliseconds += Clock.RealDelta * 1000;
        TestScore = _TotalDrawMilliseconds > 0 ? (float)(_FrameCount * DrawsPerPass / _TotalDrawMilliseconds) : 0;
        end_test_score += TestScore;
        if (_FrameCount < Passes)
            return;
        _copies.Destroy();
        Enabled = false;
    }
}
