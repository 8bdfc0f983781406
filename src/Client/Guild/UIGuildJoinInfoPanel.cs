namespace Willowgate;

/// <summary>The guild's facts and its announcement.</summary>
public sealed class UIGuildJoinInfoPanel : GuildPage
{
    [Field] Label m_guildName = null!, m_guildLevel = null!, m_guildMemberNum = null!, m_guildLeaderName = null!;
    [Field] Label m_guildZJ = null!, m_guildJob = null!, m_guildGX = null!, m_announcement = null!;
    [Field] SceneObject announcementBtn = null!, noAnnouncement = null!;
    [Field] ScrollView announcementScroll = null!;
    [Field] UIGuildInfo setAnnouncement = null!;

    protected override void OnShown() => setAnnouncement.Close();

    protected override void Draw()
    {
        m_guildName.Text = Guild.m_name;
        m_guildLevel.Text = GuildTexts.Level(Guild.m_level);
        m_guildLeaderName.Text = Guild.m_leaderName;
        m_guildMemberNum.Text = $"[04FF16]{Guild.m_count}[-]/{Guild.m_maxCount}";
        m_guildZJ.Text = $"{Guild.m_fund}";
        m_guildJob.Text = GuildTexts.Role(Guild.m_role);
        m_guildGX.Text = $"{Guild.m_roleDevote}";
        noAnnouncement.Active = Guild.m_announcement.Length == 0;
        announcementBtn.Active = Guild.IsLeader;
        if (!Guild.IsLeader)
            setAnnouncement.Close();
        if (m_announcement.Text == Guild.m_announcement)
            return;
        m_announcement.Text = Guild.m_announcement;
        announcementScroll.ToStart();
    }

    void openSetAnnouncement() => setAnnouncement.Open(Guild.m_announcement);
}

/// <summary>The announcement's editor. Only the leader can send it.</summary>
public sealed class UIGuildInfo : Component
{
    [Field] TextField m_input = null!;
    [Field] Label counter = null!;

    public void Open(string text)
    {
        Owner.Active = true;
        m_input.Limit = GuildInfo.LongestAnnouncement;
        m_input.SetQuietly(text);
        Change();
    }

    public void Close() => Owner.Active = false;

    void Change() => counter.Text = $"{m_input.Value.Length}/{GuildInfo.LongestAnnouncement}";

    void Submit()
    {
        if (GuildInfo.instance.IsLeader)
            GuildInfo.instance.SendAnnouncement(m_input.Value);
        Close();
    }
}
