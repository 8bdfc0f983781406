using Willowgate.PracticeServer;

namespace Willowgate.Tests.Tasks;

/// <summary>A lesson that the player has had, or does not need, presses nothing.</summary>
public sealed class FinishedLessonTests : InGame
{
    const int HuntingTask = 50010, GrowthTask = 50016, OtherStep = 40;

    static UGuideData Data => UGuideData.instance;

    /// <summary>`isForgotten`: the reconnect fails too, and the client logs in anew. `isTold`: the server repeats what it knows.</summary>
    [Theory]
    [InlineData(false, true)]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void A_lesson_does_not_come_back_with_the_connection(bool isForgotten, bool isTold)
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("guide @0");
        Data.TriggerGuide(GuideTriggerType.AcceptTask, GrowthTask);
        int step = Data.CurrentIndex;
        Data.Abort();
        OnServer(session => session.Of<TaskBook>().GuideProgress = $"_{OtherStep}@0");
        var (entries, key) = (Server.Record.Count(c2gs_enter_game.Id), ChoiceRoleData.instance.useKey);
        if (isForgotten)
            Server.Command($"refuse {nameof(c2gs_reconnect)} 1");
        if (!isTold)
            Server.Command($"late {gs2c_new_handler_guide.Id} 60000");
        Server.Command("drop 0");
        Until(() => isForgotten ? Server.Record.Count(c2gs_enter_game.Id) > entries : ChoiceRoleData.instance.useKey != key, 30);
        Server.Command("clear");
        Until(() => IsInWorld, 60);
        Settle();
        Assert.Equal((false, !isTold), (Data.HavThisGuide(step), Data.HavThisGuide(OtherStep)));

        Enter(SampleRole.Mage);
        Enter(SampleRole.New);
        Assert.False(Data.HavThisGuide(step));
    }

    /// <summary>A table may name the task in each step of a lesson.</summary>
    [Theory]
    [InlineData("@0", 8)]
    [InlineData("_8@0", 8)]
    [InlineData("_9@0", null)]
    public void A_lesson_whose_steps_share_a_task_begins_anew_until_the_last_is_done(string progress, int? begins)
    {
        const int Task = 50009;
        Enter(SampleRole.New);
        Command("task none");
        GuideDefManager.Load([.. GuideDefManager.data.Values.Select(static row => row.m_index != 9 ? row : new()
        {
            m_index = 9, m_triggerType = (int)GuideTriggerType.AcceptTask, m_trigger = Task, m_pos = row.m_pos,
        })]);
        Command($"guide {progress}");
        Data.TriggerGuide(GuideTriggerType.AcceptTask, Task);
        Assert.Equal(begins, Data.IsGuideIng ? Data.CurrentIndex : null);
    }

    /// <summary>The second time, the press would sell him the material for more, or take attributes that may be better.</summary>
    [Fact]
    public void What_a_lesson_has_given_the_player_it_does_not_press_for_again()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("level 30");
        Command("money 1 100000");
        Command("task 50105");
        Command("task done 50105");
        Command("give 20101 20");
        Wait(11, frame: 0.1);
        foreach (int task in (int[])[50009, 50017, 50106, 50009, 50017, 50106])
        {
            Command("task none");
            Command("guide @0");
            Command($"task {task}");
            TaskManager.instance.Find(task)!.Process();
            Assert.True(Data.IsGuideIng);
            Until(() => !Data.IsGuideIng, 30);
            Assert.False(IsOpen<VipBuyItemPanel>() || IsOpen<UIWing>() || IsOpen<UIForge>());
        }
        Assert.Equal((WingLine.Mounts.FirstRow, WingLine.Wings.FirstRow), (WingLine.Mounts.Owned?.m_id, WingLine.Wings.Owned?.m_id));
        Assert.Equal((2, 1), (Sent<c2gs_equip_xilian>().Count, Sent<c2gs_equip_replace_prop>().Count));

        // The screen is usable when the step left out was the last one to come.
        Command("task none");
        Command("guide _9@0");
        UIManager.instance.OpenUI(nameof(UIWing))!.SetCommand("2");
        Data.TriggerGuide(GuideTriggerType.AcceptTask, 50009);
        Settle();
        Assert.Equal((false, false), (Data.IsGuideIng, Ui.OnlyTop));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_lesson_about_auto_fight_leaves_it_on(bool wasOnBefore)
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("guide @0");
        if (wasOnBefore)
            AutoRealize.instance.Start();
        Data.TriggerGuide(GuideTriggerType.AcceptTask, HuntingTask);
        Assert.Equal(!wasOnBefore, Data.IsGuideIng);
        Wait(1);
        double stepSeconds = wasOnBefore ? 0 : Find("UIGuide/pointer").Above<Guide>()!.allTime;
        AutoRealize.instance.Start();
        Wait(stepSeconds, frame: 0.1);
        Assert.Equal((true, false), (AutoRealize.instance.AutoFightState, Data.HavThisGuide(UGuideData.AutoFightStep)));
        Assert.False(Data.IsGuideIng);
    }

    [Fact]
    public void A_walk_by_keys_ends_the_lesson_about_the_stick()
    {
        Enter(SampleRole.New);
        Until(() => Sees("UIGuide/BeginBtn"), 10);
        Press("UIGuide/BeginBtn");
        Assert.Equal((true, UGuideData.JoystickStep), (Data.IsGuideIng, Data.CurrentIndex));
        PressKey(Key.Right, 0.5);
        Wait(0.2);
        Assert.False(Data.HavThisGuide(UGuideData.JoystickStep));
        Assert.Equal((true, UGuideData.JoystickStep + 1), (Data.IsGuideIng, Data.CurrentIndex));
    }
}
