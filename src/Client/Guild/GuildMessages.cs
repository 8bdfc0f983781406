namespace Willowgate;

/// <summary>The guild's record, and two messages that only pass through here.</summary>
static class GuildMessages
{
    [MessageHandler]
    static void Processergs2c_get_league_info(gs2c_get_league_info message)
    {
        if (message.league is not { } league)
            return;
        bool hadGuild = GuildInfo.instance.m_haveGuild;
        GuildInfo.instance.InitInfo(league);
        UIEventManager.instance.OnEvent(UIEventEnum.GuildRecordArrived);
        UIEventManager.instance.OnEvent(UIEventEnum.GuildDataChanged);
        if (hadGuild != GuildInfo.instance.m_haveGuild)
            UIEventManager.instance.OnEvent(UIEventEnum.GuildMembershipChanged);
    }

    [MessageHandler]
    static void Processergs2c_create_league(gs2c_create_league message)
    {
        if (message.league is not { } league)
            return;
        GuildInfo.instance.InitInfo(league);
        UIEventManager.instance.OnEvent(UIEventEnum.GuildMembershipChanged);
    }

    [MessageHandler]
    static void Processergs2c_mobai_info(gs2c_mobai_info message) => EventDeleManager.instance.gs2CMobaiInfoEvent?.Invoke(message);

    /// <summary>Guild tasks come with the other tasks; this notice adds nothing.</summary>
    [MessageHandler]
    static void Processergs2c_refresh_league_task(gs2c_refresh_league_task message) { }
}
