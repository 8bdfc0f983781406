using System.Reflection;
using Xunit.Abstractions;

namespace Willowgate.Tests.WholeGame;

/// Every handled message with hostile values, twice over and in random order. Errors in words are expected; exceptions are not.
public sealed class HostileServerTests : InGame
{
    const int Logins = 2, PassesInWorld = 9, MessagesInFrame = 8, MessagesPerWindow = 64, MessagesInFlood = 20, KeptMessages = 2 * MessagesInFrame;

    /// What a frame with its messages may allocate. Unlike time, this does not depend on the machine.
    const long MostBytesInFrame = 400_000_000;

    /// After these the role is no longer in the world.
    static readonly int[] s_lastWords = [gs2c_kick_out.Id, gs2c_cross_ret.Id];

    /// These begin a change of map, which takes long: they come in every third pass.
    static readonly int[] s_mapChanges =
    [
        gs2c_pre_changemap_at_transport.Id, gs2c_pre_transport_by_npc.Id, gs2c_pre_transfer_shoes.Id, gs2c_pre_leave_copy_map.Id, gs2c_pre_enter_copy_map.Id,
    ];

    /// Each adds a thing under an id of the server's, which stays until the server removes it or the role leaves.
    static readonly int[] s_keptForServer =
    [
        gs2c_look_info_monster.Id, gs2c_look_info_npc.Id, gs2c_look_info_player.Id, gs2c_look_info_item.Id, gs2c_look_info_trap.Id, gs2c_look_info_pet.Id,
        gs2c_create_player_ret.Id, gs2c_exchang_special_item_res.Id, gs2c_buffer_attach.Id, gs2c_friend_add.Id, gs2c_league_auction_add.Id,
        gs2c_army_add.Id, gs2c_mail_info.Id, gs2c_add_team_member.Id,
    ];

    /// The windows of the world, without the screens before it.
    static readonly string[] s_windows =
    [
        .. typeof(Game).Assembly.GetTypes()
            .Where(type => type.GetCustomAttribute<WindowAttribute>() is { Band: WindowBand.Window, Keep: false } && !type.IsAbstract)
            .Select(type => type.Name).Order(StringComparer.Ordinal)
            .Except(["UILogin", "UIRegister", "UIAccountCancellation", "UIRecentServer", "UIChoiceServer", "UIChoiceRole", "UICreateRole", "UIHotFix"]),
    ];

    sealed record Message(MessageRoute Route, byte[] Body);

    readonly CollectionSizes _sizes = new();
    readonly MessageRoute[] _routes = [.. MessageRoutes.All.Where(route => MessageTable.New(route.Id) is not null)];
    readonly Random _random = new(LongRun.Seed);
    readonly Faults _faults = new();
    readonly Queue<Message> _lastMessages = [];
    readonly ITestOutputHelper _output;
    readonly HostileMessages _messages;
    readonly Monkey _monkey;
    readonly System.Threading.Timer _watchdog;
    bool _isSending;
    int _sent, _sentInWorld;
    long _allocated = GC.GetAllocatedBytesForCurrentThread();

    public HostileServerTests(ITestOutputHelper output)
    {
        _output = output;
        _messages = new(_random);
        _monkey = new(this, LongRun.Seed, new());
        _watchdog = new(_ => Environment.FailFast($"The game hangs with SEED={LongRun.Seed}. {LastSteps()}"));
        AllowErrors("");
        LongRun.Prepare(this);
        Stepped += CheckFrame;
        UIEventEnum.MessageHandled.Subscribe(handled =>
        {
            if (!_isSending)
                _messages.Learn(handled.proto_type, handled.mProtoObj);
        });
    }

    [Fact]
    public void No_message_breaks_the_game_and_a_new_login_works()
    {
        GoToLoginScreen();
        for (int login = 0; login < Logins * LongRun.Times; login++)
        {
            _monkey.GoToLoginScreen(login % Monkey.LoginScreens);
            SendAll(_routes, _monkey.Act);
            LogInAndWalk((SampleRole)(login % 4));
            for (int pass = 1; pass <= PassesInWorld; pass++)
                SendAll(_routes.Where(route => s_lastWords.Contains(route.Id) ? pass == PassesInWorld : pass % 3 == 0 || !s_mapChanges.Contains(route.Id)),
                    UseAnyWindow);
            ForgetHistory();
        }
        LogInAndWalk(SampleRole.Warrior);
        _output.WriteLine($"{_sent} messages of {_routes.Length} kinds, {_sentInWorld} of them while the hero stood on a map");
        _faults.AssertNone();
    }

    /// Each kind of message comes hundreds of times: the same ones again and again, and ever new ones.
    [Fact]
    public void No_list_grows_without_bound()
    {
        const int KindsInFlood = 31;
        _messages.IsFlooding = true;
        GoToLoginScreen();
        for (int run = 0; run < LongRun.Times; run++)
            foreach (var routes in Shuffled(_routes.Where(route => !s_lastWords.Contains(route.Id))).Chunk(KindsInFlood))
            {
                LogOut();
                Enter();
                Message[] same = [.. routes.Concat(routes).Select(Make)];
                CheckGrowth(routes, kinds => same.Where(message => kinds.Contains(message.Route)));
                CheckGrowth([.. routes.Where(route => !s_keptForServer.Contains(route.Id))], kinds => kinds.Select(Make));
            }
        _output.WriteLine($"{_sent} messages of {_routes.Length} kinds");
        _faults.AssertNone();
    }

    /// Where something grows flood after flood, the kinds are halved until one is left; that one must come to a limit.
    void CheckGrowth(MessageRoute[] routes, Func<MessageRoute[], IEnumerable<Message>> messagesOf)
    {
        const int BeyondAllLimits = 1200;
        var first = _sizes.Measure();
        var last = first;
        string[]? growing = null;
        for (int floods = 1; routes.Length == 1 || floods <= 2; floods *= 2)
        {
            for (int flood = 0; flood < floods; flood++)
                Flood(messagesOf(routes));
            var sizes = _sizes.Measure();
            growing = [.. CollectionSizes.Grown(last, sizes, floods * MessagesInFlood / 5).Where(list => growing?.Contains(list) != false)];
            last = sizes;
            if (growing.Length == 0)
                return;
            if (floods > 8 && CollectionSizes.Grown(first, last, BeyondAllLimits).Intersect(growing).Any())
                break;
        }
        if (routes.Length > 1)
        {
            foreach (var half in routes.Chunk((routes.Length + 1) / 2))
                CheckGrowth(half, messagesOf);
            return;
        }
        // Timers and animations may end first.
        Wait(70, frame: 0.2);
        var kept = CollectionSizes.Grown(first, _sizes.Measure(), BeyondAllLimits / 2).Intersect(growing!);
        _faults.Add(kept.Select(list => $"{(GameCode)routes[0].Id} makes {list} grow without bound"), () => Describe(_lastMessages.Last()));
    }

    void Flood(IEnumerable<Message> messages)
    {
        for (int repeat = 0; repeat < MessagesInFlood; repeat++)
            foreach (var message in messages)
                Send(message);
        Step(0.2);
    }

    protected override void Stop()
    {
        _watchdog.Dispose();
        _faults.Dispose();
        base.Stop();
    }

    void LogInAndWalk(SampleRole role)
    {
        LogOut();
        Enter(role);
        Command("task none");
        var start = Hero.At;
        PressKey(Key.Right, 0.6);
        if (Hero.At == start || !_monkey.ReturnToMainScreen())
            _faults.Add([$"The game does not work after a new login; open are {string.Join(", ", OpenWindows)}"], LastSteps);
    }

    /// Opens a window by its name, as tables and scripts can, or goes on in those that are open.
    void UseAnyWindow()
    {
        if (_random.Next(2) == 0 && GameStateMachine.instance.In(GameStateEnum.Game_Play))
        {
            UIManager.instance.CloseAllUI();
            if (_random.Next(4) > 0 && UIManager.instance.OpenUI(s_windows[_random.Next(s_windows.Length)]) is UINpc window)
                window.SetNPCData(Shuffled(NpcDefManager.data.Values)[0]);
            Flush();
        }
        _monkey.Act();
        _monkey.Act();
    }

    /// The second copy of a message comes at once, or at any other time.
    void SendAll(IEnumerable<MessageRoute> routes, Action between)
    {
        var turns = routes.Select(Make).SelectMany(message => _random.Next(2) == 0
            ? [[message, message]]
            : new[] { new[] { message }, [message] });
        foreach (var message in Shuffled(turns).SelectMany(turn => turn))
        {
            Send(message);
            if (_sent % MessagesInFrame == 0)
                Step(0.06);
            if (_sent % MessagesPerWindow == 0)
                between();
        }
        Wait(1, frame: 0.2);
    }

    Message Make(MessageRoute route) => new(route, _messages.Make(route.Id));

    void Send(Message message)
    {
        var (route, body) = message;
        _lastMessages.Enqueue(message);
        if (_lastMessages.Count > KeptMessages)
            _lastMessages.Dequeue();
        _sent++;
        _sentInWorld += MainCharacter.instance.Live() is null || SceneHelper.bIsChangeScene ? 0 : 1;
        _isSending = true;
        GatewayClient.Inst.Handle(route.Id, route, route.Read(body));
        _isSending = false;
    }

    void CheckFrame()
    {
        _watchdog.Change(TimeSpan.FromMinutes(3), Timeout.InfiniteTimeSpan);
        _faults.Add(TakeErrorsWithStacks().Where(error => error.Split('\n')[0].Contains("Exception")), LastSteps);
        long bytes = GC.GetAllocatedBytesForCurrentThread() - _allocated;
        _allocated += bytes;
        if (bytes > MostBytesInFrame)
            _faults.Add([$"A frame allocated {bytes >> 20} MB with {string.Join(", ", OpenWindows)}"], LastSteps);
    }

    string LastSteps() => $"Message {_sent}. Last messages:\n  {string.Join("\n  ", _lastMessages.Distinct().Select(Describe))}\n{_monkey.LastSteps}";

    static string Describe(Message sent)
    {
        var message = MessageTable.New(sent.Route.Id)!;
        message.ReadFrom(sent.Body);
        return Faults.Shortened($"{sent.Body.Length} bytes: {message}").ReplaceLineEndings(" ");
    }

    T[] Shuffled<T>(IEnumerable<T> items)
    {
        T[] shuffled = [.. items];
        _random.Shuffle(shuffled);
        return shuffled;
    }
}
