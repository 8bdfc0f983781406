namespace Willowgate.Tests.Tasks;

/// <summary>A player with a new role, who presses what the guide points at and what a task's window is for.</summary>
public abstract class StoryPlayer : InGame
{
    protected const double LongFrame = 0.2;

    /// <summary>What he has to do in the window that a task opens.</summary>
    static readonly Dictionary<int, string> s_work = new()
    {
        [50013] = "UIEquipUpStar/work",
        [50014] = "UIJob/action",
        [50018] = "UICharacter/innerPower/action",
    };

    protected HashSet<int> Steps { get; } = [];

    protected static string? WorkOf(GameTask? task) => task is { IsGoing: true } ? s_work.GetValueOrDefault(task.taskId) : null;

    protected void Begin(int career)
    {
        MakeRepeatable();
        GoToLoginScreen();
        GoToServers();
        GoToRoles();
        Server.Invoke(() => Server.Shared<PracticeServer.Accounts>().Find("player01")!.Roles[0].Career = career);
        Enter(SampleRole.New);
        Assert.Equal(career, (int)Hero.m_info.m_career);
        // The activities of that hour are open.
        Command($"clock {WholeGame.LongRun.Seed % 24}:00");
        Maths.Seed(WholeGame.LongRun.Seed);
        if (WholeGame.LongRun.Seed > 1)
            OnServer(session => session.Server.Shared<PracticeServer.Fights>().Dice = new(WholeGame.LongRun.Seed));
    }

    protected void Follow(GuideDef step)
    {
        Settle();
        if (UGuideData.instance.CurrentGuideGroup != step)
            return;
        bool isThere = UIRootInstrance.instance.CheakPos(step.m_pos, out var control) && control!.ActiveInScene;
        Assert.True(isThere, $"Nothing is at {step.m_pos}.");
        Assert.DoesNotContain(FindAll("UICharacter/lockFuncName"), static badge => badge.Above<Toggle>() is { Value: true });
        Steps.Add(step.m_index);
        if (step.m_index == UGuideData.JoystickStep)
            Drag("run_Control/GameObject", 40, 0);
        else if (step.m_index == UGuideData.SkillSlotStep)
            Drag("UISkill/skillicon", "UISkill/allShowKuang_4");
        else
            Press(control!);
        Assert.False(UGuideData.instance.HavThisGuide(step.m_index), $"Step {step.m_index} did not end with its press.");
    }
}
