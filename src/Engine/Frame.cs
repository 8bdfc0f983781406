using System.Diagnostics;

namespace Engine;

/// The phases of one frame, in their order.
static class Frame
{
    static long s_begun;

    /// How long the present frame has taken until now.
    public static double Milliseconds => Stopwatch.GetElapsedTime(s_begun).TotalMilliseconds;

    public static void Run(double seconds)
    {
        s_begun = Stopwatch.GetTimestamp();
        int steps = Clock.Advance(seconds);
        // What is posted during a frame waits for the next, however fast a worker or the server is.
        int posted = MainThread.Waiting;

        Input.Read();
        Screen.Watch();
        Pointer.Run(Input.State);
        Typing.Run(Input.State);

        MainThread.Run(posted);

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
        if (Screen.Drawn)
            Platform.Window.Show();
        Lifecycle.RemoveDestroyed();
    }

    /// Sleeps until the next frame is due.
    public static void Pace(long begun)
    {
        double Left() => 1.0 / Clock.TargetRate - Stopwatch.GetElapsedTime(begun).TotalSeconds;
        if (Left() is > 0.002 and var left)
            Platform.Window.Wait(left - 0.001);
        while (Left() > 0)
            Thread.SpinWait(50);
    }
}
