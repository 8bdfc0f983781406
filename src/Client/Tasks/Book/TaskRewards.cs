namespace Willowgate;

/// The row of reward cells in the task windows.
static class TaskRewards
{
    const int ExperienceItem = 4;

    /// Experience first, then coins, items, and the items of the hero's career.
    public static List<PropData> Of(GameTask task)
    {
        var rewards = Helpers.GetRewardPropDataList(task.def);
        if (task.rewardExp != 0)
            rewards.Insert(0, new(ExperienceItem, task.rewardExp));
        return rewards;
    }

    public static void Fill(ItemCell first, GameTask task, int most = int.MaxValue) =>
        Rows.Fill(first, [.. Of(task).Take(most)], static (cell, reward) => cell.Show(reward));
}
