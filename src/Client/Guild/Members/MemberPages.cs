namespace Willowgate;

/// <summary>A view of the members; it asks for them each time that it is shown.</summary>
public abstract class GuildMembersPage : GuildPage
{
    protected override UIEvent Subject => UIEventEnum.GuildMembersChanged;

    protected static List<GuildMemberInfo> WithRole(int role) => [.. Guild.m_memberInfo.Values.Where(member => member.m_role == role)];

    protected static List<GuildMemberInfo> PlainMembers =>
        [.. Guild.m_memberInfo.Values.Where(static member => member.m_role is not (GuildRole.Leader or GuildRole.ViceLeader))];

    protected override void Ask() => Guild.SendMsgGetMemberInfo(0);

    /// <summary>A cross server is not asked for the members, so an empty list says nothing there.</summary>
    protected static void FillMembers<TRow>(TRow first, IReadOnlyList<GuildMemberInfo> members, Action<TRow, GuildMemberInfo> fill,
        SceneObject? empty) where TRow : Component
    {
        Fill(first, members, fill, empty);
        empty?.Active &= !Game.MisCross;
    }

    protected void Exit() => MemberActions.Leave();
    protected void Dissolve() => MemberActions.Dissolve();
}

/// <summary>The member table: leader, vice leaders, members. One button opens the menu of the selected row.</summary>
public sealed class UIGuildJoinMemberListPanel : GuildMembersPage
{
    const int ChooseFirstText = 7000003;

    [Field] UIGuildJoinMemberListItem row = null!;
    [Field] Label m_myJobName = null!, m_myGxNum = null!;
    [Field] SceneObject m_jiesanBtn = null!, m_BtnParent = null!, empty = null!;

    long? _selectedId;

    protected override void OnShown()
    {
        if (!UIManager.instance.IsReturning)
            _selectedId = null;
        Listen(() => ref EventDeleManager.instance.guildMemberClick, SetCheak);
    }

    protected override void Draw()
    {
        List<GuildMemberInfo> members = [.. WithRole(GuildRole.Leader), .. WithRole(GuildRole.ViceLeader), .. PlainMembers];
        FillMembers(row, members, (row, member) => row.SetData(member, member.m_id == _selectedId), empty);
        m_myJobName.Text = GuildTexts.RoleOnLight(Guild.m_role);
        m_myGxNum.Text = $"{Guild.m_roleDevote}";
        m_jiesanBtn.Active = Guild.IsLeader;
    }

    void SetCheak(SceneObject clicked)
    {
        _selectedId = clicked.Get<UIGuildJoinMemberListItem>()!.m_info.m_id;
        Invalidate();
    }

    void jiesanBtnClick() => MemberActions.Dissolve();
    void tuichuBtnClick() => MemberActions.Leave();

    void caozuoBtnClick()
    {
        if (_selectedId is { } id && Guild.GetMember(id) is { IsHero: false } member)
            MemberActions.ShowMenu(m_BtnParent, member, [.. MemberActions.Contacts, .. MemberActions.Orders(member)]);
        else
            GuildDialog.Tip(ChooseFirstText);
    }
}

/// <summary>The members in the server's order, each row with its own menus.</summary>
public sealed class UIMemberFace : GuildMembersPage
{
    [Field] UIMemberNode m_node = null!;
    [Field] SceneObject empty = null!;

    protected override void Draw() =>
        FillMembers(m_node, Guild.m_memberInfo.Values.ToList(), static (row, member) => row.SetNode(member), empty);
}

/// <summary>The members in three groups. Vice leaders beyond the two places stand first among the members.</summary>
public sealed class MemberInfoView : GuildMembersPage
{
    const int ViceLeaderPlaces = 2;

    [Field] UIMemberNode leaderNode = null!, zhanlaoNode = null!, memberNode = null!;
    [Field] SceneObject noZhanglao = null!, empty = null!;
    [Field] Label zhanglaoCountDes = null!;

    protected override void Draw()
    {
        var viceLeaders = WithRole(GuildRole.ViceLeader);
        zhanglaoCountDes.Text = $"副会长({viceLeaders.Count}/{ViceLeaderPlaces})";
        Show(leaderNode, [.. WithRole(GuildRole.Leader).Take(1)], null);
        Show(zhanlaoNode, [.. viceLeaders.Take(ViceLeaderPlaces)], noZhanglao);
        Show(memberNode, [.. viceLeaders.Skip(ViceLeaderPlaces), .. PlainMembers], empty);
    }

    static void Show(UIMemberNode first, List<GuildMemberInfo> members, SceneObject? empty) =>
        FillMembers(first, members, static (row, member) => row.SetNode(member), empty);
}

/// <summary>Members and applications as two tabs of one page.</summary>
public sealed class UIMemberInterFace : GuildPage
{
    const int RulesTitle = 930151, RolesText = 930152, RightsText = 930153;

    [Field] UIMemberFace m_memberFace = null!;
    [Field] ApplyFace m_applyFace = null!;
    [Field] Toggle memberTab = null!, applyTab = null!;
    [Field] SceneObject m_remind = null!;

    protected override UIEvent Subject => UIEventEnum.GuildRemindersChanged;

    public void Init() => ShowMember();
    public void ShowMember() => ShowTab(isApplications: false);
    public void ShowApply() => ShowTab(isApplications: true);

    protected override void OnShown() => Init();

    protected override void Draw() => m_remind.Active = Guild.HasApplicationsToAnswer && !m_applyFace.Owner.Active;

    void ShowTab(bool isApplications)
    {
        (m_memberFace.Owner.Active, m_applyFace.Owner.Active) = (!isApplications, isApplications);
        memberTab.SetQuietly(!isApplications);
        applyTab.SetQuietly(isApplications);
        Invalidate();
    }

    void TipsBtnCallBack() => ShowRules(RulesTitle, RolesText, RightsText);
}
