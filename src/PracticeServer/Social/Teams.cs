namespace Willowgate.PracticeServer;

/// <summary>A team of neighbours, and perhaps the role. The members are player ids, in the order of their joining.</summary>
public sealed class Party(long id, long leader)
{
    public const int Capacity = 5;

    public long Id { get; } = id;
    public long Leader { get; set; } = leader;
    public List<long> Members { get; } = [leader];
}

/// <summary>The teams that one role meets: its own, and those of the neighbours.</summary>
public sealed class Teams : RoleState
{
    static readonly int[][] s_neighbourTeams = [[1, 4, 13], [9, 11], [3, 5, 7, 10]];

    long _lastId = 5000;

    /// <summary>It accepts invitations and applications without asking.</summary>
    public bool IsAutomatic { get; set; } = true;

    /// <summary>The health of mates who were hurt.</summary>
    public Dictionary<long, int> Health { get; } = [];

    /// <summary>Who waits for the role's answer.</summary>
    public List<long> Asking { get; } = [];

    public List<Party> All => field ??= [.. s_neighbourTeams.Select(Gather)];

    public Party? Own => Of(Session.Role);
    public bool Leads => Own?.Leader == Session.Role;

    public Party? Of(long player) => All.Find(party => party.Members.Contains(player));

    /// <summary>Founds the role's team.</summary>
    public Party Create()
    {
        var party = Found(Session.Role);
        Send(Describe(party));
        return party;
    }

    /// <summary>The role joins a neighbour's team, which is founded if need be.</summary>
    public void Join(Neighbour neighbour)
    {
        if (Own is not null)
            Session.Tip("你已经在队伍中了");
        else if ((Of(neighbour.Id) ?? Found(neighbour.Id)) is var party && HasRoom(party))
        {
            party.Members.Add(Session.Role);
            Send(Describe(party));
        }
    }

    /// <summary>A neighbour joins the role's team, which is founded if need be.</summary>
    public void Admit(Neighbour neighbour)
    {
        bool isNew = Own is null;
        if (Of(neighbour.Id) is not null)
            Session.Tip("对方已经有队伍了");
        else if ((Own ?? Found(Session.Role)) is var party && HasRoom(party))
        {
            party.Members.Add(neighbour.Id);
            Send(isNew ? Describe(party) : new gs2c_add_team_member { member = Describe(neighbour.Id) });
        }
    }

    /// <summary>Takes a member out of the role's team without a message. The next one leads in place of the leader.</summary>
    public void Remove(long member)
    {
        var party = Own!;
        party.Members.Remove(member);
        if (party.Members.Count == 0)
            All.Remove(party);
        else if (party.Leader == member)
            HandOver(party, party.Members[0]);
    }

    public void HandOver(Party party, long leader)
    {
        party.Leader = leader;
        if (party == Own)
            Send(new gs2c_assignment_leader { leader_id = leader });
    }

    public gs2c_team_info Describe(Party party)
    {
        var info = new gs2c_team_info { team_id = party.Id, leader_id = party.Leader };
        info.member_list.AddRange(party.Members.Select(Describe));
        return info;
    }

    public team_member_info Describe(long member)
    {
        const int MaxHealth = (int)Attribute_Type.Max_Health;
        if (Session.Server.Neighbours.Find(member) is { } mate)
            return new()
            {
                id = member, name = mate.Name, level = mate.Level, career = mate.Career, sex = mate.Sex, fight = mate.Power,
                reinlevel = mate.Rebirth, leaguename = mate.Guild, hp = Health.GetValueOrDefault(member, mate.Attributes[MaxHealth]),
                max_hp = mate.Attributes[MaxHealth],
            };
        var role = Session.Of<Role>();
        return new()
        {
            id = member, name = role.Name, level = role.Level, career = role.Career, sex = role.Sex, fight = role.Progress.Power,
            reinlevel = Session.Of<GrowthState>().Rebirth, leaguename = role.Guild, hp = role.Progress.Health,
            max_hp = role.Progress.MaxHealth,
        };
    }

    bool HasRoom(Party party)
    {
        if (party.Members.Count >= Party.Capacity)
            Session.Tip("队伍已满");
        return party.Members.Count < Party.Capacity;
    }

    Party Found(long leader)
    {
        All.Add(new(++_lastId, leader));
        return All[^1];
    }

    Party Gather(int[] neighbours)
    {
        var party = new Party(++_lastId, Session.Server.Neighbours[neighbours[0]].Id);
        party.Members.AddRange(neighbours[1..].Select(index => Session.Server.Neighbours[index].Id));
        return party;
    }
}
