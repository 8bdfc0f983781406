namespace Willowgate.Tests;

/// The story from the mayor's thanks to the first rebirth, played as a patient player would.
public class StoryToRebirthTests : InGame
{
    const int FirstTask = 50025, Rebirth = 50024, LastTask = 50039;
    const double LongFrame = 0.2, WindowSeconds = 5, MostMinutes = 45;

    /// Buttons that are pressed whenever they show.
    static readonly string[] s_offers = ["UINpcTalk/sure", "UIEquipmentTips/装备"];

    readonly HashSet<int> _steps = [];
    double _coveredSince;

    [Fact]
    public void The_story_leads_to_the_first_rebirth()
    {
        MakeRepeatable();
        Enter(SampleRole.New);
        Command($"task {FirstTask}");
        TaskDef[] story = OnServer(_ => PracticeServer.TasksFeature.Story().SkipWhile(static row => row.m_id != FirstTask).ToArray());
        double start = Clock.Time;
        while (!TaskManager.instance.IsCompleteTask(LastTask))
        {
            var task = TaskManager.instance.getList.FirstOrDefault();
            Assert.True(Clock.Time - start < MostMinutes * 60, $"Stuck at {Read("")}");
            Assert.False(Hero.mDead, $"Died at task {task?.taskId}.");
            Assert.True(task is null || task.def.m_minLevel <= Helpers.level + 1, $"Task {task?.taskId} comes at level {Helpers.level}.");
            Play(task);
            Step(LongFrame);
        }

        Assert.InRange((Clock.Time - start) / 60, 8, MostMinutes);
        Assert.Equal(story.Select(row => row.m_id), Sent<c2gs_complete_task>().Select(request => request.task_data_id));
        Assert.Empty(GuideDefManager.data.Values.Where(step => story.Any(row => row.m_id == step.m_trigger)).Select(step => step.m_index).Except(_steps));
        Assert.Equal(1, OnServer(session => session.Of<PracticeServer.GrowthState>().Rebirth));
    }

    void Play(GameTask? task)
    {
        // A page of the story turns by itself.
        bool isCovered = UIRootInstrance.instance.IsCovered && !IsOpen<UITaskState>();
        if (!isCovered)
            _coveredSince = Clock.Time;
        if (UGuideData.instance is { IsGuideIng: true, CurrentGuideGroup: { m_pos.Length: > 0 } step })
            Follow(step);
        else if (s_offers.FirstOrDefault(Sees) is { } offer)
            Press(offer);
        else if (isCovered && Clock.Time > _coveredSince + WindowSeconds && OpenWindows.FirstOrDefault(window => Sees($"{window}/close")) is { } open)
            Press($"{open}/close");
        else if (task?.IsGoing != true && Sees("UIMain/离开"))
        {
            Assert.Equal(!Sees("Mission_Party/task_1"), Sees("outMapBtn/dot"));
            if (Sees("outMapBtn/dot"))
                Until(static () => Tips.Contains("任务已完成，离开后可交付"), 6);
            Press("UIMain/离开");
        }
        else if (task?.taskId == Rebirth && Sees($"Mission_Party/{task.taskName}"))
            Press($"Mission_Party/{task.taskName}");
    }

    void Follow(GuideDef step)
    {
        Settle();
        if (UGuideData.instance.CurrentGuideGroup != step)
            return;
        Assert.True(UIRootInstrance.instance.CheakPos(step.m_pos, out var control) && control!.ActiveInScene, $"Nothing is at {step.m_pos}.");
        _steps.Add(step.m_index);
        Press(control!);
        Assert.False(UGuideData.instance.HavThisGuide(step.m_index), $"Step {step.m_index} did not end with its press.");
    }
}
