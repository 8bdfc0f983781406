using Willowgate.PracticeServer;

namespace Willowgate.Tests.Activities;

public sealed class RankingTests : InGame
{
    const string Window = nameof(UIRankingList), Recharge = nameof(UIRechargeRanking);

    static readonly (string Tab, int Kind)[] s_tabs =
        [("warriorPower", 2), ("magePower", 3), ("taoistPower", 4), ("attack", 8), ("magic", 9), ("tao", 10), ("level", 7)];

    static RankingData Board(int kind) => RankingListDataManager.instance.GetRankingDataByType(kind)!;

    static int Figures<T>() where T : class, IUIPanel
    {
        List<PlayerModel> figures = [];
        UIManager.instance.GetUI<T>()!.GetSceneObject().AllBelow(figures);
        return figures.Count;
    }

    static List<rank_info> RowsFrom(int first, int count) =>
        [.. Enumerable.Range(first, count).Select(rank => new rank_info { rank = rank, player_id = 900_000 + rank, name = $"玩家{rank}" })];

    [Fact]
    public void Every_tab_fills_and_a_name_leads_to_the_details_and_back()
    {
        Enter();
        Command("board 7 100000");
        Press("UIMain/UIRankingList");
        Assert.Equal([2, 3], Sent<c2gs_rank_flip>().Select(request => request.page));
        foreach (var (tab, kind) in s_tabs)
        {
            Press($"{Window}/{tab}");
            Assert.Contains(Board(kind).data[0].name, Read($"{Window}/row#1"));
            Assert.Equal(1, Figures<UIRankingList>());
        }
        Assert.Equal((60, 2), (Board(7).data.Count, Board(2).ranking));
        Assert.InRange(Board(7).ranking, 1, 10);

        var other = Board(7).data.Where(row => row.playerId != Hero.m_info.m_ID).ElementAt(1);
        Press($"{Window}/row#{other.ranking}");
        Press("UIButtonList/查看详情");
        Assert.Equal(other.playerId, UICharacter.LookPlayerInfo!.id);
        Press("UICharacter/close");
        Assert.True(IsOpen<UIRankingList>());
        Assert.Null(UICharacter.LookPlayerInfo);

        Press($"{Window}/row#{other.ranking}");
        Press("UIButtonList/私聊");
        Assert.True(IsOpen<UISocialSystem>() && !IsOpen<UIRankingList>());
        UIManager.instance.CloseUI<UISocialSystem>();
        Wait(1);
        foreach (string entry in (string[])["加为好友", "邀请组队"])
        {
            Press($"{Window}/row#{other.ranking}");
            Press($"UIButtonList/{entry}");
        }
        Until(() => FriendManager.instance.HaveFriend(other.playerId));
        Assert.Equal(other.playerId, Assert.Single(Sent<c2gs_invite_team>()).invitee_id);

        Command("ranks off");
        Enter(SampleRole.Mage);
        Assert.False(Sees("UIMain/UIRankingList"));
        Assert.Empty(Board(7).data);
    }

    [Fact]
    public void Another_player_has_the_same_health_and_power_on_the_map_as_in_his_details()
    {
        const int MaxHealth = 2;
        Enter();
        Open<UIRankingList>();
        var other = Board(7).data.First(static row => row.playerId != Hero.m_info.m_ID && PlayerManager.instance.Find(row.playerId) is not null);
        Press($"{Window}/row#{other.ranking}");
        Press("UIButtonList/查看详情");
        var info = PlayerManager.instance.Find(other.playerId)!.m_info;
        Assert.Equal(UICharacter.LookPlayerInfo!.player_propertys.Find(static entry => entry.id == MaxHealth)!.value, info.m_maxHP);
        Assert.Equal(OnServer(session => session.Server.Neighbours.Find(other.playerId)!.Power), other.fighting);
    }

    [Fact]
    public void The_last_of_three_tabs_clicked_in_one_frame_shows_its_own_rows()
    {
        Enter();
        Open<UIRankingList>();
        foreach (string tab in (string[])["magePower", "attack", "taoistPower"])
            EventDeleManager.instance.rankingListOptionEvent!(Find($"{Window}/{tab}").Get<RankingButton>()!);
        Wait(1);
        Assert.Equal(Board(4).data[0].playerId, Find($"{Window}/row#1").Get<RankingListItem>()!.data!.playerId);
        Assert.Equal(Board(4).data[0].name, Read($"{Window}/figureName"));
    }

    [Theory]
    [InlineData("查看详情", nameof(UICharacter))]
    [InlineData("私聊", nameof(UISocialSystem))]
    [InlineData("", "")]
    public void The_list_and_its_figure_stay_over_a_look_at_a_player_and_a_lost_connection(string entry, string page)
    {
        Enter();
        Command("board 7 100000");
        Open<UIRankingList>();
        Wheel($"{Window}/row#3", -20);
        Press(FindAll($"{Window}/row").OrderByDescending(static row => row.Position.Y).ElementAt(4));
        string before = Shown();
        // What he has seen is not asked for again.
        Command($"late {gs2c_rank_look.Id} 3000");
        if (entry.Length > 0)
        {
            Press($"UIButtonList/{entry}");
            Press($"{page}/close");
        }
        else
        {
            Server.Command("drop 0");
            Wait(10, frame: 0.1);
        }
        Wait(1);
        Assert.Equal((before, 1), (Shown(), Figures<UIRankingList>()));

        string Shown() => $"{Read($"{Window}/list")} {Read($"{Window}/plate")}";
    }

    [Fact]
    public void The_hero_has_the_same_power_in_the_list_and_below_it()
    {
        Enter();
        Open<UIRankingList>();
        Press($"{Window}/warriorPower");
        Command("power 77777");
        Assert.Equal(2, FindAll($"{Window}/77777").Count);

        Press($"{Window}/row#1");
        Press("UIButtonList/查看详情");
        Command("power 88888");
        Press("UICharacter/close");
        Assert.Equal(2, FindAll($"{Window}/88888").Count);
    }

    [Theory]
    [InlineData(SampleRole.Mage, 3, 9)]
    [InlineData(SampleRole.Taoist, 4, 10)]
    public void Sample_roles_are_among_the_first_ten_of_their_boards(SampleRole role, int powerKind, int attackKind)
    {
        Enter(role);
        foreach (int kind in (int[])[7, powerKind, attackKind])
            Assert.InRange(OnServer(session => session.Server.Shared<Boards>().Of(session, kind).MyRank), 1, 10);
    }

    [Fact]
    public void A_board_without_a_tab_is_kept_and_marked_at_the_full_hour_and_tabs_sort_by_kind()
    {
        Enter();
        var store = RankingListDataManager.instance;
        Command("clock 12:10");
        Push(new gs2c_rank_open { type = 11, all_rank_num = 1, rank_list = { new() { rank = 1, name = "甲", coin = 900 } } });
        Wait(0.2);
        Assert.Equal((900, false), (store.money!.data[0].money, store.money.isUpdate));
        Command("clock 23:10");
        Until(() => store.money.isUpdate, seconds: 30);

        Open<UIRankingList>();
        RankingButton level = Find($"{Window}/level").Get<RankingButton>()!, power = Find($"{Window}/magePower").Get<RankingButton>()!;
        Assert.Equal((1, -1), (RankingList.Comparison(level, power), RankingList.Comparison(power, level)));
    }

    [Fact]
    public void Fashion_covers_the_clothes_in_whatever_order_they_are_listed()
    {
        const int Fashion = 40101;
        Enter();
        Open<UIRankingList>();
        var look = new gs2c_rank_look { id = Board(7).data[0].playerId, name = "甲", leaguename = "", career = 1, sex = 1 };
        int coat = OnServer(session => session.Of<Role>().Coat);
        Assert.Equal([Fashion, coat, Fashion], [ShownOf(Fashion, coat), ShownOf(coat), ShownOf(coat, Fashion)]);

        int ShownOf(params int[] items)
        {
            look.player_equip_item.Clear();
            look.player_equip_item.AddRange(items.Select(id => new item_info { item_id = id }));
            UIEventManager.instance.OnEvent(UIEventEnum.RankPlayerInfoShow, look);
            Wait(0.3);
            List<PlayerModel> shown = [];
            Find(Window).AllBelow(shown);
            return Assert.Single(shown).m_clothesId;
        }
    }

    [Fact]
    public void A_silent_server_gives_no_data_after_the_time_out()
    {
        Enter();
        Command($"silent {nameof(c2gs_rank_open)}");
        Open<UIRankingList>();
        Assert.False(Sees($"{Window}/暂无数据"));
        Wait(SentRequests.TimeoutSeconds, frame: 0.1);
        Assert.True(Sees($"{Window}/暂无数据"));
        Press($"{Window}/close");
        Assert.False(IsOpen<UIRankingList>());
    }

    [Fact]
    public void Pages_may_come_short_twice_and_in_any_order()
    {
        Enter();
        Open<UIRankingList>();
        gs2c_rank_open first = new() { type = 7, all_rank_num = 100_000 };
        gs2c_rank_flip second = new() { type = 7, page = 2 }, third = new() { type = 7, page = 3 };
        first.rank_list.AddRange(RowsFrom(1, 20));
        second.rank_list.AddRange(RowsFrom(21, 20));
        third.rank_list.AddRange(RowsFrom(41, 20));
        RankingListDataManager.instance.Update(first);
        foreach (var page in (gs2c_rank_flip[])[third, second, second])
            RankingListDataManager.instance.Update(page);
        Assert.Equal(Enumerable.Range(1, 60), Board(7).data.Select(row => row.ranking));

        Wait(0.5);
        first.rank_list.RemoveRange(3, 17);
        first.all_rank_num = 9;
        Push(first);
        Wait(0.5);
        Assert.Equal(3, FindAll($"{Window}/row").Count);

        // The details of the selected row come after the window has closed.
        Press($"{Window}/close");
        Push(new gs2c_rank_look { id = 900_001, name = "小满", leaguename = "" });
        Wait(0.5);
        Assert.False(IsOpen<UICharacter>());
    }

    [Fact]
    public void Worship_counts_down_and_keeps_its_mode_and_its_way_back()
    {
        const int PrizeItem = 80002;
        Enter();
        ActivityManager.instance.SkipToDailyActivity(ActivityManager.instance.GetActivity(62));
        Wait(0.5);
        Press("UIDailyActivity/m_button");
        Assert.Equal(6, Figures<UIMobai>());
        Command("level 19");
        Press("UIMobai/card1/worship");
        Assert.Contains("达到20级方可参加", Tips);
        Command("level 60");
        ClearSent();
        int owned = UIHelper.GetItemNumber(PrizeItem);
        for (int i = 0; i < 4; i++)
        {
            DoubleClick("UIMobai/card1/worship");
            Wait(0.6);
            Assert.Contains(i < 3 ? "膜拜成功，经验+12" : "膜拜次数不足", Tips);
        }
        Assert.Equal(3, Sent<c2gs_npc_operator>().Count(request => request.operator_type == (int)NpcOperation.Worship));
        Assert.Equal(owned + 1, UIHelper.GetItemNumber(PrizeItem));
        Press("UIMobai/card2/checkBtn");
        Press("UICharacter/close");
        Press("UIMobai/close");
        Assert.True(Sees("UIDailyActivity/剩余0次") && !ActivityManager.instance.GetActivity(62)!.reminder);

        Open<UIMobai>().SetCommand("72");
        Wait(0.5);
        Push(new gs2c_mobai_info { players = { new() { index = 9, name = "界外人" } } }, new gs2c_zhuan_sheng { type = 20, level = 1 });
        Wait(0.5);
        Assert.Equal((4, "3", "青柳天尊"), (Figures<UIMobai>(), Read("UIMobai/card1/mobaiTime"), Read("UIMobai/card3/namelab")));
        Assert.False(Sees("UIMobai/checkBtn"));
    }

    [Fact]
    public void The_recharge_band_is_claimed_once_and_only_after_the_end()
    {
        Enter();
        Press("UIMain/RechargeRankingBtn");
        Assert.Equal((3, "第1名"), (RechargeRankingManager.instance.m_myRank, Read($"{Recharge}/prizes/row#1/m_condition")));
        Press($"{Recharge}/结束后领取");
        Assert.Contains(Helpers.Language(80000073), Tips);
        Assert.Empty(Sent<c2gs_get_active_award>());

        int gold = Helpers.playerData.m_gold;
        Command("activity 47 end");
        Wait(0.5);
        DoubleClick($"{Recharge}/领取");
        Assert.Equal(gold + 1500, Helpers.playerData.m_gold);
        Assert.True(Sees($"{Recharge}/已领取"));

        Push(new gs2c_rushval_rank_info { infos = { new() { rank = 2, name = "乙" }, new() { rank = 2, name = "丙" }, new() { rank = 1, name = "甲" } } });
        Wait(0.2);
        Assert.Equal(["甲", "乙", "丙"], RechargeRankingManager.instance.m_rankingList.Select(row => row.name));
        Command("activity 47 close");
        Wait(0.5);
        Assert.False(IsOpen<UIRechargeRanking>() || Sees("UIMain/RechargeRankingBtn"));
    }

    [Fact]
    public void The_contest_of_power_names_its_holders_and_pays()
    {
        Enter();
        var contest = (RankingActivityDataBase)ActivityManager.instance.GetActivity(131)!;
        ActivityManager.instance.SkipToRewardActivity(contest);
        Wait(1);
        Assert.All(contest.prize, band => Assert.NotEmpty(band.des));
        Assert.Contains(contest.prize[1].des, Read("UIRewardActivity/ranking"));
        int gold = Helpers.playerData.m_gold;
        Press("UIRewardActivity/ranking/领取");
        Assert.True(Helpers.playerData.m_gold > gold && Sees("UIRewardActivity/ranking/已领取"));
    }

    [Fact]
    public void Whoever_climbs_after_his_prize_of_the_contest_gets_that_of_the_higher_band_too()
    {
        const int Contest = 131;
        Enter(SampleRole.New);
        Command("task none");
        Command("level 50");
        List<int> gains = [];
        foreach (int power in (int[])[4200, 1_000_000, 20_000])
        {
            Command($"power {power}");
            GatewayClient.Inst.Send(new c2gs_rank_reward_info { id = Contest });
            Settle();
            int gold = Helpers.playerData.m_gold;
            var bands = ((RankingActivityDataBase)ActivityManager.instance.GetActivity(Contest)!).prize;
            foreach (var band in bands.Where(static band => band.prizeState == ActivityPrizeState_Type.Can).ToList())
                GatewayClient.Inst.Send(new c2gs_get_active_award { id = Contest, order = band.prizeIndex });
            Settle();
            gains.Add(Helpers.playerData.m_gold - gold);
        }
        Assert.Equal([100, 400, 0], gains);
    }

    [Fact]
    public void Closed_windows_leave_no_figure_behind()
    {
        Enter();
        OpenOften<UIRankingList>(figures: 1);
        OpenOften<UIMobai>(figures: 6);
        OpenOften<UIArena>(figures: 3);

        void OpenOften<T>(int figures) where T : UnitBase, IUIPanel, new()
        {
            for (int i = 0; i < 20; i++)
            {
                UIManager.instance.OpenUI<T>();
                Until(() => Figures<T>() == figures);
                UIManager.instance.CloseUI<T>();
                Wait(0.05);
                Assert.Equal(0, Figures<T>());
            }
        }
    }
}
