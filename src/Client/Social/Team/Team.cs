namespace Willowgate;

public sealed partial class EventDeleManager
{
    /// <summary>A member's row was clicked; true for one of the hero's own team.</summary>
    public Action<UITeamInfoNode, bool>? teamInfoSeleteEvent;
    public Action<UITeamPlayerNode>? uITeamPlayerNodeEvent;

    /// <summary>The player wants to see these members of a listed team, and who leads it.</summary>
    public Action<IReadOnlyList<TeamMemberInfo>, long>? nerbyTeamMemberInfoEvent;
}

/// <summary>The content of the team window: tabs, pages, the menu of a player and the auto-team switch.</summary>
public sealed class Team : UIPanelControl
{
    const int AddFriendText = 10126, TeamItem = 47000007;

    /// <summary>The parents of the tabs and of the pages, both in the order of `TabType`.</summary>
    [Field] SceneObject m_leftTabs = null!, m_rightPanel = null!;
    [Field] Toggle m_toggs = null!;
    [Field] SceneObject requestDot = null!;
    [Field] Menu m_menu = null!;

    TabType _tab;

    /// <summary>The marker of the row that was clicked last.</summary>
    SceneObject? m_selected;

    static TeamManager Store => TeamManager.instance;

    static PlayerMenuEntry[] UsualEntries =>
        [PlayerMenu.ChatFrom(nameof(UITeam)), PlayerMenu.See(BeforeSee_Type.Team), PlayerMenu.AddFriend(AddFriendText)];

    /// <summary>Three of the tabs show only when their list has come, so that it is always fresh.</summary>
    public void RequestTab(TabType tab)
    {
        DrawFrame();
        switch (tab)
        {
            case TabType.NearTeam: Store.GetTeamInfos(); break;
            case TabType.NearPlayers: Store.GetNearPlayers(); break;
            case TabType.MyFriends: Store.GetFriendInfos(); break;
            default: UITeam.Open(tab); break;
        }
    }

    /// <summary>Only asks the server; `ToggleAutoClick` has changed the store already.</summary>
    public void AutoTeam(int state) => GatewayClient.Inst.Send(new c2gs_change_team_set { team_set = state });

    public void ExitTeam(long team)
    {
        GatewayClient.Inst.Send(new c2gs_exit_team { team_id = team });
        Mark(null);
    }

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.ShowTeamTab, ShowTab);
        Listen(UIEventEnum.TeamChanged, DrawFrame);
        Listen(UIEventEnum.TeamRequestsChanged, DrawFrame);
        Listen(() => ref EventDeleManager.instance.teamInfoSeleteEvent, NameOnClick);
        Listen(() => ref EventDeleManager.instance.uITeamPlayerNodeEvent, PlayerOnClick);
    }

    void ShowTab(int tab)
    {
        _tab = (TabType)tab;
        for (int i = 0; i < m_rightPanel.ChildCount; i++)
            m_rightPanel.Child(i).Active = i == tab;
        m_menu.Close();
        Mark(null);
        DrawFrame();
        if (_tab == TabType.NearTeam)
            UIEventManager.instance.OnEvent(UIEventEnum.ShowNearTeams);
        else if (_tab is TabType.NearPlayers or TabType.MyFriends)
            UIEventManager.instance.OnEvent(UIEventEnum.ShowTeamCandidates, tab);
        else if (_tab == TabType.TeamRequest)
            UIEventManager.instance.OnEvent(UIEventEnum.TeamRequestsChanged);
    }

    void DrawFrame()
    {
        m_leftTabs.Child((int)_tab).Get<Toggle>()!.SetQuietly(true);
        m_toggs.SetQuietly(Store.m_autoTeam);
        requestDot.Active = Store.HaveRequest;
    }

    void NameOnClick(UITeamInfoNode row, bool isOwnTeam)
    {
        Mark(row.Marker);
        if (row.m_info is not { } member || member.m_memberID == Helpers.PlayerInfo.m_ID)
            return;
        PlayerMenuEntry[] ofLeader = isOwnTeam && Store.IsLeader ? [TeamMenus.Kick("踢出队伍"), TeamMenus.HandOver] : [];
        PlayerMenuEntry[] entries = [.. UsualEntries, .. ofLeader];
        ShowMenu(row.Owner, member, isOwnTeam ? PlayerMenu.WhileListed(Store.HaveID, entries) : entries);
    }

    void PlayerOnClick(UITeamPlayerNode row)
    {
        Mark(row.Marker);
        ShowMenu(row.Owner, row.m_data, UsualEntries);
    }

    /// <summary>Whatever is chosen takes the marker away.</summary>
    void ShowMenu(SceneObject row, TeamMemberInfo player, IEnumerable<PlayerMenuEntry> entries) =>
        PlayerMenu.Show(m_menu, row, player.ToContact(), entries.Select(entry => entry with { Run = (_ => Mark(null)) + entry.Run }));

    void Mark(SceneObject? marker)
    {
        m_selected?.Active = false;
        m_selected = marker;
        m_selected?.Active = true;
    }

    void ToggleAutoClick()
    {
        int state = m_toggs.Value ? 1 : 0;
        Store.ChangeAutoState(state);
        AutoTeam(state);
    }

    void MeExitTeam()
    {
        if (Store.m_teamID <= 0)
            return;
        ExitTeam(Store.m_teamID);
        CloseUI();
    }

    void BuyItem() => GetPathManger.instance.GoToMall(TeamItem);
}

/// <summary>A tab of the team window; its place among its siblings is its `TabType`.</summary>
public sealed class TeamButton : Component
{
    void OnClick() => Owner.Above<Team>()!.RequestTab((TabType)Owner.SiblingIndex);
}

/// <summary>What a leader can do with a member.</summary>
static class TeamMenus
{
    public static PlayerMenuEntry HandOver => new("转让队长", static member => TeamManager.instance.AssignmentLeader(member.friendId));

    public static PlayerMenuEntry Kick(string caption) => new(caption, static member => TeamManager.instance.KickMember(member.friendId));
}
