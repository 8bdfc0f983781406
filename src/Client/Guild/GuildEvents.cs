namespace Willowgate;

public static partial class UIEventEnum
{
    /// The finder's list, or which of its guilds were applied to.
    public static readonly UIEvent GuildListChanged = new(12001);

    /// The player may have joined, founded or left a guild.
    public static readonly UIEvent GuildMembershipChanged = new(12003);
    public static readonly UIEvent GuildWindowShown = new(12005);
    public static readonly UIEvent GuildMembersChanged = new(12006);
    public static readonly UIEvent GuildApplicationsChanged = new(12007);
    public static readonly UIEvent GuildRecordArrived = new(12008);

    /// Level, funds, a building, the announcement or the player's role.
    public static readonly UIEvent GuildDataChanged = new(12009);
    public static readonly UIEvent GuildDonated = new(12010);
    public static readonly UIEvent GuildFinderReset = new(12011);

    /// Whether any guild boss is open.
    public static readonly UIEvent<bool> GuildBossOpen = new(12017);

    /// Always true; the phase (1 applications, 2 waiting, 3 war); its end in seconds of server time.
    public static readonly UIEvent<bool, int, int> CastlePhase = new(12018);
    public static readonly UIEvent GuildShopChanged = new(12019);
    public static readonly UIEvent GuildBonusesChanged = new(12020);
    public static readonly UIEvent GuildSkillsChanged = new(12021);

    /// What the player's guild asks of applicants.
    public static readonly UIEvent GuildTermsArrived = new(12023);

    /// The type of the building that has gained a level.
    public static readonly UIEvent<int> GuildBuildingRaised = new(12022);

    /// The name of the guild that holds the castle now.
    public static readonly UIEvent<string> CastleHolderChanged = new(15002);
    public static readonly UIEvent GuildRemindersChanged = new(19013);
}

public partial class EventDeleManager
{
    /// A filter of the guild finder was chosen.
    public Action<GuildButtonType>? guildButtonTypeEvent;

    /// A row of the member page was clicked.
    public Action<SceneObject>? guildMemberClick;

    /// The players who can be worshipped have arrived.
    public Action<gs2c_mobai_info>? gs2CMobaiInfoEvent;
}
