namespace Willowgate;

/// <summary>All that the player can do to a member, an applicant or his own membership. The member pages
/// only bind their buttons to these.</summary>
static class MemberActions
{
    const int LookText = 600070, ChatText = 600069, FriendText = 600068, TeamText = 600067;
    const int NoRightText = 70153, LeaderStaysText = 70154, LeaveQuestion = 70177, DissolveQuestion = 70164;

    /// <summary>What an officer does to a member, after a question. `Text` and `Question` are language ids.</summary>
    sealed record Order(int Text, int Question, Func<GuildMemberInfo, bool> IsOffered, Func<long, IMessage> Request)
    {
        /// <summary>He cannot take it back himself.</summary>
        public bool IsFinal { get; init; }
    }

    static readonly Order[] s_orders =
    [
        new(600065, 70162, static _ => Guild.IsLeader, static id => new c2gs_change_leader_league { role_id = id }) { IsFinal = true },
        new(600066, 70165, static member => Guild.IsLeader && member.m_role == GuildRole.Member, static id =>
            Operation(GuildOperation.Appoint, id)),
        new(600071, 70166, static member => Guild.IsLeader && member.m_role == GuildRole.ViceLeader, static id =>
            Operation(GuildOperation.Dismiss, id)),
        new(600064, 70170, static _ => Guild.IsOfficer, static id => Operation(GuildOperation.Expel, id)) { IsFinal = true },
    ];

    static GuildInfo Guild => GuildInfo.instance;

    /// <summary>Look, write, befriend, invite: always all four, also for a friend or a team mate.</summary>
    public static PlayerMenuEntry[] Contacts =>
    [
        PlayerMenu.See(BeforeSee_Type.Guild_See) with { Text = Helpers.Language(LookText) },
        PlayerMenu.ChatFrom(UIGuild.Name) with { Text = Helpers.Language(ChatText) },
        PlayerMenu.AddFriend(FriendText) with { When = null },
        PlayerMenu.Invite(TeamText) with { When = null },
    ];

    /// <summary>Those that the player's role allows. Each acts on this member, whatever becomes of the
    /// list while its question is open.</summary>
    public static IEnumerable<PlayerMenuEntry> Orders(GuildMemberInfo member) =>
        s_orders.Where(order => order.IsOffered(member)).Select(order =>
        new PlayerMenuEntry(Helpers.Language(order.Text),
            _ => Ask(GuildDialog.Text(order.Question, Markup.Literal(member.m_name)), order.Request(member.m_id), order.IsFinal)));

    /// <summary>There is no menu for the player himself.</summary>
    public static void ShowMenu(SceneObject at, GuildMemberInfo member, IEnumerable<PlayerMenuEntry> entries)
    {
        if (!member.IsHero)
            PlayerMenu.ShowButtons(at, member.ToContact(), PlayerMenu.WhileListed(Guild.m_memberInfo.ContainsKey, entries));
    }

    public static void Leave()
    {
        if (Guild.IsLeader)
            GuildDialog.Notice(LeaderStaysText);
        else
            Ask(Helpers.Language(LeaveQuestion), Operation(GuildOperation.Leave), isFinal: true);
    }

    public static void Dissolve()
    {
        if (Guild.IsLeader)
            Ask(Helpers.Language(DissolveQuestion), Operation(GuildOperation.Dissolve), isFinal: true);
        else
            GuildDialog.Tip(NoRightText);
    }

    /// <summary>`applicant` is 0 for all.</summary>
    public static void Answer(ApplicationAnswer answer, long applicant = 0)
    {
        if (!Guild.IsOfficer)
            GuildDialog.Tip(NoRightText);
        else
            GatewayClient.Inst.Send(new c2gs_apply_op_league { type = (int)answer, player_id = applicant });
    }

    static c2gs_op_role_league Operation(GuildOperation operation, long member = 0) => new() { type = (int)operation, role_id = member };

    static async void Ask(string question, IMessage request, bool isFinal)
    {
        if (await IStage.Current.Confirm(question, isDestructive: isFinal, confirmsLeft: true))
            GatewayClient.Inst.Send(request);
    }
}
