using System.Net;
using System.Net.Sockets;

namespace Willowgate.PracticeServer;

public sealed class ServerOptions
{
    /// <summary>The first of three ports; a port in use is skipped. 0 lets the system choose.</summary>
    public int Port { get; init; } = 9180;

    /// <summary>A manual clock: time moves only with `Advance`.</summary>
    public bool ClockByHand { get; init; }

    /// <summary>The clock that goes on while the machine sleeps; a manual clock needs none.</summary>
    public Func<DateTimeOffset>? MachineTime { get; init; }

    /// <summary>Receives the lines for the terminal.</summary>
    public Action<string> Print { get; init; } = Console.WriteLine;

    /// <summary>The features to run besides configuration, gateways and heartbeats; null = all.</summary>
    public IServerFeature[]? Features { get; init; }
}

/// <summary>A local server for the game: configuration, gateways and the features' handlers. All state is in memory.</summary>
public sealed partial class Server : IDisposable
{
    readonly ServerOptions _options;
    readonly ServerLoop _loop;
    readonly Commands _commands;
    readonly List<TcpListener> _listeners = [];
    readonly List<Session> _sessions = [];
    readonly Dictionary<int, Action<Session, IMessage>> _answers = [];
    readonly SortedDictionary<string, Func<HttpRequest, HttpReply>> _paths = new(StringComparer.Ordinal);
    readonly List<TaskCompletionSource<HttpReply>> _held = [];

    Server(ServerOptions options)
    {
        _options = options;
        _loop = new ServerLoop(options.ClockByHand, error => Fail($"{error}"));
        _commands = new Commands(() => Playing);
        Neighbours = new Neighbours(this);
        _machineTime = options.MachineTime ?? (options.ClockByHand ? null : static () => DateTimeOffset.UtcNow);
        _machineOrigin = _machineTime?.Invoke().ToUnixTimeMilliseconds() ?? 0;
        _clockOrigin = options.ClockByHand ? UnixSeconds(s_fixedStart) * 1000L : _machineOrigin;
        OpenedOn = LocalTime.Date.AddDays(1 - DefaultDay);
    }

    /// <summary>Base address of the configuration and all other HTTP endpoints, without a trailing slash.</summary>
    public string Address { get; private set; } = "";
    public IPEndPoint LoginGateway { get; private set; } = null!;
    public IPEndPoint GameGateway { get; private set; } = null!;

    /// <summary>Fields of ServerConfig.json.</summary>
    public Dictionary<string, string> Config { get; } = [];

    /// <summary>Keys that the login server handed out. Once there are any, the lookup of a game gateway needs one.</summary>
    public HashSet<string> VerifyKeys { get; } = [];

    public Record Record { get; } = new();

    /// <summary>Writes a line to the terminal.</summary>
    public void Print(string line) => _options.Print(line);

    /// <summary>The open connections, to either gateway.</summary>
    public IReadOnlyList<Session> Sessions => _sessions;

    internal Drills Drills { get; } = new();
    internal bool IsSilent => Drills.IsSilent;
    internal bool IsClockByHand => _options.ClockByHand;

    public static Server Start(ServerOptions? options = null)
    {
        var server = new Server(options ?? new());
        var http = new HttpServer(server.Answer);
        server.Address = $"http://{server.Listen(0, http.Serve)}";
        server.LoginGateway = server.Listen(1, socket => server.OpenSession(new FrameLink(socket, Frame.LargestRequest), isGame: false));
        server.GameGateway = server.Listen(2, socket => server.OpenSession(new FrameLink(socket, Frame.LargestRequest), isGame: true));

        new GatewayFeature().Register(server);
        foreach (var feature in server._options.Features ?? FindAll())
            feature.Register(server);
        server._loop.Start();
        return server;
    }

    static IEnumerable<IServerFeature> FindAll() => typeof(Server).Assembly.GetTypes()
        .Where(type => type.IsClass && type.IsAssignableTo(typeof(IServerFeature)) && type != typeof(GatewayFeature))
        .Select(type => (IServerFeature)Activator.CreateInstance(type)!)
        .OrderBy(feature => feature.Order)
        .ThenBy(feature => feature.GetType().Name, StringComparer.Ordinal);

    /// <summary>Answers this path and all below it; the longest matching path wins.</summary>
    public void Http(string path, Func<HttpRequest, HttpReply> answer) => _paths.Add(path.TrimEnd('/'), answer);

    /// <summary>Adds a command. The handler's parameters are its arguments: `(Session session, int id, int count = 1) => …` is "give ID
    /// [COUNT]". They may be int, long, double, string, bool (on|off), an enum, `TimeOnly`, and last `string[]` for all further words. With
    /// a `Session` first it runs for each playing role. It throws a `CommandException` to reject a value.</summary>
    public void Command(string word, string help, Delegate handler)
    {
        lock (_commands)
            _commands.Add(word, help, handler);
    }

    /// <summary>Runs a typed line. A line that cannot be carried out prints why and returns false.</summary>
    public bool Command(string line)
    {
        bool isDone = TryCommand(line, out string error);
        if (!isDone)
            Print($"error: {error}");
        return isDone;
    }

    /// <summary>Runs what is typed at the terminal, until that is closed.</summary>
    public void FollowTerminal()
    {
        try
        {
            while (Console.ReadLine() is { } line)
                Command(line);
        }
        catch (IOException)
        {
            // Its window has gone.
        }
    }

    public bool TryCommand(string line, out string error)
    {
        error = "";
        try
        {
            _loop.Invoke(() =>
            {
                lock (_commands)
                    _commands.Run(line);
            });
        }
        catch (CommandException e)
        {
            error = e.Message;
        }
        return error.Length == 0;
    }

    internal void PrintHelp() => Print(string.Join(Environment.NewLine, _commands.HelpLines));

    /// <summary>Raised by `clear`: a feature ends the drills that it runs itself.</summary>
    public event Action? DrillsEnded;

    /// <summary>Runs repeatedly at that interval.</summary>
    public void Every(double seconds, Action action) => _loop.Every(seconds, action);

    /// <summary>Runs once, after so many seconds. For a role's timers use `Session.After`, which survives a lost connection.</summary>
    public void After(double seconds, Action action) => _loop.After(seconds, action);

    /// <summary>Runs on the caller's thread, while the server's own waits.</summary>
    public void Invoke(Action action) => _loop.Invoke(action);

    /// <summary>Advances the manual clock.</summary>
    public void Advance(double seconds) => _loop.Advance(seconds);

    public void Dispose()
    {
        foreach (var listener in _listeners)
            listener.Dispose();
        _loop.Invoke(() =>
        {
            _sessions.ForEach(session => session.Drop());
            DropHeldRequests();
        });
        _udpListeners.ForEach(listener => listener.Dispose());
        _loop.Stop();
    }

    internal void EndDrills()
    {
        DropHeldRequests();
        DrillsEnded?.Invoke();
    }

    internal void Post(Action action) => _loop.Post(action);

    internal void Note(Kind kind, int id, string text = "") => Record.Add(new Entry(_loop.Time, kind, id, text));

    IPEndPoint Listen(int offset, Func<Socket, Task> serve)
    {
        for (var port = _options.Port == 0 ? 0 : _options.Port + offset; ; port++)
        {
            var listener = new TcpListener(IPAddress.Loopback, port);
            try
            {
                listener.Start();
            }
            catch (SocketException e) when (e.SocketErrorCode is SocketError.AddressAlreadyInUse or SocketError.AccessDenied)
            {
                continue;
            }
            _listeners.Add(listener);
            _ = Accept(listener, serve);
            return (IPEndPoint)listener.LocalEndpoint;
        }
    }

    static async Task Accept(TcpListener listener, Func<Socket, Task> serve)
    {
        try
        {
            while (true)
                _ = serve(await listener.AcceptSocketAsync().ConfigureAwait(false));
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The server has ended.
        }
    }
}
