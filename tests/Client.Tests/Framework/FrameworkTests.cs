namespace Willowgate.Tests.Framework;

public sealed class FrameworkTests : ClientTest
{
    [Fact]
    public void An_event_calls_each_handler_once_in_reverse_order_despite_changes_during_dispatch()
    {
        var bus = new GameEventManager();
        string heard = "";
        void B() => heard += "B";
        bus.AddEvent(GameEventEnum.Team_Create, () => heard += "A");
        bus.AddEvent(GameEventEnum.Team_Create, B);
        bus.AddEvent(GameEventEnum.Team_Create, () => { heard += "C"; throw new InvalidOperationException("broken"); });
        bus.AddEvent(GameEventEnum.Team_Create, () => { heard += "D"; bus.RemoveEvent(GameEventEnum.Team_Create, B); });
        bus.OnEvent(GameEventEnum.Team_Create);
        Assert.Equal("DCA", heard);
        Assert.Contains("Team_Create", Assert.Single(TakeErrors()), StringComparison.Ordinal);
    }

    [Fact]
    public void Arguments_match_by_runtime_type_and_numbers_are_not_widened()
    {
        var bus = new EventControler<int>();
        var heard = new List<object>();
        bus.AddEvent<string>(1, heard.Add);
        bus.AddEvent<float>(1, number => heard.Add(number));
        bus.OnEvent<object>(1, "text");
        Assert.Equal(["text"], heard);
        Assert.Single(Errors);
        bus.OnEvent(1, 3);
        bus.OnEventAny(1, [2f]);
        Assert.Equal(["text", 2f], heard);
        Assert.Equal(4, TakeErrors().Count);
    }

    [Fact]
    public void Work_posted_from_threads_all_runs_in_each_threads_order()
    {
        AllowErrors("broken");
        const int Each = 5000;
        var next = new int[4];
        int run = 0, threads = 4;
        for (int t = 0; t < threads; t++)
        {
            int thread = t;
            new Thread(() =>
            {
                for (int i = 0; i < Each; i++)
                {
                    int number = i;
                    MutiTask.Execute(() =>
                    {
                        Assert.Equal(number, next[thread]++);
                        run++;
                        if (number % 100 == 0)
                            throw new InvalidOperationException("broken");
                    });
                }
            }).Start();
        }
        Assert.True(App.RunUntil(() => run == threads * Each, 600));
        Assert.Equal([Each, Each, Each, Each], next);
    }

    sealed class CallLog
    {
        public string Text = "";
        public FSMMachine<CallLog, Step> Machine { get; } = new();
    }

    /// <summary>Records its calls; `asks` names the call in which it requests another state.</summary>
    sealed class Step(string name, string asks = "", Step? next = null, bool breaks = false) : IState<CallLog>
    {
        public override void Enter(CallLog log) => Note(log, "enter");
        public override void Update(CallLog log) => Note(log, "tick");
        public override void FixedUpdate(CallLog log) => Note(log, "step");
        public override void Release(CallLog log) => Note(log, "leave");

        void Note(CallLog log, string call)
        {
            log.Text += $"{name}:{call} ";
            if (call == asks)
                log.Machine.NextState(next);
            if (breaks)
                throw new InvalidOperationException("broken");
        }
    }

    public static TheoryData<string, string, string> Requests => new()
    {
        { "before the first tick", "", "a:enter a:tick " },
        { "in a tick", "tick", "a:enter a:tick a:leave b:enter b:tick " },
        { "while entering, which is dropped", "enter", "a:enter a:tick a:tick " },
    };

    [Theory]
    [MemberData(nameof(Requests))]
    public void A_requested_state_takes_over_after_the_current_tick(string when, string asks, string expected)
    {
        var log = new CallLog();
        log.Machine.NextState(new Step("a", asks, new Step("b")));
        for (int tick = 0; tick < 10 && log.Text.Length < expected.Length; tick++)
            log.Machine.Update(log);
        Assert.True(log.Text == expected, $"{when}: {log.Text}");
    }

    [Fact]
    public void The_later_state_request_wins_even_on_exit_and_a_failing_state_is_entered_once()
    {
        AllowErrors("broken");
        var log = new CallLog();
        var last = new Step("c", breaks: true);
        log.Machine.NextState(new Step("lost"));
        log.Machine.NextState(new Step("a", "leave", last));
        log.Machine.Update(log);
        log.Machine.NextState(new Step("b"));
        log.Machine.Update(log);
        log.Machine.FixedUpdate(log);
        Assert.Equal("a:enter a:tick a:leave c:enter c:step ", log.Text);
        Assert.Same(last, log.Machine.GetState());
    }

    [Theory]
    [InlineData(2, 2, 0.02, 3, "run@2 end@2 ")]
    [InlineData(3, 1, 0.02, 4, "run@1 run@2 run@3 end@3 ")]
    [InlineData(0, 1, 0.5, 2.5, "run@1 run@2 ")]
    [InlineData(0.1, 0.1, 0.25, 1, "run@0.25 end@0.25 ")]
    public void Timed_tasks_fire_on_time(float time, float interval, double step, double seconds, string expected)
    {
        var manager = new TimeTaskManager();
        string heard = "";
        double now = 0;
        manager.AddTask(_ => heard += $"run@{Math.Round(now, 2)} ", time, interval, () => heard += $"end@{Math.Round(now, 2)} ", null);
        for (int i = 1; i <= Math.Round(seconds / step); i++)
        {
            now = i * step;
            manager.Advance(step);
        }
        Assert.Equal(expected, heard);
    }

    [Fact]
    public void Pooled_units_are_reused_once_and_only_if_alive()
    {
        AllowErrors("PoolManager Spawn", "There is no unit");
        var pool = new PoolManager();
        var first = pool.Spawn<Marker>("ring")!;
        var second = pool.Spawn<Marker>("ring")!;
        pool.Free("ring", first);
        pool.Free("ring", second);
        pool.Free("ring", second);
        Assert.False(second.Owner.ActiveInScene);
        Assert.Same(second, pool.Spawn<Marker>("ring"));
        first.Owner.DestroyNow();
        Assert.NotSame(first, pool.Spawn<Marker>("ring"));
        Assert.Null(pool.Spawn<OtherMarker>("ring"));

        // Even a short-lived second timer would replace the first.
        var timer = SmartTimer.instance;
        Assert.Null(GameUnitCreater.CreateGameUnit(nameof(SmartTimer)));
        Assert.Same(timer, SmartTimer.instance);
    }

    public sealed class Marker : UnitBase
    {
        public override void InitResource(string name, Action<bool>? done) => done?.Invoke(true);
    }

    public sealed class OtherMarker : UnitBase
    {
        public override void InitResource(string name, Action<bool>? done) => done?.Invoke(true);
    }

    [Fact]
    public void Logs_older_than_two_days_are_deleted_and_errors_are_written_with_their_stacks()
    {
        AllowErrors("gone wrong");
        string logs = Path.Combine(Files.Data, "logs");
        Directory.CreateDirectory(logs);
        foreach (string name in (string[])["2023-05-07_10-00-00.log", "2023-05-08_10-00-00.log", "2023-13-40_x.log", "notes.txt"])
            File.WriteAllText(Path.Combine(logs, name), "");
        LogFile.DeleteOld(logs, new DateTime(2023, 5, 10));
        Assert.Equal(["2023-05-08_10-00-00.log", "2023-13-40_x.log", "notes.txt"], Directory.GetFiles(logs).Select(Path.GetFileName).Order());

        LogFile.Start();
        Assert.True(SpinWait.SpinUntil(() => Directory.GetFiles(logs, $"{DateTime.Now.Year}*").Length == 1, 60_000));
        Logging.Info("not in the file");
        Logging.Error("gone wrong");
        for (int line = 0; line < 5000; line++)
            LogFile.Write("a burst");
        LogFile.Stop();
        string written = File.ReadAllText(Directory.GetFiles(logs, $"{DateTime.Now.Year}*").Single());
        Assert.Contains("gone wrong", written, StringComparison.Ordinal);
        Assert.Contains(nameof(Logs_older_than_two_days_are_deleted_and_errors_are_written_with_their_stacks), written, StringComparison.Ordinal);
        Assert.Equal(5000, written.Split('\n').Count(line => line.StartsWith("a burst", StringComparison.Ordinal)));
        Assert.DoesNotContain("not in the file", written, StringComparison.Ordinal);
    }

    [Fact]
    public void A_request_that_is_cancelled_on_leaving_still_takes_over()
    {
        var log = new CallLog();
        log.Machine.NextState(new Step("a", "leave"));
        log.Machine.Update(log);
        log.Machine.NextState(new Step("b"));
        log.Machine.Update(log);
        log.Machine.Update(log);
        Assert.Equal("a:enter a:tick a:leave b:enter b:tick ", log.Text);
    }

    [Fact]
    public void An_object_that_is_recycled_twice_goes_to_one_user()
    {
        var pool = new ClassObjectPool<object>(0);
        object taken = pool.Spawn(createIfPoolEmpty: true)!;
        Assert.Equal((true, false), (pool.Recycle(taken), pool.Recycle(taken)));
        Assert.NotSame(pool.Spawn(createIfPoolEmpty: true), pool.Spawn(createIfPoolEmpty: true));
    }

    [Fact]
    public void A_task_that_releases_all_does_not_cancel_the_one_that_it_adds()
    {
        var manager = new TimeTaskManager();
        bool hasRun = false;
        manager.AddTask(_ =>
        {
            manager.Release();
            manager.AddTask(_ => hasRun = true, 1, null);
        }, 1, null);
        manager.Advance(1);
        manager.Advance(1);
        Assert.True(hasRun);
    }

    [Fact]
    public void A_listener_that_is_removed_during_a_dispatch_is_skipped()
    {
        var bus = new CommonEvent();
        int calls = 0;
        void Count(object? _) => calls++;
        bus.AddEventListener(1, _ => bus.RemoveEventListener(1, Count));
        bus.AddEventListener(1, Count);
        bus.Dispatch(1);
        Assert.Equal(0, calls);
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void A_delay_ends_when_its_object_is_hidden(bool isHidden, int expected)
    {
        int calls = 0;
        var owner = new SceneObject("owner");
        DelayHelper.DelayDo(owner, 0.5f, () => calls++);
        owner.Active = !isHidden;
        for (int frame = 0; frame < 60; frame++)
            App.Step();
        Assert.Equal(expected, calls);
    }

    [Fact]
    public void The_full_hour_is_announced_once_and_not_for_the_first_time_that_is_set()
    {
        var clock = new WholePointTime();
        List<long> announced = [];
        long now = 0;
        clock.Add(() => announced.Add(now));
        foreach (long seconds in (long[])[3600, 7199, 7201, 7204])
            clock.SetTime(now = seconds);
        Assert.Equal([7201], announced);
    }
}
