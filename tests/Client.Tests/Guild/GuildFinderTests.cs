using Willowgate.PracticeServer;

namespace Willowgate.Tests.Guilds;

public sealed class GuildFinderTests : GuildTest
{
    static GuildFindInfoManager Finder => GuildFindInfoManager.instance;

    void WheelToEnd()
    {
        Find("UIGuild/Finder/list/scroll").Get<ScrollView>()!.Wheel(-40);
        Wait(3, frame: 0.05);
    }

    [Fact]
    public void The_list_pages_and_filters_and_an_application_leads_in_and_out_of_a_guild()
    {
        OpenGuild(SampleRole.Taoist);
        Assert.Single(Sent<c2gs_get_league_list>());
        Assert.Equal((10, 3), (FindAll("UIGuild/row").Count, FindAll("UIGuild/rankSp").Count));
        WheelToEnd();
        Assert.Equal(20, Finder.GetCount);
        Drag("UIGuild/Finder/bar/thumb", 0, 500);
        Wait(1);
        Assert.Equal(25, Finder.GetCount);
        WheelToEnd();
        Assert.Equal([1, 2, 3], Sent<c2gs_get_league_list>().Select(request => request.page));

        Use("recommended");
        Assert.All(Finder.m_findInfo.Values, guild => Assert.True(guild.m_limit <= Helpers.level && guild.m_count < guild.m_maxcount));
        Type("UIGuild/search", "柳");
        Use("find");
        Assert.Equal(["青柳会", "新柳堂"], Finder.m_findInfo.Values.Select(guild => guild.m_name));

        Use("row#1/m_applyBtn");
        Assert.Equal([1, 0], Finder.m_findInfo.Values.Select(guild => guild.has_apply));
        Until(() => Sees("UIGuild/Join"));
        Wait(0.5);
        Assert.Equal((("青柳会", 0), "青柳会"), (Sign, Read("UIGuild/m_guildName")));
        Assert.True(TaskManager.instance.IsInGuild);

        Use("tab_2", "leave");
        Confirm();
        Confirm();
        Assert.Equal((("", 0), 10), (Sign, FindAll("UIGuild/Finder/row").Count));
        Assert.Empty(Store.m_memberInfo);
    }

    [Fact]
    public void The_list_comes_also_when_the_connection_is_lost_as_the_window_opens()
    {
        Enter(SampleRole.Taoist);
        Server.Command("drop 0");
        Open<UIGuild>();
        Until(() => Finder.GetCount > 0);
    }

    [Fact]
    public void One_token_founds_one_guild_with_a_permitted_name()
    {
        OpenGuild(SampleRole.Taoist, "create");
        int joins = 0;
        OnServer(session => session.Server.Deed += deed => joins += deed.Kind == DeedKind.Joined ? 1 : 0);
        Assert.Contains("[2A56FD]1", Find("UIGuild/m_itemName").Get<Label>()!.Text);
        foreach (var (name, refusal) in ((string, int)[])[(" ", 70138), ("官方", 10166)])
        {
            Type("UIGuild/createDialog/m_name", name);
            Use("m_createButton");
            Assert.Contains(Helpers.Language(refusal), Question);
            Confirm();
        }
        Find("UIGuild/createDialog/m_name").Get<TextField>()!.Value = "问尘居";
        DoubleClick("UIGuild/m_createButton");
        Assert.Equal("问尘居", Assert.Single(Sent<c2gs_create_league>()).name);
        Assert.Equal((("问尘居", 2), 1, 0), (Sign, joins, UIHelper.GetItemNumber(70001)));
        Assert.True(Sees("UIGuild/announcementBtn"));
    }

    [Fact]
    public void Without_a_token_the_found_button_looks_disabled_and_one_key_applies_to_all()
    {
        Enter(SampleRole.Taoist);
        OnServer(session => session.TryPay(new Goods(70001)));
        Open<UIGuild>();
        Use("create", "createDialog/close", "create");
        Assert.Equal(ButtonState.Disabled, Find("UIGuild/m_createButton").Get<Button>()!.State);
        Tell("give 70001");
        Assert.Equal(ButtonState.Normal, Find("UIGuild/m_createButton").Get<Button>()!.State);

        Tell("agree off");
        Use("createDialog/close", "一键申请");
        Find("UIGuild/Finder/row").Above<UIGuildList>()!.OnlineGuild();
        Assert.Equal((10, 0), (FindAll("UIGuild/m_applyLb").Count, FindAll("UIGuild/m_applyBtn").Count));

        // The guilds refuse.
        Wait(2);
        Assert.Equal((0, 10), (FindAll("UIGuild/m_applyLb").Count, FindAll("UIGuild/m_applyBtn").Count));
    }

    [Fact]
    public void An_unanswered_page_times_out_and_is_asked_again_and_a_late_one_is_dropped()
    {
        OpenGuild(SampleRole.Taoist);
        Command($"silent {nameof(c2gs_get_league_list)}");
        WheelToEnd();
        Assert.True(IsOpen<UIHoldOn>());
        Until(() => !IsOpen<UIHoldOn>(), seconds: 5);
        Wait(0.3);
        Assert.Contains(Helpers.Language(7000001), Tips);
        Command("clear");
        WheelToEnd();
        Assert.Equal([1, 2, 2], Sent<c2gs_get_league_list>().Select(request => request.page));

        Command($"silent {nameof(c2gs_get_league_list)}");
        Use("recommended");
        Command("clear");
        Receive(new gs2c_get_league_list { page = 3, league_list = { new league { id = 1, name = "迟到", leader = "" } } });
        Assert.Equal((0, true), (Finder.GetCount, IsOpen<UIHoldOn>()));
        Receive(new gs2c_get_league_list { page = 1 });
        Assert.True(Sees("UIGuild/empty"));
        Receive(new gs2c_get_league_list { page = 1, league_list = { new league { id = 1, name = "[ff0000]甲", leader = "" } } });
        Assert.Equal("<[ff0000]甲>", Read("UIGuild/row/m_name"));
    }
}
