namespace Willowgate.Tests.Tasks;

public class TaskTargetTests : ClientTest
{
    static GameTask TaskOf(int type, string target) => GameTask.Build(new TaskDef { m_id = 1, m_detailType = type, m_target = target });

    [Theory]
    [InlineData(63, "63,0", "", true, "")]
    [InlineData(12, "12", "", false, "")]
    [InlineData(12, "12", "0", true, "")]
    [InlineData(9, "9,10", "10,7", true, "")]
    [InlineData(16, "1;2;3", "2", false, "")]
    [InlineData(16, "1;2;3", "3", true, "")]
    [InlineData(7, "", "2,0", true, "")]
    [InlineData(26, "26,5,0", "5,4", false, "\n当前穿戴装备数量:(4/5)")]
    [InlineData(46, "46,3", "1", false, "\n装备升星:(1/3)")]
    [InlineData(57, "3", "3,1", true, ":(3/3)")]
    [InlineData(68, "68,65,40", "39", false, "\n角色等级:(39/40)")]
    [InlineData(68, "68,40", "40", true, "")]
    [InlineData(44, "44,5", "2", false, "\n使用数量:2/5")]
    [InlineData(64, "64,999,2", "1", false, "\n击杀怪物:999(1/2)")]
    [InlineData(64, "64", "1", false, "")]
    [InlineData(65, "65,20113,5;65,20114,1", "1", false, "\n合成:[00ff00]寒银矿[-](0/1)")]
    [InlineData(65, "65,20113,5;65,9,1", "1", false, "\n材料:[00ff00]铁矿石[-](0/5)\n         [00ff00]9[-](0/1)")]
    [InlineData(66, "66,0,3,3002-", "3,1", true, "")]
    public void A_target_counts_by_its_kind(int type, string target, string reports, bool canHandIn, string text)
    {
        var task = TaskOf(type, target);
        task.Accept();
        foreach (string count in reports.Split(',', StringSplitOptions.RemoveEmptyEntries))
            task.ProgressUpdate(int.Parse(count));

        Assert.Equal(canHandIn, task.CanHandIn);
        Assert.Equal(text, task.taskTarget.GetTargetStr());
    }

    /// <summary>A page tells its death.</summary>
    [Fact]
    public void A_boss_of_the_story_stays_away_for_a_minute()
    {
        var bosses = TaskDefManager.data.Values.Select(static row => row.m_target.Split(',')).Where(static target => target is ["64", _, "1"])
            .Select(static target => int.Parse(target[1])).ToHashSet();
        Assert.NotEmpty(bosses);
        Assert.Empty(MonsterrefreshDefManager.data.Values.Where(spot => bosses.Contains(spot.m_monster_id) && spot.m_interval < 60)
            .Select(static spot => spot.m_monster_name));
    }

    [Fact]
    public void A_kill_task_needs_all_its_kinds_and_hunts_the_one_that_is_short()
    {
        var task = TaskOf(64, "64,101,2;64,102,5");
        task.ProgressUpdate([new task_progess { id = 102, cur_count = 3 }]);
        Assert.Equal(0, task.taskTarget.Number());

        task.ProgressUpdate([new task_progess { id = 101, cur_count = 2 }]);
        Assert.False(task.CanHandIn);
        Assert.Equal(102, ((KillMonster)task.taskTarget).species);

        task.ProgressUpdate([new task_progess { id = 7, cur_count = 0 }, new task_progess { id = 102, cur_count = 5 }]);
        Assert.True(task.CanHandIn);

        task.Reset();
        Assert.Equal((TaskState.TaskGoing, 0), (task.taskState, task.taskTarget.Number()));
    }

    [Theory]
    [InlineData("3,10,20", true)]
    [InlineData("3,10,5,20", true)]
    [InlineData("3,10,20;3,1,1", false)]
    [InlineData("3,0,0", false)]
    [InlineData("", false)]
    public void A_row_is_read_leniently(string path, bool hasPlace)
    {
        var task = GameTask.Build(new TaskDef { m_path = path, m_prevId = "101;x;103", m_awardItems = "1001,5,0,0;1002,1,0,1;1003,2,0" });

        Assert.Equal(hasPlace ? new TaskPath(3, new(10, 20)) : null, task.target);
        Assert.Equal([101, 103], task.lastTaskId);
        Assert.Equal([new TaskAward(1001, 5)], task.taskReward);
    }

    [Fact]
    public void The_book_keeps_its_order_and_answers_for_it()
    {
        var book = TaskManager.instance;
        var list = new gs2c_init_task_list { completed_list = { 50023, 50201 } };
        list.accepted_list.AddRange(((int[])[50112, 999, 50101, 50001, 50101]).Select(id => new accept_task { task_data_id = id }));
        book.Init(list);
        book.AcceptTask(50201);
        book.ProgressUpdate(50101, 1);

        Assert.Equal([50001, 50101, 50112], book.getList.Select(task => task.taskId));
        Assert.False(book.isGetActivityOverTask(50201));
        Assert.True(book.isGetActivityOverTask(50202));
        Assert.Equal(NPC_State_Type.MainFeeder_Completed, book.GetNpcState(3003));
        Assert.True(book.FrontTaskIsComplete(book.Find(50101)));
        Assert.False(book.IsCanGet(book.Find(50101)));
        List<GameTask> main = [], side = [], daily = [];
        book.ParseTaskList(TaskState.TaskGoing, main, side, daily);
        Assert.Equal((1, 2, 1), (main.Count, side.Count, daily.Count));

        book.ReInit(new());
        Assert.Equal([50001, 50101], book.getList.Select(task => task.taskId));
        Assert.True(book.Find(50101)!.CanHandIn);
        Assert.False(book.IsCompleteTask(50023));
    }

    [Theory]
    [InlineData("0;0;0;0", true)]
    [InlineData("0;1;0;0", false)]
    [InlineData("0;0;0;1;7", false)]
    [InlineData("x;0;0;0", false)]
    public void A_condition_needs_all_four_numbers(string condition, bool isMet) => Assert.Equal(isMet, FunctionManageItem.IsConditionSatity(condition));
}
