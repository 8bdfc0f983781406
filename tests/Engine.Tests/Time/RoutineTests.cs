using System.Collections;
using System.Runtime.CompilerServices;

namespace Engine.Tests.Time;

public sealed class RoutineTests : Headless
{
    readonly List<string> _heard = [];
    readonly CallbackRecorder _owner = new SceneObject("owner").Add<CallbackRecorder>();

    IEnumerator Line(params object?[] waits)
    {
        _heard.Add("begin");
        foreach (object? wait in waits)
        {
            yield return wait;
            _heard.Add($"{Clock.Frame}");
        }
    }

    [Fact]
    public void Waits_end_with_the_frames_and_seconds_that_they_name()
    {
        App.Step(0.1);
        _owner.Run(Line(null, Wait.Frames(2), Wait.Seconds(0.3f), Wait.EndOfFrame, Wait.Until(() => Clock.Frame >= 10)));
        for (int i = 0; i < 12; i++)
            App.Step(0.1);
        Assert.Equal(["begin", "2", "4", "7", "7", "10"], _heard);
    }

    [Fact]
    public void A_routine_ends_for_good_when_its_object_is_hidden_but_not_with_the_component()
    {
        var routine = _owner.Run(Line(null, null, null));
        _owner.Enabled = false;
        App.Step();
        Assert.Equal(["begin", "1"], _heard);
        _owner.Owner.Active = false;
        _owner.Owner.Active = true;
        Assert.True(routine.Done);
        App.Step();
        Assert.Equal(2, _heard.Count);
        _owner.Owner.Active = false;
        Assert.True(_owner.Run(Line()).Done);
    }

    [Fact]
    public void Calls_go_on_while_hidden_and_end_with_their_component()
    {
        int once = 0, often = 0;
        var call = _owner.After(0.25f, () => once++);
        _owner.Every(0.1f, 0.1f, () => often++);
        _owner.Owner.Active = false;
        App.Step(0.1);
        Assert.Equal(0.15f, call.Left, 3);
        App.Step(0.15);
        App.Step(0.2);
        Assert.Equal((1, 3), (once, often));
        _owner.Owner.Destroy();
        App.Step(0.2);
        Assert.Equal((1, 3), (once, often));
    }

    [Fact]
    public void A_distant_delayed_call_does_not_keep_its_destroyed_owner_in_memory()
    {
        var call = BeginAndDestroy();
        for (int frame = 0; frame < 30; frame++)
            App.Step(0.1);
        GC.Collect();
        Assert.False(call.IsAlive);

        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference BeginAndDestroy()
        {
            var begun = new WeakReference(_owner.After(600, static () => { }));
            _owner.Owner.Destroy();
            return begun;
        }
    }

    [Fact]
    public void Steps_and_game_time_keep_together_after_a_hitch()
    {
        int steps = 0;
        _owner.Does = what => steps += what == "step" ? 1 : 0;
        for (int i = 0; i < 60; i++)
            App.Step();
        Assert.Equal(50, steps);
        App.Step(3);
        Assert.Equal(60, steps);
        Assert.Equal(1.2, Clock.Time, 6);
        Assert.Equal(4, Clock.Real, 6);
        Clock.Scale = 0;
        App.Step();
        Assert.Equal(60, steps);
    }

    [Fact]
    public void An_await_on_the_main_thread_resumes_on_it()
    {
        int thread = Environment.CurrentManagedThreadId, resumed = 0;
        async void Work()
        {
            await Task.Run(static () => Thread.Sleep(5));
            resumed = Environment.CurrentManagedThreadId;
        }
        Work();
        Assert.True(App.RunUntil(() => resumed != 0, 600));
        Assert.Equal(thread, resumed);
    }
}
