using Willowgate.PracticeServer;

namespace Willowgate.Tests.Guilds;

public sealed class GuildMemberTests : GuildTest
{
    static int? RoleOf(string name) => Store.m_memberInfo.Values.FirstOrDefault(member => member.m_name == name)?.m_role;

    void Order(string member, string entry)
    {
        Use($"members/{member}", "operate");
        Press($"UIButtonList/{entry}");
    }

    [Fact]
    public void The_leader_answers_applications_sets_terms_and_writes_the_announcement()
    {
        Enter(SampleRole.Warrior);
        Press("UIMain/menuBtn");
        Until(() => Sees("UIMain/UIGuild/dot"), seconds: 3);

        Press("UIMain/UIGuild");
        Use("tab_3", "燕归来/accept", "阿蛮/refuse");
        Assert.Equal((1, "19/30", true), (FindAll("UIGuild/row").Count, Read("UIGuild/memberNum"), Sees("UIGuild/tab_3/dot")));
        Use("acceptAll", "setBtn");
        Assert.Equal((20, false, "20"), (Store.m_count, Sees("UIGuild/tab_3/dot"), Read("UIGuild/limitInput")));
        Find("UIGuild/limitInput").Get<TextField>()!.Value = "45";
        Use("limittoggle", "save", "setBtn");
        Assert.Equal(("45", false), (Read("UIGuild/limitInput"), Find("UIGuild/limittoggle").Get<Toggle>()!.Value));
        Assert.Equal((45, 1), Sent<c2gs_manager_league>().Select(request => (request.limit, request.agree)).Single());

        Use("cancel", "tab_1", "announcementBtn");
        Find("UIGuild/m_input").Get<TextField>()!.Value = "[ff0000]今晚攻城";
        Use("save");
        Assert.Equal("[ff0000]今晚攻城", Read("UIGuild/m_announcement"));
        Use("close");
        Assert.True(Sees("UIMain/UIGuild") && !Sees("UIMain/UIGuild/dot"));
    }

    [Fact]
    public void What_others_do_shows_on_the_open_page()
    {
        OpenGuild(SampleRole.Mage);
        Receive(new gs2c_change_leader_league { new_leader_id = 1, new_leader_name = "白芷", old_leader_id = Store.m_leaderId });
        Assert.Equal("白芷", Read("UIGuild/m_guildLeaderName"));
        Receive(new gs2c_league_lv_cjg { old_id = 101, new_id = 102, fund = { 1234 } });
        Assert.Equal("1234", Read("UIGuild/m_guildZJ"));
    }

    [Fact]
    public void The_leader_is_shown_rightly_before_he_has_been_played()
    {
        OpenGuild(SampleRole.Mage, "tab_2");
        Assert.Matches("(?s)秦破岳.{0,300}1转95级.{0,300}3000", Dump("UIGuild/members"));
    }

    /// <summary>The list is not asked for there.</summary>
    [Fact]
    public void On_a_cross_server_an_answered_application_leaves_the_list()
    {
        OpenGuild(SampleRole.Warrior, "tab_3");
        Game.MisCross = true;
        Use("燕归来/accept");
        Assert.False(Sees("UIGuild/燕归来"));
        Use("refuseAll");
        Assert.False(Sees("UIGuild/阿蛮") || Sees("UIGuild/tab_3/dot"));
    }

    /// <summary>A guild of one, which no first page of the finder lists.</summary>
    [Fact]
    public void A_repeated_answer_about_the_terms_leaves_the_list_of_guilds_alone()
    {
        OpenGuild(SampleRole.Warrior);
        Assert.Equal(10, GuildFindInfoManager.instance.GetCount);
        Command("twice");
        Use("tab_3");
        Wait(2);
        Assert.Equal(10, GuildFindInfoManager.instance.GetCount);
    }

    [Fact]
    public void The_terms_of_joining_are_those_of_the_server_and_never_replace_what_is_being_typed()
    {
        OpenGuild(SampleRole.Taoist, "create");
        Type("UIGuild/createDialog/m_name", "问尘居");
        Use("m_createButton", "tab_3");
        foreach (var (level, needsApproval, isOnCrossServer) in ((int, bool, bool)[])[(45, false, false), (30, true, true)])
        {
            Game.MisCross = isOnCrossServer;
            OnServer(session => (session.Of<Membership>().Guild!.LeastLevel, session.Of<Membership>().Guild!.NeedsApproval) = (level, needsApproval));
            Use("setBtn");
            Assert.Equal(($"{level}", needsApproval), (Read("UIGuild/limitInput"), Find("UIGuild/limittoggle").Get<Toggle>()!.Value));
            Use("cancel");
        }
        Use("setBtn");
        Type("UIGuild/limitInput", "52");
        Receive(new gs2c_get_league_list { league_list = { new league { id = Store.m_leagueId, limit = 10, auto_agree = 1 } } });
        Use("save");
        Assert.Equal((52, 1), Sent<c2gs_manager_league>().Select(request => (request.limit, request.agree)).Single());
    }

    [Fact]
    public void Each_day_somebody_applies_to_the_guild_that_he_has_founded()
    {
        OpenGuild(SampleRole.Taoist, "create");
        Type("UIGuild/createDialog/m_name", "问尘居");
        Use("m_createButton", "tab_3");
        Tell($"day {Server.Day + 1}");
        Tell($"day {Server.Day + 1}");
        Assert.Equal((1, true), (FindAll("UIGuild/row").Count, Sees("UIGuild/tab_3/dot")));

        Use("acceptAll", "setBtn", "limittoggle");
        Type("UIGuild/limitInput", "200");
        Use("save");
        Tell($"day {Server.Day + 1}");
        Assert.Equal((3, 0), (Store.m_count, Store.m_applyInfo.Count));
        var guild = OnServer(static session => session.Of<Membership>().Guild!);
        Assert.Equal(PracticeServer.Progress.MaxLevel, guild.Members.Max(static member => member.Level));
    }

    [Fact]
    public void The_leader_appoints_dismisses_expels_and_hands_over()
    {
        OpenGuild(SampleRole.Warrior, "tab_2");
        foreach (var (entry, role) in ((string, int?)[])[("任命副会长", 1), ("免去副会长", 0), ("请出帮会", null)])
        {
            Order("白芷", entry);
            Assert.Contains("白芷", Question);
            Confirm();
            Assert.Equal(role, RoleOf("白芷"));
        }
        Order("韩铁衣", "转让会长");
        Confirm();
        Assert.Equal((2, ("青柳会", 0), false), (RoleOf("韩铁衣"), Sign, Sees("UIGuild/m_jiesanBtn")));
        Assert.False(TipsManager.instance.m_applyRe);
    }

    [Fact]
    public void Whoever_joins_or_leaves_is_seen_so_in_the_town_and_among_the_friends()
    {
        const string Name = "白芷";
        Enter();
        var player = PlayerManager.instance.All.Single(static player => player.m_info.m_name == Name);
        Tell($"guild quit {Name}");
        Assert.Equal(("", NoGuild()), (player.m_info.m_leagueName, Friend()));
        Tell($"guild apply {Name}");
        Open<UIGuild>();
        Use("tab_3", $"{Name}/accept");
        Assert.Equal((PracticeServer.Guilds.Home, PracticeServer.Guilds.Home), (player.m_info.m_leagueName, Friend()));
        Tell("guild dissolve");
        Assert.Equal(("", NoGuild()), (player.m_info.m_leagueName, Friend()));

        static string Friend() => FriendManager.instance.friend.Single(static friend => friend.name == Name).funcName;
        static string NoGuild() => new FriendData(new friend_info { name = Name, leaguename = "" }, Friend_Option_Type.Friend).funcName;
    }

    [Theory]
    [InlineData("白芷", "私聊", nameof(UISocialSystem))]
    [InlineData("白芷", "查看详情", nameof(UICharacter))]
    // The leader, who is not in the world.
    [InlineData("秦破岳", "查看详情", nameof(UICharacter))]
    public void A_window_opened_on_a_member_leads_back_to_the_guild(string member, string entry, string window)
    {
        OpenGuild(SampleRole.Mage, "tab_2");
        Order(member, entry);
        Assert.Contains(window, OpenWindows);
        Assert.False(IsOpen<UIGuild>());
        Press($"{window}/close");
        Assert.True(IsOpen<UIGuild>() && Sees("UIGuild/Join"));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("GuildMemberTabs")]
    [InlineData("GuildMemberGroups")]
    public void A_confirmation_expels_the_member_that_it_named_although_the_rows_have_moved(string? template)
    {
        OpenGuild(SampleRole.Warrior);
        if (template is not null)
        {
            var face = Find("UIGuild/Join").Get<UIJoinedFace>()!;
            face.panelList[1] = Assets.Load<Template>(template)!.Clone(face.Owner);
        }
        Use(template is null ? ["tab_2", "韩铁衣", "operate"] : ["tab_2", "韩铁衣/m_btn"]);
        Press("UIButtonList/请出帮会");
        Tell("guild quit 白芷");
        Assert.False(Sees("UIGuild/白芷"));
        Confirm();
        Assert.Equal((null, 16), (RoleOf("韩铁衣"), Store.m_memberInfo.Count));
    }

    [Theory]
    [InlineData("expel")]
    [InlineData("dissolve")]
    public void A_member_has_no_officers_buttons_until_he_is_one_and_nothing_stays_when_he_is_out(string end)
    {
        OpenGuild(SampleRole.Mage);
        Assert.False(Sees("UIGuild/announcementBtn"));
        Use("tab_3");
        Assert.True(Sees("UIGuild/forMembers") && !Sees("UIGuild/acceptAll"));
        Assert.DoesNotContain(Sent<c2gs_get_league_list>(), static request => request.type == (int)GuildButtonType.Find);
        Use("tab_4", "shopCard/raise", "bonusCard/enter");
        Assert.Contains("只有帮主和副帮主才能升级帮会建筑", Tips);
        Assert.False(Sees("UIGuild/m_upBtn"));

        Tell("guild role 1");
        Assert.Equal((5, ("青柳会", 1), true), (FindAll("UIGuild/m_upBtn").Count, Sign, Sees("UIGuild/tab_3/dot")));
        Use("tab_2", "白芷", "operate");
        Press("UIButtonList/请出帮会");
        Tell($"guild {end}");
        Assert.Equal((false, ("", 0), 0, 0), (IsOpen<UIGuild>(), Sign, Store.m_level, Store.m_applyInfo.Count));
        Assert.False(IsOpen<UICommonHint>());
    }

    [Fact]
    public void Commands_open_their_page_before_and_after_the_template_has_loaded()
    {
        Enter(SampleRole.Warrior);
        for (int opening = 0; opening < 2; opening++)
        {
            UIManager.instance.OpenUI<UIGuild>().SetCommand("2");
            Until(() => Sees("UIGuild/operate") && !IsOpen<UIHoldOn>());
            Wait(0.5);
            Use("close");
        }
        UIManager.instance.OpenUI<UIGuild>().SetCommand("4");
        Until(() => Store.warehouse_total_num > 0);
        Assert.True(Sees("UIGuild/m_announcement"));
    }

    [Fact]
    public void Odd_records_show_as_words_and_the_next_role_inherits_nothing()
    {
        OpenGuild(SampleRole.Warrior);
        var record = OnServer(session => session.Of<Membership>().Record()!);
        record.announcement = new('长', 5000);
        Receive(new gs2c_get_league_info(), new gs2c_get_league_info { league = record });
        Assert.Equal(200, Read("UIGuild/m_announcement").Length);

        Use("tab_2");
        var crowd = new gs2c_get_league_member();
        crowd.members.AddRange(Enumerable.Range(0, 501).Select(i => new league_member { id = i % 500, name = $"{i}", online = 90_000, role = i == 7 ? 2 : 0 }));
        Receive(crowd);
        Assert.Equal((500, "7", "1天前"), (Store.m_memberInfo.Count, Read("UIGuild/row/m_name"), Read("UIGuild/row/m_state")));
        Receive(new gs2c_get_league_member());
        Assert.True(Sees("UIGuild/empty"));

        Receive(crowd);
        OpenGuild(SampleRole.Taoist);
        Assert.Equal((false, 0, 0, 0), (Store.m_haveGuild, Store.m_role, Store.m_memberInfo.Count, Store.m_applyInfo.Count));
        Assert.True(Sees("UIGuild/Finder"));
    }

    [Fact]
    public void A_member_who_is_offline_has_his_own_power_and_leaves_without_the_one_who_plays()
    {
        Enter(SampleRole.Mage);
        var (guild, mage) = OnServer(session => (session.Of<Membership>().Guild!, session.Of<Membership>().Member!));
        int power = OnServer(_ => mage.Power);
        Enter(SampleRole.Warrior);
        Command($"power {int.MaxValue}");
        Assert.Equal(power, OnServer(_ => mage.Power));
        Open<UIGuild>();
        Use("tab_2");
        Assert.False(Store.m_memberInfo[OnServer(_ => mage.Id)].IsOnline);
        Assert.True(Store.m_memberInfo[Hero.m_info.m_ID].IsOnline);

        OnServer(_ => guild.Remove(mage));
        Assert.Equal(guild.Name, OnServer(session => session.Of<Role>().Guild));
        Enter(SampleRole.Mage);
        Assert.Equal(("", 0), Sign);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_dissolves_his_guild_is_told_so_in_whichever_order_the_news_comes(bool isIdFirst)
    {
        OpenGuild(SampleRole.Warrior);
        if (isIdFirst)
            Command("late 29016 300");
        Use("tab_2", "m_jiesanBtn");
        Confirm();
        Wait(1);
        Assert.Contains("帮会已解散", Question, StringComparison.Ordinal);
        Assert.False(IsOpen<UIGuild>());
    }
}
