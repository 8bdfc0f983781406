namespace Willowgate.Tests;

/// The story from the mayor's thanks to the first rebirth, played as a patient player would.
public class StoryToRebirthTests : InGame
{
    const double LongFrame = 0.2, MostMinutes = 90;

    static readonly string[] s_offers = ["UINpcTalk/sure", "UIEquipmentTips/装备"];

    double? _coveredSince;

    [Fact]
    public void The_story_leads_to_the_first_rebirth()
    {
        MakeRepeatable();
        Enter(SampleRole.New);
        Command("task 50025");
        double start = Clock.Time;
        int shown = 0;
        while (!TaskManager.instance.IsCompleteTask(50024))
        {
            var task = TaskManager.instance.getList.FirstOrDefault();
            if (task?.taskId != shown)
            {
                shown = task?.taskId ?? 0;
                Console.WriteLine($"{(Clock.Time - start) / 60:0.0} min, level {Helpers.level}, hp {Hero.m_info.m_maxHP}: {shown} {task?.taskName}");
            }
            if (Clock.Time - start > MostMinutes * 60)
            {
                Console.WriteLine(Read(""));
                Assert.Fail("stuck");
            }
            if (Hero.mDead)
                Console.WriteLine($"dead at {shown}");
            Play(task);
            Step(LongFrame);
        }
    }

    void Play(GameTask? task)
    {
        if (UGuideData.instance is { IsGuideIng: true, CurrentGuideGroup: { m_pos.Length: > 0 } step })
            Follow(step);
        else if (s_offers.FirstOrDefault(Sees) is { } offer)
            Press(offer);
        else if (UIRootInstrance.instance.IsCovered && Clock.Time > (_coveredSince ??= Clock.Time) + 5
            && OpenWindows.FirstOrDefault(window => Sees($"{window}/close")) is { } open)
            Press($"{open}/close");
        else if (SceneHelper.CurrentMapType == ChangeMapTypeEnum.Activity_Map && task?.IsGoing != true && Sees("UIMain/离开"))
            Press("UIMain/离开");
        else if (task?.taskId == 50024 && Sees("Mission_Party/转生之路"))
            Press("Mission_Party/转生之路");
        if (!UIRootInstrance.instance.IsCovered)
            _coveredSince = null;
    }

    void Follow(GuideDef step)
    {
        Settle();
        if (!UGuideData.instance.IsGuideIng || UGuideData.instance.CurrentGuideGroup != step)
            return;
        Console.WriteLine($"  step {step.m_index}");
        Assert.True(UIRootInstrance.instance.CheakPos(step.m_pos, out var control) && control!.ActiveInScene, $"Nothing is at {step.m_pos}.");
        Press(control!);
        Assert.False(UGuideData.instance.HavThisGuide(step.m_index), $"Step {step.m_index} did not end with its press.");
    }
}
