namespace Willowgate;

static class TeamMessages
{
    static TeamManager Store => TeamManager.instance;

    /// <summary>An invitation that was accepted shows as a new member.</summary>
    [MessageHandler]
    static void Processergs2c_invite_team(gs2c_invite_team message) { }

    [MessageHandler]
    static void Processergs2c_team_invite(gs2c_team_invite message) => Store.AddRequest(message);

    [MessageHandler]
    static void Processergs2c_team_info(gs2c_team_info message)
    {
        bool isNew = !Store.HaveTeam();
        Store.Clear();
        Store.CreateTeam(message.team_id, message.leader_id);
        message.member_list.ForEach(Store.AddMember);
        Store.UpdateUI();
        if (isNew)
            UITeam.OpenAnswer(TabType.MyTeam);
    }

    [MessageHandler]
    static void Processergs2c_add_team_member(gs2c_add_team_member message)
    {
        Store.AddMember(message.member);
        Store.UpdateUI();
    }

    [MessageHandler]
    static void Processergs2c_remove_team_member(gs2c_remove_team_member message)
    {
        Store.RemoveMember(message.member_id, message.reason);
        if ((TeamExit)message.reason is TeamExit.Left or TeamExit.Expelled && message.member_id == Helpers.PlayerInfo.m_ID)
            Store.Clear();
        Store.UpdateUI();
    }

    [MessageHandler]
    static void Processergs2c_exit_team(gs2c_exit_team message)
    {
        if (message.ret_code == 0)
            Store.Clear();
    }

    [MessageHandler]
    static void Processergs2c_remove_team(gs2c_remove_team message) => Store.Clear();

    /// <summary>Servers may send it under the request's id.</summary>
    [MessageHandler(Also = c2gs_change_team_set.Id)]
    static void Processergs2c_change_team_set(gs2c_change_team_set message)
    {
        Store.ChangeAutoState(message.team_set);
        UIEventManager.instance.OnEvent(UIEventEnum.TeamChanged);
    }

    [MessageHandler]
    static void Processergs2c_team_member_property_sync(gs2c_team_member_property_sync message) =>
        Store.ChangeInfo(message.player_id, message.type, message.value, message.buff_info);

    [MessageHandler]
    static void Processergs2c_team_info_list(gs2c_team_info_list message)
    {
        if (Store.m_infoType == (int)TeamList.OfInviter)
        {
            EventDeleManager.instance.gs2CTeamInfoEvent?.Invoke(message.team_info_list);
            return;
        }
        Store.AddNearTeam(message.team_info_list);
        UITeam.OpenAnswer(TabType.NearTeam);
    }

    [MessageHandler]
    static void Processergs2c_assignment_leader(gs2c_assignment_leader message)
    {
        Store.ChangeLeader(message.leader_id);
        Store.UpdateUI();
    }

    [MessageHandler]
    static void Processergs2c_only_friend_list(gs2c_only_friend_list message)
    {
        Store.m_myFriends = message.friend_list.ConvertAll(TeamMemberInfo.From);
        UITeam.OpenAnswer(TabType.MyFriends);
    }

    [MessageHandler]
    static void Processergs2c_same_map_playerlist(gs2c_same_map_playerlist message)
    {
        Store.m_nearPlayers = message.samemap_player_list.ConvertAll(TeamMemberInfo.From);
        UITeam.OpenAnswer(TabType.NearPlayers);
    }
}
