using Willowgate.PracticeServer;

namespace Willowgate.Tests.Apps;

/// <summary>What a player sees between the first frame and the login screen.</summary>
public sealed class FirstScreensTests() : Login.LoginTestBase(startsAtLogin: false)
{
    [Fact]
    public void The_splash_shows_each_step_in_order()
    {
        List<string> captions = [];
        Until(() =>
        {
            if (UISplash.Current.Live()?.Owner is { ActiveInScene: true } splash
                && splash.Child("bottom/caption")!.Get<Label>()!.Text is { Length: > 0 } caption && !captions.Contains(caption))
                captions.Add(caption);
            return Sees<UILogin>();
        }, pace: 0.02);

        Assert.Equal(["初始化模块...0%", "初始化系统资源...10%", "读取表格配置...20%", "读取本地存储数据...50%", "检查网络状态...60%", "数据初始化完成...100%"], captions);
        Assert.Null(UISplash.Current);
    }

    [Fact]
    public void A_silent_gateway_is_retried_without_asking_the_player()
    {
        Server.Command("silent 1");
        Until(Sees<UIHoldOn>, pace: 0.02);
        Assert.InRange(Server.Uptime - Attempts[0], 5.9, 7);
        Until(() => Attempts.Length > 4, pace: 0.02);
        // Each attempt waits longer than five seconds for its reply. If attempts overlapped, they would come every three.
        Assert.True((Attempts[^1] - Attempts[0]) / (Attempts.Length - 1) > 4);

        Server.Command("clear");
        Until(() => Sees<UILogin>() && !IsCovered, pace: 0.02);
    }

    [Fact]
    public void Without_any_network_a_wait_for_a_server_on_this_machine_shows_its_spinner()
    {
        Until(() => Sees<UILogin>() && !IsCovered, pace: 0.02);
        Device.HasNetwork = static () => false;
        NetworkHelper.OpenHoldOn();
        Until(static () => UIManager.instance.GetUI<UIHoldOn>()?.MeshController is { m_tf.Active: true }, pace: 0.02);
    }

    /// <summary>The times of the gateway lookups.</summary>
    double[] Attempts => [.. Server.Record.Entries.Where(entry => entry is { Kind: Kind.Http, Text: "/get_gw_node/" }).Select(entry => entry.Time)];
}
