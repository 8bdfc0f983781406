namespace Willowgate.Tests;

/// The first half hour, played as a patient newcomer would: he presses what the guide points at and what a task names.
public class NewRoleTests : InGame
{
    const int FirstTask = 50001, Dressing = 50003, LastTask = 50023;
    const int ShortWay = 8;
    const double LongFrame = 0.2, MostMinutes = 40, BannerSeconds = 5;

    /// Buttons that are pressed whenever they show.
    static readonly string[] s_offers = ["UINpcTalk/sure", "UIGuide/BeginBtn", "UINPCTrans/close", "UIEquipmentTips/装备", "UICommonHint/取消"];

    /// What the player has to do in the window that a task opens.
    static readonly Dictionary<int, string> s_work = new()
    {
        [50013] = "UIEquipUpStar/work",
        [50014] = "UIJob/action",
        [50018] = "UICharacter/innerPower/action",
    };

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
