namespace Willowgate.Tests.Login;

/// <summary>The start-up asks in the game's own dialog.</summary>
public sealed class StartQuestionTests() : LoginTestBase(startsAtLogin: false)
{
    [Fact]
    public void A_question_about_a_slow_step_goes_when_the_step_has_ended()
    {
        var update = new SlowUpdate();
        IHotUpdate.Current = update;
        Until(() => Dialog.StartsWith("游戏资源获取失败", StringComparison.Ordinal), pace: 0.1);
        Assert.Equal(GameStateEnum.Init, Enum.GetValues<GameStateEnum>().Single(GameStateMachine.instance.In));
        update.Prepared.SetResult(true);
        Until(() => At(GameStateEnum.Login) && Sees<UILogin>(), pace: 0.05);
        Assert.Equal(("", 1), (Dialog, update.Times));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_refusal_of_the_gateway_is_shown_once_while_the_start_tries_again(bool isRead)
    {
        Server.Command("refuse node 7");
        Until(() => Dialog.Length > 0, pace: 0.02);
        if (isRead)
            Answer();
        string text = Dialog;
        int lookups = Lookups;
        Until(() => Lookups == lookups + 4, pace: 0.02);
        Assert.Equal(text, Dialog);
        Server.Command("clear");
        Until(() => At(GameStateEnum.Login) && Sees<UILogin>(), pace: 0.02);
        Assert.Equal("", Dialog);
    }

    int Lookups => Server.Record.Count("/get_gw_node/");

    sealed class SlowUpdate : IHotUpdate
    {
        public TaskCompletionSource<bool> Prepared { get; } = new();
        public int Times { get; private set; }
        public string ResourceVersion => "1";

        public Task Run() => Task.CompletedTask;
        public Task<bool> HasUpdate() => Task.FromResult(false);
        public void DownLoadPic(string name, Image picture) { }

        public Task<bool> Prepare()
        {
            Times++;
            return Prepared.Task;
        }
    }
}
