using Willowgate.PracticeServer;

namespace Willowgate.Tests.Combat;

public sealed class GestureTests : InFight
{
    const int Wave = 1, Hug = 4;

    void Choose(Anim_State kind, int action)
    {
        EventDeleManager.instance.intimateRoleSelectEvent!(kind, action, Hero.m_info.m_ID);
        Settle();
    }

    PlayerBase Select(string command)
    {
        Command(command);
        Settle();
        var partner = PlayerManager.instance.All.Single();
        GameGlobalData.instance.mSeleteCharacter = partner;
        return partner;
    }

    [Fact]
    public void He_waves_until_he_walks()
    {
        EnterWastes(SampleRole.Warrior);
        Choose(Anim_State.SOLO, Wave);
        Wait(3);
        Assert.Equal(Pose.Gesture(1), Hero.Pose);
        var from = Hero.At;
        PressKey(Key.Right, 0.3);
        Assert.NotEqual(from, Hero.At);
        Assert.Equal([Wave, 0], Sent<c2gs_player_action_play>().Select(request => request.action_id));
    }

    [Fact]
    public void On_his_way_to_a_place_he_stops_and_waves()
    {
        EnterWastes(SampleRole.Warrior);
        AutoRealize.instance.WalkTo(new(Wastes, Hero.At with { X = Hero.At.X + 15 }));
        Press("UIMain/gestures");
        Press("UIMain/挥手");
        Wait(1);
        Assert.Equal(Pose.Gesture(1), Hero.Pose);
        Assert.Equal(Wave, Assert.Single(Sent<c2gs_player_action_play>()).action_id);
    }

    [Fact]
    public void He_does_not_go_on_waving_on_his_horse()
    {
        EnterWastes(SampleRole.Warrior);
        Choose(Anim_State.SOLO, Wave);
        Wait(1);
        Press("UIMain/骑乘");
        Until(() => Hero.IsMount());
        Settle();
        Assert.Equal(Pose.Stand, Hero.Pose);
        Assert.Equal([Wave, 0], Sent<c2gs_player_action_play>().Select(request => request.action_id));
    }

    [Fact]
    public void He_embraces_a_partner_of_the_other_sex()
    {
        EnterWastes(SampleRole.Warrior);
        Choose(Anim_State.People, Hug);
        Assert.Contains("请选择目标", Tips);
        Select("partner same");
        Choose(Anim_State.People, Hug);
        Assert.Contains("请选择异性角色", Tips);

        var partner = Select("partner");
        Choose(Anim_State.People, Hug);
        Until(() => Hero.Pose == Pose.Embrace(1) && partner.Pose == Pose.Embrace(1), 4);
        Choose(Anim_State.People, Hug);
        Assert.Equal((Pose.Stand, Pose.Stand), (Hero.Pose, partner.Pose));
        Assert.Equal([Hug, 0], Sent<c2gs_player_action_play>().Select(request => request.action_id));

        Choose(Anim_State.People, Hug);
        Until(() => Hero.Pose == Pose.Embrace(1), 4);
        Command("drop 0");
        Until(() => Hero.Pose == Pose.Stand);

        Select("partner");
        Command($"late {gs2c_player_action_play.Id} 2000");
        Choose(Anim_State.People, Hug);
        Until(() => Sent<c2gs_player_action_play>().Count() == 5);
        Command("partner same");
        Wait(4);
        Assert.Equal(Pose.Stand, Hero.Pose);
    }
}
