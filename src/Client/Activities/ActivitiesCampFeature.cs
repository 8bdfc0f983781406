namespace Willowgate;

/// <summary>Takes the camp's statistics from the player's state values.</summary>
sealed class ActivitiesCampFeature : IFeature
{
    static readonly Dictionary<PlayerValue, Action<CampManager, int>> s_byIndex = new()
    {
        [PlayerValue.KillsToday] = static (camp, value) => camp.m_todayKill = value,
        [PlayerValue.KillsThisWeek] = static (camp, value) => camp.m_thisWeekKill = value,
        [PlayerValue.Kills] = static (camp, value) => camp.m_totalKill = value,
        [PlayerValue.HonourThisWeek] = static (camp, value) => camp.m_thisWeekHonor = value,
        [PlayerValue.KillsYesterday] = static (camp, value) => camp.m_yesterdayKill = value,
        [PlayerValue.KillsLastWeek] = static (camp, value) => camp.m_lastWeekKill = value,
        [PlayerValue.HonourLastWeek] = static (camp, value) => camp.m_lastWeekHonor = value,
        [PlayerValue.HonourRank] = static (camp, value) => camp.m_honorRank = value,
    };

    public void Register()
    {
        foreach (var (index, store) in s_byIndex)
            StateValues.On(index, value => store(CampManager.instance, (int)value));
    }
}
