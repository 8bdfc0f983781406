using Willowgate.PracticeServer;

namespace Willowgate.Tests.Activities;

public sealed class ArenaTests : InGame
{
    const int Stage = 1006;
    const double Frame = 1 / 30.0;

    static UArenaData Store => UArenaData.instance;
    static int Map => GameGlobalData.instance.mapData.m_mapID;

    int MirrorMessages => Sent<c2gs_mirror_move>().Count + Sent<c2gs_mirror_stop_move>().Count + Sent<c2gs_mirror_use_skill>().Count;

    void Challenge(int opponent)
    {
        Press($"UIArena/opponent{opponent}/challenge");
        Until(() => Store.MirrorId != 0);
        Assert.Equal(Stage, Map);
        var start = Hero.At;
        PressKey(Key.Right, 0.5);
        int casts = Sent<c2gs_use_skill>().Count;
        PressKey(Key.Q, 0.1);
        Assert.Equal((start, casts, 0), (Hero.At, Sent<c2gs_use_skill>().Count, MirrorMessages));
        Until(() => Helpers.instance.IsBeginFight);
    }

    void FightToTheEnd(Action eachSecond)
    {
        for (int second = 0; second < 95 && Store.MirrorId != 0; second++)
            eachSecond();
        Assert.Equal(0, Store.MirrorId);
        Flush();
        Assert.True(Sent<c2gs_mirror_use_skill>().DistinctBy(cast => cast.skill_id).Count() > 1);
        ClearSent();
        Until(() => IsOpen<UIArena>() || IsOpen<UICommonHint>());
        Wait(0.5);
        Assert.True(IsOpen<UIArena>() && !Hero.mDead);
        Assert.Equal(0, MirrorMessages);
        Assert.Empty(OnServer(session => session.Of<ArenaLadder>().Faults.ToArray()));
    }

    /// <summary>Whoever has used up his challenges could not do it before midnight.</summary>
    [Fact]
    public void A_challenge_before_the_task_counts_and_one_by_somebody_else_does_not()
    {
        const int Task = 50105;
        Enter(SampleRole.New);
        Command("level 22");
        foreach (string challenger in (string[])["", Helpers.PlayerInfo.m_name])
        {
            OnServer(session => session.Of<ArenaLadder>().Record.Add(new() { name = challenger, mirror_name = "松间客" }));
            Command($"task {Task}");
            Assert.Equal(challenger.Length > 0, TaskManager.instance.Find(Task) is null or { CanHandIn: true });
        }
    }

    [Fact]
    public void Neither_the_window_of_the_task_nor_a_setting_hides_the_opponent()
    {
        Enter(SampleRole.New);
        Command("level 22");
        Command("task none");
        Command("task 50105");
        LocallySaveFile.instance.ShieldingPlayer = true;
        Press("Mission_Party/task_1");
        Until(IsOpen<UIArena>);
        Press("UIArena/opponent1/challenge");
        Until(() => Store.MirrorId != 0);
        Wait(8, Frame);
        var opponent = PlayerManager.instance.players[Store.MirrorId];
        Assert.True(opponent.Owner.Below<MeshRenderer>()!.Enabled);
        Press("UIMain/see");
        Assert.True(opponent is { resObj.Active: true });
        Assert.NotEqual(0, Store.MirrorId);
        Assert.False(IsOpen<UIArena>());
    }

    [Fact]
    public void A_won_fight_brings_a_rank_and_a_lost_one_needs_no_revival_dialog()
    {
        Enter();
        var home = OnServer(session => session.Of<RoleLocation>().At);
        Open<UIArena>();
        var weakest = Store.Challenge_Players[0];
        Challenge(1);
        Wait(3, Frame);
        Assert.NotEmpty(Sent<c2gs_mirror_stop_move>());
        AutoRealize.instance.Start();
        FightToTheEnd(() => Wait(1, Frame));
        Assert.Equal((weakest.m_rank, 4, 1), (Store.Rank, Store.Degree, Helpers.playerData.m_info.m_pkState));
        Assert.Equal((PracticeServer.Travel.Town, home), OnServer(session => (session.Of<RoleLocation>().Map, session.Of<RoleLocation>().At)));
        Assert.Matches($"你挑战了{weakest.m_name}.*获胜.*上升{20 - weakest.m_rank}位", Read("UIArena/RecordItem#5").ReplaceLineEndings(""));
        Assert.Equal((weakest.m_name, 90, Helpers.level * 100), (Store.m_currentplayername, Store.m_time, Store.MsgReward[Purse.Coin]));

        Array.Clear(SettingData.instance.autoSetSliderVal);
        AutoRealize.instance.CloseAutoFight();
        LocallySaveFile.instance.ShowAutoBeatBack = false;
        Challenge(3);
        FightToTheEnd(() => Wait(1, Frame));
        Assert.Equal(weakest.m_rank, Store.Rank);
        Assert.Matches("落败.*不变", Read("UIArena/RecordItem#6").ReplaceLineEndings(""));
    }

    [Fact]
    public void A_newcomer_who_drinks_beats_the_strongest_opponent_too()
    {
        Enter(SampleRole.New);
        Command("task 50105");
        Command("task none");
        Open<UIArena>();
        Challenge(3);
        AutoRealize.instance.Start();
        Until(() => Store.MirrorId == 0, 35);
        Assert.Equal(1, Store.Challenge_Msgs[^1].m_win);
    }

    [Fact]
    public void Whoever_challenges_in_the_cave_is_told_to_leave_it_first()
    {
        Enter();
        Command("map 1003");
        Until(static () => IsInWorld && GameGlobalData.instance.mapData.m_mapID == 1003);
        Open<UIArena>();
        Press("UIArena/opponent1/challenge");
        Wait(0.3);
        Assert.Contains("请先离开幽石洞", Tips);
    }

    [Fact]
    public void Before_the_answer_the_window_says_nothing_about_rank_and_opponents()
    {
        Enter();
        Command($"late {gs2c_open_arena.Id} 2000");
        Open<UIArena>();
        Wait(0.5);
        string all = Read("UIArena");
        Assert.Contains("挑战记录", all);
        Assert.DoesNotContain("未上榜", all);
        Assert.DoesNotContain("暂无", all);
        Until(() => Store.IsKnown);
        Assert.Equal($"{Store.Rank}", Read("UIArena/MineRank"));
    }

    [Fact]
    public void The_mirror_chases_a_running_hero_and_casts_only_in_range()
    {
        Enter(SampleRole.Mage);
        Open<UIArena>();
        Challenge(3);
        Key[] round = [Key.Up, Key.Right, Key.Right, Key.Down, Key.Down, Key.Left, Key.Left, Key.Up];
        var (turn, visited) = (0, new HashSet<Cell>());
        FightToTheEnd(() =>
        {
            PressKey(round[turn++ % round.Length], 1);
            visited.Add(Hero.At);
        });
        Assert.True(visited.Count > 3);
    }

    [Fact]
    public void First_place_brings_its_title_and_the_next_day_the_rewards_of_its_band()
    {
        const int FirstPlaceTitle = 3;
        Enter();
        OnServer(session => session.Of<ArenaLadder>().Rank = 2);
        Open<UIArena>();
        Press("UIArena/ChangeBtn");
        Challenge(1 + Store.Challenge_Players.FindIndex(opponent => opponent.m_rank == 1));
        Command("arena win");
        Until(IsOpen<UIArena>);
        Until(() => Store.Rank == 1 && Sees("UIArena/换一批"));
        Assert.Contains(FirstPlaceTitle, OnServer(session => session.Of<GrowthState>().Titles.ToArray()));

        Command($"day {OnServer(session => session.Server.Day) + 1}");
        Command("clock 12:00");
        Wait(0.5);
        Assert.Single(MailManager.instance.data, mail => mail.data.title == "竞技场排名奖励");
    }

    [Fact]
    public void A_fight_without_a_death_is_lost_when_the_time_is_up()
    {
        Enter();
        Open<UIArena>();
        Challenge(1);
        Command($"silent {nameof(c2gs_mirror_use_skill)}");
        Assert.True(Sees("UIMain/剩余时间：90秒"));
        Wait(85, frame: 0.5);
        Assert.NotEqual(0, Store.MirrorId);
        Assert.Matches("剩余时间：[45]秒", Dump("UIMain"));
        Command("clear");
        Until(() => Store.MirrorId == 0, seconds: 7);
        Assert.True(Store.Challenge_Msgs[^1].m_win == 0 && !Hero.mDead);
    }

    [Fact]
    public void Leaving_the_stage_is_a_loss_and_the_next_role_starts_afresh()
    {
        Enter();
        Open<UIArena>();
        Challenge(1);
        Press("UIMain/outMapBtn");
        Press("UICommonHint/取消");
        Assert.Empty(Sent<c2gs_pre_leave_copy_map>());
        Press("UIMain/outMapBtn");
        Press("UICommonHint/确定");
        Until(IsOpen<UIArena>);
        Wait(0.5);
        Assert.Equal((20, 5), (Store.Rank, FindAll("UIArena/RecordItem").Count));
        Assert.Contains("落败", Read("UIArena/RecordItem#5"));

        ClearSent();
        Challenge(1);
        Enter(SampleRole.New);
        Assert.True(Store.Challenge_Msgs.Count == 0 && !Helpers.instance.IsBeginFight);
        Enter();
        Assert.Equal((PracticeServer.Travel.Town, 1), (Map, Helpers.playerData.m_info.m_pkState));
        Until(() => Tips.Contains("本场判负"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_fight_outlives_a_lost_connection_and_leads_home(bool knowsOfIt)
    {
        Enter();
        Command("place 62 50");
        Open<UIArena>();
        if (knowsOfIt)
            Challenge(1);
        else
        {
            Command($"late {gs2c_start_arena.Id} 1000");
            Press("UIArena/opponent1/challenge");
            Until(() => Server.Record.Count(c2gs_start_arena.Id) == 1);
        }
        Server.Command("drop 0");
        Until(() => Sent<c2gs_reconnect>().Count == 1, 40);
        ClearSent();
        Until(() => MirrorMessages > 0);
        Command("arena win");
        Until(() => Map == PracticeServer.Travel.Town && !SceneHelper.bIsChangeScene && Hero.At == new Cell(62, 50), 40);
        Until(IsOpen<UIArena>);
        Wait(0.5);
        Assert.Equal((5, 1, false), (Store.Challenge_Msgs.Count, Store.Challenge_Msgs[^1].m_win, Hero.IsHeld));
    }

    [Fact]
    public void A_fight_that_ends_by_a_new_login_is_lost_and_the_player_is_told()
    {
        Enter();
        Open<UIArena>();
        Challenge(1);
        Command($"refuse {nameof(c2gs_reconnect)} 1");
        Server.Command("drop 0");
        Until(() => Tips.Contains("本场判负"), 40);
        Assert.Equal((PracticeServer.Travel.Town, 5, 0), (Map, Store.Challenge_Msgs.Count, Store.Challenge_Msgs[^1].m_win));
    }

    [Fact]
    public void A_connection_lost_on_the_way_to_the_stage_costs_no_challenge()
    {
        Enter();
        Open<UIArena>();
        int before = Store.Degree;
        Server.Command($"drop {nameof(c2gs_start_arena)}");
        Press("UIArena/opponent1/challenge");
        Until(() => Server.Record.Count(c2gs_start_arena.Id) == 1);
        Server.Command("clear");
        Until(() => IsInWorld && Map == PracticeServer.Travel.Town, 60);
        Settle();
        Open<UIArena>();
        Assert.Equal((before, 4), (Store.Degree, Store.Challenge_Msgs.Count));
    }

    [Fact]
    public void A_window_that_is_open_at_midnight_shows_the_new_challenges()
    {
        Enter();
        Command("clock 23:59");
        Command("arena left 0");
        Open<UIArena>();
        Assert.Equal(0, Store.Degree);
        Wait(62, frame: 0.25);
        Assert.Equal((ArenaLadder.ChallengesPerDay, "5"), (Store.Degree, Read("UIArena/DegreeValue")));
    }

    [Fact]
    public void Opponents_change_every_three_seconds_and_challenges_are_bought_up_to_the_limit()
    {
        Enter();
        Open<UIArena>();
        DoubleClick("UIArena/ChangeBtn");
        Assert.Single(Sent<c2gs_change_arena>());
        Wait(3, Frame);
        Assert.Equal("换一批", Read("UIArena/ChangeBtn"));

        // The first is paid with the ticket; VIP 3 buys four more.
        OnServer(session => session.Of<PracticeServer.Progress>().Set(Property_Type.VipLevel, 3));
        int gold = Helpers.playerData.m_gold;
        for (int i = 0; i < 5; i++)
        {
            Command("arena left 0");
            Wait(0.2);
            Press("UIArena/opponent1/challenge");
            Press("UICommonHint/确定");
            Assert.Equal("1", Read("UIArena/DegreeValue"));
        }
        Assert.Equal(gold - (10 + 20 + 30 + 40), Helpers.playerData.m_gold);

        Push(new gs2c_open_arena { my_rank = 5, buy_challenges = 99, players = { new() { rank = 4, name = "独孤" } } });
        Wait(0.2);
        Assert.Equal(50, Store.GetCoinNum());
        Press(Assert.Single(FindAll("UIArena/challenge")));
        Assert.Contains("今日购买次数已达上限", Tips);
        Assert.Empty(Sent<c2gs_begin_start_arena>());

        var longRecord = new gs2c_open_arena();
        longRecord.msg.AddRange(Enumerable.Range(1, 20).Select(fight => new challenge_msg { name = "我", mirror_name = $"对手{fight}" }));
        Push(longRecord);
        Wait(0.5);
        Assert.InRange(Find("UIArena/record/scroll").Get<ScrollView>()!.Offset.Y, 1050, 1200);
    }
}
