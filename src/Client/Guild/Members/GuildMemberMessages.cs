namespace Willowgate;

/// <summary>Members, their roles, and applications.</summary>
static class GuildMemberMessages
{
    const int LeftText = 70173, DissolvedText = 70163;

    static GuildInfo Guild => GuildInfo.instance;
    static long HeroId => Helpers.PlayerInfo.m_ID;

    [MessageHandler]
    static void Processergs2c_get_league_member(gs2c_get_league_member message)
    {
        Guild.SetMemberInfo(message);
        UIEventManager.instance.OnEvent(UIEventEnum.GuildMembersChanged);
    }

    [MessageHandler]
    static void Processergs2c_open_apply_league(gs2c_open_apply_league message)
    {
        Guild.SetApplyInfo(message);
        TipsManager.instance.GetGuildApplyInfoRe();
        UIEventManager.instance.OnEvent(UIEventEnum.GuildApplicationsChanged);
    }

    [MessageHandler]
    static void Processergs2c_apply_op_league(gs2c_apply_op_league message)
    {
        if (message.player_id == HeroId)
        {
            UIEventManager.instance.OnEvent(UIEventEnum.GuildMembershipChanged);
            return;
        }
        Guild.m_applyInfo.Remove(message.player_id);
        TipsManager.instance.GetGuildApplyInfoRe();
        Guild.SendMsgGetApplyInfo(0);
        Guild.SendMsgToGetGuildInfo();
        UIEventManager.instance.OnEvent(UIEventEnum.GuildApplicationsChanged);
    }

    /// <summary>The guild's id is not cleared here: a property follows that does it.</summary>
    [MessageHandler]
    static void Processergs2c_op_role_league(gs2c_op_role_league message)
    {
        bool isHero = message.role_id == HeroId;
        switch ((GuildOperation)message.type)
        {
            case GuildOperation.Expel when isHero:
                Guild.Clear();
                CloseWindow();
                break;
            case GuildOperation.Leave:
                if (isHero)
                    TellLeft();
                Guild.RemoveMember(message.role_id);
                break;
            case GuildOperation.Dissolve:
                CloseWindow();
                if (Guild.IsLeader || SentRequests.Answered is c2gs_op_role_league { type: (int)GuildOperation.Dissolve })
                    GuildDialog.Notice(DissolvedText);
                break;
            case var operation:
                if (isHero && operation is GuildOperation.Appoint or GuildOperation.Dismiss)
                    Guild.SetRole(operation == GuildOperation.Appoint ? GuildRole.ViceLeader : GuildRole.Member);
                Guild.SendMsgGetMemberInfo(0);
                break;
        }
    }

    [MessageHandler]
    static void Processergs2c_change_leader_league(gs2c_change_leader_league message)
    {
        Guild.SetChangeLeader(message);
        if (message.new_leader_id == HeroId)
            Guild.SetRole(GuildRole.Leader);
        else if (message.old_leader_id == HeroId)
            Guild.SetRole(GuildRole.Member);
    }

    /// <summary>With all that lies over it, such as a question about a member.</summary>
    static void CloseWindow()
    {
        if (UIManager.instance.IsShown(UIGuild.Name))
            UIManager.instance.CloseAllUI();
    }

    static async void TellLeft()
    {
        long left = Guild.Leagueid;
        await UIHelper.Tell(Helpers.Language(LeftText));
        if (Guild.Leagueid == left)
            Guild.m_haveGuild = false;
        UIEventManager.instance.OnEvent(UIEventEnum.GuildMembershipChanged);
    }
}
