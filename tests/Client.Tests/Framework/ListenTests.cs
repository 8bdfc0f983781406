using System.Reflection;

namespace Willowgate.Tests.Framework;

public sealed class ListenTests : ClientTest
{
    static readonly UIEvent<int> Scored = new(-1);
    static Action<int>? s_field;
    static event Action<int>? Changed;

    sealed class Probe : Component;

    sealed class ScoreStore : RoleStore<ScoreStore>
    {
        public int Score;

        public ScoreStore() => Listen(Scored, points => Score += points);
    }

    sealed class RankStore() : RoleStore<RankStore>(ResetStep.Role);

    static void RaiseAll()
    {
        UIEventManager.instance.OnEvent(Scored, 1);
        GEM.instance.OnEvent(GameEventEnum.Npc_Click, 10);
        s_field?.Invoke(100);
        Changed?.Invoke(1000);
    }

    [Fact]
    public void Listen_ends_when_hidden_and_ListenAlways_when_destroyed()
    {
        var probe = new SceneObject("Probe").Add<Probe>();
        int shown = 0, always = 0;
        Action<int> add = points => shown += points;
        for (int twice = 0; twice < 2; twice++)
        {
            probe.Listen(Scored, add);
            probe.Listen(GEM.instance, GameEventEnum.Npc_Click, add);
            probe.Listen(() => ref s_field, add);
            probe.Listen(handler => Changed += handler, handler => Changed -= handler, add);
        }
        probe.ListenAlways(Scored, () => always++);
        RaiseAll();
        Assert.Equal((1111, 1), (shown, always));
        probe.Owner.Active = false;
        RaiseAll();
        Assert.Equal((1111, 2), (shown, always));
        probe.Owner.Destroy();
        RaiseAll();
        Assert.Equal((1111, 2), (shown, always));
    }

    [Fact]
    public void A_role_store_is_dropped_at_its_step_and_stops_listening()
    {
        var (score, rank) = (ScoreStore.instance, RankStore.instance);
        UIEventManager.instance.OnEvent(Scored, 3);
        WorldReset.Run(ResetStep.Stores);
        UIEventManager.instance.OnEvent(Scored, 4);
        Assert.Equal((3, 0), (score.Score, ScoreStore.instance.Score));
        Assert.Same(rank, RankStore.instance);
        WorldReset.Run(ResetStep.Role);
        Assert.NotSame(rank, RankStore.instance);
    }

    [Fact]
    public void One_event_number_has_one_name()
    {
        var shared = typeof(UIEventEnum).GetFields(BindingFlags.Public | BindingFlags.Static)
            .GroupBy(field => field.GetValue(null) is UIEventKey key ? key.Number : (int)field.GetValue(null)!, field => field.Name)
            .Where(names => names.Count() > 1)
            .Select(names => $"{names.Key}: {string.Join(", ", names)}");
        Assert.Empty(shared);
    }
}
