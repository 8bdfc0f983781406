namespace Willowgate.Tests.Tasks;

public class TaskPlayTests : InGame
{
    const string MainEntry = "Mission_Party/task_1";
    const double LongFrame = 0.1;
    const int NightFightTask = 50103;

    static TaskManager Book => TaskManager.instance;

    /// <summary>The hero stands beside the NPC and taps him.</summary>
    void Tap(NpcDef npc)
    {
        int[] place = Cells.Numbers(npc.m_des)[0];
        Command($"map {place[0]} {place[1]} {place[2] + 1}");
        Until(() => NpcManager.instance.Find(npc.m_id) is not null);
        NpcManager.instance.Find(npc.m_id)!.OnClick();
        Settle();
    }

    [Fact]
    public void Left_alone_a_new_role_is_led_to_the_mayor_and_the_next_task_claims_itself()
    {
        Enter(SampleRole.New);
        Until(() => Sees("UIGuide/BeginBtn"), 8);
        Until(IsOpen<UINpcTalk>, 60);
        Assert.Equal("_1_3_4@0", Sent<c2gs_new_handler_guide>()[^1].guide);

        Press("UINpcTalk/sure");
        Until(IsOpen<UITaskState>, 8);
        Flush();
        Assert.Equal("6秒后自动点击", Read("UITaskState/m_timeLb"));
        Until(() => Book.IsCompleteTask(50002), 7);

        Assert.Equal([50001, 50002], Sent<c2gs_complete_task>().Select(request => request.task_data_id));
    }

    /// <summary>The way out is folded away with the tracker.</summary>
    [Fact]
    public void The_fold_shows_that_a_finished_task_waits_outside()
    {
        Enter(SampleRole.New);
        Command("level 60");
        Press("Mission_Party/fold");
        Command($"task {NightFightTask}");
        Until(() => Sees("Mission_Party/fold/dot"), 60);

        Press("Mission_Party/fold");
        Assert.False(Sees("Mission_Party/fold/dot"));
        Press("Mission_Party/outMapBtn");
        Until(() => Book.IsCompleteTask(NightFightTask));
    }

    /// <summary>He would leave before he has fought.</summary>
    [Fact]
    public void A_task_that_was_finished_before_an_activity_calls_nobody_out_of_it()
    {
        const int Report = 50038, Hunt = 65;
        Enter(SampleRole.New);
        Command("level 90");
        Command($"task {Report}");
        Until(() => Book.Find(Report) is { CanHandIn: true });
        ActivityManager.instance.SkipToDailyActivity(ActivityManager.instance.GetActivity(Hunt));
        Press("UIDailyActivity/m_button");
        Until(() => Sees("UIMain/rewardObj"));
        Wait(5, LongFrame);
        Assert.Equal((true, false), (Book.Find(Report) is { CanHandIn: true }, Sees("outMapBtn/dot")));
        Assert.DoesNotContain("离开后可交付", Tips, StringComparison.Ordinal);
    }

    [Fact]
    public void A_main_task_whose_window_was_closed_is_pointed_at()
    {
        Enter(SampleRole.New);
        Command("task 50002");
        Until(IsOpen<UITaskState>, 10);
        Press("UITaskState/close");
        Assert.True(Sees("Mission_Party/mainTipSp"));
    }

    [Theory]
    [InlineData(50003, 21109)]
    [InlineData(50013, 20102)]
    [InlineData(50014, 40002)]
    [InlineData(50018, 40003)]
    [InlineData(50107, 40012)]
    [InlineData(50024, 40001)]
    public void What_the_story_needs_comes_again_after_it_was_sold(int task, int item)
    {
        Enter(SampleRole.New);
        Command($"task {task}");
        var bags = ItemManager.instance;
        ItemActions.Sell(bags.Equipment.CellItems.Concat(bags.Materials.CellItems));
        Settle();
        Assert.Empty(bags.GetPackageIDItem(item));
        Until(() => bags.GetPackageIDItem(item).Count > 0, 10);
    }

    [Fact]
    public void A_full_bag_that_takes_nothing_of_what_the_story_needs_is_told()
    {
        const int StarShard = 20102;
        Enter(SampleRole.New);
        Command("task 50013");
        var materials = ItemManager.instance.Materials;
        ItemActions.Sell(materials.CellItems);
        Settle();
        Command("fillbag");
        Until(() => Tips.Contains("星辰碎片，道具背包空间不足"), 10);
        ItemActions.Sell(materials.CellItems.Take(1));
        Until(() => ItemManager.instance.GetPackageIDItem(StarShard).Count > 0, 10);
    }

    [Fact]
    public void Nobody_gets_rich_by_what_comes_again()
    {
        const int MeritToken = 40002;
        Enter(SampleRole.New);
        Command("task 50014");
        Item Token() => ItemManager.instance.GetPackageIDItem(MeritToken)[0];
        long Wealth() => OnServer(session => session.Of<PracticeServer.Purse>()[PracticeServer.Purse.Coin]);
        long coins = Wealth();
        foreach (var lose in (Action<Item>[])[static token => ItemActions.Sell(token, 1), ItemActions.Store])
        {
            lose(Token());
            Settle();
            Assert.Empty(ItemManager.instance.GetPackageIDItem(MeritToken));
            Until(() => ItemManager.instance.GetPackageIDItem(MeritToken).Count > 0, 10);
            Assert.Equal((coins, 1), (Wealth(), Token().Number));
        }
        Assert.Empty(ItemManager.instance.WarehouseItems);
    }

    [Fact]
    public void The_tip_of_a_reward_goes_with_its_page()
    {
        Enter(SampleRole.New);
        Command("task 50002");
        Until(IsOpen<UITaskState>, 10);
        Press("UITaskState/cell#2");
        Assert.True(IsOpen<UIGoodsTips>());
        Until(() => !IsOpen<UITaskState>(), 10);
        Assert.False(IsOpen<UIGoodsTips>());
    }

    [Fact]
    public void A_function_is_locked_until_its_task_and_finished_steps_do_not_return()
    {
        Enter(SampleRole.New);
        Command("task drop 50001");
        Command("guide _1_3_4@0");
        Command("task push 50006");
        Assert.False(UnlockFunctionManager.instance.IsUnlockByFunctionType(Function_Type.Skill_Fun));
        var edge = Ui.ToScreen(Find("skill/caption").WorldPosition);
        Press($"@{MathF.Round(edge.X)},{MathF.Round(Screen.Height - edge.Y)}");
        Assert.Contains("技能在6级开启", Tips);

        Push(new gs2c_complete_task { task_data_id = 50006 });
        Command("level 6");
        Assert.Contains("技能", Read("Unlock"));
        Assert.False(Sees("skill/lockFuncName"));
        Assert.True(UnlockFunctionManager.instance.IsUnlockByFunctionType(Function_Type.Skill_Fun));
        Wait(3.2, LongFrame);
        Assert.Equal("", Read("Unlock"));

        Enter(SampleRole.Warrior);
        Enter(SampleRole.New);
        Assert.False(UGuideData.instance.HavThisGuide(UGuideData.JoystickStep));
        Assert.True(UGuideData.instance.HavThisGuide(UGuideData.SkillSlotStep));
    }

    [Fact]
    public void Gathering_runs_by_itself_and_the_stick_breaks_it_off()
    {
        Enter(SampleRole.New);
        Command("task 50004");
        Press(MainEntry);
        Until(() => Book.Find(50004)!.taskTarget.Number() == 1);
        Drag("run_Control/GameObject", -80, 0);
        Wait(8, LongFrame);
        Assert.Single(Sent<c2gs_do_gather_task>());

        Press(MainEntry);
        Until(() => Book.IsCompleteTask(50004));
        Assert.Equal(3, Helpers.GetPileNumber(50001));
    }

    [Fact]
    public void A_herb_that_he_has_picked_while_the_line_was_lost_counts()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("task 50113");
        NpcManager.instance.Find(3002)!.OnClick();
        Until(() => Gathering.instance.Fill > 0);
        Server.Command("drop 1");
        Server.Command("drop 0");
        Wait(4);
        Server.Command("clear");
        Until(() => Helpers.GetPileNumber(50001) == 1);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_kill_task_leads_to_its_monsters_on_another_map_and_hunts_only_them(bool flies)
    {
        Enter(SampleRole.New);
        Command("task 50010");
        Command("guide _5@0");
        Press(MainEntry);
        Until(() => AutoRealize.instance.IsAutoMove);
        Assert.Equal(GameTask.TeleportReason, Assert.Single(Sent<c2gs_transfer_shoes>()).use_type);
        Drag("run_Control/GameObject", 0, 60);
        Assert.False(AutoRealize.instance.IsAutoMove);

        Press(MainEntry);
        if (flies)
            Press("FindWay/fly");
        Until(() => AutoRealize.instance.AutoFightState, flies ? 3 : 40);
        Command("spawn 2002 3");
        Until(() => Read(MainEntry).Contains("灰鬃狼(2/8)"), 40);

        Assert.DoesNotContain(MonsterManager.instance.All, monster => monster.m_info is { m_configID: 2002 } cub && cub.m_HP < cub.m_maxHP);
    }

    /// <summary>Each kind has a part of the wastes to itself. The last one is a single boss behind all the others.</summary>
    [Theory]
    [InlineData(50026, "78 64")]
    [InlineData(50028, "50 26")]
    [InlineData(50030, "28 30")]
    [InlineData(50031, "78 33")]
    [InlineData(50032, "24 64")]
    [InlineData(50033, "76 64")]
    public void In_the_wastes_he_goes_straight_to_the_monsters_of_the_task(int id, string start)
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("level 100");
        Command($"map 30001 {start}");
        Command($"task {id}");
        Press(MainEntry);
        int species = ((KillMonster)Book.Find(id)!.taskTarget).species;
        Until(() => MonsterManager.instance.All.Any(monster => monster.m_info.m_configID == species), 25);
    }

    [Fact]
    public void Where_no_monster_is_left_he_stays_near_the_tasks_place()
    {
        const int NoSpecies = 999999, Ground = 30;
        Enter(SampleRole.New);
        Command("task 50010");
        Command("guide _5@0");
        Command("map 1002 68 60");
        Press(MainEntry);
        var place = Book.Find(50010)!.target!.position;
        int farthest = 0;
        for (int i = 0; i < 400; i++)
        {
            if (AutoRealize.instance.TaskSpecies is not null)
                AutoRealize.instance.TaskSpecies = NoSpecies;
            Wait(LongFrame, LongFrame);
            farthest = Math.Max(farthest, Hero.At.StepsTo(place));
        }
        Assert.InRange(farthest, 5, Ground);
    }

    [Fact]
    public void A_tapped_side_task_comes_before_the_countdown_of_the_main_task()
    {
        Enter(SampleRole.New);
        Command("level 20");
        Command("guide _5@0");
        Command("task 50010");
        Command("task 50110");
        Press("Mission_Party/巡视大路");
        Until(() => Hero.m_info.m_pos != default && TaskAutoProcess.instance.taskTarget?.taskId == 50110, 60);
        Wait(8, LongFrame);
        Assert.Equal(50110, TaskAutoProcess.instance.taskTarget?.taskId);
    }

    [Fact]
    public void The_countdown_of_the_main_task_waits_while_a_window_is_open()
    {
        Enter(SampleRole.New);
        Command("task 50010");
        Command("guide _5@0");
        Open<UIPlayerBag>();
        var start = Hero.At;
        Wait(8, LongFrame);
        Assert.Equal(start, Hero.At);
        UIManager.instance.CloseUI<UIPlayerBag>();
        Until(() => Hero.At != start, 8);

        Command("task none");
        Open<UIPlayerBag>();
        Command("task 50007");
        Wait(3, LongFrame);
        Assert.False(IsOpen<UISkill>());
        UIManager.instance.CloseUI<UIPlayerBag>();
        Until(IsOpen<UISkill>, 2);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_function_is_named_before_its_window_opens(bool isBehindMap)
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("task push 50006");
        if (isBehindMap)
            Open<UIMap>();
        Push(new gs2c_complete_task { task_data_id = 50006 });
        Command("task 50007");
        if (isBehindMap)
        {
            Wait(4, LongFrame);
            UIManager.instance.CloseUI<UIMap>();
        }
        Wait(2, LongFrame);
        Assert.Contains("技能", Read("Unlock"));
        Assert.False(IsOpen<UISkill>());
        Until(IsOpen<UISkill>, 3);
    }

    /// <summary>The deeds: "hunt" its monsters, "gather", "visit" a place, "talk" to its NPC, or "bring" him an item.</summary>
    [Theory]
    [InlineData(50001, "talk")]
    [InlineData(50004, "gather")]
    [InlineData(50005, "visit")]
    [InlineData(50008, "talk")]
    [InlineData(50010, "hunt")]
    [InlineData(50011, "hunt")]
    [InlineData(50019, "hunt")]
    [InlineData(50101, "gather", "bring")]
    [InlineData(50109, "hunt")]
    [InlineData(50110, "hunt")]
    [InlineData(50111, "hunt")]
    [InlineData(50112, "hunt")]
    public void One_press_leads_from_anywhere_to_the_deed_itself(int id, params string[] deeds)
    {
        Enter(SampleRole.New);
        var row = TaskDefManager.GetDataByID(id)!;
        foreach (int start in (int[])[1001, 1003])
        {
            Command("task none");
            Command("level 20");
            Command($"map {start}");
            Command($"task {id}");
            Command("beside 1");
            Command($"task {id}");
            Book.FactionProgressUpdate(1);
            Open<UITask>();
            Press($"UITask/{(row.m_type == 1 ? "firstTab" : row.m_markType switch { 2 => "sideTab", 3 => "dailyTab", 5 => "guildTab", _ => "bountyTab" })}");
            Press("UITask/m_autoRouteButton");
            foreach (string deed in deeds)
                Until(() => IsDoing(deed), 90);
            int? place = row.m_path.Length > 0 ? Cells.Numbers(row.m_path)[0][0] : null;
            Assert.Contains(GameGlobalData.instance.mapData.m_mapID, place is { } map ? [map] : Cells.Numbers(row.m_map_target).Select(entry => entry[0]));
            UIManager.instance.CloseAllUI();
            OnServer(session => session.TryPay(new PracticeServer.Goods(50001, (int)session.CountOf(50001))));
        }

        bool IsDoing(string deed) => deed switch
        {
            "hunt" => AutoRealize.instance.AutoFightState && TaskAutoProcess.instance.taskTarget?.taskId == id,
            "gather" => Progress.progress,
            "talk" => IsOpen<UINpcTalk>(),
            "visit" => IsOpen<UINPCTrans>(),
            _ => Sees("UINpcTask/m_receiveAward"),
        };
    }

    /// <summary>A correction, the hero's death and a way home only interrupt a hunt.</summary>
    [Theory]
    [InlineData("correction")]
    [InlineData("death")]
    [InlineData("flight")]
    public void A_side_task_goes_on_after(string interruption)
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("level 20");
        Command("task 50110");
        Press(MainEntry);
        Until(() => GameGlobalData.instance.mapData.m_mapID == 1002 && AutoRealize.instance.IsAutoMove, 20);
        switch (interruption)
        {
            case "correction":
                Push(new gs2c_player_sync_pos { player_id = Hero.m_info.m_ID, pos_x = 2_000_000, pos_y = 6_000_000 });
                break;
            case "death":
                Command("die");
                Until(() => Sees("UICommonHint"), 10);
                Press("UICommonHint/回城复活");
                Until(() => !Hero.mDead, 10);
                break;
            default:
                Command("teleport 60 60");
                break;
        }
        Until(() => TaskAutoProcess.instance.taskTarget is not null && AutoRealize.instance.AutoFightState, 60);
    }

    /// <summary>The report can come before the last item, and the list of tasks before the bag.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_collection_follows_the_bag(bool comesAtLogin)
    {
        Enter(SampleRole.New);
        Command("task 50011");
        Command("refuse 19006 1");
        Command("give 50002 6");
        var bag = OnServer(session =>
        {
            var all = new gs2c_bag_items { type = 1 };
            all.items.AddRange(session.Of<PracticeServer.Bag>()[PracticeServer.BagKind.Materials].Values);
            return all;
        });
        var held = new accept_task { task_data_id = 50011, progress_list = { new task_progess { cur_count = 6 } } };
        Push(new gs2c_bag_items { type = 1 }, new gs2c_init_task_list { accepted_list = { held } });
        Assert.Contains("(0/6)", Read(MainEntry));
        if (comesAtLogin)
            Push(bag);
        else
            Push([.. bag.items.Select(item => new gs2c_bag_add_item { type = 1, add_item = item })]);
        Assert.Contains("(6/6)", Read(MainEntry));
        Assert.True(Book.Find(50011)!.CanHandIn);
    }

    [Fact]
    public void The_fangs_come_although_the_hunt_has_strayed_from_the_wolves()
    {
        Enter(SampleRole.New);
        Command("task 50011");
        Command("map 1002 62 30");
        for (int i = 0; i < 6; i++)
            OnServer(session => session.Did(PracticeServer.DeedKind.Killed, 2004));
        Until(() => Book.IsCompleteTask(50011), 3);
    }

    [Fact]
    public void A_fang_that_the_full_bag_does_not_take_is_told()
    {
        Enter(SampleRole.New);
        Command("fillbag");
        Command("task 50011");
        Command("map 1002 62 30");
        OnServer(session => session.Did(PracticeServer.DeedKind.Killed, 2004));
        Assert.Contains("道具背包空间不足", Tips);
    }

    [Fact]
    public void A_second_tap_on_the_map_list_of_a_side_task_leads_to_the_first_map()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("task push 50109");
        Press(MainEntry);
        Assert.Null(TaskUnderWay.instance.Task);
        Press(MainEntry);
        Assert.Equal((50109, 1002), (TaskUnderWay.instance.Task?.taskId, TaskUnderWay.instance.Map));
    }

    /// <summary>The new task takes the first entry, from which the list was opened.</summary>
    [Fact]
    public void The_list_of_maps_belongs_to_the_task_that_was_tapped()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("task push 50109");
        Press(MainEntry);
        Command("task push 50101");
        Press("Mission_Party/mapList/map#2");
        Assert.Equal((50109, 1003), (TaskUnderWay.instance.Task?.taskId, TaskUnderWay.instance.Map));
    }

    [Fact]
    public void The_story_waits_while_the_player_chooses_a_map_for_a_side_task()
    {
        Enter(SampleRole.New);
        Command("task 50006");
        Command("task push 50109");
        Wait(3, LongFrame);
        Press("Mission_Party/task_2");
        Wait(9, LongFrame);
        Assert.True(Sees("Mission_Party/mapList") && TaskUnderWay.instance.Task is null);
        Press("@700,230");
        Until(() => TaskUnderWay.instance.Task is { IsMain: true }, 9);
    }

    [Fact]
    public void A_list_of_maps_that_the_player_has_left_open_does_not_stop_the_story()
    {
        Enter(SampleRole.New);
        Command("task 50006");
        Command("task push 50109");
        Wait(3, LongFrame);
        Press("Mission_Party/task_2");
        Until(() => TaskUnderWay.instance.Task is { IsMain: true }, 40);
    }

    [Fact]
    public void A_window_that_the_story_does_not_open_by_itself_is_pointed_at_until_he_does()
    {
        Enter(SampleRole.New);
        Command("task none");
        TaskDefManager.Load([new() { m_id = 1, m_type = 1, m_detailType = 61, m_target = "61,1", m_taskjump = "UIPlayerBag,5", m_zidong = 1 }]);
        Push(new gs2c_accept_task { task_data_id = 1 });
        Wait(9, LongFrame);
        Assert.True(Sees("Mission_Party/mainTipSp"));
        Press(MainEntry);
        Assert.True(IsOpen<UIPlayerBag>());
    }

    [Fact]
    public void The_list_of_maps_goes_when_its_task_is_finished()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("task push 50109");
        Press(MainEntry);
        Assert.True(Sees("Mission_Party/mapList"));
        Push(new gs2c_player_task_progress_changed { task_data_id = 50109, progress_list = { new task_progess { cur_count = 20 } } });
        Assert.False(Sees("Mission_Party/mapList"));
    }

    [Fact]
    public void Standing_on_a_goal_acts_once_and_allocates_nothing()
    {
        Enter(SampleRole.New);
        Command("guide _1_3_4@0");
        Press(MainEntry);
        Until(IsOpen<UINpcTalk>);
        Press("UINpcTalk/close");
        Wait(8, LongFrame);
        Assert.False(IsOpen<UINpcTalk>());

        foreach (var part in (Component[])[Find(MainEntry).Get<MainTaskItem>()!, Find("Mission_Party/MissionInterFace").Get<MissionInterFace>()!])
        {
            var frame = part.GetType()
                .GetMethod("OnFrame", System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Instance)!
                .CreateDelegate<Action>(part);
            long before = GC.GetAllocatedBytesForCurrentThread();
            frame();
            Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        }
    }

    [Fact]
    public void The_villager_takes_only_the_right_item()
    {
        Enter(SampleRole.Warrior);
        var start = Hero.At;
        Wait(7, LongFrame);
        Assert.Equal(start, Hero.At);

        Press("Mission_Party/task_2");
        Until(IsOpen<UINpcTask>);
        Press("UINpcTask/m_receiveAward");
        Press("UINpcTask/bag/cell#2");
        Press("UINpcTask/sure");
        Assert.Contains("这不是任务所需的物品", Tips);

        Press("UINpcTask/bag/cell#1");
        Press("UINpcTask/sure");
        Press("UICommonHint/确定");
        DoubleClick("UINpcTask/m_receiveAward");

        Assert.Single(Sent<c2gs_offer_item_task>());
        Assert.Equal(0, Helpers.GetPileNumber(50001));
        Assert.False(IsOpen<UINpcTask>());
    }

    [Fact]
    public void The_dialog_leaves_a_bounty_that_a_refresh_has_taken_away()
    {
        Enter(SampleRole.Warrior);
        Command("task done 50112");
        UINpcTask.Open(NpcDefManager.GetDataByID(50004)!, Book.Find(50112));
        Until(() => Sees("UINpcTask/m_receiveAward"));

        Push(new gs2c_refresh_bounty_task());

        Assert.False(Sees("UINpcTask/m_receiveAward"));
    }

    [Fact]
    public void The_dialog_closes_although_the_answer_to_the_hand_in_was_lost()
    {
        Enter(SampleRole.Warrior);
        Command("task done 50112");
        UINpcTask.Open(NpcDefManager.GetDataByID(50004)!, Book.Find(50112));
        Until(() => Sees("UINpcTask/m_receiveAward"));
        Command($"late {gs2c_complete_task.Id} 60000");
        Press("UINpcTask/m_receiveAward");
        Server.Command("drop 0");
        Until(() => Book.IsCompleteTask(50112));
        Settle();
        Assert.False(IsOpen<UINpcTask>());
    }

    [Fact]
    public void A_function_is_named_although_the_answer_to_the_hand_in_was_lost()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("task push 50006");
        Push(new gs2c_init_task_list { completed_list = { 50006 } });
        Settle();
        Assert.Contains("技能", Read("Unlock"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_dot_of_an_activity_goes_with_its_task(bool isListed)
    {
        const int Activity = 190, Task = 50201;
        Enter(SampleRole.Warrior);
        Command($"task {Task}");
        Command($"task done {Task}");
        Assert.True(ActivityManager.instance.GetActivity(Activity)!.reminder);
        if (isListed)
            Push(new gs2c_init_task_list());
        else
            Command($"task drop {Task}");
        Assert.False(ActivityManager.instance.GetActivity(Activity)!.reminder);
    }

    [Fact]
    public void Whoever_is_in_a_camp_has_done_the_task_to_join_one()
    {
        const int CampTask = 50103;
        Enter(SampleRole.Warrior);
        Command("task none");
        Command($"task {CampTask}");
        Until(() => Book.IsCompleteTask(CampTask), 10);
    }

    [Fact]
    public void A_jump_to_the_transport_page_does_not_name_the_npc_tapped_before()
    {
        Enter(SampleRole.Warrior);
        Tap(NpcDefManager.GetDataByID(50004)!);
        UIManager.instance.CloseAllUI();

        GameTask.Build(new TaskDef { m_taskjump = "UINPCTrans,3004" }).Process();
        Until(() => Sees("UINPCTrans/destination"));
        Press("UINPCTrans/destination");

        Assert.DoesNotContain(Sent<c2gs_pre_transport_by_npc>(), request => request.npc_data_id != 3004);
    }

    /// <summary>The bag remembers the tab at which the player looked last.</summary>
    [Theory]
    [InlineData(50003, ITEM_TYPE.EQUIP_ITEM)]
    [InlineData(50104, ITEM_TYPE.DRUG_ITEM)]
    public void A_task_of_the_bag_shows_the_tab_with_its_things(int task, ITEM_TYPE things)
    {
        Enter(SampleRole.New);
        Open<UIPlayerBag>();
        Press("UIPlayerBag/tabs/道具");
        Press("UIPlayerBag/close");
        Command($"task {task}");
        TaskManager.instance.Find(task)!.Process();
        Settle();
        Assert.True(IsOpen<UIPlayerBag>());
        Assert.Equal((true, false), (characterEquipPanel.IsShow(things), characterEquipPanel.IsShow(ITEM_TYPE.NORMAL_ITEM)));
    }

    [Fact]
    public void The_task_window_hunts_on_the_second_of_a_tasks_maps()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("level 20");
        Command("task push 50109");
        Command("map 1003");
        Until(() => GameGlobalData.instance.mapData.m_mapID == 1003);
        Open<UITask>();
        Press("UITask/sideTab");
        Press("UITask/m_autoRouteButton");

        Assert.Equal(50109, TaskAutoProcess.instance.taskTarget?.taskId);
        Assert.Equal(1003, GameGlobalData.instance.mapData.m_mapID);
    }

    [Fact]
    public void Each_tab_shows_a_task_or_says_why_not()
    {
        Enter(SampleRole.Warrior);
        Book.FactionProgressUpdate(1);
        Open<UITask>();
        foreach (string tab in (string[])["firstTab", "sideTab", "dailyTab", "guildTab", "bountyTab", "stuffTab"])
        {
            Press($"UITask/{tab}");
            Assert.True(Sees("UITask/row"), tab);
        }
        Press("UITask/sideTab");
        Press("UITask/row#2");
        string chosen = Read("UITask/detailName");
        Press("UITask/sideTab");
        Assert.Equal(chosen, Read("UITask/detailName"));

        Enter(SampleRole.Taoist);
        Open<UITask>();
        Press("UITask/guildTab");
        Assert.Contains("加入帮会后", Read("UITask/m_type2"));
        Book.FactionProgressUpdate(1);
        Settle();
        Assert.False(Sees("UITask/加入帮会后"));
    }

    /// <summary>A reward is claimed at once; an item is still to be brought.</summary>
    [Theory]
    [InlineData(50101, "前往")]
    [InlineData(50109, "领取奖励")]
    public void The_button_of_a_finished_task_says_what_it_does(int id, string caption)
    {
        Enter();
        Command("task none");
        Command($"task {id}");
        Command($"task done {id}");
        Open<UITask>();
        Press("UITask/sideTab");
        Assert.Equal(caption, Read("UITask/m_autoRouteButton"));
    }

    [Fact]
    public void The_bounty_tab_opens_as_soon_as_his_level_allows_it()
    {
        int least = GlobalVariableDefManager.GetDataByID(1)!.m_xstask_minlevel;
        Enter(SampleRole.New);
        Command("task none");
        Command($"level {least - 1}");
        Open<UITask>();
        Press("UITask/bountyTab");
        string before = Read("UITask/m_type2/m_tips");
        Command($"level {least}");
        Assert.NotEqual(before, Read("UITask/m_type2/m_tips"));
    }

    [Theory]
    [InlineData(8, "UISkill")]
    [InlineData(11, "UIForge")]
    [InlineData(12, "UIArena")]
    public void Automatic_processing_opens_the_window_of_the_tasks_kind(int detailType, string window)
    {
        Enter(SampleRole.Warrior);
        TaskAutoProcess.instance.Start(GameTask.Build(new TaskDef { m_detailType = detailType }));
        TaskAutoProcess.instance.ImplementTarget();
        Settle();
        Assert.Contains(window, OpenWindows);
    }

    [Theory]
    [InlineData(1001, true)]
    [InlineData(1002, false)]
    public void An_arrival_opens_the_transport_page_only_beside_its_npc(int map, bool opens)
    {
        Enter(SampleRole.Warrior);
        string place = map == 1001 ? "1001 87 50" : "1002 62 30";
        Command($"map {place}");
        GameTask.Build(new TaskDef { m_detailType = 68, m_target = "68,65,99", m_path = place.Replace(' ', ','), m_taskjump = "UINPCTrans,3004" }).Process();
        Settle();
        Assert.Equal(opens, IsOpen<UINPCTrans>());
    }

    [Fact]
    public void Every_npc_answers_a_tap()
    {
        Enter(SampleRole.Warrior);
        Command("task 50004");
        foreach (var npc in NpcDefManager.data.Values.Where(npc => npc.m_des.Length > 0))
        {
            UIManager.instance.CloseAllUI();
            TaskAutoProcess.instance.Stop();
            Push(new gs2c_give_up_task { task_data_id = npc.m_function == "3" ? 0 : 50004 });
            if (npc.m_function == "3")
                Command("task 50004");
            var windows = OpenWindows;
            Tap(npc);
            bool hasOpened = OpenWindows.Except(windows).Any();
            Assert.True(UIRootInstrance.instance.IsCovered || hasOpened || Progress.progress || Tips.Contains("暂未开放"), npc.m_name);
        }
    }

    [Theory]
    [InlineData($"refuse {nameof(c2gs_complete_task)} 1", "clear")]
    [InlineData($"silent {nameof(c2gs_complete_task)}", "clear")]
    [InlineData("fillbag", null)]
    public void A_hand_in_that_fails_is_repeated(string obstacle, string? remedy)
    {
        Enter(SampleRole.New);
        Command("task 50104");
        Command("task drop 50001");
        Command(obstacle);
        Command("task done 50104");
        Press(MainEntry);
        Press(MainEntry);
        Assert.NotNull(Book.Find(50104));
        if (obstacle.StartsWith("silent"))
            Assert.Single(Sent<c2gs_complete_task>());

        if (remedy is null)
            OnServer(session => session.Of<PracticeServer.Bag>().TakeOut(PracticeServer.BagKind.Materials, 3));
        else
            Command(remedy);
        Until(() => Book.IsCompleteTask(50104), 15);
    }

    /// <summary>The client sees room on the unbound stack, which takes no bound piece.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_reward_that_finds_no_room_is_told_and_comes_soon_after_there_is_some(bool logsInAnew)
    {
        Enter(SampleRole.New);
        Command($"give {Travel.ShoeItem} 1");
        Command("fillbag");
        Command("task 50005");
        Command("task done 50005");
        if (logsInAnew)
            Enter(SampleRole.New);
        Until(() => Tips.Contains("背包空间不足"), 10);
        Wait(60, LongFrame);
        OnServer(session => session.Of<PracticeServer.Bag>().TakeOut(PracticeServer.BagKind.Materials, 30));
        Until(() => Book.IsCompleteTask(50005), 8);
    }

    [Theory]
    [InlineData(50110, "巡视大路：已完成，可在任务中领取奖励")]
    [InlineData(50111, "帮中差事：清路：已完成，可在任务中领取奖励")]
    [InlineData(50112, "悬赏：灰鬃狼：已完成，可在任务中领取奖励")]
    [InlineData(50201, "王者之路：已完成，可在巅峰中领取奖励")]
    [InlineData(50024, "转生之路：已完成，可在任务中领取奖励")]
    public void A_task_that_waits_for_the_player_says_once_that_it_is_finished(int id, string words)
    {
        Enter();
        Command("task none");
        Command($"task {id}");
        Command($"task done {id}");
        Assert.Contains(words, Tips);

        Until(() => !Tips.Contains(words));
        OnServer(session => session.Of<PracticeServer.TaskBook>().SendProgress(session.Of<PracticeServer.TaskBook>().Find(id)!));
        Settle();
        Assert.DoesNotContain(words, Tips);
        Enter();
        Assert.True(Book.Find(id)!.CanHandIn);
        Assert.DoesNotContain(words, Tips);
    }

    [Fact]
    public void A_task_that_was_finished_before_its_turn_is_still_finished_when_its_turn_comes()
    {
        const int First = 50201, Next = 50202;
        Enter();
        Command($"task {Next}");
        Command($"task done {Next}");
        Command($"task done {First}");
        foreach (int id in (int[])[First, Next])
        {
            TaskMsg.instance.SendCompleteTaskMsg(Book.Find(id));
            Settle();
            Assert.True(Book.IsCompleteTask(id));
        }
    }

    [Fact]
    public void A_task_that_asks_for_medicine_counts_nothing_else_that_is_used()
    {
        const int Medicine = 20021, BlessingOil = 66;
        Enter(SampleRole.New);
        Command("task 50104");
        foreach (int item in (int[])[BlessingOil, Medicine])
        {
            Command($"give {item}");
            ItemActions.Use(ItemManager.instance.GetPackageItemByConID(item)!);
            Settle();
        }
        Assert.Contains("1/3", Read("Mission_Party/有备无患"));
    }

    /// <summary>The tracker taps a finished main task by itself, and would do so again with each further piece.</summary>
    [Fact]
    public void Loot_that_comes_before_the_answer_to_a_hand_in_gives_no_tip()
    {
        Enter(SampleRole.New);
        Command("task 50011");
        Command($"late {gs2c_complete_task.Id} 3000");
        Command("give 50002 6");
        Until(() => Sent<c2gs_complete_task>().Count > 0, 10);
        Command("give 50002 1");
        Wait(0.5);
        Assert.DoesNotContain("请稍候", Tips);
        Assert.Single(Sent<c2gs_complete_task>());
    }

    [Fact]
    public void The_story_goes_on_by_itself_when_the_bag_has_room_for_its_reward()
    {
        Enter(SampleRole.New);
        Command("fillbag");
        Command("task 50002");
        Until(IsOpen<UITaskState>, 10);
        Until(() => !IsOpen<UITaskState>(), 10);
        Wait(10, LongFrame);
        Assert.False(IsOpen<UITaskState>());
        OnServer(session => Enumerable.Range(0, 5).ToList().ForEach(slot => session.Of<PracticeServer.Bag>().TakeOut(PracticeServer.BagKind.Equipment, slot)));
        Until(() => Book.IsCompleteTask(50002), 15);
    }

    [Fact]
    public void Nonsense_from_the_server_leaves_the_tracker_usable()
    {
        Enter(SampleRole.Warrior);
        Command("task push 999");
        Command("guide _x@y");
        Assert.Equal("@0", UGuideData.instance.OverGroup);
        Assert.Contains("转生之路", Read(MainEntry));

        GameTask.Build(new TaskDef { m_taskjump = "UINowhere,1" }).Process();
        Assert.Contains("功能暂未开放", Tips);

        Push([.. TaskDefManager.data.Values.Where(row => row.m_detailType != 61).Select(row => new gs2c_accept_task { task_data_id = row.m_id })]);
        Wheel(MainEntry, -60);
        Press(FindAll("Mission_Party/m_taskDes")[^1].Parent!);
        Until(() => GameGlobalData.instance.mapData.m_mapID == 1003);
    }

    [Fact]
    public void The_story_waits_while_he_looks_for_another_player()
    {
        Enter(SampleRole.New);
        Command("task none");
        Press("Mission_Party/teamTog");
        Press("UIMain/查找玩家");
        Fake.Type("白");
        Command("task 50002");
        Wait(10);
        Assert.Equal("白", Find("UIMain/inputName").Get<TextField>()!.Value);

        Press("UIMain/inviteTip/close");
        Until(IsOpen<UITaskState>, 10);
    }

    [Fact]
    public void A_scrolled_list_stays_for_a_while_although_the_story_waits()
    {
        Enter();
        var list = Find("Mission_Party/Scroll List").Get<ScrollView>()!;
        Wheel("Mission_Party/task_2", -10);
        Wait(1);
        float scrolled = list.Offset.Y;
        Fake.Move(Vector2.Zero);
        Wait(10);
        Assert.Equal((true, scrolled), (scrolled > 0, list.Offset.Y));
        Until(() => Sees("Mission_Party/mainTipSp"), 15);
        Assert.Equal(0, list.Offset.Y);
    }

    [Fact]
    public void A_reported_kill_leaves_the_list_where_he_drags_it()
    {
        Enter();
        var list = Find("Mission_Party/Scroll List").Get<ScrollView>()!;
        var hunt = Book.getList.First(static task => task is { IsGoing: true, taskTarget: KillMonster });
        PressDown("Mission_Party/task_2");
        Step();
        Fake.Move(Input.Pointer + new Vector2(0, 30));
        Step();
        float dragged = list.Offset.Y;
        Push(new gs2c_player_task_progress_changed { task_data_id = hunt.taskId, progress_list = { new() { cur_count = 1 } } });
        Wait(0.1);
        Assert.Equal((true, dragged), (dragged > 0, list.Offset.Y));
    }
}
