namespace Willowgate.Tests.Tasks;

/// <summary>The first half hour, played by a patient newcomer, who presses what the guide points at and what a task names, and by a restless one.</summary>
public class NewRoleTests : StoryPlayer
{
    const int Dressing = 50003, LastTask = 50023;
    const int ShortWay = 8;
    const double MostMinutes = 40, BannerSeconds = 5;
    const double RestlessMinutes = 10, PatienceSeconds = 25, ObedienceSeconds = 180;
    const int LongestPause = 20, MostPresses = 10, LastTries = 5, MostRewards = 6, WalkingStone = 10002, HealthPotion = 20001, ManaPotion = 20011;

    /// <summary>Buttons that are pressed whenever they show.</summary>
    static readonly string[] s_offers = ["UINpcTalk/sure", "UIGuide/BeginBtn", "UINPCTrans/close", "UIEquipmentTips/装备", "UICommonHint/取消"];

    /// <summary>What closes a window, from the most to the least polite.</summary>
    static readonly string[] s_closers = ["close", "away", "no", "left", "mask", "skip", "later"];

    readonly List<string> _banners = [];
    string _banner = "";

    /// <summary>What the game has told him to press.</summary>
    readonly List<string> _obeyed = [];

    string _story = "";
    int _nearest = int.MaxValue;

    /// <summary>Each press may send him another way, so his steps count anew from there.</summary>
    int _nearestSincePress = int.MaxValue;
    bool _comesNearer;
    Dictionary<long, int> _health = [];

    /// <summary>Every message comes up to a second late, each landing is one cell beside the goal, and items come before or after their reports. `SEED=7 ./test
    /// The_story_can_be_played` gives the fights another course.</summary>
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
        Assert.Empty(guided.Except(Steps));
        Assert.DoesNotContain(UGuideData.SkillSlotStep, Steps);
        Assert.Equal(UnlockDefManager.data.Values.Select(row => Helpers.Language(row.m_name)), _banners);
        OnServer(session =>
        {
            var grown = session.Of<PracticeServer.GrowthState>();
            Assert.True(grown is { Mount: > 0, Wings: > 0, Rank: 1 } && grown.LevelOf(27) == 1, "A step lacked its material.");
        });
    }

    /// <summary>After whatever the player presses something comes of the main task, or something says what to press, and that leads on. `TIMES=8 SEED=7 ./test
    /// Restless_hands` plays another course to the end of the story. The seed also gives the career.</summary>
    [Fact]
    public void Restless_hands_never_leave_the_story_standing()
    {
        Begin(career: 1 + WholeGame.LongRun.Seed % 3);
        var dice = new Random(WholeGame.LongRun.Seed);
        var hands = new Monkey(this, WholeGame.LongRun.Seed, new());
        double nextDeed = 0, lastSign = Clock.Time, lastResult = lastSign, end = lastSign + RestlessMinutes * 60 * WholeGame.LongRun.Times;
        int lastOfStory = OnServer(_ => PracticeServer.TasksFeature.Story().Last().m_id);
        for (; Clock.Time < end && !TaskManager.instance.IsCompleteTask(lastOfStory); Wait(1, LongFrame))
        {
            if (HasComeOn())
                lastSign = lastResult = Clock.Time;
            else if (_comesNearer || (UGuideData.instance.IsGuideIng && !IsOpen<UICommonHint>())
                || Obey(isBored: Clock.Time > lastSign + PatienceSeconds / 2))
                lastSign = Clock.Time;
            if (lastResult == Clock.Time && Clock.Time > nextDeed)
            {
                Fidget(hands, dice);
                HasComeOn();
                nextDeed = Clock.Time + dice.Next(LongestPause);
                lastSign = lastResult = Clock.Time;
            }
            if (Clock.Time > lastSign + PatienceSeconds || Clock.Time > lastResult + ObedienceSeconds)
                Assert.Fail($"The story stands at task {_story} for {Clock.Time - lastResult:F0} s. {hands.LastSteps}\n"
                    + $"and then as he was told: {string.Join(", ", _obeyed.TakeLast(15))}\n{Read("")}");
        }
    }

    /// <summary>Another task, state or count, a step nearer to its place, or a wound of its monster.</summary>
    bool HasComeOn()
    {
        var task = TaskManager.instance.getList.FirstOrDefault();
        string story = $"{task?.taskId} {task?.taskState} {task?.taskTarget.Number()} {task?.taskTarget.GetTargetStr()}";
        int steps = task is not { IsHere: true } ? int.MaxValue : task.target is { } place ? Hero.At.StepsTo(place.position) : 0;
        // A task that names a map and no monster asks for a level.
        var health = MonsterManager.instance.All.Where(monster => task?.taskTarget is KillMonster kills
                ? kills.species == monster.m_info.m_configID
                : steps == 0 && task!.TargetMaps.Count > 0)
            .ToDictionary(static monster => monster.m_info.m_ID, static monster => monster.m_info.m_HP);
        bool hasComeOn = story != _story || steps < _nearest || health.Any(now => now.Value < _health.GetValueOrDefault(now.Key));
        (_comesNearer, _nearestSincePress) = (steps < _nearestSincePress, Math.Min(steps, _nearestSincePress));
        (_story, _nearest, _health) = (story, story == _story ? Math.Min(steps, _nearest) : steps, health);
        return hasComeOn;
    }

    /// <summary>Presses what the game points at. False when there is nothing. Who is bored leaves an activity, but not the main task's own map.</summary>
    bool Obey(bool isBored)
    {
        if (IsOpen<UIPlayerBag>() || Tips.Contains("请先整理"))
            MakeRoom();
        var task = TaskManager.instance.getList.Find(static task => task.IsGoing);
        string?[] offers = [.. s_offers, "UINPCTrans/destination", "UICommonHint/回城复活", "UICommonHint/确定", "UITaskState/claim", WorkOf(task)];
        if (offers.Any(offer => offer is not null && Tap(offer)))
            return true;
        // A window may cover what the finger points at.
        if (FindAll("Mission_Party/mainTipSp") is [{ Parent.Name: var place }, ..]
            && Tap(place == "MissionInterFace" ? "Mission_Party/task_1" : $"Mission_Party/{place}"))
            return true;
        if (IsOpen<UIPlayerBag>() && TaskManager.instance.Find(Dressing) is not null)
            Dress();
        return (task is not null && WorkAsTaught(task.taskId))
            || OpenWindows.Where(static window => window != nameof(UIMain))
                .Any(window => s_closers.Any(closer => Tap($"{window}/{closer}")))
            || (Sees("Mission_Party/fold/dot") && Tap("Mission_Party/fold"))
            || (Sees("Mission_Party/outMapBtn/dot") && Tap("Mission_Party/outMapBtn"))
            // An activity may show its own goals in place of the tasks.
            || (((isBored && TaskManager.instance.getList is not [{ IsHere: true }, ..])
                || FindAll("Mission_Party/MissionInterFace").Count == 0) && Leave());
    }

    /// <summary>By the way out, which he may have folded away.</summary>
    bool Leave()
    {
        if (!Tap("UIMain/离开"))
            return FindAll("Mission_Party/outMapBtn").Count > 0 && Tap("Mission_Party/fold");
        Settle();
        Tap("UICommonHint/确定");
        return true;
    }

    /// <summary>A task's lesson comes once. If he has broken it off, he remembers which buttons it named in the task's windows, and tries each.</summary>
    bool WorkAsTaught(int task)
    {
        List<GuideDef> lesson = [];
        for (var step = GuideDefManager.data.Values.FirstOrDefault(step => step.m_trigger == task); step is not null;
            step = GuideDefManager.GetDataByID(step.m_next))
            lesson.Add(step);
        return lesson.AsEnumerable().Reverse().Any(step => step.m_pos.Contains("(Clone)", StringComparison.Ordinal)
            && !step.m_pos.EndsWith("/close", StringComparison.Ordinal) && !_obeyed.TakeLast(LastTries).Contains($"step {step.m_index}")
            && UIRootInstrance.instance.CheakPos(step.m_pos, out var control) && TapOn(control, $"step {step.m_index}"));
    }

    /// <summary>Sells what is in a bag with less room than a reward may need.</summary>
    void MakeRoom()
    {
        foreach (var bag in (ItemBag[])[ItemManager.instance.Equipment, ItemManager.instance.Materials])
            if (bag.UsedCells > ItemManager.instance.CurGridNum - MostRewards)
                ItemActions.Sell(bag.CellItems);
        Settle();
    }

    /// <summary>Puts on what he has for each empty place.</summary>
    void Dress()
    {
        foreach (var piece in ItemManager.instance.Equipment.CellItems.ToArray())
            if (!EquipMents.instance.Worn.Any(worn => worn.Equipment == piece.Equipment))
            {
                ItemActions.Equip(piece);
                Settle();
            }
    }

    bool Tap(string path) => TapOn(FindAll(path).Find(static target => UiQuery.PointOn(target) is not null), path);

    bool TapOn(SceneObject? target, string name)
    {
        if (target is not { ActiveInScene: true } || UiQuery.PointOn(target) is null)
            return false;
        _obeyed.Add(name);
        _nearestSincePress = int.MaxValue;
        Press(target);
        return true;
    }

    /// <summary>Presses what shows, also in the windows that this opens, and sometimes suffers or does what no button of the main screen can.</summary>
    void Fidget(Monkey hands, Random dice)
    {
        _nearest = int.MaxValue;
        for (int i = dice.Next(1, MostPresses); i > 0 && GameStateMachine.instance.In(GameStateEnum.Game_Play); i--)
            hands.Act();
        switch (dice.Next(16))
        {
            case 0: PressKey(Key.Right + dice.Next(4), dice.Next(1, 4)); break;
            case 1: Server.TryCommand("drop 0", out _); break;
            case 2: Server.TryCommand("die", out _); break;
            case 3:
                Give(HealthPotion);
                Give(ManaPotion);
                Server.TryCommand("fillbag", out _);
                break;
            case 4 or 5:
                if (EquipMents.instance.Worn.FirstOrDefault() is { } piece)
                    ItemActions.Unequip(piece);
                Settle();
                ItemActions.Sell(ItemManager.instance.Equipment.CellItems.Concat(ItemManager.instance.Materials.CellItems));
                break;
            case 6:
                Give(WalkingStone);
                Settle();
                if (ItemManager.instance.GetPackageIDItem(WalkingStone) is [var stone, ..])
                    ItemUse.Use(stone);
                break;
        }
        Settle();
        if (!GameStateMachine.instance.In(GameStateEnum.Game_Play))
            Enter(SampleRole.New);
    }

    /// <summary>Unless the bag is full.</summary>
    void Give(int item) => Server.TryCommand($"give {item}", out _);

    void Play(GameTask? task)
    {
        if (UGuideData.instance is { IsGuideIng: true, CurrentGuideGroup: { m_pos.Length: > 0 } step })
            Follow(step);
        else if (s_offers.FirstOrDefault(Sees) is { } offer)
            Press(offer);
        else if (!Travel.IsPending && AutoRealize.instance.GetPathPosList.Count > ShortWay
            && FindAll("FindWay/fly").Exists(static fly => UiQuery.PointOn(fly) is not null))
            Press("FindWay/fly");
        else if (WorkOf(task) is { } work && Sees(work))
            Press(work);
        else if (task is { CanHandIn: true } && !IsOpen<UITaskState>() && OpenWindows.FirstOrDefault(window => Sees($"{window}/close")) is { } open)
            Press($"{open}/close");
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
