namespace Willowgate;

/// Takes the camp's statistics from the player's state values.
sealed class ActivitiesCampFeature : IFeature
{
    static readonly Dictionary<int, Action<CampManager, int>> s_byIndex = new()
    {
        [13] = static (camp, value) => camp.m_todayKill = value,
        [14] = static (camp, value) => camp.m_thisWeekKill = value,
        [15] = static (camp, value) => camp.m_totalKill = value,
        [16] = static (camp, value) => camp.m_thisWeekHonor = value,
        [55] = static (camp, value) => camp.m_yesterdayKill = value,
        [56] = static (camp, value) => camp.m_lastWeekKill = value,
        [57] = static (camp, value) => camp.m_lastWeekHonor = value,
        [58] = static (camp, value) => camp.m_honorRank = value,
    };

    public void Register()
    {
        foreach (var (index, store) in s_byIndex)
            StateValues.On(StateValues.Player, index, value => store(CampManager.instance, (int)value));
    }
}
