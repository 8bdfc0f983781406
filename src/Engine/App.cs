using System.Diagnostics;
using System.Globalization;
using System.Reflection;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Start-up options.</summary>
public sealed record AppOptions
{
    public string Title { get; init; } = "";
    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;

    /// <summary>Neither window nor sound; the clock advances only with `App.Step`.</summary>
    public bool Headless { get; init; }

    /// <summary>The clock moves with `App.Step` alone, as it does without a window.</summary>
    public bool ClockByHand { get; init; }

    /// <summary>Where the game saves; null = the usual folder.</summary>
    public string? DataFolder { get; init; }

    /// <summary>Where the content is; null = the usual folder.</summary>
    public string? ContentFolder { get; init; }

    /// <summary>Assemblies that hold component classes.</summary>
    public Assembly[] Assemblies { get; init; } = [];
}

/// <summary>The running program.</summary>
public static class App
{
    const int QuitTimeoutMs = 2000;

    static bool s_quit, s_restart;

    public static AppOptions Options { get; private set; } = new();

    public static void Start(AppOptions options)
    {
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
        // A line that was logged before the start is written again.
        Log.Reset();
        Options = options;
        s_quit = s_restart = false;
        MainThread.Claim();
        Platform.Open(options);
        Clock.Reset(byHand: options.Headless || options.ClockByHand);
        Assets.ReadsAhead = !Clock.ByHand;
        Files.Start(options);
        ComponentType.Register(typeof(App).Assembly);
        foreach (var assembly in options.Assemblies)
            ComponentType.Register(assembly);
    }

    /// <summary>Runs frame after frame until the program quits.</summary>
    public static void Run()
    {
        PosixSignal[] endings = [PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP];
        PosixSignalRegistration[] listeners = [.. endings.Select(static signal => PosixSignalRegistration.Create(signal, QuitOn))];
        long last = Stopwatch.GetTimestamp();
        while (!s_quit)
        {
            long now = Stopwatch.GetTimestamp();
            Frame.Run(Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;
            s_quit |= Platform.Window.Closing;
            Frame.Pace(now);
        }
        End();
        foreach (var listener in listeners)
            listener.Dispose();
    }

    /// <summary>The user has closed the window, or the program has been told to quit.</summary>
    public static bool IsClosing => s_quit || Platform.Window.Closing;

    public static void Quit() => s_quit = true;

    /// <summary>Quits, then starts the program again in the same way.</summary>
    public static void Restart() => s_quit = s_restart = true;

    /// <summary>Runs one whole frame and advances both clocks by exactly that time.</summary>
    public static void Step(double seconds = 1 / 60.0)
    {
        MainThread.Return();
        Frame.Run(seconds);
        Frame.Show();
    }

    /// <summary>Steps until the condition holds, giving workers time meanwhile. False on a time-out.</summary>
    public static bool RunUntil(Func<bool> test, double maxSeconds)
    {
        double end = Clock.Real + maxSeconds;
        while (!test())
        {
            if (Clock.Real >= end)
                return false;
            Step();
            Thread.Sleep(1);
        }
        return true;
    }

    /// <summary>Destroys everything and clears all engine state, for the next test.</summary>
    public static void Reset()
    {
        Lifecycle.Reset();
        Triggers.Reset();
        Space.Reset();
        Visuals.Reset();
        Panels.Reset();
        Arrangement.Reset();
        Pointer.Reset();
        TextField.Reset();
        Button.Reset();
        Routines.Clear();
        DelayedCalls.Clear();
        MainThread.Clear();
        Scenes.Reset();
        Audio.Reset();
        Assets.Reset();
        Files.Close();
        Input.Clear();
        Screen.Clear();
        Clock.Reset(Clock.ByHand);
        MainThread.Leave();
    }

    /// <summary>Ctrl+C, `kill` and the end of the terminal or the session do what the window's close button does. A
    /// second one ends the program at once.</summary>
    static void QuitOn(PosixSignalContext signal)
    {
        signal.Cancel = !s_quit;
        s_quit = true;
    }

    static void End()
    {
        // A quit handler that hangs must not keep the window open.
        using (new Timer(static _ => ForceExit(), null, QuitTimeoutMs, Timeout.Infinite))
            Lifecycle.Broadcast(Callback.Quit);
        Reset();
        Platform.Close();
        if (s_restart)
            Process.Start(Environment.ProcessPath!, CommandLine());
    }

    static void ForceExit()
    {
        Log.Error("The end took too long");
        Files.Close();
        Environment.Exit(1);
    }

    /// <summary>The command line. Its first word is the program's own assembly, which is passed on only to `dotnet`.</summary>
    static IEnumerable<string> CommandLine() =>
        Environment.GetCommandLineArgs().Skip(Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet" ? 0 : 1);
}
