namespace Engine;

/// <summary>Something that a coroutine can yield. A wait holds no state of its own: it can be reused.</summary>
public abstract class Wait
{
    public static readonly Wait Frame = new FrameWait(1);
    public static readonly Wait Step = new StepWait();
    public static readonly Wait EndOfFrame = new EndWait();

    public static Wait Frames(int count) => new FrameWait(Math.Max(count, 1));
    public static Wait Seconds(float seconds) => new TimeWait(seconds, real: false);
    public static Wait Real(float seconds) => new TimeWait(seconds, real: true);
    public static Wait Until(Func<bool> test) => new TestWait(test);

    /// <summary>A number that the coroutine keeps until the wait is over.</summary>
    internal virtual double Begin() => 0;
    internal abstract bool IsOver(double begun);

    sealed class FrameWait(int count) : Wait
    {
        internal override double Begin() => Clock.Frame + count;
        internal override bool IsOver(double begun) => Clock.Frame >= begun;
    }

    sealed class StepWait : Wait
    {
        internal override double Begin() => Clock.Steps;
        internal override bool IsOver(double begun) => Clock.Steps > begun;
    }

    sealed class EndWait : Wait
    {
        internal override bool IsOver(double begun) => true;
    }

    sealed class TimeWait(float seconds, bool real) : Wait
    {
        internal override double Begin() => (real ? Clock.Real : Clock.Time) + seconds;
        internal override bool IsOver(double begun) => (real ? Clock.Real : Clock.Time) >= begun - 1e-6;
    }

    sealed class TestWait(Func<bool> test) : Wait
    {
        internal override bool IsOver(double begun) => test();
    }
}

/// <summary>A pending operation that a coroutine can wait for: a load, a download, another coroutine.</summary>
public interface IPending
{
    bool Done { get; }
}
