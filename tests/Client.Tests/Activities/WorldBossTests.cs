using Willowgate.PracticeServer;

namespace Willowgate.Tests.Activities;

public sealed class WorldBossTests : InGame
{
    const string Notice = nameof(UIWorldBossRefresh), Window = nameof(UIWorldBoss);

    static WorldBossManager Bosses => WorldBossManager.instance;

    void BringBackTwo()
    {
        Command("boss 80001 alive");
        Command("boss 80002 alive");
        Until(IsOpen<UIWorldBossRefresh>);
        Wait(0.5);
    }

    [Fact]
    public void Returning_bosses_are_announced_in_turn_unless_muted()
    {
        Enter();
        Assert.False(IsOpen<UIWorldBossRefresh>());
        BringBackTwo();
        Wait(3, frame: 0.1);
        Assert.Equal("金鬃狼王", Read($"{Notice}/bossLab"));
        Wait(2, frame: 0.1);
        Assert.Equal("赤甲骨帅", Read($"{Notice}/bossLab"));
        Wait(5, frame: 0.1);
        Assert.False(IsOpen<UIWorldBossRefresh>());

        BringBackTwo();
        Command("boss 80001 dead");
        Wait(4, frame: 0.1);
        Assert.Equal("赤甲骨帅", Read($"{Notice}/bossLab"));
        Press($"{Notice}/isTipTog");
        Command("boss 80002 alive");
        Push(new gs2c_boss_info_update { boss_info = new() { monster_data_id = 7 } });
        Wait(0.5);
        Assert.False(IsOpen<UIWorldBossRefresh>());
    }

    [Fact]
    public void A_boss_before_the_heros_eyes_is_not_announced()
    {
        Enter();
        BringBackTwo();
        Command("spawn 80001");
        Wait(0.5);
        Assert.Equal("赤甲骨帅", Read($"{Notice}/bossLab"));
    }

    [Fact]
    public void A_boss_is_announced_when_the_open_window_has_closed()
    {
        Enter();
        Open<UIEquipUpStar>();
        BringBackTwo();
        Wait(6, frame: 0.1);
        Assert.False(Sees($"{Notice}/card"));
        Assert.Equal(0, BytesOfMostFrames());
        Press("UIEquipUpStar/close");
        Assert.Equal("金鬃狼王", Read($"{Notice}/bossLab"));
    }

    /// <summary>A dialog, and the sign that the line is being restored, take all presses.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_boss_stays_announced_until_it_can_be_pressed(bool isLineLost)
    {
        Enter();
        BringBackTwo();
        if (isLineLost)
        {
            Server.Command($"late {gs2c_reconnect.Id} 7000");
            Server.Command("drop 0");
        }
        else
            _ = IStage.Current.Confirm("?");
        Wait(6, frame: 0.1);
        if (isLineLost)
            Until(static () => !ClientSession.IsRestoring, 10);
        else
            Press("UICommonHint/取消");
        Assert.Equal("金鬃狼王", Read($"{Notice}/bossLab"));
    }

    /// <summary>The flight costs money and a challenge, a muted boss is not announced again, and the cross ends the announcement of all.</summary>
    [Theory]
    [InlineData("go")]
    [InlineData("isTipTog")]
    [InlineData("ButtonClose")]
    public void A_press_that_comes_too_late_does_not_mean_the_next_boss(string button)
    {
        Enter();
        BringBackTwo();
        Until(() => Sees($"{Notice}/赤甲骨帅"), 6);
        Press($"{Notice}/{button}");
        Assert.False(IsAnswered());
        Wait(0.5);
        Press($"{Notice}/{button}");
        Assert.True(IsAnswered());

        bool IsAnswered() => Sent<c2gs_pre_transfer_shoes>().Count + Bosses.notshowBossList.Count > 0 || !IsOpen<UIWorldBossRefresh>();
    }

    /// <summary>Messages come now and then.</summary>
    long BytesOfMostFrames()
    {
        List<long> bytes = [];
        for (int i = 0; i < 50; i++)
        {
            Step();
            bytes.Add(LastFrame.Bytes);
        }
        bytes.Sort();
        return bytes[bytes.Count / 2];
    }

    [Fact]
    public void A_boss_that_returns_during_a_duel_is_announced_after_it()
    {
        Enter();
        Open<UIArena>();
        Press("UIArena/opponent1/challenge");
        Until(() => UArenaData.instance.MirrorId != 0);
        Command("boss 80001 alive");
        Wait(1);
        Assert.False(IsOpen<UIWorldBossRefresh>());
        Command("arena lose");
        Until(IsOpen<UIArena>);
        Press("UIArena/close");
        Until(() => Sees($"{Notice}/金鬃狼王"));
        Assert.Equal(1001, GameGlobalData.instance.mapData.m_mapID);
    }

    [Fact]
    public void Travel_takes_cost_and_challenge_and_the_killed_boss_counts_down()
    {
        Enter();
        var coins = Helpers.playerData.m_coin;
        var boss = Bosses.GetBossById(80001)!;
        BringBackTwo();
        Press($"{Notice}/go");
        Until(() => GameGlobalData.instance.mapData.m_mapID == 1002 && !SceneHelper.bIsChangeScene);
        Assert.Equal((coins - 2000, 2), (Helpers.playerData.m_coin, boss.restChallengeTime));
        Assert.InRange(Ground.Steps(Define.WorldToCell(Hero.Owner.Position), new(boss.m_def.m_posX, boss.m_def.m_posY)), 1, 6);
        Until(() => Sees($"{Notice}/赤甲骨帅"));
        Press($"{Notice}/ButtonClose");

        Open<UIWorldBoss>();
        Press($"{Window}/赤甲骨帅");
        OnServer(session => session.Server.Shared<Fights>().Strike(
            session, session.Server.Shared<Population>().Entities.First(entity => entity is WildMonster { Row.m_id: 80001 }), 1_000_000));
        Wait(2.5, frame: 0.1);
        Assert.Matches("0时1分5[78]秒", Read($"{Window}/金鬃狼王/m_time"));
        Assert.Equal("赤甲骨帅", Read($"{Window}/bossName"));
    }

    /// <summary>He stands and fights by himself, in the gear of his level, and drinks.</summary>
    [Theory]
    [InlineData(50, 4, true)]
    [InlineData(40, 3, false)]
    public void A_boss_costs_a_hero_of_its_level_potions_and_beats_a_weaker_one(int level, int tier, bool wins)
    {
        const int EmptyMap = 1006, Boss = 80003, Potion = 20002, BestPotion = 20003, Potions = 100;
        int[] gear = [10110, 10210, .. new[] { 0, 2, 3, 4, 9, 10, 11, 12 }.Select(part => 21000 + tier * 100 + part)];
        Enter(SampleRole.New);
        Array.ForEach(["task none", $"map {EmptyMap}", $"level {level}", $"give {Potion} {Potions}", $"give {BestPotion} {Potions}"],
            Command);
        OnServer(session => Array.ForEach(gear, id => session.Of<WornItems>().Wear(Bag.NewItem(new(id < 21000 ? id + tier : id)))));
        Command("health 100%");
        Command($"spawn {Boss}");
        AutoRealize.instance.Start();
        Until(() => Hero.mDead || MonsterManager.instance.All.All(unit => unit.m_bDead), 200);
        Assert.Equal(wins, !Hero.mDead);
        if (wins)
            Assert.InRange(Potions - UIHelper.GetItemNumber(BestPotion), 10, 30);
    }

    [Fact]
    public void A_flight_to_an_absent_boss_is_no_challenge()
    {
        Enter();
        var boss = Bosses.GetBossById(80001)!;
        Open<UIWorldBoss>();
        Press($"{Window}/m_enterBtn");
        Until(() => GameGlobalData.instance.mapData.m_mapID == 1002 && !SceneHelper.bIsChangeScene);
        Assert.Equal((3, 3), (boss.restChallengeTime, boss.m_def.m_kuaijie_number));
    }

    [Fact]
    public void Each_refusal_has_its_words_and_sends_nothing()
    {
        Enter(SampleRole.New);
        Command("task none");
        Open<UIWorldBoss>();
        Push(new gs2c_challenge_boss_times { times = { new properity { id = 80001, value = 4 } } });
        Press($"{Window}/m_enterBtn");
        Assert.Contains(Helpers.Language(70355), Tips);

        Press($"{Window}/至尊首领");
        Press($"{Window}/m_enterBtn");
        Assert.Contains("不足", Tips + string.Concat(FindAll(nameof(UICommonHint)).Select(Read)));
        UIManager.instance.CloseUI<UICommonHint>();
        Command("give 1 100000");
        Press($"{Window}/m_enterBtn");
        Assert.Contains("达到40级", Tips);

        Press($"{Window}/玄冰骨皇");
        Press($"{Window}/m_enterBtn");
        Assert.Contains("VIP3", Read(nameof(UICommonHint)));
        Assert.Empty(Sent<c2gs_pre_transfer_shoes>());
    }

    [Fact]
    public void A_short_tab_is_in_view_after_a_long_one()
    {
        Enter();
        Bosses.typeList[1].AddRange(Enumerable.Range(0, 9).Select(static _ => new WorldBossInfo(WorldBossDefManager.data[80001])));
        Open<UIWorldBoss>();
        Wheel($"{Window}/bossRow", -20);
        Press($"{Window}/凶煞首领");
        Press($"{Window}/碧磷尸王");
        Assert.Equal("碧磷尸王", Read($"{Window}/bossName"));
    }

    [Theory]
    [InlineData("callboss 0")]
    [InlineData("other")]
    public void A_flight_goes_to_the_boss_that_the_question_named_or_nowhere(string meanwhile)
    {
        Enter();
        Command("callboss 300");
        Press("UIMain/SummonButton");
        if (meanwhile == "other")
            Push(new gs2c_call_boss_info { monster_id = 2006, type = 1, left_time = 300, map_data_id = 1002, line_id = 1, x = 20, y = 60 });
        else
            Command(meanwhile);
        Press("UICommonHint/确定");
        Assert.Empty(Sent<c2gs_pre_transfer_shoes>());
        Assert.Contains(Helpers.Language(10164), Read(nameof(UICommonHint)));
    }

    [Fact]
    public void The_summon_shows_its_button_and_the_next_role_knows_nothing_of_the_first()
    {
        Enter();
        Command("callboss 60");
        Until(() => Sees("UIMain/SummonButton"));
        Command("callboss 0");
        Until(() => !Sees("UIMain/SummonButton"));
        Bosses.notshowBossList.Add(80001);
        Enter(SampleRole.Mage);
        Assert.Empty(Bosses.notshowBossList);

        var offline = OfflineRewardManager.instance;
        Push(new gs2c_offline_exp { offline_time = 60, offline_exp = 9, items = { new offline_item { item_data_id = 20001, num = 2 } } });
        Step();
        Assert.Equal((60, 9, 2, 20, 0), (offline.offlineTime, offline.offlineExp, offline.data[0].number, offline.Get(2), offline.Get(4)));
    }
}
