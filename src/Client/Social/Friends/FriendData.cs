using static Willowgate.CommonEnum;

namespace Willowgate;

public enum Online_State_Type { Offline, Online }

/// <summary>The list to which a contact belongs.</summary>
public enum Friend_Option_Type { Friend = 1, Validate, Nearby, Enemy, Recent, PrivateChat, FunctionMenmber, BlackList, Search }

/// <summary>Another player, as chat, friend, team and guild windows know him.</summary>
public class FriendData(long id, Career_Type career, string name, int level, int reinLev, Online_State_Type online,
    Friend_Option_Type option,
    string? guild, Sex_Type? sex = null)
{
    /// <summary>What an update sends for a number that stays as it is.</summary>
    const int Unchanged = -1;

    /// <summary>In the contact records of the wire, `camp_id` is the rebirth level.</summary>
    public FriendData(friend_info info, Friend_Option_Type option)
        : this(info.player_id, (Career_Type)info.career, info.name, info.level, info.camp_id, (Online_State_Type)info.online, option,
            info.leaguename, (Sex_Type)info.sex)
    {
    }

    /// <summary>A player of whom only id and name are known.</summary>
    public FriendData(long id, string name)
        : this(id, Career_Type.None, name, 0, 0, Online_State_Type.Online, Friend_Option_Type.Recent, "")
    {
    }

    public long friendId { get; } = id;
    public string name { get; } = name;
    public Career_Type m_career { get; } = career;

    /// <summary>Null where the message that told of him does not say it.</summary>
    public Sex_Type? m_sex { get; } = sex;
    public Friend_Option_Type option { get; } = option;
    public int level { get; private set; } = level;
    public int m_reinLev { get; private set; } = reinLev;
    public Online_State_Type online { get; private set; } = online;

    /// <summary>The name of his guild; empty for none.</summary>
    public string funcName { get; private set; } = guild ?? "";

    /// <summary>The picture of his head.</summary>
    public string Head => m_sex is { } known ? Helpers.GetSex((int)known) : "toux_unknown";

    public bool IsOnline => online == Online_State_Type.Online;

    /// <summary>A player who is in view.</summary>
    public static FriendData Of(GameCharacterInfo unit) =>
        new(unit.m_ID, unit.m_career, unit.m_name, unit.m_level, unit.m_reinLev, Online_State_Type.Online, Friend_Option_Type.Nearby,
            unit.m_leagueName, (Sex_Type)unit.m_sex);

    public FriendData CopyAs(Friend_Option_Type list) => new(friendId, m_career, name, level, m_reinLev, online, list, funcName, m_sex);

    public void SetLevel(int value) => level = value;
    public void SetfuncName(string? value) => funcName = value ?? "";
    public void SetCamp(int value) => m_reinLev = value;
    public void SetOnline(Online_State_Type value) => online = value;

    /// <summary>-1 and an empty text leave a value as it is.</summary>
    public void Update(int newLevel, string? guildName, int rebirth, int onlineState)
    {
        if (newLevel != Unchanged)
            SetLevel(newLevel);
        if (!string.IsNullOrEmpty(guildName))
            SetfuncName(guildName);
        if (rebirth != Unchanged)
            SetCamp(rebirth);
        if (onlineState != Unchanged)
            SetOnline((Online_State_Type)onlineState);
    }
}

/// <summary>A player who has killed the hero.</summary>
public sealed class EnemyData(army_info info) : FriendData(info.player_id, (Career_Type)info.career, info.name, info.level, info.camp_id,
    (Online_State_Type)info.online, Friend_Option_Type.Enemy, info.leaguename, (Sex_Type)info.sex);
