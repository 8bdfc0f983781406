namespace Willowgate.PracticeServer;

/// <summary>A mirror is made to the role's measure: its power as a share of his, the blows that it
/// stands, and those that he stands.</summary>
sealed record MirrorStrength(int PowerPercent, int BlowsTaken, int BlowsToKill)
{
    public static readonly MirrorStrength[] Offers = [new(80, 16, 60), new(100, 28, 30), new(125, 40, 22)];

    public int PowerAgainst(Session session) => (int)((long)session.Of<Progress>().Power * PowerPercent / 100);

    public FighterStrength Against(Session session)
    {
        var progress = session.Of<Progress>();
        int attack = progress.Attributes.GetValueOrDefault(Boards.AttackId(session.Of<Role>().Career));
        return new(Math.Max(attack, 1) * BlowsTaken, progress.MaxHealth / BlowsToKill, IgnoresDefence: true);
    }
}

/// <summary>One fight on the stage, from the challenge to the way home.</summary>
sealed class Duel(Session session, int rank, MirrorStrength strength)
{
    public const int Stage = 1006;

    const int MirrorCellsAway = 10, ExperienceId = 3, ExperiencePerLevel = 100, CoinsPerLevel = 50, FirstPlaceTitle = 3;
    const double CountdownSeconds = 3, CheckSeconds = 0.1, ReturnSeconds = 3, TipSeconds = 1;

    readonly ArenaLadder _ladder = session.Of<ArenaLadder>();
    readonly Progress _progress = session.Of<Progress>();
    readonly RoleLocation _place = session.Of<RoleLocation>();
    readonly OpenFight _mode = new(session.Of<Progress>());
    double _endsAt;

    public MirrorEntity? Mirror { get; private set; }

    Population World => session.Server.Shared<Population>();

    /// <summary>Also during a flight to another place of it.</summary>
    bool IsOnStage => _place.Map == Stage;

    public void Begin()
    {
        _ladder.Duel = this;
        _ladder.Challenges--;
        Restore();
        _mode.Begin();
        var cell = MapGrids.FreeCellNear(Stage, _place.At with { X = _place.At.X + MirrorCellsAway });
        Mirror = new(World, _ladder.At(rank), cell, session, strength) { FightsFrom = World.Now + CountdownSeconds };
        _endsAt = Mirror.FightsFrom + GlobalVariableDefManager.GetDataByID(1)!.m_arenatime;
        World.Add(Mirror);
        World.UpdateVisibility();
        var message = new gs2c_start_arena { challenges = _ladder.Challenges, mirror_id = Mirror.Id };
        message.mirror_skills.AddRange(RankingsFeature.SkillsOf(Mirror.Neighbour));
        session.SendSurely(message);
        Check(session);
    }

    /// <summary>The role has left: that is a loss, of which it hears when it is back.</summary>
    public void Abandon(Session left)
    {
        _ladder.Duel = null;
        World.Remove(Mirror!);
        _mode.End();
        left.After(0, now =>
        {
            session = now;
            End(isWon: false);
        });
    }

    public void End(bool isWon)
    {
        var (mirror, opponent) = (Mirror!, Mirror!.Neighbour);
        (_ladder.Duel, mirror.FightsFrom) = (null, double.PositiveInfinity);
        // After a login tips show only when the world does.
        if (!isWon && !IsOnStage)
            session.After(TipSeconds, static later => later.Tip("你离开了擂台，本场判负"));
        var line = new challenge_msg
        {
            name = session.Of<Role>().Name, mirror_name = opponent.Name, win = isWon ? 1 : 0, rank = isWon ? _ladder.Overtake(rank) : 0,
        };
        _ladder.Record.Add(line);
        int share = _progress.Level * (isWon ? 2 : 1), experience = share * ExperiencePerLevel, coins = share * CoinsPerLevel;
        session.SendSurely(new gs2c_end_arena { msg = line, exp = experience, exp_id = ExperienceId, coin = coins, coin_id = Purse.Coin });
        _mode.End();
        _progress.GainExperience(experience);
        session.Give(new Goods(Purse.Coin, coins));
        if (_ladder.Rank == 1)
            TitlesFeature.Grant(session, FirstPlaceTitle);
        session.Did(DeedKind.Duelled, opponent.Id, detail: line.win);
        session.Server.After(ReturnSeconds, () => World.Remove(mirror));
        session.After(ReturnSeconds, GoHome);
    }

    /// <summary>Whoever is on his way leaves by himself, flies to another place of the stage, or loses his connection and stays.</summary>
    void GoHome(Session now)
    {
        if (!IsOnStage || _ladder.Duel is not null)
            return;
        if (_place.IsOnMap)
        {
            Restore();
            now.Of<Travel>().AnnounceReturn();
        }
        now.After(CheckSeconds, GoHome);
    }

    /// <summary>The dead ask for their revival themselves.</summary>
    void Restore()
    {
        if (_progress.Health <= 0)
            return;
        _progress.Set(Property_Type.Hp, _progress.MaxHealth);
        _progress.Set(Property_Type.Mp, _progress.MaxMana);
    }

    /// <summary>The fight outlives a lost connection, and is judged when the role is back on a map.</summary>
    void Check(Session now)
    {
        if (_ladder.Duel != this)
            return;
        if (_place.IsOnMap)
            EndIfOver(now);
        now.After(CheckSeconds, Check);
    }

    /// <summary>`now` is the connection that the role has at present.</summary>
    public void EndIfOver(Session now)
    {
        session = now;
        if (Mirror!.Health <= 0 || _progress.Health <= 0 || !IsOnStage || World.Now >= _endsAt)
            End(isWon: Mirror.Health <= 0);
    }
}

/// <summary>The opponent on the stage. The challenger's client moves it and casts for it.</summary>
sealed class MirrorEntity : FighterEntity
{
    const int Mana = 2000, ReachSlack = 2;
    const double CooldownSlackSeconds = 0.1, IdleSeconds = 0.05;

    Cell? _goal;

    public MirrorEntity(Population world, Neighbour neighbour, Cell at, Session challenger, MirrorStrength strength)
        : base(world, neighbour, Duel.Stage, at, strength.Against(challenger))
    {
        neighbour.Describe(Record);
        (Record.hpmax, Record.mp, Record.mpmax, Record.fightingcapacity) = (MaxHealth, Mana, Mana, strength.PowerAgainst(challenger));
    }

    /// <summary>The uptime from which it fights and is fought.</summary>
    public double FightsFrom { get; set; }

    public override bool CanBeFought => base.CanBeFought && World.Now >= FightsFrom;

    public void RunTo(Cell cell) => _goal = cell;

    public void StopAt(Cell cell)
    {
        _goal = null;
        PlaceAt(cell, 0);
    }

    public void Cast(Session challenger, c2gs_mirror_use_skill request)
    {
        if (Health <= 0)
            return;
        var row = RankingsFeature.SkillsOf(Neighbour).Contains(request.skill_id) ? SkillDefManager.GetDataByID(request.skill_id) : null;
        if ((row is null ? "it does not have it" : Fault(challenger, row)) is { } fault)
        {
            challenger.Of<ArenaLadder>().Faults.Add(fault);
            challenger.Server.Print($"Skill {request.skill_id} of the mirror is refused: {fault}");
            return;
        }
        SyncProperty(Property_Type.Mp, Record.mp -= row!.m_mp);
        Strike(challenger, row, request.time);
    }

    string? Fault(Session challenger, SkillDef row) =>
        World.Now < FightsFrom - CooldownSlackSeconds ? "the fight has not begun"
        : World.Now < ReadyAt(row) - CooldownSlackSeconds ? "it is cooling down"
        : Record.mp < row.m_mp ? "too little mana"
        : Ground.Steps(At, challenger.Of<RoleLocation>().At) > row.m_distance_grid + ReachSlack ? "the target is too far"
        : null;

    /// <summary>The client shows the run by itself; the steps here only keep the place known.</summary>
    protected override IMessage? Step(Cell from, Cell to, double begins, double ends) => null;

    protected override IEnumerable<double> Behave()
    {
        while (true)
        {
            yield return _goal is { } goal && Ground.Toward(Map, At, goal) is { } next ? GoTo(next) : IdleSeconds;
            FinishStep();
        }
    }
}
