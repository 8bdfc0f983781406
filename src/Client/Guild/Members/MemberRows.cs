namespace Willowgate;

/// <summary>A row of a member or an applicant. Its template binds the columns that it has.</summary>
public abstract class GuildMemberRow : Component
{
    static readonly string[] s_portraits = ["guild.head.warrior", "guild.head.mage", "guild.head.taoist"];

    public Vector4 onlineColor = Vector4.One, offlineColor = Vector4.One;

    [Field] protected Label m_name = null!;
    [Field] protected Label? m_level = null, m_careerName = null, m_fight = null, m_state = null;
    [Field] protected Sprite? headIcon = null;

    [Own] public GuildMemberInfo m_info { get; private set; } = null!;

    public virtual void SetNode(GuildMemberInfo member)
    {
        m_info = member;
        m_name.Text = member.m_name;
        m_level?.Text = PlayerColumns.LevelText(member.m_level, member.reinlev);
        m_careerName?.Text = Helpers.GetCareer(member.m_car);
        m_fight?.Text = $"{member.m_fight}";
        m_state?.Text = GuildTexts.LastOnline(member);
        m_state?.Color = member.IsOnline ? onlineColor : offlineColor;
        headIcon?.Picture = s_portraits.ElementAtOrDefault(member.m_car - 1) ?? "";
    }
}

/// <summary>A row of the member table; a click selects it.</summary>
public sealed class UIGuildJoinMemberListItem : GuildMemberRow
{
    const int RebornLevelText = 31000421;

    [Field] Label m_gxNum = null!, m_JobName = null!;
    [Field] SceneObject Cheak = null!;

    public void SetData(GuildMemberInfo member, bool isSelected)
    {
        SetNode(member);
        if (member.reinlev > 0)
            m_level?.Text = GuildDialog.Text(RebornLevelText, member.reinlev, member.m_level);
        m_gxNum.Text = $"{member.m_totalDevote}";
        m_JobName.Text = GuildTexts.RoleOnLight(member.m_role);
        Cheak.Active = isSelected;
    }

    void GoodItemCallBack() => EventDeleManager.instance.guildMemberClick?.Invoke(Owner);
}

/// <summary>A member's row with menus of its own: a click opens the contacts, its button the officers' orders.</summary>
public sealed class UIMemberNode : GuildMemberRow
{
    [Field] Label? m_post = null;
    [Field] SceneObject m_btn = null!, m_go = null!;

    public override void SetNode(GuildMemberInfo member)
    {
        base.SetNode(member);
        m_post?.Text = GuildTexts.Role(member.m_role);
        m_btn.Active = !member.IsHero && GuildInfo.instance.IsOfficer;
    }

    void ClickMember() => MemberActions.ShowMenu(m_go, m_info, MemberActions.Contacts);
    void OperationButton() => MemberActions.ShowMenu(m_go, m_info, MemberActions.Orders(m_info));
}

/// <summary>An applicant's row, on either page of applications.</summary>
public sealed class ApplyNode : GuildMemberRow
{
    void Agree() => MemberActions.Answer(ApplicationAnswer.Accept, m_info.m_id);
    void Refuse() => MemberActions.Answer(ApplicationAnswer.Refuse, m_info.m_id);
    void Look() => Helpers.SeePlayer(m_info.m_id, BeforeSee_Type.Guild_See);
}
