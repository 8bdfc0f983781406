namespace Willowgate.Tests.Tasks;

/// <summary>What was begun goes on, whatever is claimed, tapped or finished on the way.</summary>
public class TaskStoryTests : InGame
{
    const double LongFrame = 0.1;

    static TaskManager Book => TaskManager.instance;
    static AutoRealize Routes => AutoRealize.instance;

    /// <summary>"tap" presses the task in the tracker; "road", "hunt" and "claimed" wait for that; "stays" watches the hunt for 10 s. "walk" and "choose" go to
    /// a cell and to monsters of the map, "farm" switches auto-fight on by hand, and "farms" watches it for 10 s, as "strikes" does after a "strike" by hand.
    /// "talk" and "bring" do what a page asks for. A "novice" can forge, but knows no lesson yet; "lesson" presses what the guide points at, "dismiss" the
    /// ground beside it. "stands" sees the finger again where the player has sent him, and "alone" that none calls him from the fight that he was told to.
    /// "pick" waits for a gathering, and "read" keeps a window open, after which he rests a while. "again" logs in anew, "shows" closes the window that opens,
    /// and "rests" sees 10 s without a task or a window. "struck" waits for a blow that he strikes back, "presses" goes on by hand, and "flee" for the scroll
    /// that he uses by himself. "no" answers the question whether to leave the treasure "cave"; a "brawl" has its own box in the tracker's place. "moment"
    /// closes the page at which a lesson waits, and sees that it gives him 2 s. "bag" opens one beside the tracker, "page" one over everything. "calm" sees 3 s
    /// in which no blow draws him into a fight. "keeps" watches the ground of a hunt, "steer" holds a key until "let go", "hint" sees the finger at the main
    /// task, "fall" and "reads" show the page after a revival, and "journey" is refused. With "lose" the line is lost at the last blow of a hunt, and a stone
    /// leads "home". A "mage" can "aim" a skill at the ground, and chooses no place. "touch" clicks on the stick, after which he stands. "quiet" sees no
    /// finger, and "items" the bag that has no room. "fold" and "team" take the tracker away. With a number, "choose" has him rise to that level while he looks
    /// at the map. "called" sees the finger within 25 s of the last press, and "reminded" that it leaves him alone after 10 s. A "tough" monster takes minutes,
    /// in which he is "undisturbed". All else is a command of the server.</summary>
    [Theory]
    [InlineData("task 50112; task 50104; task done 50104; late 0 1000; tap 50112; tap 50104; claimed 50104; hunt 50112")]
    [InlineData("task 50111; task 50104; tap 50111; hunt 50111; task done 50104; tap 50104; claimed 50104; stays 50111")]
    [InlineData("task 50010; guide _5@0; task 50110; tap 50110; hunt 50110; task done 50010; claimed 50010; stays 50110")]
    [InlineData("task 50110; fillbag; task 50002; full; tap 50110; hunt 50110; room; claimed 50002; stays 50110")]
    [InlineData("task 50010; guide _5@0; task 50111; tap 50010; road; tap 50111; hunt 50111; task done 50111; hunt 50010")]
    [InlineData("task 50010; guide _5@0; task 50115; tap 50010; road; tap 50115; talk; hunt 50010")]
    [InlineData("task 50010; guide _5@0; task 50101; tap 50010; road; tap 50101; bring; claimed 50101; hunt 50010")]
    [InlineData("task 50111; task 50104; tap 50111; hunt 50111; tap 50104; stays 50111")]
    [InlineData("task 50111; task 50010; guide _5@0; tap 50111; hunt 50111; stays 50111; drop 0; hunt 50111; stays 50111")]
    [InlineData("novice; task 50111; task 50106; tap 50111; hunt 50111; tap 50106; lesson; hunt 50111")]
    [InlineData("map 1002 26 54; task 50010; guide _5@0; walk 83,97; struck; farms; stands")]
    [InlineData("map 1002 26 54; task 50008; guide _5@0; shows UINpcTalk; walk 83,97; struck; farms")]
    [InlineData("map 1002 26 54; task 50010; guide _5@0; farm; steer; let go; spawn 2003 5; struck; stands")]
    [InlineData("map 1002 26 54; task 50010; guide _5@0; farm; alone; drop 0; alone")]
    [InlineData("map 1002 26 54; task 50010; guide _5@0; choose 掘骨者; farms; keeps")]
    [InlineData("map 1002 26 54; task 50110; task 50010; guide _5@0; tap 50010; road; farm; task done 50110; farms; task done 50010; hunt 50011")]
    [InlineData("task 50010; guide _5@0; tap 50010; road; window; hunt 50010")]
    [InlineData("level 50; map 1002 26 54; task 50010; guide _5@0; spawn 70001; strike; strikes")]
    [InlineData("level 50; map 1002 26 54; task 50010; guide _5@0; spawn 70001; struck; presses")]
    [InlineData("level 50; map 1002 26 54; task 50010; guide _5@0; spawn 70001; struck; strike; farms")]
    [InlineData("map 1001 60 54; task 50010; guide _5@0; strike; hunt 50010")]
    [InlineData("map 1001 60 54; guide _5@0; farm; strike; task 50010; strike; hunt 50010")]
    [InlineData("task 50111; tap 50111; hunt 50111; task done 50111; keeps")]
    [InlineData("task 50116; tap 50116; hunt 50116; task done 50116; keeps")]
    [InlineData("task 50111; tap 50111; hunt 50111; lose 50111; keeps")]
    [InlineData("task 50116; tap 50116; hunt 50116; lose 50116; keeps")]
    [InlineData("map 1002 66 58; task 50010; guide _5@0; steer; let go; farm; hint; farms")]
    [InlineData("map 1002 26 54; task 50010; guide @0; tap 50010; dismiss; farm; hunt 50010")]
    [InlineData("task 50010; guide _5@0; tap 50010; road; steer; let go; hunt 50010; steer; let go; hunt 50010; stays 50010")]
    [InlineData("map 1003; task 50019; tap 50019; hunt 50019; steer; let go; read; hunt 50019; stays 50019")]
    [InlineData("task 50110; tap 50110; road; steer; let go; hunt 50110")]
    [InlineData("task 50110; tap 50110; road; touch; hunt 50110")]
    [InlineData("map 1002 26 54; task 50019; steer; tap 50019; arrive 1003; let go; hunt 50019")]
    [InlineData("task 50010; guide _5@0; farm; hunt 50010")]
    [InlineData("map 1001 80 60; task 50001; guide _1_3_4@0; tap 50001; road; farm; talk")]
    [InlineData("map 1002 26 54; task 50010; guide _5@0; farm; farms; farm; hunt 50010; farm; hunt 50010")]
    [InlineData("task 50010; guide _5@0; walk 80,60; stands; tap 50010; hunt 50010")]
    [InlineData("map 1001 60 54; task 50004; pick; steer; let go; pick; strike; pick")]
    [InlineData("map 1001 80 60; task 50001; guide _1_3_4@0; tap 50001; road; read; talk")]
    [InlineData("refuse c2gs_complete_task 1; task 50007; guide _6_7_15@0; task done 50007; again; hint; rests; tap 50007; claimed 50007")]
    [InlineData("map 1002 26 54; task 50105; guide _27@0; shows UIArena; farm; farm; rests")]
    [InlineData("map 1002 26 54; task 50010; guide _5@0; farm; fall; reads; hunt 50010")]
    [InlineData("task 50010; guide _5@0; hunt 50010; flee; hint; rests; tap 50010; hunt 50010")]
    [InlineData("map 1002 26 54; task 50010; guide _5@0; read; hunt 50010")]
    [InlineData("task 50010; guide _5@0; cave; tap 50010; no; rests; map 1002 26 54; hunt 50010")]
    [InlineData("map 1001 80 60; task 50001; guide _1_3_4@0; tap 50001; meet; fall; reads; talk")]
    [InlineData("guide _21_22@0; task 50014; shows UIJob; rests; hint")]
    [InlineData("map 1002 26 54; guide @0; task 50024; rests; hint; task done 50024; rests; hint; farm; alone; tap 50024; claimed 50024")]
    [InlineData("page; task 50016; moment")]
    [InlineData("task 50010; guide _5@0; hunt 50010; bag; task done 50010; claimed 50010")]
    [InlineData("fillbag; task 50008; guide _5@0; task done 50008; full; rests; hint; tap 50008; items; room; claimed 50008")]
    [InlineData("give 20001 5; give 20011 3; fillbag; task 50004; task done 50004; full; rests; hint; tap 50004; items; room; claimed 50004")]
    [InlineData("map 1002 74 70; fillbag; task 50011; guide _5@0; tap 50011; items; room; hunt 50011")]
    [InlineData("task 50010; guide _5@0; cave; farm; quiet")]
    [InlineData("level 30; task 50019; copy 30002; again; farms")]
    [InlineData("level 60; task 50010; guide _5@0; team; map 1002 66 58; farm; hint; brawl; quiet")]
    [InlineData("map 1002 26 54; spawn 2003 5; struck; farm; calm; farm; farms")]
    [InlineData("map 1002 26 54; spawn 2003 5; struck; keeps")]
    [InlineData("give 10002; task 50010; guide _5@0; tap 50010; hunt 50010; home; hint")]
    [InlineData("task 50113; task 50010; guide _5@0; map 1001 57 46; gather; gather; gather")]
    [InlineData("task 50110; tap 50110; hunt 50110; fall; reads; hunt 50110")]
    [InlineData("level 60; task 50111; tap 50111; hunt 50111; refuse c2gs_pre_enter_map_activity 1; journey; hunt 50111")]
    [InlineData("map 1003; task 50019; steer; tap 50019; let go; hunt 50019")]
    [InlineData("map 1003; task 50109; steer; tap 50109; let go; hunt 50109")]
    [InlineData("mage; task 50010; guide _5@0; aim; hunt 50010")]
    [InlineData("level 18; map 1002 26 54; task 50020; choose 掘骨者 19; claimed 50020")]
    [InlineData("map 1001 60 54; fillbag; task 50105; guide _27@0; task done 50105; full; steer; let go; strike; stands")]
    [InlineData("map 1001 60 54; fillbag; task 50105; guide _27@0; task done 50105; full; strike; stands")]
    [InlineData("mage; map 1001 60 54; fillbag; task 50105; guide _27@0; task done 50105; full; strike; stands")]
    [InlineData("map 1001 50 50; partner; task 50010; guide _5@0; mode; strike; hunt 50010")]
    [InlineData("task 50010; guide _5@0; team; hunt 50010; task done 50010; hunt 50011")]
    [InlineData("task 50010; guide _5@0; team; walk 80,60; stands")]
    [InlineData("team; task 50024; hint")]
    [InlineData("task 50010; guide _5@0; fold; walk 80,60; stands")]
    [InlineData("map 1002 26 54; task 50022; farm; reminded; tap 50022; talk")]
    [InlineData("fold; map 1002 26 54; task 50022; farm; called; fold; hint; tap 50022; talk")]
    [InlineData("map 1002 26 54; task 50010; guide _5@0; spawn 2004; tough 2004; strike; called; tap 50010; hunt 50010")]
    [InlineData("tough 2003; task 50010; guide _5@0; hunt 50010; undisturbed")]
    [InlineData("tough 2002; task 50022; task 50110; tap 50110; hunt 50110; reminded")]
    [InlineData("mage; level 18; map 1003; task 50020; guide _5@0; hunt 50020; undisturbed")]
    [InlineData("give 50001; task 50101; fillbag; tap 50101; bring; full; map 1002 26 54; farm; room; farms")]
    [InlineData("give 50001; task 50101; fillbag; tap 50101; bring; full; map 1002 26 54; walk 83,97; room; rests")]
    public void The_hero_finishes_what_he_was_sent_to_do(string story)
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("level 20");
        foreach (string step in story.Split("; "))
            Play(step);
    }

    void Play(string step)
    {
        int id = int.TryParse(step.Split(' ')[^1], out int number) ? number : 0;
        switch (step.Split(' ')[0])
        {
            case "tap":
                Press($"Mission_Party/{Book.Find(id)!.taskName}");
                break;
            case "road":
                Until(() => Routes.IsTravelling);
                break;
            case "hunt":
                Until(() => IsHunting(id), 60);
                break;
            case "stays":
                for (int i = 0; i < 100; i++)
                {
                    Wait(LongFrame, LongFrame);
                    Assert.True(IsHunting(id));
                }
                break;
            case "claimed":
                Until(() => Book.IsCompleteTask(id));
                break;
            case "talk":
                Until(IsOpen<UINpcTalk>, 60);
                Press("UINpcTalk/sure");
                break;
            case "bring":
                Until(IsOpen<UINpcTask>, 60);
                Press("UINpcTask/m_receiveAward");
                Press("UINpcTask/bag/cell#1");
                Press("UINpcTask/sure");
                Press("UICommonHint/确定");
                Press("UINpcTask/m_receiveAward");
                break;
            case "walk":
                int[] place = Cells.Numbers(step.Split(' ')[1])[0];
                Cell goal = new(place[0], place[1]);
                Routes.WalkTo(new(GameGlobalData.instance.mapData.m_mapID, goal));
                Until(() => Hero.At == goal, 60);
                break;
            case "choose":
                Press("UIMain/map");
                if (id > 0)
                    Command($"level {id}");
                Press($"UIMap/monsters/{step.Split(' ')[1]}");
                Press("UIMap/close");
                Until(() => Routes.AutoFightState, 60);
                break;
            case "farm":
                Press("UIMain/挂机");
                break;
            case "strike":
                HeroCasts.instance.Press(0);
                break;
            case "mode":
                Press("UIMain/pk");
                Press("UIMain/modes/mode4");
                break;
            case "fold":
                Press("Mission_Party/fold");
                break;
            case "team":
                Press("Mission_Party/teamTog");
                break;
            case "mage":
                Enter(SampleRole.Mage);
                Command("task none");
                break;
            case "aim":
                HeroCasts.instance.Press(4);
                Assert.True(HeroOrder.Has(OrderParts.Aim));
                break;
            case "strikes":
                Wait(10, LongFrame);
                Assert.True(HeroOrder.Has(OrderParts.Repeat) && TaskUnderWay.instance.Task is null);
                break;
            case "struck":
                Until(() => Routes.AutoFightState);
                break;
            case "presses":
                for (int i = 0; i < 10; i++)
                {
                    HeroCasts.instance.Press(0);
                    Wait(1, LongFrame);
                    Assert.True(Routes.AutoFightState && TaskUnderWay.instance.Task is null);
                }
                break;
            case "farms":
                Wait(10, LongFrame);
                Assert.True(Routes.AutoFightState && TaskUnderWay.instance.Task is null);
                break;
            case "keeps":
                var (ground, farthest) = (AutoRealize.instance.HuntingPlace!.Value, 0);
                for (int i = 0; i < 1200; i++)
                {
                    Wait(LongFrame, LongFrame);
                    farthest = Math.Max(farthest, Hero.At.StepsTo(ground));
                }
                Assert.InRange(farthest, 1, AutoRealize.HuntingCells + 4);
                break;
            case "lose":
                Server.Command($"late {gs2c_player_task_progress_changed.Id} 9000");
                Server.Command($"task done {id}");
                Server.Command("drop 0");
                Until(() => Book.Find(id)!.CanHandIn && Routes.AutoFightState);
                break;
            case "alone":
                Until(() => !Sees("Mission_Party/mainTipSp"));
                Wait(7, LongFrame);
                Assert.True(Routes.AutoFightState && !Sees("Mission_Party/mainTipSp"));
                break;
            case "stands":
                Until(() => !Sees("Mission_Party/mainTipSp"));
                Until(() => Sees("Mission_Party/mainTipSp"));
                goto case "rests";
            case "called" or "reminded":
                Until(() => !Sees("Mission_Party/mainTipSp"), 7);
                Until(() => Sees("Mission_Party/mainTipSp"), 18);
                if (step == "called")
                    break;
                Wait(9, LongFrame);
                Assert.True(Sees("Mission_Party/mainTipSp"));
                Wait(2, LongFrame);
                goto case "undisturbed";
            case "undisturbed":
                Until(() => !Sees("Mission_Party/mainTipSp"));
                for (int i = 0; i < 60; i++)
                {
                    Wait(1, LongFrame);
                    Assert.True(Routes.AutoFightState && !Sees("Mission_Party/mainTipSp"));
                }
                break;
            case "tough":
                OnServer(session =>
                {
                    foreach (var monster in session.Server.Shared<PracticeServer.Population>().Entities.OfType<PracticeServer.MonsterEntity>())
                        if (monster.Row.m_id == id)
                            monster.Health = 1_000_000;
                });
                break;
            case "rests":
                Wait(10, LongFrame);
                Assert.True(TaskUnderWay.instance.Task is null && UIManager.instance.Room == NoticeRoom.Free);
                break;
            case "shows":
                Until(() => UIManager.instance.IsShown(step.Split(' ')[1]));
                UIManager.instance.CloseAllUI();
                break;
            case "flee":
                Command("give 50");
                LocallySaveFile.instance.AutoHuiCheng = true;
                while (!SceneHelper.IsInTown)
                {
                    Command("health 10%");
                    Wait(0.5, LongFrame);
                }
                break;
            case "cave" or "brawl":
                var (activity, map) = step == "cave" ? (3, Map_Type.FamTreasure) : (67, Map_Type.AreaFight);
                Command($"activity {activity} open");
                GatewayClient.Inst.Send(new c2gs_pre_enter_map_activity { activity_id = activity });
                Until(() => SceneHelper.s_currentMapType == map && IsInWorld);
                break;
            case "no":
                Press("UICommonHint/取消");
                break;
            case "meet":
                Until(IsOpen<UINpcTalk>, 60);
                break;
            case "bag":
                Open<UIPlayerBag>();
                break;
            case "page":
                Open<UICharacter>();
                break;
            case "moment":
                Wait(10, LongFrame);
                Assert.True(IsOpen<UICharacter>());
                Press("UICharacter/close");
                Wait(1);
                Assert.Equal(NoticeRoom.Free, UIManager.instance.Room);
                Until(() => UIManager.instance.Room != NoticeRoom.Free, 1);
                break;
            case "calm":
                Until(() => !Routes.AutoFightState);
                Wait(3, LongFrame);
                Assert.False(Routes.AutoFightState);
                break;
            case "pick":
                Until(() => !Progress.progress);
                Until(() => AutoPick.instance.enabled && Progress.progress);
                break;
            case "again":
                Enter(SampleRole.New);
                Command("clear");
                break;
            case "read":
                Open<UICharacter>();
                Wait(10, LongFrame);
                Assert.False(IsOpen<UINpcTalk>() || TaskUnderWay.instance.IsAtWork);
                UIManager.instance.CloseAllUI();
                Wait(5.5, LongFrame);
                Assert.False(Routes.IsTravelling || TaskUnderWay.instance.IsAtWork);
                break;
            case "steer":
                Fake.Hold(Key.Right, true);
                Wait(0.5);
                break;
            case "touch":
                Press("UIMain/run_Control/GameObject");
                Wait(5, LongFrame);
                Assert.False(Routes.IsTravelling || TaskUnderWay.instance.IsAtWork);
                break;
            case "arrive":
                Until(() => GameGlobalData.instance.mapData.m_mapID == id && IsInWorld, 60);
                break;
            case "let":
                Wait(0.5);
                Fake.Hold(Key.Right, false);
                Wait(0.5);
                break;
            case "home":
                ItemUse.Use(ItemManager.instance.GetPackageIDItem(10002)[0]);
                Until(() => SceneHelper.IsInTown && IsInWorld);
                break;
            case "hint":
                Assert.True(Sees("Mission_Party/mainTipSp"));
                break;
            case "quiet":
                Assert.False(Sees("Mission_Party/mainTipSp"));
                break;
            case "items":
                Assert.True(IsOpen<UIPlayerBag>() && characterEquipPanel.IsShow(ITEM_TYPE.EXPEND_ITEM));
                break;
            case "gather":
                NpcManager.instance.Find(3002)!.OnClick();
                Until(() => Progress.progress, 2);
                int herbs = Helpers.GetPileNumber(50001);
                Until(() => Helpers.GetPileNumber(50001) > herbs, 5);
                break;
            case "fall":
                Command("die");
                Until(() => Sees("UICommonHint/回城复活"));
                Press("UICommonHint/回城复活");
                Until(IsOpen<RebirthAddFightTip>);
                break;
            case "reads":
                Wait(10, LongFrame);
                Assert.True(IsOpen<RebirthAddFightTip>());
                break;
            case "journey":
                Command("activity 73 open");
                UIManager.instance.OpenUI(nameof(UIDailyActivity))!.SetCommand("73");
                Settle();
                Press("UIDailyActivity/m_button");
                Assert.False(Routes.AutoFightState);
                break;
            case "dismiss":
                Assert.True(UGuideData.instance.IsGuideIng);
                Press("UIGuide/BlackBox");
                Assert.False(UGuideData.instance.IsGuideIng);
                break;
            case "lesson":
                Assert.True(UGuideData.instance.IsGuideIng);
                while (UGuideData.instance.IsGuideIng)
                {
                    Assert.True(UIRootInstrance.instance.CheakPos(UGuideData.instance.CurrentGuideGroup!.m_pos, out var control));
                    Press(control!);
                    Settle();
                }
                break;
            case "novice":
                foreach (string line in (string[])["guide @0", "level 30", "money 1 100000", "give 21300", "give 20101 5"])
                    Command(line);
                Wait(11, LongFrame);
                break;
            case "window":
                Server.TryCommand("teleport 66 58", out _);
                Until(() => !Routes.IsTravelling);
                UIManager.instance.OpenUI<UICharacter>();
                break;
            case "full":
                Until(() => Tips.Contains("背包"));
                break;
            case "room":
                OnServer(session => Enumerable.Range(20, 5).ToList().ForEach(slot =>
                {
                    session.Of<PracticeServer.Bag>().TakeOut(PracticeServer.BagKind.Equipment, slot);
                    session.Of<PracticeServer.Bag>().TakeOut(PracticeServer.BagKind.Materials, slot);
                }));
                break;
            default:
                Command(step);
                break;
        }
    }

    [Fact]
    public void What_fails_three_times_at_one_place_is_given_up()
    {
        Enter(SampleRole.New);
        Command("task none");
        var wall = MapControl.Instance;
        Cell blocked = Enumerable.Range(0, 100).Select(x => new Cell(x, 50)).First(cell => !wall.IsWalkOrRun(cell.X, cell.Z));
        GameTask.Build(new TaskDef { m_detailType = 67, m_path = $"1001,{blocked.X},{blocked.Z}" }).Process();
        Wait(1);
        Assert.NotNull(TaskUnderWay.instance.Task);
        Until(() => TaskUnderWay.instance.Task is null, 5);
    }

    static bool IsHunting(int id) => Routes.AutoFightState && TaskAutoProcess.instance.taskTarget?.taskId == id
        && Routes.TaskSpecies == (Book.Find(id)!.taskTarget as KillMonster)?.species;
}
