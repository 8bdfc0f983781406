namespace Willowgate.Tests.World;

public sealed class GatheringTests : WithServer
{
    const int Herbs = 3002, HerbTask = 41;

    sealed class Tasks : PracticeServer.IServerFeature
    {
        public volatile int Gathered;

        public void Register(PracticeServer.Server server) => server.On<c2gs_do_gather_task>((_, request) => Gathered = request.task_data_id);
    }

    static readonly Tasks s_tasks = new();

    public GatheringTests() : base(s_tasks) { }

    [Fact]
    public void Gathering_needs_range_and_is_sent_when_the_bar_is_full()
    {
        Assert.True(Result(FakeLogin.Reach(1)));
        Action? full = null;
        NpcServices.instance.GatheringTask = _ => HerbTask;
        EventDeleManager.instance.progressPlay = then => full = then;
        var hero = StandingHero.At(0, 0).Owner;
        var herbs = NpcManager.instance.Create(9, new() { id = 9, npc_data_id = Herbs })!;
        hero.Position = new(6, 0, 0);
        herbs.OnClick();
        Assert.Null(full);

        hero.Position = new(5.9f, 0, 0);
        herbs.OnClick();
        full!();
        Until(() => s_tasks.Gathered == HerbTask);
    }
}
