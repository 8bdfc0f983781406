using System.Diagnostics;

namespace Engine;

/// <summary>The phases of one frame, in their order.</summary>
static class Frame
{
    /// <summary>A shorter rest of a frame's time is not worth a wait.</summary>
    const double ShortestWait = 0.002;

    const double LongMilliseconds = 8;

    static long s_begun;
    static bool s_isDrawn;

    /// <summary>The present frame has taken so long that what can wait is left to the next one.</summary>
    public static bool IsLong => Stopwatch.GetElapsedTime(s_begun).TotalMilliseconds > LongMilliseconds;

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
        s_isDrawn |= Screen.Drawn && !Screen.IsHeld && !Platform.Window.IsMinimised;
        Lifecycle.RemoveDestroyed();
    }

    /// <summary>Presents what was drawn last, unless that has been done. Without a graphics card this waits until the
    /// driver's threads have drawn it. So a loop that is late calls it only before the next frame draws; until then that
    /// frame's logic runs beside them.</summary>
    public static void Show()
    {
        if (!s_isDrawn)
            return;
        s_isDrawn = false;
        Platform.Window.Show();
    }

    /// <summary>Sleeps until the next frame is due.</summary>
    public static void Pace(long begun)
    {
        double Left() => 1.0 / Clock.TargetRate - Stopwatch.GetElapsedTime(begun).TotalSeconds;
        if (Left() > ShortestWait)
            Show();
        if (Left() is > ShortestWait and var left)
            Platform.Window.Wait(left - 0.001);
        while (Left() > 0)
            Thread.SpinWait(50);
    }
}
