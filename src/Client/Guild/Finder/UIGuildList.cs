namespace Willowgate;

/// <summary>The guilds of the finder store. When it comes to rest at its end it asks for the next page.</summary>
public class UIGuildList : GuildPage
{
    [Field] protected GuildListRow row = null!;
    [Field] protected ScrollView scroll = null!;
    [Field] protected SceneObject empty = null!;

    GuildFindInfo? _first;

    protected static GuildFindInfoManager Finder => GuildFindInfoManager.instance;

    protected override UIEvent Subject => UIEventEnum.GuildListChanged;

    public void Select(GuildFindInfo guild)
    {
        Finder.m_selete = guild;
        UIEventManager.instance.OnEvent(UIEventEnum.GuildListChanged);
    }

    /// <summary>Redraws at once from the store.</summary>
    public void OnlineGuild() => Draw();

    protected override void OnCreated() => scroll.Stopped.Add(DragFinish);

    protected override void OnShown() => _first = null;

    protected override void Draw()
    {
        IReadOnlyList<GuildFindInfo> guilds = [.. Finder.m_findInfo.Values];
        int index = 0;
        Fill(row, guilds, (row, guild) => row.Init(guild, index++), empty: null);
        empty.Active = guilds.Count == 0 && !Finder.IsWaiting;
        if (guilds is not [var first, ..] || first == _first)
            return;
        _first = first;
        scroll.ToStart();
    }

    void DragFinish()
    {
        if (Finder.MayHaveMore && scroll.Bounds is { } content
            && scroll.OffsetToShow(new(content.X, content.Y), new(content.X, content.Y)).Y <= 1)
            Finder.SendGuildFindInfo();
    }
}

/// <summary>The same list for a member, without the buttons.</summary>
public sealed class UIGuildJoinGuildListPanel : UIGuildList
{
    protected override void Ask()
    {
        if (Finder.GetCount == 0 ? !Finder.IsWaiting : Finder.MayHaveMore)
            Finder.SendGuildFindInfo();
    }
}

/// <summary>The columns that both lists of guilds have.</summary>
public abstract class GuildListRow : Component
{
    static readonly string[] s_medals = ["ico_arena_1st", "ico_arena_2nd", "ico_arena_3rd"];

    [Field] protected Sprite rankSp = null!;
    [Field] protected Label rankLab = null!, m_name = null!, m_leaderName = null!, m_level = null!, m_number = null!, m_limit = null!;
    [Field] protected SceneObject m_selete = null!;

    [Own] public GuildFindInfo? m_info { get; private set; }

    public virtual void Init(GuildFindInfo guild, int index)
    {
        m_info = guild;
        rankSp.Owner.Active = index < s_medals.Length;
        rankSp.Picture = s_medals.ElementAtOrDefault(index) ?? "";
        rankLab.Text = index < s_medals.Length ? "" : $"{index + 1}";
        m_name.Text = $"<{guild.m_name}>";
        m_leaderName.Text = guild.m_leaderName;
        m_limit.Text = GuildTexts.Level(guild.m_limit);
    }
}

public sealed class UIFindInfoNode : GuildListRow
{
    [Field] Label m_limit2 = null!;
    [Field] SceneObject m_applyLb = null!, m_applyBtn = null!;

    public override void Init(GuildFindInfo guild, int index)
    {
        base.Init(guild, index);
        m_level.Text = $"{guild.fighting}";
        m_number.Text = $"人数:  {guild.m_count}/{guild.m_maxcount}";
        m_limit2.Text = guild.auto_agree != 0 ? "不需要审批" : "需要审批";
        m_applyLb.Active = guild.has_apply == 1;
        m_applyBtn.Active = guild.has_apply == 0;
        m_selete.Active = guild == GuildFindInfoManager.instance.m_selete;
    }

    void Click()
    {
        if (m_info is { } guild)
            Owner.Above<UIGuildList>()!.Select(guild);
    }

    void ClickJoin()
    {
        Click();
        GuildFindInfoManager.instance.SendJoin();
    }
}

/// <summary>The player's own guild is marked.</summary>
public sealed class UIGuildJoinGuildListItem : GuildListRow
{
    const int MembersText = 31000420;

    public override void Init(GuildFindInfo guild, int index)
    {
        base.Init(guild, index);
        m_level.Text = GuildTexts.Level(guild.m_level);
        m_number.Text = $"{Helpers.Language(MembersText)}{guild.m_count}/{guild.m_maxcount}";
        m_selete.Active = guild.m_id == GuildInfo.instance.m_leagueId;
    }
}
