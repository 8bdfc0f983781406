using System.Diagnostics;
using System.Runtime.CompilerServices;
using Willowgate.PracticeServer;

namespace Willowgate.Driving;

/// <summary>The whole game and a practice server, played from outside: by tests, gallery scenes, scripts and the launcher. It moves both
/// clocks, and lets time pass only when every message has arrived and every file is loaded.</summary>
public partial class Driver : ClientHost
{
    /// <summary>One fixed step.</summary>
    const double FrameSeconds = 0.02;

    /// <summary>The opening of a window takes no longer, nor does the interval of a double click.</summary>
    const double SettleSeconds = 0.5;

    const int MostFramesAtOnce = 200;

    /// <summary>In the report of a failure.</summary>
    const int MostTexts = 20, MostLines = 20;

    readonly List<IMessage> _requests = [];
    (IFrameLink Client, IFrameLink Server)? _links;
    bool _isRepeatable;
    long _lastFrame = Stopwatch.GetTimestamp();

    /// <summary>Starts the server. The client starts with `Enter` or `Launch`.</summary>
    public Driver(AppOptions? options) : base(options)
    {
        Server = Server.Start(new() { Port = 0, ClockByHand = Clock.ByHand, Print = Print });
        Server.RequestReceived += Remember;
        Define.serverConfigUrlList = [Server.Address + "/Config/{0}/{1}/{2}/ServerConfig.json"];
    }

    public Server Server { get; }

    /// <summary>What the server prints, such as the answers to commands.</summary>
    public event Action<string>? ServerPrinted;

    /// <summary>Before and after each frame of the client.</summary>
    public event Action? Stepping, Stepped;

    /// <summary>Frames take as long as they would for a player, so that a person can watch.</summary>
    public bool IsPaced { get; set; }

    /// <summary>What the client's last frame took and allocated on the main thread, without the server's share.</summary>
    public (double Milliseconds, long Bytes) LastFrame { get; private set; }

    /// <summary>The session of the role that plays. Touch it only inside `OnServer`.</summary>
    public Session Session => OnServer(session => session);

    /// <summary>Runs on the server's thread; then the client gets what was sent.</summary>
    public void OnServer(Action<Session> action)
    {
        Server.Invoke(() => action(PlayingSession()));
        Flush();
    }

    /// <summary>Reads something of the server's state, without a frame of the client.</summary>
    public T OnServer<T>(Func<Session, T> read)
    {
        T result = default!;
        Server.Invoke(() => result = read(PlayingSession()));
        return result;
    }

    /// <summary>The server sends these messages, and the client handles them. No time passes.</summary>
    public void Push(params IMessage[] messages) => OnServer(session => Array.ForEach(messages, session.Send));

    /// <summary>A line as it would be typed for the server; then `Settle`.</summary>
    public void Command(string line)
    {
        if (!Server.TryCommand(line, out string error))
            throw new DriverException(error);
        if (_isLaunched)
            Settle();
    }

    /// <summary>The requests of this kind that the server has received, oldest first.</summary>
    public List<T> Sent<T>() where T : IMessage
    {
        WaitForMessages(0);
        lock (_requests)
            return [.. _requests.OfType<T>()];
    }

    public void ClearSent()
    {
        WaitForMessages(0);
        lock (_requests)
            _requests.Clear();
    }

    /// <summary>From now on the same steps give the same run: time passes only when every load and every exchange with the server has come
    /// to its end, and no asset is freed.</summary>
    public void MakeRepeatable()
    {
        _isRepeatable = true;
        Assets.Pinned = [];
    }

    /// <summary>Drops the requests and log lines kept so far, which would count as growth of the memory.</summary>
    public void ForgetHistory()
    {
        ClearSent();
        ClearLines();
    }

    /// <summary>One frame of client and server.</summary>
    public void Step(double seconds = FrameSeconds)
    {
        if (!Clock.ByHand || IsPaced)
        {
            double left = seconds - Stopwatch.GetElapsedTime(_lastFrame).TotalSeconds;
            Thread.Sleep(TimeSpan.FromSeconds(Math.Max(left, 0.001)));
            _lastFrame = Stopwatch.GetTimestamp();
        }
        bool isExact = _isRepeatable && seconds > 0;
        if (isExact)
            FinishPendingWork();
        if (Clock.ByHand)
            WaitForMessages(seconds);
        Stepping?.Invoke();
        long begun = Stopwatch.GetTimestamp(), bytes = GC.GetAllocatedBytesForCurrentThread();
        App.Step(seconds);
        LastFrame = (Stopwatch.GetElapsedTime(begun).TotalMilliseconds, GC.GetAllocatedBytesForCurrentThread() - bytes);
        Stepped?.Invoke();
        if (isExact)
            FinishPendingWork();
    }

    /// <summary>Advances the game by that many seconds. For waits of minutes use longer frames, up to 0.2 s.</summary>
    public void Wait(double seconds, double frame = FrameSeconds)
    {
        for (int i = 0; i < Math.Round(seconds / frame); i++)
            Step(frame);
    }

    /// <summary>Advances the game until the condition holds; fails after that many game seconds.</summary>
    public void Until(Func<bool> condition, double seconds = 20, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        for (double end = Clock.Real + seconds; !condition(); Step())
            if (Clock.Real >= end)
                throw Failure($"Not within {seconds} s: {what}");
    }

    /// <summary>Advances half a second, and waits for a running map change to end.</summary>
    public void Settle()
    {
        Wait(SettleSeconds);
        if (!SceneHelper.bIsChangeScene)
            return;
        Until(() => !SceneHelper.bIsChangeScene, what: "the end of the change of map");
        Wait(SettleSeconds);
    }

    /// <summary>A few frames in which no time passes: enough for a request, its answer, and a window to show it.</summary>
    public void Flush()
    {
        for (int i = 0; i < 4; i++)
            Step(0);
    }

    /// <summary>Writes what the window shows to a PNG file.</summary>
    public void Picture(string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        var (wasDrawn, readAhead) = (Screen.Drawn, Assets.ReadsAhead);
        Screen.Drawn = true;
        // Large textures would otherwise be uploaded some frames late.
        Assets.ReadsAhead = false;
        // The renderer learns from one frame where the next has figures.
        Step(0);
        Screen.Capture(file);
        Step(0);
        (Screen.Drawn, Assets.ReadsAhead) = (wasDrawn, readAhead);
    }

    protected override void Stop()
    {
        WaitForMessages(0);
        // On a clock of its own the server would go on while its tables are reset.
        bool runs = !Clock.ByHand;
        if (runs)
            EndServer();
        base.Stop();
        if (!runs)
            EndServer();
        foreach (string error in Server.Record.Errors)
            Collect(LogKind.Error, $"Server: {error}", "");
    }

    void EndServer()
    {
        GatewayClient.Inst.Disconnect();
        Server.Dispose();
    }

    /// <summary>With the texts on the screen, of which the last lie on top, as a dialog's do.</summary>
    DriverException Failure(string text)
    {
        var texts = Ui.Root is { } root ? UiQuery.Visible(root.Owner).Select(UiQuery.TextOf).Where(static shown => shown.Length > 0) : [];
        return new($"{text}\nOpen windows: {string.Join(", ", OpenWindows)}\nTexts: {string.Join(" | ", texts.TakeLast(MostTexts))}\n"
            + string.Join('\n', Lines.TakeLast(MostLines)));
    }

    Session PlayingSession() =>
        Server.Playing is [.., var session] ? session : throw new DriverException("No role is in the world: call Enter first.");

    void Print(string line)
    {
        Collect(LogKind.Info, line, "");
        ServerPrinted?.Invoke(line);
    }

    void Remember(IMessage request)
    {
        lock (_requests)
            _requests.Add(request);
    }

    /// <summary>Frames in which no time passes, as long as workers and server hand something to the client.</summary>
    void FinishPendingWork()
    {
        // The start-up and the login poll for some of their results.
        int idleFramesWanted = GameStateMachine.instance.In(GameStateEnum.Game_Play) ? 0 : 3;
        for (int frames = 0, idleFrames = 0; frames < MostFramesAtOnce; frames++)
        {
            WaitForMessages(0);
            idleFrames = MainThread.Waiting == 0 ? idleFrames + 1 : 0;
            if (idleFrames > idleFramesWanted)
                return;
            App.Step(0);
            Stepped?.Invoke();
        }
    }

    /// <summary>The server hears all requests and moves on by so many seconds; then its messages
    /// wait for the client's next frame.</summary>
    void WaitForMessages(double seconds)
    {
        if (!Clock.ByHand)
            return;
        BackgroundWork.WaitUntilIdle();
        var links = FindLinks();
        BackgroundWork.WaitFor(() => links is not var (client, server) || HasArrived(client, server));
        Server.Advance(seconds);
        BackgroundWork.WaitFor(() => links is not var (client, server) || HasArrived(server, client));
        BackgroundWork.WaitUntilIdle();
    }

    /// <summary>When the sender has closed, the receiver has yet to notice it.</summary>
    static bool HasArrived(IFrameLink from, IFrameLink to) => !to.IsOpen || from.IsOpen && to.FramesReceived >= from.FramesSent;

    /// <summary>Both ends of the client's connection; null while there is none.</summary>
    (IFrameLink Client, IFrameLink Server)? FindLinks()
    {
        if (GatewayClient.Inst.Link is not { IsOpen: true } client)
            return null;
        if (_links?.Client == client)
            return _links;
        IFrameLink? server = null;
        BackgroundWork.WaitFor(() =>
        {
            Server.Invoke(() => server = Server.Sessions.FirstOrDefault(session => session.Link.RemotePort == client.LocalPort)?.Link);
            return server is not null || !client.IsOpen;
        });
        return _links = server is null ? null : (client, server);
    }
}
