namespace Willowgate;

/// <summary>What a task gives, and the row of cells that shows it.</summary>
static class TaskRewards
{
    const int ExperienceItem = 4;

    /// <summary>Experience first, then coins, items, and the items of the hero's career.</summary>
    public static List<PropData> Of(GameTask task) => Of(task, PropData.Parse(task.def.m_awardItems));

    /// <summary>Without the items that the row keeps out of lists.</summary>
    public static List<PropData> Listed(GameTask task) =>
        Of(task, task.taskReward.Select(award => new PropData(award.itemId, award.number)));

    public static void Fill(ItemCell first, IEnumerable<PropData> rewards) =>
        Rows.Fill(first, [.. rewards], static (cell, reward) => cell.Show(reward));

    static List<PropData> Of(GameTask task, IEnumerable<PropData> items)
    {
        string ofCareer = Helpers.PlayerInfo.m_career switch
        {
            CommonEnum.Career_Type.Warrior => task.def.m_zhanshiawarditems,
            CommonEnum.Career_Type.Master => task.def.m_fashiawarditems,
            _ => task.def.m_daoshiawarditems,
        };
        PropData[] experience = task.rewardExp == 0 ? [] : [new(ExperienceItem, task.rewardExp)];
        return [.. experience, .. PropData.Parse(task.def.m_awardCoin), .. items, .. PropData.Parse(ofCareer)];
    }
}
