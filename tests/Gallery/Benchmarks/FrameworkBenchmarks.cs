/*
 * Measures the event bus, the timed tasks and the object pool, mostly as ratios, so that the
 * limits depend less on the speed of the machine. Framework runs Raises and Tasks, then times the
 * actions that Returning prepares for a small and a large pool. The preparation stays outside the
 * timed actions.
 */
namespace Willowgate.Gallery;

/// <summary>What every feature calls all the time: events, timed tasks, pools.</summary>
static class FrameworkBenchmarks
{
    const int Rounds = 100_000;

    /// <summary>
    /// Gives the handler an effect; no result depends on the sum, so it may overflow.
    /// </summary>
    static int s_heard;

    static void Hear(int number) => s_heard += number;

    [Benchmark("framework")]
    static void Framework(Bench bench)
    {
        Raises(bench);
        Tasks(bench);
        double few = Bench.Time(9, Returning(10)), many = Bench.Time(9, Returning(10_000));
        bench.Count("an object given back to a pool with 10,000 free ones, against 10", many / few, 2, "times");
    }

    static void Raises(Bench bench)
    {
        var bus = new EventControler<int>();
        var plain = new Dictionary<int, Action<int>>();
        for (int key = 0; key < 240; key++)
        {
            for (int i = 0; i < 3; i++)
                bus.AddEvent<int>(key, Hear);
            Action<int> hear = Hear;
            // One multicast delegate that calls the handler three times, the plain counterpart of
            // three handlers on the bus.
            plain[key] = hear + Hear + Hear;
        }
        void Raise()
        {
            for (int i = 0; i < Rounds; i++)
                bus.OnEvent(i % 240, i);
        }
        void Plain()
        {
            for (int i = 0; i < Rounds; i++)
                if (plain.TryGetValue(i % 240, out var call))
                    call(i);
        }
        var (ours, theirs) = (double.MaxValue, double.MaxValue);
        // The two take turns and keep their best times, so that a passing load on the machine does
        // not weigh on one alone.
        for (int turn = 0; turn < 5; turn++)
        {
            ours = Math.Min(ours, Bench.Time(9, Raise));
            theirs = Math.Min(theirs, Bench.Time(9, Plain));
        }
        bench.Count("a raise to three handlers", Bench.Allocated(Raise), 0, "bytes");
        bench.Count("a raise to three handlers, against a look-up and one delegate", ours / theirs, 3, "times");
    }

    static void Tasks(Bench bench)
    {
        // The step is timed too, since that is where cancelled tasks leave the list.
        static double CancelAndStep(int cancelled) => Enumerable.Range(0, 15).Min(_ =>
        {
            var manager = new TimeTaskManager();
            var all = Enumerable.Range(0, 10_000).Select(_ => manager.AddTask(null, 1000, null)).ToArray();
            return Bench.Once(() =>
            {
                // Takes every tenth task, so 1,000 cancellations reach from index 0 to 9,990, over
                // the whole list. More than 1,000 would run past its end.
                for (int i = 0; i < cancelled; i++)
                    manager.RemoveTask(all[i * 10]);
                manager.Update();
            });
        });

        var manager = new TimeTaskManager();
        for (int i = 0; i < 10_000; i++)
            manager.AddTask(null, 1000, null);
        manager.Update();
        bench.Count("a fixed step over 10,000 waiting tasks", Bench.Allocated(manager.Update), 0, "bytes");
        bench.Count("1,000 of 10,000 tasks cancelled and a step, against one cancelled and a step", CancelAndStep(1000) / CancelAndStep(1), 2, "times");
    }

    /// <summary>
    /// Showing and hiding do nothing, so the time is that of the pool's own bookkeeping.
    /// </summary>
    sealed class Things : Pool<object>
    {
        protected override object Create() => new();
        protected override void Hide(object back) { }
        protected override void Show(object taken) { }
    }

    static Action Returning(int free)
    {
        var pool = new Things();
        // ToArray takes all objects before the first goes back; otherwise the pool could hand out
        // the same one again and never hold the wanted number.
        foreach (object thing in Enumerable.Range(0, free).Select(_ => pool.Spawn()).ToArray())
            pool.Free(thing);
        return () =>
        {
            for (int i = 0; i < Rounds; i++)
                pool.Free(pool.Spawn());
        };
    }
}
