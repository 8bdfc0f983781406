namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The finder's list, or which of its guilds were applied to.</summary>
    public static readonly UIEvent GuildListChanged = new(12001);

    /// <summary>The player may have joined, founded or left a guild.</summary>
    public static readonly UIEvent GuildMembershipChanged = new(12003);
    public static readonly UIEvent GuildWindowShown = new(12005);
    public static readonly UIEvent GuildMembersChanged = new(12006);
    public static readonly UIEvent GuildApplicationsChanged = new(12007);
    public static readonly UIEvent GuildRecordArrived = new(12008);

    /// <summary>Level, funds, a building, the announcement or the player's role.</summary>
    public static readonly UIEvent GuildDataChanged = new(12009);
    public static readonly UIEvent GuildDonated = new(12010);
    public static readonly UIEvent GuildFinderReset = new(12011);

    /// <summary>Whether any guild boss is open.</summary>
    public static readonly UIEvent<bool> GuildBossOpen = new(12017);

    /// <summary>Always true; the phase (1 applications, 2 waiting, 3 war); its end in seconds of server time.</summary>
    public static readonly UIEvent<bool, int, int> CastlePhase = new(12018);
    public static readonly UIEvent GuildShopChanged = new(12019);
    public static readonly UIEvent GuildBonusesChanged = new(12020);
    public static readonly UIEvent GuildSkillsChanged = new(12021);

    /// <summary>What the player's guild asks of applicants.</summary>
    public static readonly UIEvent GuildTermsArrived = new(12023);

    /// <summary>The type of the building that has gained a level.</summary>
    public static readonly UIEvent<int> GuildBuildingRaised = new(12022);

    /// <summary>The name of the guild that holds the castle now.</summary>
    public static readonly UIEvent<string> CastleHolderChanged = new(15002);
    public static readonly UIEvent GuildRemindersChanged = new(19013);
}

public partial class EventDeleManager
{
    /// <summary>A filter of the guild finder was chosen.</summary>
    public Action<GuildButtonType>? guildButtonTypeEvent;

    /// <summary>A row of the member page was clicked.</summary>
    public Action<SceneObject>? guildMemberClick;

    /// <summary>The players who can be worshipped have arrived.</summary>
    public Action<gs2c_mobai_info>? gs2CMobaiInfoEvent;
}
