namespace Willowgate;

/// <summary>The finder's filters; the `type` of the list request.</summary>
public enum GuildButtonType { NONE, ALL, Recommend, Find }

/// <summary>One listed guild.</summary>
public sealed class GuildFindInfo(league guild)
{
    public readonly long m_id = guild.id, fighting = guild.total_fight;
    public readonly string m_name = guild.name, m_leaderName = guild.leader;
    public readonly int m_level = guild.level, m_camp = guild.camp, m_count = guild.count, m_maxcount = guild.max_count,
        auto_agree = guild.auto_agree;

    /// <summary>The least level of an applicant.</summary>
    public readonly int m_limit = guild.limit;
    public readonly bool isOnline = guild.isleaderonline == 1;
    public int has_apply = guild.has_apply;
}

/// <summary>The guilds received for one filter, and the pager that asks for more of them.</summary>
public sealed class GuildFindInfoManager : RoleStore<GuildFindInfoManager>
{
    const int PageSize = 10, TimeoutText = 7000001;

    public readonly OrderedDictionary<long, GuildFindInfo> m_findInfo = [];
    public GuildButtonType m_findType = GuildButtonType.ALL;
    public string m_findName = "";

    /// <summary>Pages held; one more while a request is out.</summary>
    public int m_page;
    public GuildFindInfo? m_selete;

    TimeTask? _timeout;
    IMessage? _asked, _answered;
    bool _isAtEnd;

    /// <summary>The name that the first page was asked with; the search field may have changed since.</summary>
    string _listedName = "";

    public GuildFindInfoManager() : base(ResetStep.Role) =>
        Listen(() => ref EventDeleManager.instance.guildButtonTypeEvent, FindTypeChange);

    public int GetCount => m_findInfo.Count;
    public bool IsWaiting => _timeout is not null;
    public bool HasApplied => m_findInfo.Values.Any(static guild => guild.has_apply == 1);

    /// <summary>Every page so far was full, and none is on its way.</summary>
    public bool MayHaveMore => !_isAtEnd && m_page > 0 && GetCount / m_page == PageSize;

    int PagesHeld => (GetCount + PageSize - 1) / PageSize;

    public void FindTypeChange(GuildButtonType type)
    {
        (m_findType, m_page, m_selete) = (type, 0, null);
        m_findInfo.Clear();
    }

    /// <summary>Starts over with all guilds.</summary>
    public void SendFindGuild()
    {
        FindTypeChange(GuildButtonType.ALL);
        m_findName = "";
        SendGuildFindInfo();
    }

    /// <summary>Starts over with the same filter.</summary>
    public void ListAgain()
    {
        m_findInfo.Clear();
        SendGuildFindInfo();
    }

    /// <summary>Asks for the next page behind the wait overlay.</summary>
    public void SendGuildFindInfo()
    {
        if (m_page == 0)
            _listedName = m_findName;
        m_page = PagesHeld + 1;
        _asked = new c2gs_get_league_list { page = m_page, type = (int)m_findType, name = _listedName };
        GatewayClient.Inst.Send(_asked);
        UIManager.instance.OpenUI<UIHoldOn>();
        TimeTaskManager.instance.RemoveTask(_timeout);
        _timeout = TimeTaskManager.instance.AddTask(_ => OnTimeout(), (float)SentRequests.TimeoutSeconds, null);
    }

    /// <summary>A reply for an earlier filter or page is dropped, and one about the terms of joining.</summary>
    public void AddGuildInfo(gs2c_get_league_list message)
    {
        // What nobody has asked for is the last reply again.
        _answered = SentRequests.Answered ?? _answered;
        if (_answered is not null && (_asked is null || !Answers.AreSame(_answered, _asked)))
            return;
        if (_asked is null or c2gs_get_league_list { page: 1 })
        {
            m_findInfo.Clear();
            m_selete = null;
        }
        foreach (var guild in message.league_list)
        {
            m_findInfo.TryAdd(guild.id, new(guild));
            GuildInfo.instance.RememberName(guild.id, guild.name);
        }
        _isAtEnd = message.league_list.Count == 0;
        EndWait();
    }

    public void SendJoin()
    {
        if (m_selete is { } guild)
            SendApplication(guild.m_id);
    }

    public void SendApplication(long guildId)
    {
        GatewayClient.Inst.Send(new c2gs_apply_league { league_id = guildId });
    }

    /// <summary>An id that is not listed marks the selected guild.</summary>
    public void MarkApplied(long guildId)
    {
        if (guildId == (long)GuildApplication.SentToAll)
            foreach (var guild in m_findInfo.Values)
                guild.has_apply = 1;
        else
            (m_findInfo.GetValueOrDefault(guildId) ?? m_selete)?.has_apply = 1;
        UIEventManager.instance.OnEvent(UIEventEnum.GuildListChanged);
    }

    protected override void OnDropped() => TimeTaskManager.instance.RemoveTask(_timeout);

    void OnTimeout()
    {
        GuildDialog.Tip(TimeoutText);
        EndWait();
    }

    void EndWait()
    {
        m_page = PagesHeld;
        if (IsWaiting && !WaitOverlay.IsHeld)
            UIManager.instance.CloseUI<UIHoldOn>();
        TimeTaskManager.instance.RemoveTask(_timeout);
        _timeout = null;
        UIEventManager.instance.OnEvent(UIEventEnum.GuildListChanged);
    }
}

static class GuildFinderMessages
{
    [MessageHandler]
    static void Processergs2c_get_league_list(gs2c_get_league_list message)
    {
        GuildInfo.instance.ReadTerms(message.league_list);
        GuildFindInfoManager.instance.AddGuildInfo(message);
    }

    [MessageHandler]
    static void Processergs2c_apply_league(gs2c_apply_league message)
    {
        if (message.league_id == (long)GuildApplication.New)
            GuildInfo.instance.SendMsgGetApplyInfo(0);
        else
            GuildFindInfoManager.instance.MarkApplied(message.league_id);
    }
}
