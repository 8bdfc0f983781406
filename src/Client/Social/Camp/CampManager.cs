using System.Globalization;

namespace Willowgate;

/// <summary>The role's camp, military rank, feats and honour, as the server reports them.</summary>
public sealed class CampManager() : RoleStore<CampManager>(ResetStep.Role)
{
    const int RanksOfCamp = 12, BonusSlots = 4, Leaders = 6;

    public int m_campID, m_feats, m_honor, m_honorRank;
    public int m_todayKill, m_yesterdayKill, m_thisWeekKill, m_lastWeekKill, m_totalKill, m_thisWeekHonor, m_lastWeekHonor;

    public int m_level { get; private set; }
    public Military_rankDef? m_def { get; private set; }
    public Military_rankDef? m_nextDef { get; private set; }

    /// <summary>The rank's bonuses, by their places in its row.</summary>
    public int[] m_attribute { get; private set; } = new int[BonusSlots];
    public string?[] m_leaderNames { get; private set; } = new string?[Leaders];

    Military_rankDef? OwnRank => m_def?.m_camp_type == m_campID ? m_def : null;

    /// <summary>The rank against which the feats are measured.</summary>
    Military_rankDef? Goal => m_nextDef ?? OwnRank;

    public void SetMilitary(int level)
    {
        int id = level + (m_campID - 1) * RanksOfCamp;
        m_level = level;
        m_def = Military_rankDefManager.GetDataByID(id);
        m_nextDef = Military_rankDefManager.GetDataByID(id + 1);
        string[] entries = OwnRank?.m_add_attribute.Split(';') ?? [];
        m_attribute = [.. Enumerable.Range(0, BonusSlots).Select(slot => BonusOf(entries.ElementAtOrDefault(slot)))];
    }

    public void SetLeaderName(string?[] names) => m_leaderNames = names;

    public float GetExpPer() => Goal is { m_feats_value: not 0 } goal ? (float)m_feats / goal.m_feats_value : 0;
    public string GetExpString() => Goal is { } goal ? $"{m_feats}/{goal.m_feats_value}" : "0/0";

    internal void Enter(gs2c_player_property message)
    {
        m_campID = message.camp_id;
        SetMilitary(message.military_rank);
        m_honor = message.honor;
        m_feats = message.feats;
    }

    internal void OnPropertyChanged(int code, long value)
    {
        switch ((Property_Type)code)
        {
            case Property_Type.Honor: m_honor = (int)value; break;
            case Property_Type.Feats: m_feats = (int)value; break;
            case Property_Type.MilitaryRank: SetMilitary((int)value); break;
        }
    }

    static int BonusOf(string? entry) =>
        entry?.Split(',') is [_, var text] && int.TryParse(text, CultureInfo.InvariantCulture, out int value) ? value : 0;

    [MessageHandler]
    static void Processergs2c_camp_leader(gs2c_camp_leader message) => instance.SetLeaderName(
        [message.leader_name_1, message.leader_name_2, message.leader_name_3, message.leader_name_4, message.leader_name_5,
            message.leader_name_6]);
}
