namespace Willowgate.Tests.Resources;

/// <summary>As on the real clock: windows and figures appear when a worker has read their templates.</summary>
public sealed class ReadAheadTests : InGame
{
    public ReadAheadTests()
    {
        Assets.ReadsAhead = true;
        Enter();
    }

    [Fact]
    public void A_window_that_is_closed_while_it_is_read_waits_for_its_next_opening()
    {
        var window = UIManager.instance.OpenUI<UISetting>();
        Step(0);
        Assert.Null(window.resObj);
        UIManager.instance.CloseUI<UISetting>();
        Settle();
        Assert.Null(window.resObj);
        Open<UISetting>();
        Assert.NotEmpty(Read(window.resObj!));
        Assert.Equal(1, window.Owner.ChildCount);
    }

    [Fact]
    public void The_bag_of_a_role_window_that_closed_at_once_opens_alone()
    {
        UIManager.instance.OpenUI<UIPlayerBag>().SetCommand("0");
        UIManager.instance.CloseUI<UIPlayerBag>();
        Press("UIMain/UIPlayerBag");
        Assert.True(Sees("UIPlayerBag/close"));
    }

    [Fact]
    public void A_mount_that_arrives_under_a_running_rider_runs()
    {
        var figure = Hero.MeshController!;
        figure.SetMount(ChibangDefManager.data.Values.First(row => row.m_type == WingLine.Mounts.Type).m_meshName);
        figure.PoseMount("run");
        var mount = figure.Owner.Below<Mount>()!;
        Assert.Null(mount.resObj);
        Settle();
        Assert.Equal("run", mount.resObj!.Below<Animator>()!.State);
    }

    [Fact]
    public void The_main_screen_and_every_unit_of_a_crowd_get_their_templates()
    {
        LocallySaveFile.instance.ScreenNumLevel = 50;
        Command("crowd 20");
        Wait(1);
        Assert.NotNull(UIManager.instance.GetUI<UIMain>()!.resObj);
        Assert.NotEmpty(MonsterManager.instance.All);
        Assert.All(MonsterManager.instance.All, monster => Assert.NotNull(monster.resObj));
        Assert.All(PlayerManager.instance.All, player => Assert.NotNull(player.resObj));
    }
}
