namespace Willowgate.Tests.Hero;

/// <summary>Whatever leads out of a fight or a treasure asks first what the exit of that map asks.</summary>
public sealed class ExitQuestionTests : InGame
{
    const int Stone = 10002, Scroll = 50, Task = 50112, LoneTrial = 68, HuntingCave = 1003;

    /// <summary>The text that each exit asks.</summary>
    const int Duel = 730027, Cave = 901405, Trial = 901404, Feast = 730018;

    static int Map => SceneHelper.bIsChangeScene ? 0 : GameGlobalData.instance.mapData.m_mapID;

    /// <summary>Each as far as the exit's question.</summary>
    (string Name, Action Take)[] Doors =>
    [
        ("task", static () => TaskManager.instance.Find(Task)!.Process()),
        ("town stone in the bag", static () => ItemUse.Use(ItemManager.instance.GetPackageIDItem(Stone)[0])),
        ("town scroll on the quick bar", () =>
            Press($"UIMain/slot{ItemManager.instance.GetPackageIDItem(Scroll)[^1].PackagePos - Helpers.MaxPackage + 1}")),
        ("world map", () =>
        {
            Open<UIMap>();
            Press("UIMap/世界");
            Press("UIMap/WorldMapObj/field");
            Press("UICommonHint/确定");
        }),
        ("world boss", () =>
        {
            Open<UIWorldBoss>();
            Press("UIWorldBoss/m_enterBtn");
        }),
        ("activity", () =>
        {
            ActivityManager.instance.SkipToDailyActivity(ActivityManager.instance.GetActivity(LoneTrial));
            Press("UIDailyActivity/m_button");
        }),
        ("call for help", () =>
        {
            Command("rally 小满 1002 20 60");
            Press("UICommonHint/确定");
        }),
        ("summoned boss", () =>
        {
            Command("callboss 60");
            bool isFolded = Find("UIMain/Functions/grid1").Position.Y > 0;
            if (isFolded)
                Press("UIMain/shensuoBtn");
            Press("UIMain/SummonButton");
            Press("UICommonHint/确定");
        }),
        ("revenge", () =>
        {
            Open<UISocial>();
            Press("UISocial/tabs/friend");
            Press("UISocial/options/Enemy");
            Press("UISocial/revengeBtn");
            Press("UICommonHint/确定");
        }),
    ];

    void GoTo(int place)
    {
        if (place == Duel)
        {
            Command("arena left 5");
            Open<UIArena>();
            Press("UIArena/opponent1/challenge");
            Until(() => UArenaData.instance.MirrorId != 0);
            return;
        }
        int activity = place switch { Cave => 3, Trial => 74, LoneTrial => LoneTrial, _ => 8 };
        Command($"activity {activity} open");
        GatewayClient.Inst.Send(new c2gs_pre_enter_map_activity { activity_id = activity });
        Until(() => Map == ActivityManager.instance.GetActivity(activity)!.mapId);
        if (place == Trial)
            Command("score 500");
        Settle();
    }

    [Theory]
    [InlineData(Duel)]
    [InlineData(Cave)]
    [InlineData(Trial)]
    [InlineData(Feast)]
    public void Every_door_asks_what_the_exit_asks(int place)
    {
        Enter();
        Command($"task {Task}");
        Command($"activity {LoneTrial} open");
        string question = Helpers.Language(place).Replace("/n", "\n");
        // In the arena the quick bar is refused in words.
        foreach (var (name, take) in Doors.Where(door => place != Duel || !door.Name.Contains("quick bar")))
        {
            GoTo(place);
            int map = Map;
            take();
            Settle();
            Assert.True(Sees($"UICommonHint/{question}"), $"{name}: {string.Join(' ', OpenWindows)}");
            Press("UICommonHint/取消");
            Wait(1);
            Assert.Equal((name, map), (name, Map));
            UIManager.instance.CloseAllUI();

            take();
            Press("UICommonHint/确定");
            Until(() => Map != map, what: name);
            Settle();
            Command("map 1001");
        }
    }

    /// <summary>He is sent home in a moment, and the question would close under his hand.</summary>
    [Theory]
    [InlineData(Duel)]
    [InlineData(Cave)]
    [InlineData(Trial)]
    public void Once_all_is_won_no_door_asks(int place)
    {
        Enter();
        Command($"activity {LoneTrial} open");
        GoTo(place);
        if (place == Duel)
            Command("arena win");
        else
            OnServer(static session =>
            {
                var world = session.Server.Shared<PracticeServer.Population>();
                foreach (var monster in world.Entities.Where(one => one.Map == session.Of<PracticeServer.RoleLocation>().Map).ToList())
                    session.Server.Shared<PracticeServer.Fights>().Strike(session, monster, 1_000_000);
            });
        Doors.Single(static door => door.Name == "activity").Take();
        Until(() => Map == ActivityManager.instance.GetActivity(LoneTrial)!.mapId);
        Wait(10, frame: 0.1);
        Assert.Equal(ActivityManager.instance.GetActivity(LoneTrial)!.mapId, Map);
    }

    /// <summary>Otherwise the hunt leads him back after a moment.</summary>
    [Theory]
    [InlineData(50019)]
    [InlineData(50116)]
    public void Whoever_is_sent_away_from_his_hunt_stays_where_he_was_sent(int hunt)
    {
        Enter();
        Command($"activity {LoneTrial} open");
        foreach (var (name, take) in Doors.Where(static door => door.Name != "task").Prepend(("exit", () => Press("UIMain/outMapBtn"))))
        {
            Command($"task {hunt}");
            TaskManager.instance.Find(hunt)!.Process();
            Until(() => Map == HuntingCave && TaskUnderWay.instance.IsAtWork, what: name);
            take();
            Until(() => Map is not 0 and not HuntingCave, what: name);
            int map = Map;
            Wait(10, frame: 0.1);
            Assert.Equal((name, map), (name, Map));
            Command($"task drop {hunt}");
        }
    }

    /// <summary>A moment after the arrival the hunt has not begun yet.</summary>
    [Fact]
    public void Whoever_turns_round_at_the_door_of_his_hunt_gets_out()
    {
        const int Hunt = 50116;
        Enter();
        Command($"task {Hunt}");
        TaskManager.instance.Find(Hunt)!.Process();
        Until(() => Map == HuntingCave && IsInWorld);
        Assert.False(TaskUnderWay.instance.IsAtWork);
        Press("UIMain/outMapBtn");
        Until(() => Map is not 0 and not HuntingCave);
        int map = Map;
        Wait(10, frame: 0.1);
        Assert.Equal(map, Map);
    }

    /// <summary>A flight to another place of the stage is no way out.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(300)]
    public void A_flight_within_the_arena_goes_on_with_the_duel(int late)
    {
        Enter();
        GoTo(Duel);
        Until(() => !Hero.IsHeld);
        Command($"late 0 {late}");
        Assert.True(Travel.Fly(Map, 20, 25, Travel.ToCell));
        Until(() => Sent<c2gs_transfer_shoes>().Count > 0 && !SceneHelper.bIsChangeScene);
        Wait(1);
        Assert.NotEqual(0, UArenaData.instance.MirrorId);
    }

    [Theory]
    [InlineData(Duel)]
    [InlineData(Cave)]
    [InlineData(LoneTrial)]
    public void The_story_calls_nobody_out_of_a_fight_or_a_treasure(int place)
    {
        const int Hunt = 50019;
        Enter(PracticeServer.SampleRole.New);
        Command("level 60");
        Command("task none");
        Command($"task {Hunt}");
        GoTo(place);
        int map = Map;
        Assert.True(Travel.Fly(map, Hero.At.X, Hero.At.Z - 2, Travel.ToCell));
        Until(() => Sent<c2gs_transfer_shoes>().Count > 0 && !SceneHelper.bIsChangeScene);
        Wait(10, frame: 0.1);
        Assert.Equal((map, false), (Map, IsOpen<UICommonHint>()));
    }
}
