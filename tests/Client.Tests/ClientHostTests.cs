namespace Willowgate.Tests;

public sealed class ClientHostTests
{
    [Fact]
    public void The_next_run_finds_no_instance_listener_seam_or_registration_of_the_last()
    {
        int calls = 0;
        object[] instances;
        using (new ClientHost(ClientHost.Headless))
        {
            instances = [Helpers.instance, GameStateMachine.instance, PlayerManager.instance];
            IStage.Current = new WindowStage();
            Game.MisCross = true;
            GameEntry.Event.SocketEvent.AddEventListener(1, _ => calls++);
            WorldReset.Register(ResetStep.Stores, () => calls++);
            SceneHelper.At(Stage.Close, () => calls++);
        }
        using var next = new ClientHost(ClientHost.Headless);
        WorldReset.Run(ResetStep.Stores);
        SceneHelper.Do(Stage.Close);

        Assert.Equal(0, calls);
        Assert.Empty(instances.Intersect([Helpers.instance, GameStateMachine.instance, PlayerManager.instance]));
        Assert.IsType<LoggedStage>(IStage.Current);
        Assert.False(Game.MisCross || GameEntry.Event.SocketEvent.HasListener(1));
    }

    [Fact]
    public void A_missing_text_and_a_protocol_error_fail_the_run()
    {
        var game = new Driver(ClientHost.Headless);
        game.Enter();
        Helpers.Language(5);
        GatewayClient.Inst.Send(new c2ls_request_game_server_list());

        string errors = Assert.Throws<DriverException>(game.Dispose).Message;
        Assert.Contains("Text 5 is missing", errors);
        Assert.Contains("came to the game gateway", errors);
    }
}
