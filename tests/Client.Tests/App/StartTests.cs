using System.Net;
using System.Net.Sockets;

namespace Willowgate.Tests.Apps;

/// <summary>From the first frame to the login screen and into the world, without any window.</summary>
public sealed class StartTests : WithServer
{
    readonly RecordingStage _screens = new();
    readonly SceneObject _start;

    public StartTests()
    {
        _start = new("Start");
        IStage.Current = _screens;
        WinMain.AskPrivacy = () => _screens.Ask("privacy", "no", "yes");
        Configure.Read = static _ => [];
        Define.serverConfigUrlList = [Server.Address + "/Config/{0}/{1}/{2}/ServerConfig.json"];
    }

    [Fact]
    public void The_first_start_asks_for_the_privacy_page_and_leads_to_the_login_screen()
    {
        Begin();
        Until(() => GameStateMachine.instance.In(GameStateEnum.Login), 0.02);

        Assert.Equal("?privacy", _screens.Done[0]);
        Assert.Equal(["remove", "UILogin", "music 1006 anew"], _screens.Done[^3..]);
        Assert.Equal("true", Prefs.Text("AndroidAgreement"));
        Assert.Equal(1, Server.Record.Count("/get_gw_node/"));
    }

    [Fact]
    public void A_silent_gateway_is_asked_one_attempt_at_a_time_until_it_answers()
    {
        Prefs.Set("AndroidAgreement", "true");
        var login = new SlowLogin();
        ILoginFlow.Current = login;
        Begin();

        Until(() => login.Attempts == 2, 0.05);
        Assert.DoesNotContain("UIHoldOn", _screens.Done);
        Until(() => login.Attempts == 3, 0.05);
        App.Step();
        Assert.Contains("UIHoldOn", _screens.Done);
        Assert.True(GameStateMachine.instance.In(GameStateEnum.Init));

        login.Answers = true;
        Until(() => GameStateMachine.instance.In(GameStateEnum.Login), 0.05);
        Assert.Equal(1, login.MostAtOnce);
        Assert.All(login.Began.Zip(login.Began.Skip(1)), pair => Assert.InRange(pair.Second - pair.First, 2.99, 5.1));
    }

    [Fact]
    public void A_failed_resource_load_is_retried()
    {
        AllowErrors("no disk");
        Prefs.Set("AndroidAgreement", "true");
        var update = new Update();
        IHotUpdate.Current = update;
        Begin();
        Until(() => GameStateMachine.instance.In(GameStateEnum.Login), 0.02);

        Assert.Equal("run fail fail good", string.Join(' ', update.Done));
        Assert.Equal(2, _screens.Done.Count(step => step.StartsWith('?')));
    }

    [Fact]
    public void The_first_requests_are_sent_once_the_hero_is_on_the_map()
    {
        Assert.True(Result(FakeLogin.Reach(1)));
        int entered = 0;
        void Count() => entered++;
        Game.WorldEntered += Count;
        var machine = GameStateMachine.instance;
        var data = new GameStateData();
        machine.NextState(new GS_GamePlay());
        machine.Update(data);
        machine.NextState(new GS_ChoieRole());
        machine.Update(data);
        machine.Update(data);
        SceneEventManager.instance.OnEvent(SceneEventEnum.SceneChangeOver);
        Game.WorldEntered -= Count;

        int[] requests = [c2gs_get_shop_items.Id, c2gs_get_rushval_list.Id, c2gs_open_skill.Id, c2gs_get_lines.Id];
        Until(() => requests.All(request => Server.Record.Count(request) == 1));
        Assert.Equal(1, entered);
        Assert.Equal(["remove", "music 1000", "UIChoiceRole"], _screens.Done);
    }

    [Theory]
    [InlineData(true, "remove,music 1000", 1)]
    [InlineData(false, "remove,music 1000,UIChoiceRole", 0)]
    public void Resources_are_updated_before_role_selection(bool hasUpdate, string done, int asked)
    {
        int told = 0;
        void Count() => told++;
        UIEventManager.instance.AddEvent(UIEventEnum.ResartApp, Count);
        IHotUpdate.Current = new Update { IsNewer = hasUpdate };
        var machine = GameStateMachine.instance;
        machine.NextState(new GS_ChoieRole());
        for (int frame = 0; frame < 3; frame++)
            machine.Update(new GameStateData());
        UIEventManager.instance.RemoveEvent(UIEventEnum.ResartApp, Count);

        Assert.Equal(done, string.Join(',', _screens.Done));
        Assert.Equal(asked, told);
    }

    [Fact]
    public void An_update_that_throws_shows_a_dialog_and_is_retried()
    {
        AllowErrors("no disk");
        Prefs.Set("AndroidAgreement", "true");
        var update = new Update { Throws = true };
        IHotUpdate.Current = update;
        Begin();
        Until(() => update.Done.Contains("run"), 0.02);

        Assert.Equal("?游戏资源获取失败无法进入游戏，是否重新获取？", _screens.Done[0]);
    }

    [Fact]
    public void The_log_host_of_the_configuration_gets_warnings()
    {
        using var host = new TcpListener(IPAddress.Loopback, 0);
        host.Start();
        Server.Config["LogHost"] = "127.0.0.1";
        Debuger.instance.Port = ((IPEndPoint)host.LocalEndpoint).Port;
        Files.Write(Define.ModeFilePath, "Debug"u8.ToArray());
        Prefs.Set("AndroidAgreement", "true");
        Begin();
        Until(host.Pending, 0.02);
        Log.Warn("It rains");
        Debuger.instance.Stop();
        using var reader = new StreamReader(host.AcceptTcpClient().GetStream());
        Assert.Contains("LogWarning],It rains", reader.ReadToEnd());
    }

    void Begin()
    {
        _start.Add<GameStart>();
        _start.Add<WinMain>();
    }

    /// <summary>One check returns false, the other throws.</summary>
    sealed class Update : IHotUpdate
    {
        public List<string> Done { get; } = [];
        public string ResourceVersion => "21";

        public async Task Run()
        {
            await Task.Yield();
            if (Throws)
            {
                Throws = false;
                throw new IOException("no disk");
            }
            Done.Add("run");
        }

        public async Task<bool> Prepare()
        {
            await Task.Yield();
            Done.Add(Done.Count < 3 ? "fail" : "good");
            return Done.Count switch { 2 => false, 3 => throw new IOException("no disk"), _ => true };
        }

        public void DownLoadPic(string name, Image picture) { }
        public bool Throws { get; set; }
        public bool IsNewer { get; init; }
        public Task<bool> HasUpdate() => Task.FromResult(IsNewer);
    }

    /// <summary>A gateway that takes two seconds to refuse.</summary>
    sealed class SlowLogin : ILoginFlow
    {
        int _running;

        public int Attempts => Began.Count;
        public List<double> Began { get; } = [];
        public int MostAtOnce { get; private set; }
        public bool Answers { get; set; }

        public async Task<bool> ReachLoginGateway()
        {
            Began.Add(Clock.Real);
            MostAtOnce = Math.Max(MostAtOnce, ++_running);
            double end = Clock.Real + 5;
            while (Clock.Real < end && !Answers)
                await Task.Yield();
            _running--;
            Game.IdentifyMessage = Answers ? "there" : "";
            return Answers;
        }

        public void ConnectionLost() { }
        public void Unreachable() { }
        public void ShowLogin() { }
        public void SingleGatewayAnswered(bool needsLogin) { }
        public void WorldLoaded() { }
    }
}
