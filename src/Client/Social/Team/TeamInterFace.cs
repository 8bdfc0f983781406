namespace Willowgate;

/// <summary>The team tab of the main screen: the members with their health, or ways to find a team.</summary>
public sealed class TeamInterFace : Component
{
    /// <summary>The height of the list without any row.</summary>
    public int listMargin;

    [Field] Sprite m_list = null!;
    [Field] TeamInterFaceNode node = null!, result = null!;
    [Field] Label teamNumber = null!;
    [Field] SceneObject m_noTeam = null!, inviteTip = null!;
    [Field] TextField inputName = null!;

    TeamMemberInfo[] _members = [];
    long SerchId;

    static TeamManager Store => TeamManager.instance;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.TeamChanged, SetInfo);
        Listen(UIEventEnum.TeamMemberHealthChanged, ShowHealth);
        Listen(() => ref EventDeleManager.instance.searchPlayer, GetSearchList);
        CloseTip();
        SetInfo();
    }

    /// <summary>The leader stands first.</summary>
    void SetInfo()
    {
        _members = [.. Store.GetMemberInfoList().OrderBy(member => member.m_memberID != Store.m_leaderID)];
        m_list.Owner.Active = Store.m_isCreate;
        m_noTeam.Active = !Store.m_isCreate;
        Rows.Fill(node, _members, static (row, member) => row.SetID(member));
        m_list.Height = listMargin + (int)(_members.Length * node.Owner.Parent!.Get<Grid>()!.CellHeight);
        teamNumber.Text = $"队伍列表{TeamMemberList.CountOf(_members.Length)}";
    }

    void ShowHealth(TeamMemberInfo member)
    {
        if (Array.IndexOf(_members, member) is >= 0 and var index)
            Rows.Take(node, index).SetHP(member.m_HP, member.m_maxHP);
    }

    void CreateTeamCallBack()
    {
        if (Store.m_isCreate)
            UITeam.OpenOwn();
        else
            Store.RequestCreate();
    }

    void SeeTeamCallBack() => Store.GetTeamInfos();
    void InviteTeamCallBack() => Store.GetNearPlayers();

    void OpenInvateTip()
    {
        CloseTip();
        inviteTip.Active = true;
        UIManager.instance.MainScreenDialog = inviteTip;
    }

    void CloseTip()
    {
        inputName.Value = "";
        inviteTip.Active = result.Owner.Active = false;
    }

    void ClickFindPlayer()
    {
        if (inputName.Value.Length == 0)
            UIMessageNew.AddString("请输入玩家名称");
        else
            FriendManager.instance.Search(inputName.Value);
    }

    void GetSearchList(FriendData found)
    {
        SerchId = found.friendId;
        result.Owner.Active = true;
        result.SetID(found);
    }

    void AddFriend() => FriendManager.instance.AddFriend(SerchId);
    void Invite() => FriendManager.instance.Team(SerchId);
}

/// <summary>A member on the main screen, or the player who was found by name.</summary>
public sealed class TeamInterFaceNode : Component
{
    [Field] Label m_name = null!, m_lv = null!;
    [Field] Sprite m_head = null!;
    [Field] Slider? m_spriteHP = null;
    [Field] SceneObject? leader = null, m_buttonListPos = null;

    FriendData _player = null!;

    static TeamManager Store => TeamManager.instance;

    public void SetHP(int health, int max) => m_spriteHP?.Value = max > 0 ? (float)health / max : 0;

    public void SetID(TeamMemberInfo member)
    {
        SetID(member.ToContact());
        SetHP(member.m_HP, member.m_maxHP);
        leader?.Active = member.m_memberID == Store.m_leaderID;
    }

    public void SetID(FriendData player)
    {
        _player = player;
        m_name.Text = player.name;
        m_lv.Text = PlayerColumns.LevelText(player.level, rebirth: 0);
        m_head.Picture = player.Head;
    }

    void Click()
    {
        PlayerMenuEntry[] entries = (_player.friendId == Helpers.PlayerInfo.m_ID, Store.IsLeader) switch
        {
            (true, true) => [new("解散队伍", static _ => UIEventManager.instance.OnEvent(UIEventEnum.DissolveTeam))],
            (true, false) => [new("离开队伍", static _ => UIEventManager.instance.OnEvent(UIEventEnum.LeaveTeam))],
            (false, true) => [TeamMenus.Kick("踢出"), TeamMenus.HandOver],
            _ => [],
        };
        if (m_buttonListPos is not null)
            PlayerMenu.ShowButtons(m_buttonListPos, _player, PlayerMenu.WhileListed(Store.HaveID, entries));
    }
}
