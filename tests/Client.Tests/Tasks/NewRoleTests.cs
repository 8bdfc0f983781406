namespace Willowgate.Tests;

/// The first half hour, played by a patient newcomer, who presses what the guide points at and what a task names, and by a restless one.
public class NewRoleTests : InGame
{
    const int FirstTask = 50001, Dressing = 50003, LastTask = 50023;
    const int ShortWay = 8;
    const double LongFrame = 0.2, MostMinutes = 40, BannerSeconds = 5;
    const double RestlessMinutes = 10, PatienceSeconds = 25;
    const int ShortestPause = 2, LongestPause = 20, WalkingStone = 10002, HealthPotion = 20001, ManaPotion = 20011;

    /// Buttons that are pressed whenever they show.
    static readonly string[] s_offers = ["UINpcTalk/sure", "UIGuide/BeginBtn", "UINPCTrans/close", "UIEquipmentTips/装备", "UICommonHint/取消"];

    /// What the player has to do in the window that a task opens.
    static readonly Dictionary<int, string> s_work = new()
    {
        [50013] = "UIEquipUpStar/work",
        [50014] = "UIJob/action",
        [50018] = "UICharacter/innerPower/action",
    };

    /// What restless hands do: they press places and paths, as far as those can be pressed, and the rest is explained in `Fidget`.
    static readonly string[] s_deeds =
    [
        "key Right 0.5", "key Up 3", "key Escape 0.02", "@800,250", "@640,330", "hold 2", "wheel", "monster", "npc", "home", "drop",
        "cast 0", "cast 1", "cast 2", "cast 3", "cast 4", "cast 4 > @700,300", "cast 0 > cast 1 > cast 2 > cast 3 > cast 4",
        "UIMain/挂机", "UIMain/挂机 > wait 3 > UIMain/挂机", "UIMain/挂机 > wait 2 > key Left 0.5", "UIMain/run_Control/GameObject",
        "UIMain/mount", "UIMain/gestures > UIMain/action_window/起舞", "UIMain/pk > UIMain/modes/mode3", "FindWay/fly",
        "Mission_Party/task_1", "Mission_Party/task_2", "Mission_Party/fold", "Mission_Party/teamTog",
        "UIMain/map > @600,360 > UIMap/close", "UIMain/map > @600,360 > UIMap/close > key Right 0.4", "UIMain/map > UIMap/monsters/name > UIMap/close",
        "UIMain/UIPlayerBag > wait 4 > UIPlayerBag/close", "UIMain/MinChat/chat > wait 9 > UISocialSystem/close", "open UICharacter", "open UISkill",
        "die", "return", "loot", "sell", "sell", "strip > sell",
        "UIMain/outMapBtn", "UIMain/outMapBtn > UICommonHint/确定", "UIMain/技能 > UISkill/卸下 > UISkill/卸下 > UISkill/close",
    ];

    readonly List<int> _steps = [];
    readonly List<string> _banners = [];
    string _banner = "";

    /// Every message comes up to a second late, each landing is one cell beside the goal, and items come before or after their reports.
    /// `SEED=7 ./test The_story_can_be_played` gives the fights another course.
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    [InlineData(3, false)]
    public void The_story_can_be_played_from_the_tracker(int career, bool areItemsLate)
    {
        Begin(career);
        Command("late 0 1000");
        Command("beside 1");
        if (areItemsLate)
            Command($"late {gs2c_bag_add_item.Id} 1500");
        Assert.Equal(Hero.m_info.m_maxHP, Hero.m_info.m_HP);
        double start = Clock.Time;
        while (!TaskManager.instance.IsCompleteTask(LastTask))
        {
            var task = TaskManager.instance.getList.FirstOrDefault();
            Assert.True(Clock.Time - start < MostMinutes * 60, $"Stuck at {Read("")}");
            Assert.False(Hero.mDead, $"Died at task {task?.taskId}.");
            Assert.False(ItemManager.instance.Equipment.UsedCells >= ItemManager.instance.CurGridNum, $"The bag is full at task {task?.taskId}.");
            Play(task);
            NoteBanner();
            // To look at the whole screen costs more than a frame.
            Wait(1, LongFrame);
        }
        // The last task unlocks a function, too.
        for (double end = Clock.Time + BannerSeconds; _banners.Count < UnlockDefManager.data.Count && Clock.Time < end; Wait(1, LongFrame))
            NoteBanner();

        Assert.True(Sent<c2gs_pre_transfer_shoes>().Count > 3);
        Assert.InRange((Clock.Time - start) / 60, 5, MostMinutes);
        Assert.InRange(Helpers.level, 20, 21);
        int[] story = OnServer(_ => PracticeServer.TasksFeature.Story().Select(static row => row.m_id).ToArray());
        Assert.Equal(story[..(Array.IndexOf(story, LastTask) + 1)], Sent<c2gs_complete_task>().Select(request => request.task_data_id));
        // He has put on the mayor's gifts before the guide has to help.
        var guided = GuideDefManager.data.Values.Where(step => step.m_trigger is > Dressing and <= LastTask).Select(step => step.m_index);
        Assert.Empty(guided.Except(_steps));
        Assert.DoesNotContain(UGuideData.SkillSlotStep, _steps);
        Assert.Equal(UnlockDefManager.data.Values.Select(row => Helpers.Language(row.m_name)), _banners);
        OnServer(session =>
        {
            var grown = session.Of<PracticeServer.GrowthState>();
            Assert.True(grown is { Mount: > 0, Wings: > 0, Rank: 1 } && grown.LevelOf(27) == 1, "A step lacked its material.");
        });
    }

    /// After each deed of the player the story goes on, or something says what to press, and he presses that.
    /// `TIMES=8 SEED=7 ./test Restless_hands` plays another course to the end of the story. The seed also gives the career: 1 is a mage.
    [Fact]
    public void Restless_hands_never_leave_the_story_standing()
    {
        Begin(career: 1 + WholeGame.LongRun.Seed % 3);
        var dice = new Random(WholeGame.LongRun.Seed);
        List<string> deeds = [];
        string story = "";
        double nextDeed = 0, lastSign = Clock.Time, end = lastSign + RestlessMinutes * 60 * WholeGame.LongRun.Times;
        int lastOfStory = OnServer(_ => PracticeServer.TasksFeature.Story().Last().m_id);
        for (; Clock.Time < end && !TaskManager.instance.IsCompleteTask(lastOfStory); Wait(1, LongFrame))
        {
            var task = TaskManager.instance.getList.FirstOrDefault();
            string now = $"{task?.taskId} {task?.taskState} {task?.taskTarget.Number()}";
            if (now != story || IsUnderWay || UGuideData.instance.IsGuideIng || Obey())
                lastSign = Clock.Time;
            story = now;
            if (lastSign == Clock.Time && Clock.Time > nextDeed)
            {
                deeds.Add(s_deeds[dice.Next(s_deeds.Length)]);
                Array.ForEach(deeds[^1].Split(" > "), Fidget);
                nextDeed = Clock.Time + dice.Next(ShortestPause, LongestPause);
                lastSign = Clock.Time;
            }
            Assert.True(Clock.Time < lastSign + PatienceSeconds, $"Nothing happens at task {now} after {string.Join("; ", deeds.TakeLast(5))}: {Read("")}");
        }
    }

    static bool IsUnderWay => AutoRealize.instance is { AutoFightState: true } or { IsTravelling: true } || Travel.IsPending || Progress.progress
        || (HeroOrder.Has(OrderParts.Repeat) && !TargetChoice.IsTargetInvulnerable);

    /// Presses what the game points at. False when there is nothing.
    bool Obey()
    {
        string? work = s_work.GetValueOrDefault(TaskManager.instance.getList.Find(static task => task.IsGoing)?.taskId ?? 0);
        if (((string?[])[.. s_offers, "UINPCTrans/destination", "UICommonHint/回城复活", work]).Any(offer => offer is not null && Tap(offer)))
            return true;
        if (FindAll("Mission_Party/mainTipSp") is [{ Parent.Name: var place }, ..])
            return Tap(place == "MissionInterFace" ? "Mission_Party/task_1" : $"Mission_Party/{place}");
        if (IsOpen<UIPlayerBag>() && ItemManager.instance.Equipment.UsedCells == ItemManager.instance.CurGridNum)
            Recycle();
        return OpenWindows.Any(window => Tap($"{window}/close") || Tap($"{window}/away"))
            || (Sees("Mission_Party/fold/dot") && Tap("Mission_Party/fold"))
            || (Sees("Mission_Party/outMapBtn/dot") && Tap("Mission_Party/outMapBtn"));
    }

    /// Sells all that he does not wear.
    void Recycle()
    {
        if (!Tap("UIPlayerBag/recycle"))
            return;
        foreach (var kind in FindAll("UIPlayerBag/selected").Where(static kind => kind.Get<Toggle>() is { Value: false }))
            Press(kind);
        Press("UIPlayerBag/sell");
        Tap("UICommonHint/确定");
    }

    bool Tap(string path)
    {
        var target = FindAll(path).Find(static target => UiQuery.PointOn(target) is not null);
        if (target is not null)
            Press(target);
        return target is not null;
    }

    /// "open" reads a window for a while, "home" uses a stone that leads there, "drop" is the loss of the line, "return" goes to the
    /// choice of roles and back, "loot" fills the bag, "sell" sells all that is in it, and "strip" takes off a piece.
    void Fidget(string step)
    {
        switch (step.Split(' '))
        {
            case ["key", var key, var seconds]: PressKey(Enum.Parse<Key>(key), double.Parse(seconds)); break;
            case ["hold", var seconds]: Hold("@700,220", double.Parse(seconds)); break;
            case ["wait", var seconds]: Wait(double.Parse(seconds), LongFrame); break;
            case ["cast", var slot]:
                HeroCasts.instance.Press(int.Parse(slot));
                Settle();
                break;
            case ["open", var window]:
                Open(window);
                Wait(9, LongFrame);
                break;
            case ["wheel"]:
                if (Tap("Mission_Party/task_2"))
                    Fake.Wheel(-3);
                break;
            case ["monster"]:
                if (MonsterManager.instance.All.FirstOrDefault() is { } monster)
                    PressWorld(monster.Owner.Position + Vector3.UnitY / 2);
                break;
            case ["npc"]: NpcManager.instance.All.FirstOrDefault()?.OnClick(); break;
            case ["home"]:
                Give(WalkingStone);
                if (ItemManager.instance.GetPackageIDItem(WalkingStone) is [var stone, ..])
                    ItemUse.Use(stone);
                break;
            case ["drop"]: Command("drop 0"); break;
            case ["die"]: Command("die"); break;
            case ["loot"]:
                Give(HealthPotion);
                Give(ManaPotion);
                Command("fillbag");
                break;
            case ["sell"]:
                ItemActions.Sell(ItemManager.instance.Equipment.CellItems.Concat(ItemManager.instance.Materials.CellItems));
                Settle();
                break;
            case ["strip"]:
                if (EquipMents.instance.Worn.FirstOrDefault() is { } piece)
                    ItemActions.Unequip(piece);
                Settle();
                break;
            case ["return"]: Enter(SampleRole.New); break;
            case [['@', ..]]: Press(step); break;
            default: Tap(step); break;
        }
    }

    /// Unless the bag is full.
    void Give(int item) => Server.TryCommand($"give {item}", out _);

    void Begin(int career)
    {
        MakeRepeatable();
        GoToLoginScreen();
        GoToServers();
        GoToRoles();
        Server.Invoke(() => Server.Shared<PracticeServer.Accounts>().Find("player01")!.Roles[0].Career = career);
        Enter(SampleRole.New);
        Assert.Equal(career, (int)Hero.m_info.m_career);
        Maths.Seed(WholeGame.LongRun.Seed);
        if (WholeGame.LongRun.Seed > 1)
            OnServer(session => session.Server.Shared<PracticeServer.Fights>().Dice = new(WholeGame.LongRun.Seed));
    }

    void Play(GameTask? task)
    {
        if (UGuideData.instance is { IsGuideIng: true, CurrentGuideGroup: { m_pos.Length: > 0 } step })
            Follow(step);
        else if (s_offers.FirstOrDefault(Sees) is { } offer)
            Press(offer);
        else if (!Travel.IsPending && AutoRealize.instance.GetPathPosList.Count > ShortWay
            && FindAll("FindWay/fly").Exists(static fly => UiQuery.PointOn(fly) is not null))
            Press("FindWay/fly");
        else if (task is { IsGoing: true } && s_work.TryGetValue(task.taskId, out string? button) && Sees(button))
            Press(button);
        else if (task is { CanHandIn: true } && !IsOpen<UITaskState>() && OpenWindows.FirstOrDefault(window => Sees($"{window}/close")) is { } open)
            Press($"{open}/close");
    }

    void Follow(GuideDef step)
    {
        Settle();
        Assert.True(UIRootInstrance.instance.CheakPos(step.m_pos, out var control) && control!.ActiveInScene, $"Nothing is at {step.m_pos}.");
        Assert.DoesNotContain(FindAll("UICharacter/lockFuncName"), static badge => badge.Above<Toggle>() is { Value: true });
        _steps.Add(step.m_index);
        if (step.m_index == UGuideData.JoystickStep)
            Drag("run_Control/GameObject", 40, 0);
        else if (step.m_index == UGuideData.SkillSlotStep)
            Drag("UISkill/skillicon", "UISkill/allShowKuang_4");
        else
            Press(control!);
        Assert.False(UGuideData.instance.HavThisGuide(step.m_index), $"Step {step.m_index} did not end with its press.");
    }

    void NoteBanner()
    {
        string shown = FindAll("Unlock/m_text") is [var label] ? Read(label) : "";
        if (shown.Length > 0 && shown != _banner)
            _banners.Add(shown);
        // A window may hide the banner for a while.
        if (Sees("Mission_Party"))
            _banner = shown;
    }
}
