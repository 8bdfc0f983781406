namespace Willowgate.Tests.Tasks;

/// <summary>Whatever the player or the server does during a step, the screen is usable afterwards.</summary>
public class GuideLetsGoTests : InGame
{
    const int Rebate = UGuideData.RebateStep, Forced = 4, Slots = UGuideData.SkillSlotStep;
    const double LongFrame = 0.1;

    static UGuideData Data => UGuideData.instance;

    /// <summary>After which a step that nobody presses presses itself.</summary>
    double StepSeconds => Find("UIGuide/BlackBox").Above<Guide>()!.allTime;

    static SceneObject Root => Ui.Root!.Owner;

    static SceneObject[] WithPanels(SceneObject top) => [.. Tree(top).Where(o => o.Get<Panel>() is not null)];

    static IEnumerable<SceneObject> Tree(SceneObject top) =>
        top.Name == nameof(UIGuide) ? [] : Enumerable.Range(0, top.ChildCount).SelectMany(i => Tree(top.Child(i))).Prepend(top);

    public static TheoryData<int, string> Cases()
    {
        var cases = new TheoryData<int, string>();
        foreach (int step in (int[])[Rebate, Forced, Slots])
            foreach (string what in (string[])["idle", "hidden", "dialog", "death", "map", "drop", "logout"])
                cases.Add(step, what);
        cases.Add(Forced, "destroyed");
        cases.Add(Forced, "throws");
        return cases;
    }

    /// <summary>Returns what the step points into. The step after it is finished already, so the overlay must close.</summary>
    SceneObject BeginStep(int step)
    {
        Enter(SampleRole.New);
        if (step == Slots)
        {
            // The lesson is for a skill that is not on the bar.
            foreach (int skill in MainCharacterSkills.instance.AllShowSlot.Skip(1).Where(id => id > 0).ToArray())
                MainCharacterSkills.instance.SetAllShowSlot(-1, skill);
            Command("task 50007");
            Push(new gs2c_new_handler_guide { guide = "_7@0" });
            Press("UISkill/raise");
            return Find("UISkill");
        }
        Command(step == Rebate ? "guide rebate 2" : "guide rebate 0");
        Command(step == Rebate ? "guide _3@0" : "guide @0");
        Press("Mission_Party/task_1");
        Press("UIGuide/BeginBtn");
        if (step == Forced)
            Drag("run_Control/GameObject", 40, 0);
        return Find("Mission_Party");
    }

    /// <summary>At a button beside the right edge.</summary>
    [Fact]
    public void The_whole_hand_is_on_the_screen()
    {
        Enter(SampleRole.New);
        Command("level 20");
        Command("task 50010");
        Until(() => Sees("UIGuide/hand"));
        var hand = Find("UIGuide/hand");
        var area = Ui.Bounds(hand, hand);

        Assert.All([area.X, area.X + area.Width], side => Assert.InRange(Ui.ToScreen(hand.ToWorld(new(side, 0, 0))).X, 0, Screen.Width));
    }

    [Fact]
    public void Only_one_finger_points_at_the_task()
    {
        BeginStep(Forced);
        Assert.True(Sees("UIGuide/Finger"));
        Assert.False(Sees("Mission_Party/mainTipSp"));
    }

    [Fact]
    public void Whoever_moves_the_mouse_has_time_to_press_the_control_himself()
    {
        BeginStep(Forced);
        for (double end = Clock.Time + StepSeconds + 2; Clock.Time < end;)
        {
            Fake.Move(Input.Pointer + Vector2.One);
            Wait(0.7, LongFrame);
        }
        Assert.True(Data.IsGuideIng);
        Wait(1, LongFrame);
        Assert.False(Data.IsGuideIng);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_rebate_that_was_not_claimed_before_a_change_of_map_or_role_is_offered_again(bool changesRole)
    {
        BeginStep(Rebate);
        if (changesRole)
        {
            Enter(SampleRole.Mage);
            Enter(SampleRole.New);
        }
        else
            Command("map 1002");
        Press("Mission_Party/task_1");
        Press("UIGuide/UseBtn");
        Assert.Single(Sent<c2gs_get_rushval_rebate>());
    }

    /// <summary>More is recharged, or another has claimed it, while the page shows.</summary>
    [Theory]
    [InlineData(5, true)]
    [InlineData(0, false)]
    public void The_page_of_the_rebate_follows_its_count(int count, bool stays)
    {
        BeginStep(Rebate);
        string before = Read("UIGuide/Neicefanli");
        Command($"guide rebate {count}");
        Assert.Equal(stays, Sees("UIGuide/UseBtn"));
        Assert.True(!stays || before != Read("UIGuide/Neicefanli"));
    }

    /// <summary>A step whose control is renamed in a template would end by itself, unseen.</summary>
    [Fact]
    public void Every_step_points_at_a_control_of_its_window()
    {
        GoToLoginScreen();
        var lost = GuideDefManager.data.Values.Where(static step => step.m_pos.StartsWith("Anchor(Center)/", StringComparison.Ordinal)
            && step.m_pos.Split('/', 4) is [_, var window, _, var control] && Assets.Load<Template>($"UI/{window}")?.Root.Child(control) is null);
        Assert.Empty(lost.Select(static step => $"{step.m_index}: {step.m_pos}"));
    }

    [Fact]
    public void Without_its_control_a_step_soon_leaves_the_screen_usable()
    {
        Enter(SampleRole.New);
        Command("task 50003");
        Command("guide _1_3_4@0");
        Press("Mission_Party/task_1");
        Assert.True(UGuideData.instance.IsGuideIng);
        while (Sees("UIEquipmentTips/close"))
            Press("UIEquipmentTips/close");
        Wait(1, LongFrame);
        Assert.False(Sees("UIGuide/BlackBox"));
        Press("UIPlayerBag/drugs");
    }

    [Fact]
    public void The_lesson_about_an_offered_item_waits_while_its_tip_is_read()
    {
        Enter(SampleRole.New);
        Command("task 50003");
        Command("guide _1_3_4@0");
        Press("Mission_Party/task_1");
        Press("UIEquipmentTips/cell");
        Wait(4);
        Press("UIGoodsTips/away");
        Assert.True(Sees("UIGuide/Finger"));
    }

    [Theory]
    [MemberData(nameof(Cases))]
    public void The_guide_lets_go(int step, string what)
    {
        var area = BeginStep(step);
        Assert.Equal((true, step), (Data.IsGuideIng, Data.CurrentIndex));
        Assert.True(Ui.OnlyTop);
        Assert.False(ClickCheck.instance.NeedCheck);
        var lifted = WithPanels(area).Where(o => o.Layer == 11).ToArray();
        var others = WithPanels(area).Except(lifted).ToArray();
        Assert.Equal(step switch { Rebate => 0, Forced => 1, _ => 2 }, lifted.Length);

        Happen(what, area);
        if (step == Rebate && what is "idle" or "hidden" or "dialog" or "drop")
        {
            Assert.True(Data.IsGuideIng);
            Command($"silent {nameof(c2gs_get_rushval_rebate)}");
            Press("UIGuide/UseBtn");
        }

        Assert.False(Data.IsGuideIng);
        Assert.False(Ui.OnlyTop);
        Assert.DoesNotContain(Tree(Root), o => o.Layer == 11);
        Assert.DoesNotContain(lifted, o => o.Live()?.Get<Panel>() is not null);
        Assert.DoesNotContain(others, o => o.IsAlive && o.Get<Panel>() is null);
        if (step == Rebate)
            Assert.Equal(what is "death" or "map" or "logout", Data.HavThisGuide(Rebate));
        UIManager.instance.CloseAllUI();
        Command("task none");
        Assert.True(ClickCheck.instance.NeedCheck);
        Press("Mission_Party/fold");
    }

    void Happen(string what, SceneObject area)
    {
        switch (what)
        {
            case "idle":
                Wait(StepSeconds + LongFrame, LongFrame);
                break;
            case "hidden":
                area.Active = false;
                Wait(3.1, LongFrame);
                area.Active = true;
                break;
            case "destroyed":
                Find("Mission_Party/task_1").Destroy();
                Wait(3.1, LongFrame);
                break;
            case "throws":
                Find("Mission_Party/task_1").Get<Button>()!.Clicked.Add(static () => throw new InvalidOperationException("broken button"));
                Press("Mission_Party/task_1");
                AllowErrors("broken button");
                break;
            case "dialog":
                UIHelper.ShowHintOnlyOK("稍等");
                Wait(0.5);
                Press("UICommonHint/确定");
                Assert.False(IsOpen<UICommonHint>());
                Wait(StepSeconds, LongFrame);
                break;
            case "death":
                Command("die");
                Assert.Equal(Data.CurrentIndex == Rebate, Data.IsGuideIng);
                Assert.Equal(Data.IsGuideIng, Tips.Contains("请领取您的返利"));
                // Rising in the town is a change of map, which ends the rebate's step too.
                Press("UICommonHint/回城复活");
                Until(() => !Hero.mDead);
                Settle();
                break;
            case "map":
                Command("map 1002");
                break;
            case "drop":
                OnServer(session => session.Drop());
                Until(() => !Data.IsGuideIng);
                int step = Data.CurrentIndex;
                Assert.False(IsOpen<UIGuide>());
                Until(() => Data.IsGuideIng, 30);
                Assert.Equal((SessionState.Playing, step), (ClientSession.State, Data.CurrentIndex));
                Wait(StepSeconds + LongFrame, LongFrame);
                break;
            case "logout":
                Enter(SampleRole.Warrior);
                Enter(SampleRole.New);
                break;
        }
    }
}
