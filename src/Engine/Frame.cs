namespace Engine;

/// The phases of one frame, in their order.
static class Frame
{
    public static void Run(double seconds)
    {
        int steps = Clock.Advance(seconds);

        Input.Read();
        Screen.Watch();
        Pointer.Run(Input.State);
        TextField.Run(Input.State);

        MainThread.Run();

        while (steps-- > 0)
        {
            Clock.EnterStep(out var outside);
            Input.EnterStep();
            Lifecycle.RunSteps();
            Triggers.Run();
            Input.LeaveStep();
            Clock.LeaveStep(outside);
        }

        Lifecycle.RunFrames();

        Routines.Run(endOfFrame: false);
        DelayedCalls.Run();

        Lifecycle.RunMoves();
        Lifecycle.RunLates();
        Audio.Update();

        Panels.Settle();
        Painter.Draw();

        Routines.Run(endOfFrame: true);
        Screen.SaveCapture();
        Platform.Window.Show();
        Lifecycle.Bury();
    }

    /// Sleeps until the next frame is due.
    public static void Pace(double begun)
    {
        double left = begun + 1.0 / Clock.TargetRate - Clock.Real;
        if (left > 0.002)
            Platform.Window.Wait(left - 0.001);
        while (Clock.Real < begun + 1.0 / Clock.TargetRate)
            Thread.SpinWait(50);
    }
}
