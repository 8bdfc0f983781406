using Willowgate.PracticeServer;

namespace Willowgate.Tests.UI;

public sealed class ReviveDialogTests() : WithServer(new Recorder())
{
    const HintType Revive = HintType.Both | HintType.Text | HintType.Resurgence | HintType.CustomColor;

    static readonly System.Collections.Concurrent.ConcurrentQueue<int> s_requests = [];

    sealed class Recorder : IServerFeature
    {
        public void Register(Server server) => server.On<c2gs_recover_life>((_, request) => s_requests.Enqueue(request.recover_type));
    }

    [Fact]
    public void A_dead_hero_is_revived_in_the_city_after_half_a_minute_even_if_the_dialog_was_closed()
    {
        Assert.True(Result(FakeLogin.Reach(1)));
        double start = Clock.Time;
        Ask();
        Until(() => Clock.Time > start + 20, pace: 0.5);
        Ask();
        UIManager.instance.CloseUI<UICommonHint>();
        Until(() => Helpers.instance.backCityRebirth, pace: 0.5);

        Assert.InRange(Clock.Time - start, 30, 31.5);
        Until(() => !s_requests.IsEmpty);
        Assert.Equal([4], s_requests);
    }

    static void Ask() => UIManager.instance.OpenUI<UICommonHint>().SetHint(Revive, "?", "no", null, "yes", null);
}
