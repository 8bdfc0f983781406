namespace Willowgate.PracticeServer;

/// <summary>What a played role has to do with guilds.</summary>
public sealed class Membership : RoleState
{
    const int AttackSkill = 1;

    // Ids of `AttributeDef`.
    const int MaxHealth = (int)Attribute_Type.Max_Health;
    static readonly int[] s_defences =
    [
        (int)Attribute_Type.Phy_Defen, (int)Attribute_Type.Max_Phy_Defen, (int)Attribute_Type.Mag_Defen, (int)Attribute_Type.Max_Mag_Defen,
    ];

    /// <summary>What the role did today; its purchases by offer.</summary>
    sealed class Dealings
    {
        public int Donations { get; set; }
        public Dictionary<int, int> Purchases { get; } = [];
    }

    double _leftAt;

    public int OfflineSeconds => Owner!.IsOnline ? GuildMember.Online : (int)(Session.Server.Uptime - _leftAt);

    public Guild? Guild { get; private set; }
    public GuildMember? Member { get; private set; }
    public int Contribution { get; set; }

    /// <summary>The guilds that it has applied to.</summary>
    public HashSet<long> Applied { get; } = [];

    /// <summary>The row of each guild skill at its present level.</summary>
    public List<int> Skills { get; } = [.. League_skillDefManager.data.Values.Where(row => row.m_level == 1).Select(row => row.m_id)];

    public GuildRank Rank => Member?.Rank ?? GuildRank.Member;
    public Progress Progress => Of<Progress>();
    public int Career => Of<Role>().Career;
    public int Rebirth => Of<GrowthState>().Rebirth;

    /// <summary>What the guild's bonuses add to the experience of a kill, in parts of 10000.</summary>
    public int ExperienceBonus => ActiveBonuses.Sum(static row => row.m_exp);

    /// <summary>Bonuses and skills act while the role is in a guild that has their building.</summary>
    IEnumerable<League_cjgDef> ActiveBonuses =>
        Guild?.Buildings[Guild.BonusHall] > 0 ? Guild.Bonuses.Select(static id => League_cjgDefManager.data[id]) : [];

    IEnumerable<League_skillDef> ActiveSkills =>
        Guild?.Buildings[Guild.SkillHall] > 0 ? Skills.Select(static id => League_skillDefManager.data[id]) : [];

    public int Donations { get => Today<Dealings>().Donations; set => Today<Dealings>().Donations = value; }
    public Dictionary<int, int> Purchases => Today<Dealings>().Purchases;

    /// <summary>The role as a new member.</summary>
    public GuildMember Candidate(GuildRank rank = GuildRank.Member)
    {
        var role = Of<Role>();
        return new(role.Id, role.Name, role.Level, role.Career, role.Progress.Power) { Played = this, Rank = rank };
    }

    public void NoteLeaving() => _leftAt = Session.Server.Uptime;

    public void Push(IMessage message) => Send(message);

    public void Earn(int contribution)
    {
        Contribution += contribution;
        Member!.TotalContribution += contribution;
    }

    /// <summary>After a change of guild or rank.</summary>
    public void SyncRole() => (Of<Role>().Guild, Of<Role>().LeadsGuild) = (Guild?.Name ?? "", Rank == GuildRank.Leader);

    /// <summary>Puts the bonuses and the skills into the role's attributes, when it is online.</summary>
    public void ApplyEffects() => Owner!.RunWhenOnline(_ =>
    {
        var skills = ActiveSkills.SelectMany(static row => row.m_type == AttackSkill ? Progress.AttackIds : s_defences, static (row, id) =>
            (Id: id, Row: row)).ToList();
        Progress.SetBonuses("guild",
            ActiveBonuses.SelectMany(AttributesOf).Concat(skills.Select(static skill => (skill.Id, skill.Row.m_value))),
            skills.Select(static skill => (skill.Id, skill.Row.m_value_rate / 100.0)));
    });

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
            count = guild.Members.Count, max_count = guild.Row.m_max_num, fight = guild.Power, announcement = guild.Announcement,
            fund = guild.Fund, rank = Session.Server.Shared<Guilds>().ByPower.ToList().IndexOf(guild) + 1,
            role = (int)Rank, role_devote = Contribution, role_total_devote = Member!.TotalContribution, devote = Donations,
        };
        record.league_buildings.AddRange(guild.Buildings.Select(building =>
            new league_building { type = building.Key, level = building.Value }));
        record.league_props.AddRange(guild.Bonuses);
        return record;
    }

    public void PushGuildId() => SendSurely(new gs2c_player_single_property { type = (int)Property_Type.LeagueId, value = Guild?.Id ?? 0 });

    internal void Enter(Guild guild, GuildMember member)
    {
        (Guild, Member) = (guild, member);
        Applied.Clear();
        SyncRole();
        ApplyEffects();
    }

    internal void Leave()
    {
        (Guild, Member, Contribution) = (null, null, 0);
        SyncRole();
        ApplyEffects();
        PushGuildId();
    }

    static IEnumerable<(int Id, int Value)> AttributesOf(League_cjgDef row) =>
    [
        (MaxHealth, row.m_hp),
        .. Progress.AttackIds.Zip([row.m_phy_atk_min, row.m_phy_atk_max, row.m_magic_atk_min, row.m_magic_atk_max, row.m_dow_atk_min,
            row.m_dow_atk_max]),
        .. s_defences.Zip([row.m_phy_def, row.m_phy_def, row.m_magic_def, row.m_magic_def]),
    ];
}
