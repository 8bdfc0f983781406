namespace Engine;

/// The phases of one frame, in their order.
static class Frame
{
    public static void Run(double seconds)
    {
        int steps = Clock.Advance(seconds);

        MainThread.Run();

        while (steps-- > 0)
        {
            Clock.EnterStep(out var outside);
            Lifecycle.RunSteps();
            Clock.LeaveStep(outside);
        }

        Lifecycle.RunFrames();

        Routines.Run(endOfFrame: false);
        DelayedCalls.Run();

        Lifecycle.RunMoves();
        Lifecycle.RunLates();

        Panels.Settle();

        Routines.Run(endOfFrame: true);
        Lifecycle.Bury();
    }

    /// Sleeps until the next frame is due.
    public static void Pace(double begun)
    {
        double left = begun + 1.0 / Clock.TargetRate - Clock.Real;
        if (left > 0.002)
            Thread.Sleep((int)((left - 0.001) * 1000));
        while (Clock.Real < begun + 1.0 / Clock.TargetRate)
            Thread.SpinWait(50);
    }
}
