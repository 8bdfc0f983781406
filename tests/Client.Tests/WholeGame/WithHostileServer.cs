using System.Reflection;

namespace Willowgate.Tests.WholeGame;

/// <summary>The game with a server that sends hostile messages. Errors in words are expected; exceptions, hangs and huge frames are faults.</summary>
public abstract class WithHostileServer : InGame
{
    const int KeptMessages = 16;

    /// <summary>What a frame with its messages may allocate. Unlike time, this does not depend on the machine.</summary>
    const long MostBytesInFrame = 400_000_000;

    /// <summary>After these the role is no longer in the world.</summary>
    private protected static readonly int[] LastWords = [gs2c_kick_out.Id, gs2c_cross_ret.Id];

    /// <summary>The windows of the world, without the screens before it.</summary>
    private protected static readonly string[] Windows =
    [
        .. typeof(Game).Assembly.GetTypes()
            .Where(type => type.GetCustomAttribute<WindowAttribute>() is { Band: WindowBand.Window, Keep: false } && !type.IsAbstract)
            .Select(type => type.Name).Order(StringComparer.Ordinal)
            .Except(["UILogin", "UIRegister", "UIAccountCancellation", "UIRecentServer", "UIChoiceServer", "UIChoiceRole", "UICreateRole", "UIHotFix"]),
    ];

    private protected sealed record Message(MessageRoute Route, byte[] Body);

    readonly Queue<Message> _lastMessages = [];
    readonly System.Threading.Timer _watchdog;
    bool _isSending;
    long _allocated = GC.GetAllocatedBytesForCurrentThread();

    protected WithHostileServer()
    {
        Messages = new(Dice);
        Monkey = new(this, LongRun.Seed, new());
        _watchdog = new(_ => Environment.FailFast($"The game hangs with SEED={LongRun.Seed}. {LastSteps()}"));
        AllowErrors("");
        Stepped += CheckFrame;
        UIEventEnum.MessageHandled.Subscribe(handled =>
        {
            if (!_isSending)
                Messages.Learn(handled.proto_type, handled.mProtoObj);
        });
    }

    private protected MessageRoute[] Routes { get; } = [.. MessageRoutes.All.Where(route => MessageTable.New(route.Id) is not null)];
    private protected Random Dice { get; } = new(LongRun.Seed);
    private protected Faults Faults { get; } = new();
    private protected HostileMessages Messages { get; }
    private protected Monkey Monkey { get; }
    private protected int SentCount { get; private set; }
    private protected int SentInWorld { get; private set; }

    protected override void Stop()
    {
        _watchdog.Dispose();
        Faults.Dispose();
        base.Stop();
    }

    /// <summary>As tables and scripts can.</summary>
    private protected void OpenByName(string name)
    {
        if (UIManager.instance.OpenUI(name) is UINpc window && Shuffled(NpcDefManager.data.Values) is [var npc, ..])
            window.SetNPCData(npc);
    }

    private protected Message Make(MessageRoute route) => new(route, Messages.Make(route.Id));

    private protected void Send(Message message)
    {
        var (route, body) = message;
        _lastMessages.Enqueue(message);
        if (_lastMessages.Count > KeptMessages)
            _lastMessages.Dequeue();
        SentCount++;
        SentInWorld += MainCharacter.instance.Live() is null || SceneHelper.bIsChangeScene ? 0 : 1;
        _isSending = true;
        GatewayClient.Inst.Handle(route.Id, route, route.Read(body));
        _isSending = false;
    }

    void CheckFrame()
    {
        _watchdog.Change(TimeSpan.FromMinutes(3), Timeout.InfiniteTimeSpan);
        Faults.Add(TakeErrorsWithStacks().Where(error => error.Split('\n')[0].Contains("Exception")), LastSteps);
        long bytes = GC.GetAllocatedBytesForCurrentThread() - _allocated;
        _allocated += bytes;
        if (bytes > MostBytesInFrame)
            Faults.Add([$"A frame allocated {bytes >> 20} MB with {string.Join(", ", OpenWindows)}"], LastSteps);
    }

    private protected string LastSteps() =>
        $"Message {SentCount}. Last messages:\n  {string.Join("\n  ", _lastMessages.Distinct().Select(Describe))}\n{Monkey.LastSteps}";

    static string Describe(Message sent)
    {
        var message = MessageTable.New(sent.Route.Id)!;
        message.ReadFrom(sent.Body);
        return Faults.Shortened($"{sent.Body.Length} bytes: {message}").ReplaceLineEndings(" ");
    }

    private protected T[] Shuffled<T>(IEnumerable<T> items)
    {
        T[] shuffled = [.. items];
        Dice.Shuffle(shuffled);
        return shuffled;
    }
}
