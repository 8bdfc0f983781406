namespace Willowgate.PracticeServer;

/// <summary>Finding, founding and joining a guild, and its members and ranks.</summary>
sealed class GuildsFeature : IServerFeature
{
    public enum Operation { Appoint = 1, Expel, Leave, Dismiss, Dissolve }

    const int PageSize = 10, Recommended = 2, ByName = 3, LongestName = 6, LongestAnnouncement = 200;
    const int Accept = 1, AcceptAll = 2, Refuse = 3, RefuseAll = 4;

    public void Register(Server server)
    {
        var guilds = server.Shared<Guilds>();
        server.Furnishing += guilds.Furnish;
        server.Entering += (session, property) =>
        {
            guilds.Seed(server.Neighbours);
            var membership = session.Of<Membership>();
            (property.league_id, property.league_name, property.league_role) =
                (membership.Guild?.Id ?? 0, membership.Guild?.Name ?? "", (int)membership.Rank);
        };
        server.WentOffline += static session => session.Of<Membership>().NoteLeaving();
        server.TimeChanged += static session => session.Of<Membership>().PushRecord();
        server.DayBegan += AttractApplicant;
        server.On<c2gs_get_league_list>(List);
        server.On<c2gs_create_league>(Found);
        server.On<c2gs_apply_league>(Apply);
        server.On<c2gs_get_league_info>(static (session, _) => session.Of<Membership>().PushRecord());
        server.ReplyGuild<c2gs_get_league_member>(Members);
        server.ReplyGuild<c2gs_open_apply_league>(Applicants);
        server.OnGuild<c2gs_apply_op_league>(GuildRank.ViceLeader, Answer);
        server.OnGuild<c2gs_op_role_league>(GuildRank.Member, Operate);
        server.OnGuild<c2gs_change_leader_league>(GuildRank.Leader, static (_, guild, request) => HandOver(guild, request.role_id));
        server.OnGuild<c2gs_announcement_league>(GuildRank.Leader, static (_, guild, request) =>
        {
            guild.Announcement = request.announcement[..Math.Min(request.announcement.Length, LongestAnnouncement)];
            return null;
        });
        server.OnGuild<c2gs_manager_league>(GuildRank.ViceLeader, static (_, guild, request) =>
        {
            (guild.LeastLevel, guild.NeedsApproval) = (Math.Clamp(request.limit, 0, Progress.MaxLevel), request.agree == 0);
            return null;
        });
    }

    /// <summary>At once where nobody has to approve; else the officers hear of it.</summary>
    public static void TakeApplication(Server server, Guild guild, GuildMember applicant)
    {
        if (!guild.NeedsApproval)
        {
            Admit(server, guild, applicant);
            return;
        }
        guild.Applicants.Add(applicant);
        foreach (var officer in guild.Members.Where(member => member.Rank != GuildRank.Member))
            officer.Played?.Push(new gs2c_apply_league { league_id = (long)GuildApplication.New });
    }

    /// <summary>Carries an operation out and tells all members, whoever ordered it.</summary>
    public static void Perform(Server server, Guild guild, Operation operation, GuildMember member)
    {
        GuildMember[] leaving = operation switch
        {
            Operation.Dissolve => [.. guild.Members],
            Operation.Expel or Operation.Leave => [member],
            _ => [],
        };
        guild.Send(new gs2c_op_role_league { type = (int)operation, role_id = member.Id });
        if (operation == Operation.Dissolve)
            server.Shared<Guilds>().Dissolve(guild);
        else if (operation is Operation.Expel or Operation.Leave)
            guild.Remove(member);
        else
            member.Rank = operation == Operation.Appoint ? GuildRank.ViceLeader : GuildRank.Member;
        foreach (var neighbour in leaving.Select(static one => one.Neighbour).OfType<Neighbour>())
            server.Neighbours.ShowGuild(neighbour);
        PushRecords(guild);
        if (operation == Operation.Appoint && guild.Applicants.Count > 0)
            member.Played?.Push(new gs2c_apply_league { league_id = (long)GuildApplication.New });
    }

    public static string? HandOver(Guild guild, long to)
    {
        var old = guild.Leader;
        if (guild.Members.Find(member => member.Id == to && member != old) is not { } heir)
            return "帮会里没有这位成员";
        (old.Rank, heir.Rank) = (GuildRank.Member, GuildRank.Leader);
        guild.Send(new gs2c_change_leader_league { new_leader_id = heir.Id, new_leader_name = heir.Name, old_leader_id = old.Id });
        PushRecords(guild);
        return null;
    }

    static void PushRecords(Guild guild) => guild.Members.ForEach(static member =>
    {
        member.Played?.SyncRole();
        member.Played?.PushRecord();
    });

    static void List(Session session, c2gs_get_league_list request)
    {
        int level = session.Of<Role>().Level;
        var found = session.Server.Shared<Guilds>().ByPower.Where(guild => request.type switch
        {
            Recommended => guild.Admits(level),
            ByName => guild.Name.Contains(request.name, StringComparison.Ordinal),
            _ => true,
        });
        var reply = new gs2c_get_league_list { page = request.page };
        reply.league_list.AddRange((found.Chunk(PageSize).ElementAtOrDefault(request.page - 1) ?? []).Select(guild => new league
        {
            id = guild.Id, name = guild.Name, level = guild.Level, leader = guild.Leader.Name, limit = guild.LeastLevel,
            count = guild.Members.Count, max_count = guild.Row.m_max_num, total_fight = guild.Power,
            isleaderonline = guild.Leader.OfflineSeconds == GuildMember.Online ? 1 : 0, auto_agree = guild.NeedsApproval ? 0 : 1,
            has_apply = session.Of<Membership>().Applied.Contains(guild.Id) ? 1 : 0,
        }));
        session.Send(reply);
    }

    static void Found(Session session, c2gs_create_league request)
    {
        var (guilds, membership) = (session.Server.Shared<Guilds>(), session.Of<Membership>());
        string? refusal = membership.Guild is not null ? "你已经有帮会了"
            : request.name.Length is 0 or > LongestName || session.Refusal != 0 ? "这个名字不能使用"
            : guilds.Find(request.name) is not null ? "已经有同名的帮会了"
            : !session.TryPay(GlobalVariableDefManager.GetDataByID(1)!.m_guildItem) ? "建会令不足，可在商城购买"
            : null;
        if (refusal is not null)
        {
            session.Tip(refusal);
            return;
        }
        var guild = guilds.Found(request.name);
        guild.Add(membership.Candidate(GuildRank.Leader));
        session.Send(new gs2c_create_league { league = membership.Record() });
        membership.PushGuildId();
        session.Did(DeedKind.Joined, guild.Id);
    }

    /// <summary>The first guild that has room for the role takes it after a second; after `agree off` all refuse.</summary>
    static void Apply(Session session, c2gs_apply_league request)
    {
        var membership = session.Of<Membership>();
        int level = session.Of<Role>().Level;
        bool isToAll = request.league_id == (long)GuildApplication.ToAll;
        Guild[] asked = [.. session.Server.Shared<Guilds>().ByPower.Where(guild => isToAll || guild.Id == request.league_id)];
        if (membership.Guild is not null || !asked.Any(guild => guild.Admits(level)))
        {
            session.Tip(membership.Guild is not null ? "你已经有帮会了" : asked is [{ IsFull: true }] ? "该帮会人数已满" : "你还不符合入会条件");
            return;
        }
        membership.Applied.UnionWith(asked.Select(guild => guild.Id));
        session.Send(new gs2c_apply_league { league_id = isToAll ? (long)GuildApplication.SentToAll : request.league_id });
        session.Server.Neighbours.Ask(session, (later, agrees) =>
        {
            if (!agrees)
            {
                membership.Applied.ExceptWith(asked.Select(guild => guild.Id));
                later.Send(new gs2c_apply_op_league { type = Refuse, player_id = later.Role });
                return;
            }
            if (membership.Guild is not null
                || asked.FirstOrDefault(guild => guild.Members.Count > 0 && guild.Admits(level)) is not { } guild)
                return;
            guild.Add(membership.Candidate());
            membership.PushGuildId();
            later.Send(new gs2c_apply_op_league { type = Accept, player_id = membership.Member!.Id });
            guild.Tell($"{membership.Member.Name}加入了帮会");
            later.Did(DeedKind.Joined, guild.Id);
        });
    }

    static IMessage Members(Session session, Guild guild)
    {
        var reply = new gs2c_get_league_member();
        reply.members.AddRange(guild.Members.Select(member => Wire(member, guild.Name)));
        return reply;
    }

    static IMessage Applicants(Session session, Guild guild)
    {
        var reply = new gs2c_open_apply_league();
        if (session.Of<Membership>().Rank != GuildRank.Member)
            reply.applys.AddRange(guild.Applicants.Select(applicant => Wire(applicant, "")));
        return reply;
    }

    static league_member Wire(GuildMember member, string guild) => new()
    {
        id = member.Id, name = member.Name, level = member.Level, career = member.Career, fight = member.Power, role = (int)member.Rank,
        total_devote = member.TotalContribution, online = member.OfflineSeconds, leaguename = guild, reinlev = member.Rebirth,
    };

    static string? Answer(Session session, Guild guild, c2gs_apply_op_league request)
    {
        var answered = guild.Applicants.FindAll(applicant => request.type is AcceptAll or RefuseAll || applicant.Id == request.player_id);
        foreach (var applicant in answered)
        {
            if (request.type is Accept or AcceptAll)
            {
                if (guild.IsFull)
                    return "帮会人数已满";
                Admit(session.Server, guild, applicant);
            }
            guild.Applicants.Remove(applicant);
            session.Send(new gs2c_apply_op_league { type = request.type, player_id = applicant.Id });
        }
        return answered.Count == 0 ? "没有待处理的申请" : null;
    }

    static void Admit(Server server, Guild guild, GuildMember applicant)
    {
        applicant.TotalContribution = 0;
        guild.Add(applicant);
        guild.Tell($"{applicant.Name}加入了帮会");
        if (applicant.Neighbour is { } neighbour)
            server.Neighbours.ShowGuild(neighbour);
    }

    /// <summary>Each day somebody new wants to join the guild that a role leads, if nobody waits for an answer there.</summary>
    static void AttractApplicant(Session session)
    {
        if (session.Of<Membership>() is { Rank: GuildRank.Leader, Guild: { IsFull: false, Applicants.Count: 0 } guild } leader)
            TakeApplication(session.Server, guild,
                session.Server.Shared<Guilds>().MakeUp(Math.Max(guild.LeastLevel, leader.Progress.Level)));
    }

    static string? Operate(Session session, Guild guild, c2gs_op_role_league request)
    {
        var (self, operation) = (session.Of<Membership>().Member!, (Operation)request.type);
        var target = operation is Operation.Leave or Operation.Dissolve ? self : guild.Members.Find(member => member.Id == request.role_id);
        if (target is null)
            return "帮会里没有这位成员";
        bool isLeader = self.Rank == GuildRank.Leader;
        bool isAllowed = operation switch
        {
            Operation.Appoint => isLeader && target.Rank == GuildRank.Member,
            Operation.Dismiss => isLeader && target.Rank == GuildRank.ViceLeader,
            Operation.Expel => self.Rank > target.Rank,
            Operation.Leave => !isLeader,
            Operation.Dissolve => isLeader,
            _ => false,
        };
        if (!isAllowed)
            return "你没有这项权限";
        if (operation == Operation.Appoint && guild.Members.Count(member => member.Rank == GuildRank.ViceLeader) >= Guild.MostViceLeaders)
            return "副会长最多两位";
        Perform(session.Server, guild, operation, target);
        return null;
    }
}
