using Willowgate.PracticeServer;

namespace Willowgate.Tests.Social;

public sealed class TeamTests : InGame
{
    static TeamManager Store => TeamManager.instance;

    static string[] Members => [.. Store.GetMemberInfoList().Select(member => member.m_name)];

    /// <summary>The bag leaves the main screen in sight, but lies over the invitation.</summary>
    [Theory]
    [InlineData(nameof(UISocialSystem))]
    [InlineData(nameof(UIPlayerBag))]
    public void An_invitation_that_comes_behind_a_page_does_not_run_out_there(string page)
    {
        Enter();
        Open(page);
        Command($"team invite {Server.Neighbours[2].Name}");
        Wait(12, frame: 0.1);
        Press($"{page}/close");
        Wait(8, frame: 0.1);
        Assert.True(Sees("UIMain/teamStrip"));
        Wait(3, frame: 0.1);
        Assert.False(Sees("UIMain/teamStrip"));
    }

    [Fact]
    public void An_invitation_does_not_run_out_while_the_line_is_being_restored()
    {
        Enter();
        Command($"team invite {Server.Neighbours[2].Name}");
        Wait(3, frame: 0.1);
        Server.Command($"late {gs2c_reconnect.Id} 8000");
        Server.Command("drop 0");
        Until(static () => ClientSession.IsRestoring);
        Until(static () => !ClientSession.IsRestoring);
        Press("UIMain/teamStrip/同意");
        Assert.True(Store.m_isCreate);
    }

    [Fact]
    public void A_team_is_formed_led_handed_over_and_left()
    {
        Enter();
        Press("UIMain/teamTog");
        Press("TeamTab/create");
        Press("UITeam/MyFriends");
        Press("UITeam/小满/m_button");
        Until(() => Store.Count == 2);
        Assert.True(Sees("UITeam/小满/已组队"));
        Press("UITeam/close");

        Command("team apply 燕归来");
        Press("UIMain/teamStrip/同意");
        Assert.Equal(["秦破岳", "小满", "燕归来"], Members);
        Assert.Contains(Server.Neighbours[0].Id, Relations.instance.Team());
        Press("UITeam/秦破岳");
        Assert.True(Sees("UITeam/selected") && !Sees("UITeam/m_menu"));
        Press("UITeam/小满");
        Assert.Single(FindAll("UITeam/selected"));
        Press("UITeam/m_menu/转让队长");
        Assert.False(Sees("UITeam/jiesanBtn") || Sees("UITeam/selected"));
        Press("UITeam/close");

        int rebuilds = 0;
        UIEventEnum.TeamChanged.Subscribe(() => rebuilds++);
        Command("team hurt 小满");
        Assert.Equal([6, 10, 10], FindAll("TeamTab/m_spriteHP").Select(bar => (int)MathF.Round(bar.Get<Slider>()!.Value * 10)));
        Assert.Equal(0, rebuilds);

        Command("team quit 小满");
        Assert.Equal(["秦破岳", "燕归来"], Members);
        Command("team quit 燕归来");
        Press("TeamTab/秦破岳");
        Press("UIButtonList/解散队伍");
        Assert.True(!Store.m_isCreate && Sees("TeamTab/m_noTeam"));
    }

    [Theory]
    [InlineData("TeamTab/小满", "UIButtonList", "team quit 小满")]
    [InlineData("TeamTab/秦破岳", "UIButtonList", "team expel")]
    [InlineData("UITeam/小满", "UITeam/m_menu", "team quit 小满")]
    public void The_menu_of_a_member_goes_with_him(string row, string menu, string deed)
    {
        Enter();
        Press("UIMain/teamTog");
        Press("TeamTab/create");
        Press("UITeam/close");
        Command("team apply 小满");
        Press("UIMain/teamStrip/同意");
        if (row.StartsWith("TeamTab", StringComparison.Ordinal))
            Press("UITeam/close");
        Press(row);
        Command("team hurt 小满");
        Settle();
        Assert.True(Sees(menu));
        Command(deed);
        Settle();
        Assert.False(Sees(menu));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_team_that_forms_while_he_lies_dead_does_not_take_the_offer_to_revive_away(bool hadWindow)
    {
        Enter(SampleRole.New);
        Command("task none");
        if (hadWindow)
        {
            Open<UITeam>();
            Press("UITeam/close");
        }
        Command("die");
        Until(() => Sees("UICommonHint/回城复活"));
        Command("team invite 石敢当");
        Until(() => Store.m_isCreate);
        Press("UICommonHint/回城复活");
    }

    [Fact]
    public void The_team_setting_also_comes_under_the_requests_id()
    {
        Enter();
        foreach (int setting in (int[])[0, 1])
        {
            Push(new c2gs_change_team_set { team_set = setting });
            Step();
            Assert.Equal(setting == 1, Store.m_autoTeam);
        }
    }

    [Fact]
    public void A_listed_team_is_joined_and_a_look_at_an_inviter_does_not_misroute_the_next_list()
    {
        Enter();
        Open<UITeam>();
        Command("team invite 石敢当");
        Press("UITeam/TeamRequest");
        Press("UITeam/m_request");
        Assert.True(Sees("UITeam/oneTeam/云无心"));
        Press("UITeam/oneTeam/back");
        Press("UITeam/refuse");
        Assert.False(Store.HaveRequest);
        Assert.Equal((int)TeamList.OfMap, Store.m_infoType);

        Press("UITeam/NearPlayers");
        Assert.Equal(18, FindAll("UITeam/nearPlayers/row").Count);
        Press("UITeam/NearTeam");
        Press("UITeam/楚天阔/see");
        Press("UITeam/join");
        Until(() => Sees("UITeam/myTeam/洛清秋"));
        Command("team expel");
        Assert.Empty(Members);

        Press("UITeam/createBtn");
        Press("UITeam/jiesanBtn");
        Assert.False(Store.m_isCreate);
        Press("UITeam/buy");
        Assert.Equal(47000007, BuyManager.instance.current?.m_id);
    }

    [Fact]
    public void The_team_wine_is_drunk_only_in_a_team_and_adds_experience_for_half_an_hour_a_piece()
    {
        const int Wine = 47000007, WineBuff = 60001;
        const string ExperienceType = "36";
        Enter();
        OnServer(session => session.Give(new Goods(Wine, 2)));
        Settle();
        Drink();
        Assert.Equal(2, UIHelper.GetItemNumber(Wine));

        Store.RequestCreate();
        Settle();
        Drink();
        Drink();
        Assert.InRange(MainCharacterBuffs.instance.GetBuff(WineBuff)!.GetTime(), 3590, 3600);
        Assert.Equal((0, 20), (UIHelper.GetItemNumber(Wine), OnServer(session => session.Of<Buffs>().PercentOf(ExperienceType))));

        void Drink()
        {
            ItemUse.Use(ItemManager.instance.GetPackageItemByConID(Wine)!);
            Wait(1.5);
        }
    }

    [Fact]
    public void The_camp_follows_the_role_and_its_properties()
    {
        Enter();
        var camp = CampManager.instance;
        Assert.Equal((3, "650/1000", 600), (camp.m_def?.m_id, camp.GetExpString(), camp.m_attribute[0]));
        Command("camp 1 4 1200");
        Assert.Equal(0.8f, camp.GetExpPer());

        Enter(SampleRole.New);
        Assert.Equal(("0/0", true), (CampManager.instance.GetExpString(), Store.m_autoTeam));
    }
}
