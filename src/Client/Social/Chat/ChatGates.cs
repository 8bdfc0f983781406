using Channel = Willowgate.ChatChannel_Type;

namespace Willowgate;

/// <summary>What chat needs of the guild. The guild's feature fills it.</summary>
public sealed class ChatGuild : SingleInstance<ChatGuild>
{
    public Func<bool> HasGuild { get; set; } = static () => Helpers.PlayerInfo.m_leagueName.Length > 0;

    /// <summary>Asks the server for the members; `MembersArrived` is then invoked with them.</summary>
    public Action? RequestMembers { get; set; }

    public Action<IReadOnlyList<FriendData>>? MembersArrived;
}

/// <summary>Which of a channel's level conditions count: none for a text that begins with "#", rebirth alone for a voice message.</summary>
public enum ChatLevelGates { None, Rebirth, RebirthAndVip }

/// <summary>What decides whether the hero may speak.</summary>
public readonly record struct ChatFacts
{
    public const int NoGuildText = 760014;

    const int NoTeamText = 760015, NoPartnerText = 760008, WorldVipRow = 26;
    const string NoChatHere = "当前无法使用聊天系统";
    const string RebirthNeeded = "转生等级没有达到{0}级,无法发送消息", VipNeeded = "vip等级没有达到{0}级,无法发送消息";

    public bool IsInAreaFight { get; init; }
    public bool HasTeam { get; init; }
    public bool HasGuild { get; init; }
    public bool HasPartner { get; init; }
    public int Rebirth { get; init; }
    public int Vip { get; init; }

    // What the tables ask for.
    public int WorldRebirth { get; init; }
    public int WorldVip { get; init; }
    public int CrossRebirth { get; init; }

    static bool IsAreaFightMap => IMapRules.Current.Type == Map_Type.AreaFight;

    /// <summary>False, with a tip, on a map where nobody may speak.</summary>
    public static bool CheckMap()
    {
        if (IsAreaFightMap)
            UIMessageNew.AddString(NoChatHere);
        return !IsAreaFightMap;
    }

    public static ChatFacts Now(bool hasPartner) => new()
    {
        IsInAreaFight = IsAreaFightMap,
        HasTeam = TeamManager.instance.m_isCreate,
        HasGuild = ChatGuild.instance.HasGuild(),
        HasPartner = hasPartner,
        Rebirth = Helpers.PlayerInfo.m_reinLev,
        Vip = Helpers.PlayerInfo.m_vipLevel,
        WorldRebirth = Helpers.globalVariable?.m_chat2_level ?? 0,
        WorldVip = int.TryParse(Map_conditonDefManager.GetDataByID(WorldVipRow)?.m_function, out int vip) ? vip : 0,
        CrossRebirth = Helpers.globalVariable?.m_chat_level ?? 0,
    };

    /// <summary>Why he may not speak on that channel; null when he may.</summary>
    public string? Refusal(Channel channel, ChatLevelGates gates) => channel switch
    {
        Channel.Team when !HasTeam => Helpers.Language(NoTeamText),
        Channel.Faction when !HasGuild => Helpers.Language(NoGuildText),
        _ when IsInAreaFight => NoChatHere,
        Channel.Private when !HasPartner => Helpers.Language(NoPartnerText),
        _ when gates == ChatLevelGates.None => null,
        Channel.World when Rebirth < WorldRebirth => string.Format(RebirthNeeded, WorldRebirth),
        Channel.World when gates == ChatLevelGates.RebirthAndVip && Vip < WorldVip => string.Format(VipNeeded, WorldVip),
        Channel.Cross when Rebirth < CrossRebirth => string.Format(RebirthNeeded, CrossRebirth),
        _ => null,
    };

    /// <summary>False, with the reason as a tip, when he may not.</summary>
    public bool Check(Channel channel, ChatLevelGates gates)
    {
        if (Refusal(channel, gates) is not { } reason)
            return true;
        UIMessageNew.AddString(reason);
        return false;
    }
}
