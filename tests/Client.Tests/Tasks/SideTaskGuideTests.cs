namespace Willowgate.Tests.Tasks;

public class SideTaskGuideTests : InGame
{
    /// <summary>A press on the task, and then only on what the guide points at.</summary>
    [Theory]
    [InlineData(50106, "洗尽铅华", "task 50105", "task done 50105")]
    [InlineData(50106, "洗尽铅华", "task 50105", "task done 50105", "level 100", "give 10216")]      // Who leaves it until after the story
    [InlineData(50108, "点铁成银", "give 20113 5")]
    public void The_guide_leads_through_the_window_of_a_side_task(int task, string name, params string[] belongings)
    {
        Enter(SampleRole.New);
        // The story may have led him among wolves.
        LocallySaveFile.instance.ShowAutoBeatBack = false;
        Command("task none");
        Command("guide @0");
        Command("level 30");
        Command("money 1 100000");
        foreach (string item in belongings)
            Command(item);
        Wait(11, frame: 0.1);
        Command($"task {task}");
        AutoRealize.instance.Start();
        Press($"Mission_Party/{name}");
        Assert.False(AutoRealize.instance.AutoFightState);
        Assert.True(UGuideData.instance.IsGuideIng);
        while (UGuideData.instance.IsGuideIng)
        {
            Assert.True(UIRootInstrance.instance.CheakPos(UGuideData.instance.CurrentGuideGroup!.m_pos, out var control));
            Press(control!);
            Settle();
        }
        Assert.False(UIRootInstrance.instance.IsCovered);
        Assert.True(TaskManager.instance.Find(task)!.CanHandIn);
        Assert.DoesNotContain(EquipMents.instance.Worn, static piece => piece.RandNextAttribute.Count > 0);
    }

    [Fact]
    public void Without_its_stone_the_lesson_of_the_forge_still_closes_the_page()
    {
        Enter(SampleRole.New);
        Array.ForEach(["task none", "guide @0", "level 30", "give 10213"], Command);
        Wait(11, frame: 0.1);
        Command("task 50106");
        Press("Mission_Party/洗尽铅华");
        Until(IsOpen<UIForge>);
        Until(static () => !IsOpen<UIForge>(), 25);
        Assert.True(TaskManager.instance.Find(50106)!.IsGoing);
    }
}
