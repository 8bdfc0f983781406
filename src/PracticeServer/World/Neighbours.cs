using System.Collections;

namespace Willowgate.PracticeServer;

/// <summary>A simulated player.</summary>
public sealed class Neighbour
{
    readonly StateSet _states = new();

    /// <summary>Its index in `Server.Neighbours`.</summary>
    public required int Index { get; init; }

    /// <summary>The player id; the unit in the town has the same.</summary>
    public long Id => 900_001 + Index;
    public required string Name { get; init; }

    /// <summary>1 warrior, 2 mage, 3 taoist.</summary>
    public required int Career { get; init; }

    /// <summary>1 male, 0 female.</summary>
    public required int Sex { get; init; }
    public required int Level { get; set; }
    public int Vip { get; set; }

    /// <summary>Empty for none.</summary>
    public string Guild { get; set; } = "";

    /// <summary>Only those who are online walk the town.</summary>
    public bool IsOnline { get; init; }

    /// <summary>The item id of the coat.</summary>
    public int Coat { get; set; }

    /// <summary>The item id of the weapon.</summary>
    public int Weapon { get; set; }

    /// <summary>The row of the wings; 0 for none.</summary>
    public int Wings { get; set; }

    /// <summary>Others may fight him in the mode against evildoers from 100 on; from 300 on his name is red.</summary>
    public int PkValue { get; init; }

    /// <summary>The highest of each career is far ahead.</summary>
    public bool IsChampion { get; init; }

    /// <summary>With what equipment adds.</summary>
    public IReadOnlyDictionary<int, int> Attributes
    {
        get
        {
            const double GearAtTop = 1.2, ChampionLead = 3;
            double factor = (1 + GearAtTop * Level / Progress.MaxLevel) * (IsChampion ? ChampionLead : 1);
            return Progress.BaseAttributes(Career, Level).ToDictionary(static pair => pair.Key,
                pair => pair.Key == LootFeature.RangeAttribute ? pair.Value : (int)(pair.Value * factor));
        }
    }

    public int Power => Progress.PowerOf(Attributes);

    internal FighterStrength Strength
    {
        get
        {
            var own = Attributes;
            return new(own[Progress.MaxHealthId], own[Boards.AttackId(Career)]);
        }
    }

    /// <summary>A feature's own state of this neighbour.</summary>
    public T Of<T>() where T : class, new() => _states.Get<T>();

    /// <summary>Writes what others see of this neighbour.</summary>
    public void Describe(gs2c_look_info_player look)
    {
        look.name = Name;
        look.leaguename = Guild;
        look.level = Level;
        look.viplevel = Vip;
        look.value_flags = Career | Sex << 2;
        look.coat = Coat;
        look.weapon = Weapon;
        look.wing = Wings;
        Of<GrowthState>().Describe(look);
        look.fightingcapacity = Power;
    }
}

/// <summary>Two dozen simulated players. The same ones walk the town, chat, befriend, team up, rank, sell and fight in the arena.</summary>
public sealed class Neighbours : IReadOnlyList<Neighbour>
{
    const double AnswerSeconds = 1;
    const int FirstOffline = 18, WingsLevel = 80, HeronWings = 101, Outlaw = 6, OutlawPkValue = 400;

    static readonly (string Name, int Sex, int Level, string Guild)[] s_people =
    [
        ("小满", 0, 88, "青柳会"), ("楚天阔", 1, 100, "听涛阁"), ("白芷", 0, 92, "青柳会"), ("韩铁衣", 1, 97, "青柳会"),
        ("洛清秋", 0, 99, "听涛阁"), ("松间客", 1, 76, "青柳会"), ("燕归来", 1, 64, ""), ("江晚照", 0, 83, "青柳会"),
        ("半夏", 0, 45, "青柳会"), ("石敢当", 1, 94, "长风镖局"), ("温如玉", 1, 71, "青柳会"), ("云无心", 0, 96, "长风镖局"),
        ("阿蛮", 0, 23, ""), ("谢临渊", 1, 90, "听涛阁"), ("采薇", 0, 58, "青柳会"), ("孟千山", 1, 36, ""),
        ("林疏影", 0, 67, "长风镖局"), ("一壶酒", 1, 15, ""), ("霍去寒", 1, 98, "青柳会"), ("杜若", 0, 79, "青柳会"),
        ("钓雪翁", 1, 85, "听涛阁"), ("红绡", 0, 52, "青柳会"), ("方鹤年", 1, 61, "长风镖局"), ("青萝", 0, 31, ""),
    ];

    readonly Server _server;
    readonly Neighbour[] _all = [.. s_people.Select((_, index) => Make(index))];

    internal Neighbours(Server server) => _server = server;

    /// <summary>Whether they accept requests. The command `agree` sets it.</summary>
    public bool Agree { get; set; } = true;

    public int Count => _all.Length;
    public Neighbour this[int index] => _all[index];

    public Neighbour? Find(long id) => Array.Find(_all, neighbour => neighbour.Id == id);
    public Neighbour? Find(string name) => Array.Find(_all, neighbour => neighbour.Name == name);

    /// <summary>A role asks a neighbour for something. After a second `answer` gets the role's session
    /// and whether the neighbour agrees.</summary>
    public void Ask(Session asker, Action<Session, bool> answer) => asker.After(AnswerSeconds, session => answer(session, Agree));

    /// <summary>Shows a neighbour's new guild to those who see him, and to his friends and enemies.</summary>
    public void ShowGuild(Neighbour neighbour)
    {
        var world = _server.Shared<Population>();
        if (world.Entities.FirstOrDefault(entity => entity.Id == neighbour.Id) is { } entity)
            world.Broadcast(entity, new gs2c_player_single_property_sync
            {
                player_id = neighbour.Id, type = (int)Property_Type.LeagueId,
                value = _server.Shared<Guilds>().Find(neighbour.Guild)?.Id ?? 0,
            });
        foreach (var session in _server.Playing)
            FriendsFeature.ShowRecord(session, neighbour);
    }

    public IEnumerator<Neighbour> GetEnumerator() => _all.AsEnumerable().GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    static Neighbour Make(int index)
    {
        var (name, sex, level, guild) = s_people[index];
        int career = index % 3 + 1;
        return new()
        {
            Index = index,
            Name = name,
            Career = career,
            Sex = sex,
            Level = level,
            IsChampion = !s_people.Where((_, other) => other % 3 == index % 3).Any(other => other.Level > level),
            Vip = Math.Max(level - 60, 0) / 5,
            Guild = guild,
            IsOnline = index < FirstOffline,
            PkValue = index == Outlaw ? OutlawPkValue : 0,
            Coat = Role.DefaultCoat(career, level),
            Weapon = Role.DefaultWeapon(career, level),
            Wings = level >= WingsLevel && index % 2 == 1 ? HeronWings + index % 8 / 2 * 10 : 0,
        };
    }
}

/// <summary>A neighbour who walks around the town, and strikes back at whoever attacks him.</summary>
class NeighbourEntity : FighterEntity
{
    const int StrollCells = 2, ClearanceCells = StrollCells + 3, Walks = 1, Runs = 2, ChaseCells = 12;
    const double ReactionSeconds = 0.5, BreathSeconds = 0.5, FlinchPauseSeconds = 1.5;

    readonly Random _random;
    readonly SkillDef[] _skills;
    StateSet? _attacker;
    double _nextFlinchTime;

    public NeighbourEntity(Population world, Neighbour neighbour)
        : this(world, neighbour, Travel.Town, HomeOf(world, neighbour), neighbour.Strength) =>
        Id = neighbour.Id;

    protected NeighbourEntity(Population world, Neighbour neighbour, int map, Cell at, FighterStrength strength)
        : base(world, neighbour, map, at, strength)
    {
        Record.pk = neighbour.PkValue;
        _random = new(neighbour.Index);
        // The strongest first.
        _skills = [.. RankingsFeature.SkillsOf(neighbour).Reverse().Select(SkillDefManager.GetDataByID).OfType<SkillDef>()];
    }

    /// <summary>The role that he fights; null when one of them is dead or safe, or the role is hidden or too far from his home.</summary>
    Session? Opponent => Health > 0 && _attacker is { IsOnline: true, Session: { } role }
        && Population.IsInReach(role, Map, Home, ChaseCells)
        && !Fights.IsSafe(Map, At) && !Fights.IsSafe(Map, role.Of<RoleLocation>().At) ? role : null;

    public override IMessage Appearance()
    {
        Neighbour.Describe(Record);
        Record.hpmax = MaxHealth;
        return base.Appearance();
    }

    /// <summary>Repeated hits do not keep him from fighting.</summary>
    public override bool OnStruck(Session by, bool mayFlinch)
    {
        if (Opponent is null)
            Attack(by);
        bool flinches = Health <= 0 || (mayFlinch && World.Now >= _nextFlinchTime);
        if (flinches)
            _nextFlinchTime = World.Now + FlinchPauseSeconds;
        return flinches;
    }

    protected void Attack(Session role)
    {
        _attacker = role.States;
        if (Opponent is not null)
            Interrupt(World.Now, 0);
    }

    protected override IEnumerable<double> Behave()
    {
        while (true)
        {
            if (Opponent is not null)
                yield return ReactionSeconds;
            foreach (double seconds in Fight())
                yield return seconds;
            _attacker = null;
            foreach (double seconds in Rest())
            {
                yield return seconds;
                if (Health <= 0 || Opponent is not null)
                    break;
            }
        }
    }

    /// <summary>What he does while nobody attacks him.</summary>
    protected virtual IEnumerable<double> Rest()
    {
        yield return 4 + _random.NextDouble() * 12;
        foreach (double seconds in Go(Health > 0 ? NearHome(_random, StrollCells) : At, Walks))
            yield return seconds;
    }

    IEnumerable<double> Fight()
    {
        while (Opponent is { } role)
        {
            FinishStep();
            Gait = Runs;
            var cell = role.Of<RoleLocation>().At;
            if (Has(ConditionBit.Stunned))
                yield return 0.1;
            else if (Ground.Steps(At, cell) > _skills.Min(skill => skill.m_distance_grid))
                yield return Ground.Toward(Map, At, cell, static _ => true) is { } next ? GoTo(next) : BreathSeconds;
            else if (Array.Find(_skills, skill => World.Now >= ReadyAt(skill)) is not { } skill)
                yield return 0.1;
            else
            {
                Strike(role, skill, World.Timestamp(World.Now));
                yield return skill.m_animatingCD / 1000.0 + BreathSeconds;
            }
        }
        FinishStep();
    }

    /// <summary>On a spiral around the town's start, and away from all who are there already: a neighbour must not cover an NPC.</summary>
    static Cell HomeOf(Population world, Neighbour neighbour)
    {
        const double GoldenAngle = 2.4;
        const int Tries = 40;
        var middle = MapGrids.StartCell(Travel.Town);
        var home = middle;
        for (int turn = 0; turn < Tries; turn++)
        {
            double angle = Math.PI + (neighbour.Index + turn) * GoldenAngle, radius = 4 + neighbour.Index * 1.2 + turn * 0.25;
            home = MapGrids.FreeCellNear(Travel.Town,
                new(middle.X + (int)(Math.Cos(angle) * radius), middle.Z + (int)(Math.Sin(angle) * radius)));
            if (MapGrids.IsInPlainView(Travel.Town, home, StrollCells)
                && world.Entities.All(other => other.Map != Travel.Town || Ground.Steps(other.Home, home) >= ClearanceCells))
                break;
        }
        return home;
    }
}

sealed class NeighboursFeature : IServerFeature
{
    public void Register(Server server) =>
        server.Command("agree", "whether the other players accept what they are asked", (bool agrees) => server.Neighbours.Agree = agrees);
}
