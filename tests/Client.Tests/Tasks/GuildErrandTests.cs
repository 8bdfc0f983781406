namespace Willowgate.Tests.Tasks;

public class GuildErrandTests : InGame
{
    static readonly TaskDef[] s_errands = [.. TaskDefManager.data.Values.Where(PracticeServer.TasksFeature.IsErrand)];

    static TaskManager Book => TaskManager.instance;

    [Fact]
    public void They_follow_each_other_and_begin_anew_each_day()
    {
        Enter(SampleRole.Warrior);
        Book.FactionProgressUpdate(1);
        Open<UITask>();
        Press("UITask/guildTab");
        for (int i = 0; i < s_errands.Length; i++)
        {
            AssertIsDue(i);
            HandIn(s_errands[i]);
        }
        Assert.Contains("明日再来", Read("UITask/m_type2"));

        NextDay();
        AssertIsDue(0);
        HandIn(s_errands[0]);
        HandIn(s_errands[1]);
        Enter(SampleRole.Warrior);
        Book.FactionProgressUpdate(1);
        Open<UITask>();
        Press("UITask/guildTab");
        AssertIsDue(2);

        NextDay();
        AssertIsDue(0);
    }

    void AssertIsDue(int index)
    {
        Assert.Equal([s_errands[index].m_id], Book.getList.Where(task => PracticeServer.TasksFeature.IsErrand(task.def)).Select(task => task.taskId));
        Assert.Equal($"今日帮会任务：{index + 1}/{s_errands.Length}", Read("UITask/m_factionLoop"));
    }

    void HandIn(TaskDef errand)
    {
        Command($"task done {errand.m_id}");
        Press("UITask/m_autoRouteButton");
        Assert.True(Book.IsCompleteTask(errand.m_id));
    }

    void NextDay() => Command($"day {OnServer(session => session.Server.Day) + 1}");
}
