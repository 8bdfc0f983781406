namespace Willowgate.PracticeServer;

public enum GuildRank { Member, ViceLeader, Leader }

/// <summary>A member or an applicant: a role that is played, a neighbour, or only a name.</summary>
public sealed record GuildMember(long Id, string Name, int Level, int Career, int Power)
{
    public const int Online = -1;

    // What can change of a played role follows the role.
    public int Level { get => Played?.Progress.Level ?? field; init; } = Level;
    public int Career { get => Played?.Career ?? field; init; } = Career;
    public int Power { get => Played?.Progress.Power ?? field; init; } = Power;
    public int Rebirth => Played?.Rebirth ?? Neighbour?.Of<GrowthState>().Rebirth ?? 0;

    public GuildRank Rank { get; set; }
    public int TotalContribution { get; set; }
    public int OfflineSeconds { get => Played?.OfflineSeconds ?? field; init; } = Online;
    public Neighbour? Neighbour { get; init; }
    public Membership? Played { get; init; }

    public static GuildMember Of(Neighbour neighbour) =>
        new(neighbour.Id, neighbour.Name, neighbour.Level, neighbour.Career, neighbour.Power) { Neighbour = neighbour };
}

public sealed class Guild(long id, string name)
{
    public const int MostViceLeaders = 2;

    /// <summary>The types of the buildings.</summary>
    public const int Shop = 1, BonusHall = 2, SkillHall = 3;

    public long Id => id;
    public string Name => name;
    public int Level { get; set; } = 1;
    public int Fund { get; set; }
    public string Announcement { get; set; } = "";
    public int LeastLevel { get; set; }
    public bool NeedsApproval { get; set; } = true;
    public List<GuildMember> Members { get; } = [];
    public List<GuildMember> Applicants { get; } = [];

    /// <summary>The level of each building, by its type.</summary>
    public Dictionary<int, int> Buildings { get; } = new() { [Shop] = 0, [BonusHall] = 0, [SkillHall] = 0 };

    /// <summary>The row of each bonus at its present level.</summary>
    public List<int> Bonuses { get; } = [.. League_cjgDefManager.data.Values.Where(row => row.m_level == 1).Select(row => row.m_id)];

    internal GuildBosses Bosses { get; } = new();
    internal GuildWarehouse Warehouse { get; } = new();
    internal GuildLots Lots { get; } = new();

    public LeagueDef Row => LeagueDefManager.GetDataByID(Level)!;
    public bool IsFull => Members.Count >= Row.m_max_num;
    public int Power => (int)Math.Min(Members.Sum(static member => (long)member.Power), int.MaxValue);
    public GuildMember Leader => Members.Find(member => member.Rank == GuildRank.Leader) ?? Members[0];

    public bool Admits(int level) => level >= LeastLevel && !IsFull;

    public void AddFund(int amount) => Fund = (int)Math.Clamp((long)Fund + amount, 0, Row.m_max_fund);

    /// <summary>To every member who is being played.</summary>
    public void Send(IMessage message) => Members.ForEach(member => member.Played?.Push(message));

    /// <summary>A line in the guild's chat channel.</summary>
    public void Tell(string text)
    {
        const int GuildChannel = 8;
        Send(new gs2c_chat_system { display_type = GuildChannel, args = { new chat_system { common_str = text } } });
    }

    /// <summary>After a bonus or a building has been raised.</summary>
    public void ApplyEffects() => Members.ForEach(static member => member.Played?.ApplyEffects());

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
