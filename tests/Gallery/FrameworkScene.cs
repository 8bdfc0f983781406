namespace Willowgate.Gallery;

/// <summary>Timed tasks, a worker's lines and a pool at work.</summary>
sealed class FrameworkScene : Component
{
    const int Squares = 10;

    readonly List<PooledSquare> _out = [];
    readonly CancellationTokenSource _end = new();
    Label _countdown = null!, _worker = null!, _living = null!;

    [Scene("framework", Seconds = 3.5f)]
    static void Framework(SceneObject stage) => Make.Window(stage, "时间", 760, 480).Add<FrameworkScene>();

    protected override void OnCreated()
    {
        _countdown = Make.Text(Owner, "", 0, 120, 40, Pivot.Centre, Make.Ink);
        _worker = Make.Text(Owner, "", 0, 60, 24, Pivot.Centre, Make.Ink);
        _living = Make.Text(Owner, "", 0, -150, 20, Pivot.Centre, Make.Ink);
        var countdown = TimeTaskManager.instance.AddTask(null, 60, 60, null);
        TimeTaskManager.instance.AddTask(_ => _countdown.Text = $"{MathF.Ceiling(countdown.GetRemainingTime() - 0.01f):0}", 60, 0.1f, null);
        TimeTaskManager.instance.AddTask(_ => Exchange(), 0, 0.5f, null);
        _ = Report(_end.Token);
    }

    async Task Report(CancellationToken end)
    {
        for (int line = 1; !end.IsCancellationRequested; line++)
        {
            int number = line;
            await Task.Run(() => MutiTask.Execute(() => _worker.Text = $"线程消息 {number}"), end);
            await Task.Delay(1000, CancellationToken.None);
        }
    }

    protected override void OnStep() => TimeTaskManager.instance.Update();

    /// <summary>Returns all ten to the pool and takes ten out again.</summary>
    void Exchange()
    {
        foreach (var square in _out)
            PoolManager.instance.Free("square", square);
        _out.Clear();
        for (int i = 0; i < Squares; i++)
        {
            var square = PoolManager.instance.Spawn<PooledSquare>("square")!;
            square.Owner.SetParent(Owner);
            square.Owner.Position = new(i * 64 - 288, -40 + Maths.Random(-30f, 30f), 0);
            _out.Add(square);
        }
        var all = new List<PooledSquare>();
        PoolManager.instance.root.AllBelow(all);
        _living.Text = $"方块 {all.Count + _out.Count}";
    }

    protected override void OnDestroyed()
    {
        _end.Cancel();
        TimeTaskManager.instance.Release();
    }
}

sealed class PooledSquare : UnitBase
{
    protected override void OnCreated()
    {
        var sprite = Owner.Add<Sprite>();
        (sprite.Atlas, sprite.Picture, sprite.Depth) = (Assets.Load<Atlas>("Common"), "slot", 5);
        (sprite.Width, sprite.Height) = (52, 52);
    }

    public override void InitResource(string name, Action<bool>? done) => done?.Invoke(true);
}
