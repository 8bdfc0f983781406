namespace Willowgate.Tests;

/// Whatever the player or the server does during a step, the screen is usable afterwards.
public class GuideLetsGoTests : InGame
{
    const int Rebate = UGuideData.RebateStep, Forced = 4;
    const double LongFrame = 0.1;

    static UGuideData Data => UGuideData.instance;

    static SceneObject Root => Ui.Root!.Owner;

    static int PanelsIn(SceneObject tree)
    {
        List<Panel> panels = [];
        tree.AllBelow(panels);
        return panels.Count;
    }

    static IEnumerable<SceneObject> Tree(SceneObject top) =>
        top.Name == nameof(UIGuide) ? [] : Enumerable.Range(0, top.ChildCount).SelectMany(i => Tree(top.Child(i))).Prepend(top);

    public static TheoryData<int, string> Cases()
    {
        var cases = new TheoryData<int, string>();
        foreach (int step in (int[])[Rebate, Forced])
            foreach (string what in (string[])["idle", "hidden", "dialog", "death", "map", "drop", "logout"])
                cases.Add(step, what);
        return cases;
    }

    void BeginStep(int step)
    {
        Enter(SampleRole.New);
        Command(step == Rebate ? "guide rebate 2" : "guide _3@0");
        Command(step == Rebate ? "guide _3@0" : "guide @0");
        Press("Mission_Party/task_1");
        Press("UIGuide/BeginBtn");
        if (step == Forced)
            Drag("run_Control/GameObject", 40, 0);
    }

    [Theory]
    [MemberData(nameof(Cases))]
    public void The_guide_lets_go(int step, string what)
    {
        BeginStep(step);
        Assert.Equal((true, step), (Data.IsGuideIng, Data.CurrentIndex));
        Assert.True(Ui.OnlyTop);
        Assert.False(ClickCheck.instance.NeedCheck);
        var tracker = Find("Mission_Party");
        int panels = PanelsIn(Assets.Load<Template>("Hud/Tracker")!.Root);

        Happen(what, tracker);
        if (step == Rebate && what is "idle" or "hidden" or "dialog" or "death")
        {
            Assert.True(Data.IsGuideIng);
            Command("silent 21102");
            Press("UIGuide/UseBtn");
        }

        Assert.False(Data.IsGuideIng);
        Assert.False(Ui.OnlyTop);
        Assert.DoesNotContain(Tree(Root), o => o.Layer == 11);
        Assert.Equal(panels, PanelsIn(tracker.Live() ?? Find("Mission_Party")));
        if (step == Rebate)
            Assert.Equal(what is "map" or "drop" or "logout", Data.HavThisGuide(Rebate));
        UIManager.instance.CloseAllUI();
        Settle();
        Assert.True(ClickCheck.instance.NeedCheck);
        Press("Mission_Party/fold");
    }

    void Happen(string what, SceneObject tracker)
    {
        switch (what)
        {
            case "idle":
                Wait(5.1, LongFrame);
                break;
            case "hidden":
                tracker.Active = false;
                Wait(3.1, LongFrame);
                tracker.Active = true;
                break;
            case "dialog":
                UIHelper.ShowHintOnlyOK("稍等");
                Press("UICommonHint/确定");
                Assert.False(IsOpen<UICommonHint>());
                Wait(5, LongFrame);
                break;
            case "death":
                long hero = Session.Role;
                Command("prop 6 0");
                CharacterManager.instance.RaiseDied(Hero, hero);
                Settle();
                break;
            case "map":
                Command("map 1002");
                break;
            case "drop":
                OnServer(session => session.Drop());
                Until(() => !Data.IsGuideIng);
                Until(() => !LoginFlow.IsRunning && !SceneHelper.bIsChangeScene && Sees("Mission_Party"), 30);
                Settle();
                break;
            case "logout":
                Enter(SampleRole.Warrior);
                Enter(SampleRole.New);
                break;
        }
    }
}
