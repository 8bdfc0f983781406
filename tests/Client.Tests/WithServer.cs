using Willowgate.PracticeServer;

namespace Willowgate.Tests;

/// <summary>Parts of the client and a practice server, for tests of the connection and the start; others take `InGame`. The test moves both clocks. It fails
/// when the client violates the protocol.</summary>
public abstract class WithServer : ClientTest
{
    protected Server Server { get; }

    protected FakeLoginFlow FakeLogin { get; }

    /// <summary>A test that passes its own features gets only those: the server's other features and the game's handlers are not registered.</summary>
    protected WithServer(params IServerFeature[] features)
    {
        var isAlone = features.Length > 0;
        Server = Server.Start(new()
        {
            Port = 0, ClockByHand = true, Print = line => Collect(LogKind.Info, line, ""), Features = isAlone ? features : null,
        });
        GatewayClient.Inst = new GatewayClient(MessageRoutes.All.Where(route => !isAlone || route.Id == gs2c_servertime.Id));
        Define.LoginGateCenterUrl = Server.Address + "/get_gw_node/";
        Game.verifyKey = Server.VerifyKeys.FirstOrDefault() ?? "";
        ILoginFlow.Current = FakeLogin = new FakeLoginFlow();
    }

    /// <summary>Waits for network and workers while the clocks stand still, or advance by that many seconds per check.</summary>
    protected void Until(Func<bool> test, double pace = 0)
    {
        var watch = System.Diagnostics.Stopwatch.StartNew();
        while (!test())
        {
            Assert.True(watch.Elapsed < TimeSpan.FromSeconds(90), $"It did not happen.\n{string.Join('\n', Lines.TakeLast(30))}");
            App.Step(pace);
            if (pace > 0)
                Server.Advance(pace);
            Thread.Sleep(1);
        }
    }

    protected T Result<T>(Task<T> task, double pace = 0)
    {
        Until(() => task.IsCompleted, pace);
        return task.Result;
    }

    protected override void Stop()
    {
        base.Stop();
        Server.Dispose();
        Assert.Empty(Server.Record.Errors);
    }
}

/// <summary>As much of the login as a connection needs: look up, connect, identify, and come back after a loss.</summary>
public sealed class FakeLoginFlow : ILoginFlow
{
    public int Losses { get; private set; }
    public bool IsFound { get; private set; }
    public List<bool> SingleGatewayAnswers { get; } = [];

    /// <summary>After a loss, the first attempt waits for this.</summary>
    public Task MayReconnect { get; set; } = Task.CompletedTask;

    public Task<bool> ReachLoginGateway() => Reach(0);

    /// <summary>0 login server, 1 game server.</summary>
    public async Task<bool> Reach(int server)
    {
        Game.mServer = server;
        var form = server == 0 ? GatewayNodeInfo.GetLoginNodeParam(1) : GatewayNodeInfo.GetGameNodeParam(1, Game.verifyKey);
        if (await ServiceForm.Post(Define.LoginGateCenterUrl, form) is not { } text
            || GateCenterResponses.Read(text) is not { gateCenterResponse.Code: "0", gateCenterResult: var node })
            return false;
        if (!await GatewayClient.Inst.ConnectAsync(node.Address, int.Parse(node.Port))
            || !await GatewayClient.Inst.IdentifyAsync(new WhoAmIMessage(Game.version, (byte)server, 1, 1)))
            return false;
        if (server == 1)
            WinMain.OpenHeartBest();
        return IsFound = true;
    }

    public async void ConnectionLost()
    {
        Losses++;
        IsFound = false;
        await MayReconnect;
        while (ILoginFlow.Current == this && !await Reach(Game.mServer))
            await Task.Delay(10);
    }

    public void Unreachable() => throw new InvalidOperationException("A gateway on this machine can always be reached.");
    public void ShowLogin() { }
    public void SingleGatewayAnswered(bool needsLogin) => SingleGatewayAnswers.Add(needsLogin);

    public void WorldLoaded() { }
}
