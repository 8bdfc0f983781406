namespace Willowgate.PracticeServer;

public enum GuildRank { Member, ViceLeader, Leader }

/// A member or an applicant: a role that is played, a neighbour, or only a name.
public sealed record GuildMember(long Id, string Name, int Level, int Career, int Power)
{
    public const int Online = -1;

    public GuildRank Rank { get; set; }
    public int TotalContribution { get; set; }
    public int OfflineSeconds { get; init; } = Online;
    public Neighbour? Neighbour { get; init; }
    public Membership? Played { get; init; }

    public static GuildMember Of(Neighbour neighbour) =>
        new(neighbour.Id, neighbour.Name, neighbour.Level, neighbour.Career, neighbour.Power) { Neighbour = neighbour };
}

public sealed class Guild(long id, string name)
{
    public const int MostViceLeaders = 2;

    public long Id => id;
    public string Name => name;
    public int Level { get; set; } = 1;
    public int Fund { get; set; }
    public string Announcement { get; set; } = "";
    public int LeastLevel { get; set; }
    public bool NeedsApproval { get; set; }
    public List<GuildMember> Members { get; } = [];
    public List<GuildMember> Applicants { get; } = [];

    /// The level of each building, by its type.
    public Dictionary<int, int> Buildings { get; } = new() { [1] = 0, [2] = 0, [3] = 0 };

    /// The row of each bonus at its present level.
    public List<int> Bonuses { get; } = [.. League_cjgDefManager.data.Values.Where(row => row.m_level == 1).Select(row => row.m_id)];

    internal GuildBosses Bosses { get; } = new();
    internal GuildWarehouse Warehouse { get; } = new();
    internal GuildLots Lots { get; } = new();

    public LeagueDef Row => LeagueDefManager.GetDataByID(Level)!;
    public bool IsFull => Members.Count >= Row.m_max_num;
    public int Power => Members.Sum(member => member.Power);
    public GuildMember Leader => Members.Find(member => member.Rank == GuildRank.Leader) ?? Members[0];

    public bool Admits(int level) => level >= LeastLevel && !IsFull;

    public void AddFund(int amount) => Fund = (int)Math.Clamp((long)Fund + amount, 0, Row.m_max_fund);

    /// To every member who is being played.
    public void Send(IMessage message) => Members.ForEach(member => member.Played?.Push(message));

    /// A line in the guild's chat channel.
    public void Tell(string text)
    {
        const int GuildChannel = 8;
        Send(new gs2c_chat_system { display_type = GuildChannel, args = { new chat_system { common_str = text } } });
    }

    public void Add(GuildMember member)
    {
        Members.Add(member);
        member.Neighbour?.Guild = Name;
        member.Played?.Enter(this, member);
    }

    public void Remove(GuildMember member)
    {
        Members.Remove(member);
        member.Neighbour?.Guild = "";
        member.Played?.Leave();
    }
}

/// What a played role has to do with guilds.
public sealed class Membership : RoleState
{
    const int GuildProperty = 22;

    int _day;
    int _donations;
    readonly Dictionary<int, int> _purchases = [];

    public Guild? Guild { get; private set; }
    public GuildMember? Member { get; private set; }
    public int Contribution { get; set; }

    /// The guilds that it has applied to.
    public HashSet<long> Applied { get; } = [];

    /// The row of each guild skill at its present level.
    public List<int> Skills { get; } = [.. League_skillDefManager.data.Values.Where(row => row.m_level == 1).Select(row => row.m_id)];

    public GuildRank Rank => Member?.Rank ?? GuildRank.Member;

    /// Today's donations, and today's purchases by offer.
    public int Donations { get => Today()._donations; set => Today()._donations = value; }
    public Dictionary<int, int> Purchases => Today()._purchases;

    /// The role as a new member.
    public GuildMember Candidate(GuildRank rank = GuildRank.Member)
    {
        var role = Session.Of<Role>();
        return new(role.Id, role.Name, role.Level, role.Career, role.Progress.Power) { Played = this, Rank = rank };
    }

    public void Push(IMessage message) => Send(message);

    public void PushProperty(int code, long value) =>
        Send(new gs2c_player_single_property_sync { player_id = Session.Of<Role>().Id, type = code, value = value });

    public void Earn(int contribution)
    {
        Contribution += contribution;
        Member!.TotalContribution += contribution;
    }

    /// After a change of guild or rank.
    public void SyncRole() => (Session.Of<Role>().Guild, Session.Of<Role>().LeadsGuild) = (Guild?.Name ?? "", Rank == GuildRank.Leader);

    public void PushRecord()
    {
        if (Record() is { } record)
            Send(new gs2c_get_league_info { league = record });
    }

    public league_info? Record()
    {
        if (Guild is not { } guild)
            return null;
        var record = new league_info
        {
            league_id = guild.Id, name = guild.Name, level = guild.Level, leader_id = guild.Leader.Id, leader_name = guild.Leader.Name,
            count = guild.Members.Count, max_count = guild.Row.m_max_num, fight = guild.Power, announcement = guild.Announcement, fund = guild.Fund,
            rank = Session.Server.Shared<Guilds>().ByPower.ToList().IndexOf(guild) + 1,
            role = (int)Rank, role_devote = Contribution, role_total_devote = Member!.TotalContribution, devote = Donations,
        };
        record.league_buildings.AddRange(guild.Buildings.Select(building => new league_building { type = building.Key, level = building.Value }));
        record.league_props.AddRange(guild.Bonuses);
        return record;
    }

    public void PushGuildId() => PushProperty(GuildProperty, Guild?.Id ?? 0);

    internal void Enter(Guild guild, GuildMember member)
    {
        (Guild, Member) = (guild, member);
        Applied.Clear();
        SyncRole();
    }

    internal void Leave()
    {
        (Guild, Member, Contribution) = (null, null, 0);
        SyncRole();
        PushGuildId();
    }

    Membership Today()
    {
        if (_day != Session.Server.Day)
        {
            (_day, _donations) = (Session.Server.Day, 0);
            _purchases.Clear();
        }
        return this;
    }
}

/// Requests that only a member can make.
static class GuildRequests
{
    /// Answers for a member of at least that rank; anybody else gets a tip. `answer` returns its refusal in words, or null.
    public static void OnGuild<T>(this Server server, GuildRank least, Func<Session, Guild, T, string?> answer) where T : class, IMessage, new() =>
        server.On<T>((session, request) =>
        {
            var membership = session.Of<Membership>();
            string? refusal = membership.Guild is not { } guild ? "你还没有加入帮会"
                : membership.Rank < least || session.Refusal != 0 ? "你没有这项权限"
                : answer(session, guild, request);
            if (refusal is not null)
                session.Tip(refusal);
        });

    /// A question that is never refused. Without a guild it goes unanswered: it may have crossed the news of an expulsion.
    public static void ReplyGuild<T>(this Server server, Func<Session, Guild, IMessage> answer) where T : class, IMessage, new() =>
        server.On<T>((session, _) =>
        {
            if (session.Of<Membership>().Guild is { } guild)
                session.Send(answer(session, guild));
        });

    /// Sends the reply; for the last line of an answer.
    public static string? Done(this Session session, IMessage reply)
    {
        session.Send(reply);
        return null;
    }
}
