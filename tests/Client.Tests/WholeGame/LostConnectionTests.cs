using Willowgate.PracticeServer;

namespace Willowgate.Tests.WholeGame;

/// <summary>The connection is cut at a step, in a place or behind a window. Afterwards the player sees what he would have seen without that: all that
/// `Sight` compares, moving values aside.</summary>
public sealed class LostConnectionTests : InGame
{
    const int Town = 1001, Field = 1002;

    readonly List<string> _differences = [];

    static int Map => SceneHelper.bIsChangeScene ? 0 : GameGlobalData.instance.mapData.m_mapID;

    static HashSet<(string Path, string Text)> ReadScreen() => Sight.Read(Ui.Root!.Owner);

    void Calm(double seconds = 3) => Wait(seconds, frame: 0.1);

    /// <summary>The second loss comes before the server has answered the hero.</summary>
    void Lose(int times)
    {
        for (int i = 0; i < times; i++)
        {
            long key = ChoiceRoleData.instance.useKey;
            Server.Command("drop 0");
            Until(() => ChoiceRoleData.instance.useKey != key && ChoiceRoleData.instance.useKey != ChoiceRoleData.NoKey, 60);
        }
        Until(() => IsInWorld, 60);
        Calm();
    }

    /// <summary>Notes what the loss has changed on the screen, except what changes by itself within some seconds.</summary>
    void Compare(string name, Action lose, double seconds = 5.5)
    {
        var first = ReadScreen();
        Calm(seconds);
        var before = ReadScreen();
        lose();
        _differences.AddRange(Sight.Differences(first, before, ReadScreen()).Select(difference => $"{name} {difference}"));
    }

    void AssertNothingChanged() => Assert.True(_differences.Count == 0, string.Join('\n', _differences.Take(30)));

    void EnterAsWarrior()
    {
        Enter();
        Command("task none");
        Calm(5);
    }

    [Fact]
    public void Every_window_of_the_main_screen_shows_the_same_when_it_was_open_and_when_it_was_opening()
    {
        EnterAsWarrior();
        foreach (var button in FunctionButtons.All.Where(static button => !button.HasOwnComponent && button.IsShown?.Invoke() != false))
        {
            Open(button);
            Compare($"{button.Name}, open,", () => Lose(2), seconds: 1);
            Compare($"{button.Name}, opening,", () =>
            {
                UIManager.instance.CloseAllUI();
                Calm(0.5);
                Server.Command("drop 0");
                Open(button);
                Until(() => IsInWorld, 60);
                Calm();
            }, seconds: 1);
            UIManager.instance.CloseAllUI();
        }
        AssertNothingChanged();

        void Open(FunctionButton button)
        {
            button.OpenWindow();
            Calm(1);
        }
    }

    [Fact]
    public void A_page_keeps_its_tab_and_its_scrolling()
    {
        EnterAsWarrior();
        (string Window, string Tab, string Row)[] pages =
        [
            ("UIRankingList", "战士战力", "row#3"), ("UIAuctionHouse", "全部", "row#2"), ("UIGuild", "成员", "row#3"), ("UICharacter", "称号", "row#3"),
            ("UIRewardActivity", "等级奖励", "row#3"),
        ];
        foreach (var (window, tab, row) in pages)
        {
            Open(window);
            Press($"{window}/{tab}");
            Calm(1);
            Wheel($"{window}/{row}", -4);
            Calm(1);
            List<ScrollView> lists = [];
            Find(window).AllBelow(lists);
            Assert.Contains(lists, static list => list.Offset.Y != 0);
            Compare(window, () => Lose(2), seconds: 1);
            UIManager.instance.CloseAllUI();
        }
        AssertNothingChanged();
    }

    [Fact]
    public void A_mail_that_was_being_opened_shows_and_a_purchase_that_was_being_confirmed_stays()
    {
        Enter();
        Open("UISocial");
        Command($"silent {nameof(c2gs_mail_op)}");
        Press("UISocial/郊野狼患");
        Command("clear");
        Lose(1);
        Assert.Equal("郊野狼患", Read("UISocial/m_information/m_mailName"));
        UIManager.instance.CloseAllUI();

        DiscountManager.Query();
        Wait(1);
        Press("UIDicsount/card");
        string offer = Read("UIDiscountInfo");
        Lose(1);
        Assert.Equal(offer, Read("UIDiscountInfo"));
        DiscountManager.instance.Refresh();
        Wait(0.5);
        Assert.False(Sees("UIDiscountInfo"));
    }

    [Fact]
    public void The_players_nearby_stay_listed_and_what_was_sold_meanwhile_leaves_the_role_s_auctions()
    {
        EnterAsWarrior();
        Open<UIFriend>();
        Press("UIFriend/tabs/Nearby");
        string[] nearby = Names();
        Assert.NotEmpty(nearby);
        Lose(1);
        Assert.Equal(nearby, Names());

        Open<UIAuctionHouse>();
        foreach (string tab in (string[])["我的竞拍", "我的寄售"])
        {
            Press($"UIAuctionHouse/{tab}");
            long id = FindAll("UIAuctionHouse/row")[0].Get<AuctionRow>()!.CurInfo.ID;
            OnServer(session => session.Of<AuctionBook>().Listings.RemoveAll(listing => listing.Wire.id == id));
            Lose(1);
            Assert.DoesNotContain(FindAll("UIAuctionHouse/row"), row => row.Get<AuctionRow>()!.CurInfo.ID == id);
        }

        static string[] Names() => [.. FriendManager.instance.nearby.Select(player => player.name)];
    }

    [Fact]
    public void Every_activity_goes_on_and_so_does_the_town()
    {
        EnterAsWarrior();
        CompareHere("The town");
        foreach (int activity in (int[])[3, 8, 63, 64, 65, 67, 68, 69, 73, 74, 75, 76, 79])
        {
            Command($"activity {activity} open");
            GatewayClient.Inst.Send(new c2gs_pre_enter_map_activity { activity_id = activity });
            Until(() => Map == ActivityManager.instance.GetActivity(activity)!.mapId);
            Calm();
            CompareHere($"Activity {activity}");
        }
        AssertNothingChanged();

        void CompareHere(string name)
        {
            int map = Map;
            Compare(name, () =>
            {
                Lose(1);
                Lose(2);
            });
            Assert.Equal((name, map), (name, Map));
        }
    }

    /// <summary>What has opened it or closes all windows ends meanwhile.</summary>
    [Theory]
    [InlineData("map")]
    [InlineData("login")]
    [InlineData("guilds")]
    public void The_wait_overlay_stays_until_the_line_is_restored(string ending)
    {
        Enter();
        if (ending == "guilds")
        {
            Command($"silent {nameof(c2gs_get_league_list)}");
            GuildFindInfoManager.instance.SendGuildFindInfo();
            Lose();
        }
        else
        {
            SceneEventManager.instance.AddEvent(SceneEventEnum.SceneChange, Lose);
            if (ending == "map")
                Server.Command($"map {Town} 51 46");
            else
                _ = LoginFlow.LogInAgain();
        }
        Calm(6);
        Assert.Equal((SessionState.Reconnecting, Town, true), (ClientSession.State, Map, IsOpen<UIHoldOn>()));

        void Lose()
        {
            Server.Command("drop node");
            Server.Command("drop 0");
        }
    }

    /// <summary>Each page of a task stands open while the connection is lost: the next press does what it says.</summary>
    [Theory]
    [InlineData("talk")]
    [InlineData("claim")]
    [InlineData("item")]
    [InlineData("list")]
    [InlineData("closed")]
    public void A_page_keeps_its_task(string page)
    {
        Enter(page == "item" ? SampleRole.Warrior : SampleRole.New);
        var book = TaskManager.instance;
        switch (page)
        {
            case "talk":
                Command("task 50001");
                Command("map 1001 51 46");
                UINpcTalk.Open(NpcDefManager.GetDataByID(50001)!);
                LoseBriefly();
                Press("UINpcTalk/sure");
                Until(() => book.IsCompleteTask(50001), 3);
                break;
            case "claim":
                Command("task 50002");
                Until(IsOpen<UITaskState>);
                LoseBriefly();
                Press("UITaskState/claim");
                Until(() => book.IsCompleteTask(50002), 1);
                break;
            case "closed":
                Command("guide _1_3_4@0");
                Press("Mission_Party/task_1");
                Until(IsOpen<UINpcTalk>);
                Press("UINpcTalk/close");
                LoseBriefly();
                Calm(8);
                Assert.False(IsOpen<UINpcTalk>());
                break;
            case "item":
                Press("Mission_Party/task_2");
                Until(IsOpen<UINpcTask>);
                Press("UINpcTask/m_receiveAward");
                Press("UINpcTask/bag/cell#1");
                Press("UINpcTask/sure");
                LoseBriefly();
                Press("UICommonHint/确定");
                Press("UINpcTask/m_receiveAward");
                Assert.Single(Sent<c2gs_offer_item_task>());
                break;
            default:
                Command("task none");
                Command("level 20");
                Command("task 50101");
                Command("task 50109");
                Open<UITask>();
                Press("UITask/sideTab");
                Press($"UITask/list/{book.Find(50109)!.taskName}");
                LoseBriefly();
                Press("UITask/m_autoRouteButton");
                Assert.Equal(50109, TaskUnderWay.instance.Task?.taskId);
                break;
        }
    }

    /// <summary>The server has not heard that he has talked with the mayor.</summary>
    [Fact]
    public void The_story_repeats_a_step_whose_report_was_lost()
    {
        Enter(SampleRole.New);
        Command("guide _1_3_4@0");
        Press("Mission_Party/task_1");
        Until(IsOpen<UINpcTalk>);
        Server.Command($"drop {c2gs_give_up_task.Id}");
        Press("UINpcTalk/sure");
        Until(() => Server.Record.Count(c2gs_give_up_task.Id) > 0);
        Server.Command("clear");
        Calm(1);
        Assert.False(IsOpen<UINpcTalk>());
        Until(IsOpen<UINpcTalk>, 15);
        Press("UINpcTalk/sure");
        Until(() => TaskManager.instance.IsCompleteTask(50001), 15);
    }

    [Fact]
    public void The_tracker_marks_what_he_pursues_and_a_hand_in_waits_for_its_turn()
    {
        Enter(SampleRole.New);
        Command("level 20");
        Command("guide _5@0");
        foreach (int task in (int[])[50010, 50104, 50110])
            Command($"task {task}");
        Command($"refuse {nameof(c2gs_complete_task)} 1");
        Command("task done 50104");
        string name = TaskManager.instance.Find(50110)!.taskName;
        Press("Mission_Party/有备无患");
        Press($"Mission_Party/{name}");
        ClearSent();
        LoseBriefly();
        Assert.True(Find($"Mission_Party/{name}").Parent!.Child("m_effect")!.Active);
        Command("clear");
        Assert.Empty(Sent<c2gs_complete_task>());
        Until(() => TaskManager.instance.IsCompleteTask(50104), 13);
    }

    [Fact]
    public void A_server_that_hangs_up_at_a_hand_in_is_asked_less_and_less()
    {
        Enter(SampleRole.New);
        Command("task 50104");
        Command("task drop 50001");
        Server.Command($"drop {c2gs_complete_task.Id}");
        Command("task done 50104");
        Press("Mission_Party/task_1");
        Calm(60);
        Assert.InRange(Server.Record.Count(c2gs_complete_task.Id), 2, 5);
        Server.Command("clear");
        Until(() => IsInWorld && TaskManager.instance.IsCompleteTask(50104), 120);
    }

    void LoseBriefly()
    {
        long key = ChoiceRoleData.instance.useKey;
        Server.Command("drop 0");
        Until(() => ChoiceRoleData.instance.useKey != key && ChoiceRoleData.instance.useKey != ChoiceRoleData.NoKey && IsInWorld, 60);
        Settle();
    }

    [Fact]
    public void What_happened_meanwhile_is_shown_afterwards()
    {
        Enter();
        var contacts = FriendManager.instance;
        string friend = contacts.friend[0].name;
        contacts.AddRecent(contacts.friend[0]);
        Open("UIGuild");
        Press("UIGuild/成员");
        int requests = contacts.validate.Count, members = GuildInfo.instance.m_memberInfo.Count;
        long known = MailManager.instance.data[0].mailId;
        OnServer(session => session.Silently(() =>
        {
            session.Mail("家书", "一切安好。");
            var own = session.Of<Contacts>();
            own.Presence[session.Server.Neighbours.Find(friend)!] = false;
            own.Requests.Add(session.Server.Neighbours[12]);
            var guild = session.Of<Membership>().Guild!;
            guild.Add(guild.Applicants[0]);
        }));
        contacts.isExistNewValidate = false;
        Lose(1);
        Assert.True(contacts.isExistNewValidate);
        Assert.Equal(("家书", known), (MailManager.instance.data[0].data.title, MailManager.instance.data[1].mailId));
        Assert.Equal(Online_State_Type.Offline, contacts.friend.Single(other => other.name == friend).online);
        Assert.Equal(requests + 1, contacts.validate.Count);
        Assert.Equal([friend], contacts.recent.Keys);
        Assert.Equal(members + 1, GuildInfo.instance.m_memberInfo.Count);

        // A request that the player has seen is no news.
        contacts.isExistNewValidate = false;
        Lose(1);
        Assert.False(contacts.isExistNewValidate);
    }

    [Fact]
    public void The_team_that_he_has_left_and_the_applications_that_were_answered_are_gone()
    {
        Enter();
        TeamManager.instance.RequestCreate();
        Calm();
        Assert.True(TeamManager.instance.m_isCreate && TipsManager.instance.HavGuildRe);
        OnServer(static session => session.Silently(() =>
        {
            session.Of<Teams>().Remove(session.Role);
            session.Of<Membership>().Guild!.Applicants.Clear();
        }));
        Lose(1);
        Assert.False(TeamManager.instance.m_isCreate || TipsManager.instance.HavGuildRe);
    }

    [Fact]
    public void Changes_whose_news_was_lost_with_the_connection_are_shown_afterwards()
    {
        Enter(SampleRole.Taoist);
        Calm();
        var skills = MainCharacterSkills.instance;
        int skill = skills.GetSlotSkill(1)!.m_info.m_id;
        Command($"buff {MainCharacterBuffs.MagicShield}");
        object[] expected = [];
        // The server hears the requests; all that it says from now on is lost.
        Server.Command($"late {gs2c_quick_item_set.Id} 600000");
        Server.Command($"late {gs2c_level_up_skill.Id} 600000");
        var thresholds = new c2gs_quick_item_set();
        thresholds.hp.AddRange(Enumerable.Repeat(new properity { id = 45 }, 6));
        GatewayClient.Inst.Send(thresholds);
        GatewayClient.Inst.Send(new c2gs_level_up_skill { skill_id = skill });
        Until(() => Server.Record.Count(c2gs_level_up_skill.Id) > 0);
        Server.Command("late 0 600000");
        OnServer(session =>
        {
            var (progress, purse, worn) = (session.Of<PracticeServer.Progress>(), session.Of<Purse>(), session.Of<WornItems>());
            progress.Set(Property_Type.Level, 96);
            purse.Gain(Purse.Gold, 70);
            worn.TakeOff(WornItems.WeaponPart);
            session.Of<SkillBook>().SetLocked(session.Of<SkillBook>().Find(skill)!, true);
            session.Of<Buffs>().Remove(MainCharacterBuffs.MagicShield);
            var place = session.Of<RoleLocation>();
            place.At = MapGrids.FreeCellNear(Town, place.At, minSteps: 12);
            var guild = session.Server.Shared<PracticeServer.Guilds>().ByPower.First();
            guild.Add(session.Of<Membership>().Candidate());
            session.Of<Membership>().PushGuildId();
            expected = [96, progress.MaxHealth, purse[Purse.Gold], false, false, skill + 1, true, place.At, guild.Name, 45];
        });
        Server.Command("clear");
        Assert.NotEqual(expected, Shown());
        Lose(1);
        Assert.Equal(expected, Shown());

        object[] Shown() =>
        [
            Helpers.PlayerInfo.m_level, Helpers.PlayerInfo.m_maxHP, Helpers.playerData.m_gold,
            EquipMents.instance.GetEquipMentItem(EquipPart.Weapon) is not null,
            MainCharacterBuffs.instance.HaveBuff(MainCharacterBuffs.MagicShield), skills.Find(skill)!.m_info.m_id,
            skills.Locked.Contains(skill + 1), Hero.At, GuildInfo.instance.m_name, SettingData.instance.autoSetSliderVal[0],
        ];
    }

    [Fact]
    public void Cells_that_were_paid_as_the_line_broke_are_open()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("money 2 500");
        Server.Command($"late {gs2c_open_bag.Id} 600000");
        for (int type = 0; type < 2; type++)
            ItemManager.ReqOpenGrid(type);
        Until(() => Server.Record.Count(c2gs_open_bag.Id) == 2);
        Server.Command("clear");
        Lose(1);
        Assert.Equal((49, 40), (ItemManager.instance.CurGridNum, ItemManager.instance.CurBoxNum));
    }

    /// <summary>The level is told again before the cells. The request was heard, or lost, or the news of the level was lost before it.</summary>
    [Theory]
    [InlineData(30, 0)]
    [InlineData(30, 600_000)]
    [InlineData(29, 0)]
    public void A_free_row_at_which_the_line_broke_comes_and_no_paid_one(int known, int late)
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("money 2 500");
        Server.Invoke(() => Server.HoldsRequests = true);
        Command($"level {known}");
        Server.Command("late 0 600000");
        Server.Command($"late {c2gs_open_bag.Id} {late}");
        Command("level 31");
        Server.Invoke(() => Server.HoldsRequests = false);
        Calm(1);
        Server.Command("clear");
        Server.Command($"late {c2gs_open_bag.Id} 300");
        Lose(1);
        Assert.Equal((31, 49, 500), (Helpers.level, ItemManager.instance.CurGridNum, Helpers.playerData.m_gold));
    }

    /// <summary>Nothing has been offered to him before.</summary>
    [Fact]
    public void Better_equipment_whose_news_was_lost_is_offered()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("level 10");
        Server.Command("late 0 600000");
        Command("give 21200");
        Server.Command("clear");
        Lose(1);
        Assert.True(IsOpen<UIEquipmentTips>());
    }

    [Fact]
    public void A_title_whose_news_was_lost_is_offered_once()
    {
        EnterAsWarrior();
        var title = ItemDefManager.data.Values.First(static row => row.Use == ItemUse_Type.Title
            && !UTitleData.instance.HaveTitleList.ContainsKey(row.m_param1));
        Server.Command("late 0 600000");
        Command($"give {title.m_id}");
        Server.Command("clear");
        Lose(1);
        Press("UISkillTips/close");
        Lose(1);
        Assert.False(IsOpen<UISkillTips>());
    }

    /// <summary>A refused reconnect ends in a new login.</summary>
    [Fact]
    public void After_a_new_login_the_first_gear_of_the_story_is_put_on()
    {
        const int Dressing = 50003;
        Enter(SampleRole.New);
        Server.Command("late 0 600000");
        Command($"task {Dressing}");
        Server.Command("clear");
        Server.Command($"refuse {c2gs_reconnect.Id}");
        Lose(1);
        Until(static () => TaskManager.instance.IsCompleteTask(Dressing), 60);
    }

    [Fact]
    public void A_fight_goes_on()
    {
        EnterAsWarrior();
        Command($"map {Field}");
        Until(() => Map == Field);
        var home = MonsterrefreshDefManager.data.Values.First(static spot => spot.m_map_id == Field);
        Command($"place {home.m_bornx} {home.m_borny}");
        AutoRealize.instance.Start();
        Until(() => Sent<c2gs_use_skill>().Count > 0);
        Lose(2);
        ClearSent();
        Until(() => Sent<c2gs_use_skill>().Count > 0);
        Assert.Equal((true, Field), (AutoRealize.instance.AutoFightState, Map));
    }

    [Fact]
    public void A_monster_that_he_has_slain_does_not_come_again()
    {
        EnterAsWarrior();
        Command("spawn 2002");
        Command("strike 1000");
        Assert.Contains(MonsterManager.instance.All, IsSlain);
        LoseBriefly();
        Wait(0.5);
        Assert.DoesNotContain(MonsterManager.instance.All, IsSlain);

        static bool IsSlain(MonsterBase monster) => monster.m_info.m_HP == 0;
    }

    [Fact]
    public void A_door_at_which_the_line_broke_leads_on_and_one_on_which_he_has_arrived_does_not()
    {
        EnterAsWarrior();
        Command("place 88 50");
        Server.Command($"late {gs2c_pre_changemap_at_transport.Id} 600000");
        AutoRealize.instance.WalkTo(new(Town, new(93, 50)));
        Until(() => Server.Record.Count(c2gs_pre_changemap_at_transport.Id) > 0);
        Server.Command("clear");
        Lose(1);
        Until(() => Map == Field, 60);

        OnServer(static session => session.Of<RoleLocation>().At = new(6, 60));
        Enter();
        Lose(1);
        Assert.Equal(Field, Map);
    }

    /// <summary>The server has refused him, hangs up because of the request, or has seen him die on the door.</summary>
    [Theory]
    [InlineData("refuse", 1)]
    [InlineData("drop", 2)]
    [InlineData("silent", 1)]
    public void A_door_that_will_not_open_lets_him_stay(string answer, int requests)
    {
        EnterAsWarrior();
        Command("place 88 50");
        Server.Command($"{answer} {c2gs_pre_changemap_at_transport.Id}");
        AutoRealize.instance.WalkTo(new(Town, new(93, 50)));
        Until(() => Server.Record.Count(c2gs_pre_changemap_at_transport.Id) == requests);
        Calm();
        Server.Command("clear");
        if (answer == "silent")
            OnServer(static session => session.Of<PracticeServer.Progress>().Set(Property_Type.Hp, 0));
        Lose(1);
        Assert.Equal((Town, requests), (Map, Server.Record.Count(c2gs_pre_changemap_at_transport.Id)));
    }

    /// <summary>His way led across the door when the server heard of him last.</summary>
    [Fact]
    public void Whoever_is_put_back_to_a_door_is_not_sent_through_it()
    {
        EnterAsWarrior();
        Command("place 80 50");
        Calm();
        OnServer(static session => session.Of<RoleLocation>().At = new(93, 50));
        Lose(1);
        Assert.Equal(Town, Map);
        Assert.InRange(Hero.At.StepsTo(new(93, 50)), 2, 4);
    }

    /// <summary>He has exchanged his potions for a scroll as the line broke.</summary>
    [Fact]
    public void He_drinks_nothing_until_the_bag_has_come_again()
    {
        const int Potion = 20003, Scroll = 51;
        Enter();
        int[] thresholds = [.. SettingData.instance.autoSetSliderVal];
        Array.Clear(SettingData.instance.autoSetSliderVal);
        Command("health 25%");
        int before = ItemManager.instance.GetItemByItemId(Potion), after = ItemManager.instance.GetItemByItemId(Scroll);
        Server.Command("late 0 600000");
        Server.Command($"late {c2gs_exchange_bag_item.Id} 0");
        ItemActions.Move(ItemManager.instance.GetItem(before)!, after);
        Until(() => Server.Record.Count(c2gs_exchange_bag_item.Id) > 0);
        Server.Command("clear");
        Server.Command("late 0 1000");
        Server.Command("drop 0");
        Until(() => Server.Record.Count(c2gs_reconnect.Id) > 0, 10);
        thresholds.CopyTo(SettingData.instance.autoSetSliderVal, 0);
        Until(() => Sent<c2gs_use_item>().Exists(use => use.index == before || use.index == after));
        Assert.DoesNotContain(Sent<c2gs_use_item>(), use => use.index == before);
    }

    /// <summary>The gateway and the login server may answer while the game server has forgotten the role.</summary>
    [Fact]
    public void A_server_that_does_not_answer_the_hero_is_entered_anew()
    {
        EnterAsWarrior();
        Server.Command($"late {gs2c_player_stop_move.Id} 60000");
        int entries = Server.Record.Count(c2gs_enter_game.Id);
        Server.Command("drop 0");
        Until(() => Server.Record.Count(c2gs_enter_game.Id) > entries, 30);
        Server.Command("clear");
        Until(() => IsInWorld, 60);
        Assert.Equal((1, entries + 1), (Server.Record.Count(c2gs_reconnect.Id), Server.Record.Count(c2gs_enter_game.Id)));
    }

    [Fact]
    public void Steps_that_are_cut_end_where_the_player_was()
    {
        EnterAsWarrior();
        Compare("Map change", () =>
        {
            Server.Command($"drop {c2gs_changemap_at_transport.Id}");
            Server.Command($"map {Field}");
            Until(() => Server.Record.Count(c2gs_changemap_at_transport.Id) == 1);
            Server.Command("clear");
            Until(() => IsInWorld && Map == Town, 60);
            Calm(5);
        });
        Compare("Automatic login", () =>
        {
            Server.Command($"drop {c2gs_enter_game.Id}");
            NetworkHelper.ReturnLogin(true, "");
            Until(() => Server.Record.Count(c2gs_enter_game.Id) >= 3);
            Server.Command("clear");
            Until(() => IsInWorld, 60);
            Calm(5);
        });
        Compare("Reconnect", () =>
        {
            Server.Command($"drop {c2gs_reconnect.Id}");
            Server.Command("drop 0");
            Until(() => Server.Record.Count(c2gs_reconnect.Id) > 0);
            Server.Command("clear");
            Until(() => IsInWorld, 60);
            Calm(5);
        });
        AssertNothingChanged();
    }
}
