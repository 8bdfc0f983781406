namespace Willowgate.PracticeServer;

/// <summary>One stay of one role on an activity's map. What it has spawned leaves with it.</summary>
abstract class ActivityRun(Session session, ActivityDef activity)
{
    protected const int PackSize = 10;

    /// <summary>So many seconds of a day earn the prize where kills do not.</summary>
    protected const int PrizeSeconds = 60;

    /// <summary>Between the end and the way home: enough to read what was won, and to pick up the loot.</summary>
    const int SecondsAfterEnd = 8;

    /// <summary>After the arrival: a tip that comes sooner goes by while the map still appears.</summary>
    const int SecondsUntilSeen = 2;

    const string PrizeTaken = "今天的奖励已经领过了";

    /// <summary>What a role has been paid today, by activity and place: the prize that the hall shows is 0.</summary>
    sealed class Paid : HashSet<(int Activity, int Place)>;

    /// <summary>The kills or seconds of the day that count for a prize, by activity.</summary>
    sealed class Efforts : Dictionary<int, int>;

    readonly StateSet _states = session.States;
    readonly List<Entity> _spawned = [];

    /// <summary>Before this stay.</summary>
    readonly bool _wasPaid = session.Today<Paid>().Contains((activity.m_iD, 0));

    bool _hasEarned;
    int? _endsAt;

    /// <summary>The role's present connection.</summary>
    protected Session Session => _states.Session!;
    protected ActivityDef Activity => activity;
    protected int Map => ActivityVisit.MapOf(activity);
    protected Population World => Session.Server.Shared<Population>();
    protected IEnumerable<WildMonster> Monsters => _spawned.OfType<WildMonster>();
    protected int MonstersLeft => Monsters.Count(monster => monster.Health > 0);

    /// <summary>Since the arrival.</summary>
    protected int Seconds { get; private set; }

    /// <summary>What `PayPrize` pays.</summary>
    protected virtual Goods[] Winnings => PrizeOf(Session, activity);

    /// <summary>What the daily hall shows as the activity's rewards.</summary>
    public static Goods[] PrizeOf(Session session, ActivityDef activity) => Prize.Of(session, activity)[0].Rewards;

    /// <summary>By the kind of the activity's map; null where nothing happens by itself.</summary>
    public static ActivityRun? For(Session session, ActivityDef activity) => ActivityVisit.KindOf(activity) switch
    {
        Map_Type.World_Map => new SiegeRun(session, activity),
        Map_Type.Copy_Map => new CaveRun(session, activity),
        Map_Type.Feast => new FeastRun(session, activity),
        Map_Type.FamTreasure => new TreasureRun(session, activity),
        Map_Type.AreaFight or Map_Type.NightFight => new BrawlRun(session, activity),
        Map_Type.RewardMap => new HuntRun(session, activity),
        Map_Type.Duchuangtianya => new LoneRun(session, activity),
        Map_Type.KFBoss or Map_Type.WorldBoss => new BossRun(session, activity),
        Map_Type.TaoTuoShilian => new TrialRun(session, activity),
        Map_Type.Castle => new CastleRun(session, activity),
        _ => null,
    };

    public virtual void Begin() { }

    /// <summary>Sends what the client shows: after the beginning, and again after a lost connection.</summary>
    public virtual void Report() { }

    /// <summary>False when the role has risen where he fell as often as he may.</summary>
    public virtual bool HasRevival => true;
    public virtual void CountRevival() { }

    /// <summary>The role has killed a monster of this row.</summary>
    public virtual void OnKill(long monster) { }

    public void Tick()
    {
        Seconds++;
        // Before he fights for it once more, not only after the last monster.
        if (Seconds == SecondsUntilSeen && _wasPaid)
            Session.Tip(PrizeTaken);
        OnSecond();
        if (Seconds >= _endsAt && Session.Of<Progress>().Health > 0)
            Leave();
    }

    public virtual void End()
    {
        _spawned.ForEach(World.Remove);
        // Whoever does it all once more is told that he has had the prize.
        if (IsPaid())
            Session.Today<Efforts>().Remove(activity.m_iD);
    }

    protected virtual void OnSecond() { }

    protected virtual void Leave() => Session.Of<Travel>().AnnounceReturn();

    /// <summary>Nothing is left to do here: soon the role goes home.</summary>
    protected void EndSoon()
    {
        _endsAt = Seconds + SecondsAfterEnd;
        Session.Tip($"{activity.m_des}已完成，{SecondsAfterEnd}秒后离开");
    }

    /// <summary>What there is to do is the first of the hall's rules. The player reads it on a banner, and then in the chat.</summary>
    public void Explain()
    {
        const int Banner = 3;
        string rule = LanguageDefManager.GetDataByID(Cells.Numbers(activity.m_details)[0][0])!.m_chinese;
        Session.Send(new gs2c_chat_system
        {
            display_type = Banner, args = { new chat_system { common_str = rule.Replace("/n", "", StringComparison.Ordinal) } },
        });
    }

    protected bool IsPaid(int place = 0) => Session.Today<Paid>().Contains((activity.m_iD, place));

    /// <summary>This stay has earned the prize, which is paid once a day. False when it had earned it before.</summary>
    protected bool PayPrize()
    {
        if (_hasEarned)
            return false;
        _hasEarned = true;
        Pay(0, Winnings);
        return true;
    }

    /// <summary>Counts one more kill or second. True when so many of the day have earned the prize, in one stay or in several.</summary>
    protected bool Earns(int needed)
    {
        var today = Session.Today<Efforts>();
        return (today[activity.m_iD] = today.GetValueOrDefault(activity.m_iD) + 1) == needed;
    }

    protected void Complete()
    {
        Pay(0, Winnings);
        Session.Tip($"{activity.m_des}已完成");
    }

    protected void Pay(int place, Goods[] rewards)
    {
        if (Session.Today<Paid>().Add((activity.m_iD, place)))
            Session.GiveOrMail(activity.m_des, rewards);
        else
            Session.Tip(PrizeTaken);
    }

    protected void Spawn(Entity entity)
    {
        _spawned.Add(entity);
        World.Add(entity);
    }

    /// <summary>Shares so many monsters among the map's rows of `MonsterrefreshDef`.</summary>
    protected void SpawnMonsters(int count)
    {
        var spots = MonsterrefreshDefManager.data.Values.Where(spot => spot.m_map_id == Map).ToList();
        foreach (var spot in spots)
            SpawnPack(spot.m_monster_id, new(spot.m_bornx, spot.m_borny), count / spots.Count);
    }

    protected void SpawnPack(int monster, Cell around, int count, double respawnSeconds = 0)
    {
        for (int i = 0; i < count; i++)
            Spawn(new WildMonster(World, Map, PlaceNear(around, i), MonsterPropertyDefManager.GetDataByID(monster)!, respawnSeconds));
    }

    /// <summary>On a spiral, whose first place is the middle.</summary>
    protected Cell PlaceNear(Cell middle, int index)
    {
        const double GoldenAngle = 2.4, Spacing = 1.6;
        var (sin, cos) = Math.SinCos(index * GoldenAngle);
        double radius = Spacing * Math.Sqrt(index);
        return MapGrids.FreeCellNear(Map, new(middle.X + (int)Math.Round(cos * radius), middle.Z + (int)Math.Round(sin * radius)));
    }
}

/// <summary>The role kills so many monsters of one kind for the prize, and may stay.</summary>
abstract class PackRun(Session session, ActivityDef activity, int monster, int needed) : ActivityRun(session, activity)
{
    public override void OnKill(long killed)
    {
        if (killed == monster && Earns(needed))
            Complete();
    }
}

/// <summary>The cave has its own monsters, and is entered as a copy.</summary>
sealed class CaveRun(Session session, ActivityDef activity) : PackRun(session, activity, monster: 2005, PackSize);

/// <summary>Wolves raid the clearing south of the town gate.</summary>
sealed class SiegeRun(Session session, ActivityDef activity) : PackRun(session, activity, Raider, Raiders)
{
    const int Raider = 80013, Raiders = 12, RespawnSeconds = 20;

    static readonly Cell s_clearing = new(16, 74);

    public override void Begin() => SpawnPack(Raider, s_clearing, Raiders, RespawnSeconds);
}

/// <summary>Monsters guard a treasure, which the role gets when the last has fallen.</summary>
sealed class TreasureRun(Session session, ActivityDef activity) : ActivityRun(session, activity)
{
    public override void Begin()
    {
        SpawnMonsters(PackSize);
        Session.Send(new gs2c_activity_map_award { activity_id = Activity.m_iD });
    }

    public override void Report() => Session.AnswerNpc(NpcValue.Kills, MonstersLeft);

    public override void OnKill(long monster)
    {
        Report();
        if (MonstersLeft > 0)
            return;
        bool isFirst = !IsPaid();
        if (PayPrize())
            EndSoon();
        if (!isFirst)
            return;
        var won = new gs2c_activity_map_award_update { activity_id = Activity.m_iD };
        won.items.AddRange(Winnings.Select(goods => new activity_map_award { item_id = goods.Id, item_number = goods.Count }));
        Session.Send(won);
    }
}

/// <summary>The lone trial counts the kills, and pays after the last.</summary>
sealed class LoneRun(Session session, ActivityDef activity) : ActivityRun(session, activity)
{
    public override void Begin() => SpawnMonsters(PackSize);

    public override void OnKill(long monster)
    {
        Report();
        if (MonstersLeft == 0 && PayPrize())
            EndSoon();
    }

    public override void Report() => Session.AnswerNpc(NpcValue.Kills, PackSize - MonstersLeft);
}

/// <summary>The escape trial, which is left with its prize from 500 points on.</summary>
sealed class TrialRun(Session session, ActivityDef activity) : ActivityRun(session, activity)
{
    const int KillPoints = 100, PointsNeeded = 500;

    int _score;

    public override void Begin() => SpawnMonsters(PackSize);

    public override void Report() => SetScore(_score);

    public override void OnKill(long monster)
    {
        SetScore(_score + KillPoints);
        if (MonstersLeft == 0 && PayPrize())
            EndSoon();
    }

    public void SetScore(int score) => Session.AnswerNpc(NpcResult.TrialState, _score = score, MonstersLeft);

    /// <summary>Whoever has the points gets the prize, whichever way he leaves.</summary>
    public override void End()
    {
        if (_score >= PointsNeeded)
            PayPrize();
        base.End();
    }

    public void Finish()
    {
        if (_score < PointsNeeded)
        {
            Session.Tip("积分不足");
            return;
        }
        PayPrize();
        // He is on his way at a second press, but not when the way was lost with the connection.
        if (Session.Of<RoleLocation>().IsOnMap)
            Leave();
    }
}

/// <summary>The hunt of one boss. The first hit earns the participant's reward, the kill the other two.</summary>
sealed class HuntRun(Session session, ActivityDef activity) : ActivityRun(session, activity)
{
    const int Participation = 1;

    bool _hasHit;

    /// <summary>For the owner, the fighter and the participant.</summary>
    static Goods[] Rewards => Goods.Parse(GlobalVariableDefManager.GetDataByID(1)!.m_world_boss_rand_rward);

    protected override Goods[] Winnings => [.. base.Winnings, .. Rewards[..2]];

    public override void Begin() => SpawnMonsters(1);

    public override void OnKill(long monster)
    {
        if (MonstersLeft > 0)
            return;
        TakePart();
        if (PayPrize())
            EndSoon();
        Report();
    }

    public override void Report()
    {
        int killed = IsPaid() ? 1 : 0;
        Session.AnswerNpc(NpcValue.Kills, Session.Server.Playing.Count(other => other.Of<RoleLocation>().Map == Map));
        string owner = _hasHit ? Session.Of<Role>().Name : "";
        Session.Send(new gs2c_get_award
        {
            gui_shu = killed, yong_dou = killed, can_yu = IsPaid(Participation) ? 1 : 0, gui_shu_name = owner,
        });
    }

    protected override void OnSecond()
    {
        if (_hasHit || Monsters.All(boss => boss.Health == boss.MaxHealth))
            return;
        TakePart();
        Report();
    }

    void TakePart()
    {
        if (!_hasHit)
            Pay(Participation, Rewards[2..]);
        _hasHit = true;
    }
}

/// <summary>A stay with a score board, which is sent every five seconds.</summary>
abstract class ScoreRun(Session session, ActivityDef activity) : ActivityRun(session, activity)
{
    const int BoardSeconds = 5, RivalCount = 6;

    public static readonly Map_Type[] MapKinds = [Map_Type.AreaFight, Map_Type.NightFight, Map_Type.KFBoss, Map_Type.WorldBoss];

    public Board Board => Session.Server.Shared<Boards>().RankByValue(Session, Score, Rivals.Select(rival => (rival, ScoreOf(rival))));

    protected Map_Type MapKind => MapDefManager.GetDataByID(Map)!.Kind;
    protected IEnumerable<Neighbour> Rivals => field ??= [.. Session.Server.Neighbours.Where(IsRival).Take(RivalCount)];
    protected abstract int Score { get; }

    protected virtual bool IsRival(Neighbour neighbour) => true;

    protected virtual int ScoreOf(Neighbour rival) => (Seconds / BoardSeconds + 1) * (rival.Index * 5 % RivalCount + 1);

    protected override void OnSecond()
    {
        if (Seconds % BoardSeconds == 0)
            Session.Server.Shared<Boards>().Send(Session, (int)MapKind);
    }
}

/// <summary>One boss, whose death pays the prize, and a board by damage.</summary>
sealed class BossRun(Session session, ActivityDef activity) : ScoreRun(session, activity)
{
    const int RivalDamage = 20;

    protected override int Score => Monsters.Sum(boss => boss.MaxHealth - boss.Health);

    public override void Begin() => SpawnMonsters(1);

    public override void OnKill(long monster)
    {
        if (MonstersLeft == 0 && PayPrize())
            EndSoon();
    }

    protected override int ScoreOf(Neighbour rival) => base.ScoreOf(rival) * RivalDamage;
}

/// <summary>Six neighbours who score by themselves, while the role scores by killing them. Each is as strong as the weakest opponent in the
/// arena. The night battle has two camps.</summary>
class BrawlRun(Session session, ActivityDef activity) : ScoreRun(session, activity)
{
    const int Revives = 5, KillPoints = 10, CellsFromGate = 10, KillsForPrize = 3;

    readonly OpenFight _mode = new(session.Of<Progress>());
    int _kills, _revivesLeft = Revives;

    protected override int Score => _kills * KillPoints;

    protected override int ScoreOf(Neighbour rival) => (1 + base.ScoreOf(rival) / KillPoints) * KillPoints;

    public override void Begin()
    {
        var gate = MapGrids.StartCell(Map);
        var strength = MirrorStrength.Offers[0].Against(Session);
        foreach (var (index, rival) in Rivals.Index())
        {
            var place = PlaceNear(gate with { Z = gate.Z - CellsFromGate }, index * 2);
            var brawler = new Brawler(World, rival, Map, place, strength, OnRivalKilled);
            brawler.Record.camp = CampOf(rival);
            Spawn(brawler);
        }
        _mode.Begin();
        Session.Of<PlayerValues>().Set(PlayerValue.RevivesLeft, _revivesLeft);
        if (MapKind == Map_Type.NightFight)
            Session.Did(DeedKind.JoinedCamp, CampOf(null));
    }

    public override void Report() => Session.Of<Progress>().Set(Property_Type.CampID, CampOf(null));

    public override bool HasRevival => _revivesLeft > 0;
    public override void CountRevival() => Session.Of<PlayerValues>().Set(PlayerValue.RevivesLeft, --_revivesLeft);

    public override void End()
    {
        base.End();
        _mode.End();
        Session.Of<Progress>().Set(Property_Type.CampID, 0);
    }

    /// <summary>That of a rival, or of the role itself.</summary>
    protected virtual int CampOf(Neighbour? rival) => MapKind == Map_Type.NightFight ? (rival?.Index ?? 0) % 2 + 1 : 0;

    protected virtual void OnRivalKilled()
    {
        _kills++;
        if (Earns(KillsForPrize))
            Complete();
    }

    sealed class Brawler(Population world, Neighbour neighbour, int map, Cell at, FighterStrength strength, Action killed)
        : NeighbourEntity(world, neighbour, map, at, strength)
    {
        public override bool OnStruck(Session by, bool mayFlinch)
        {
            if (Health == 0)
                killed();
            return base.OnStruck(by, mayFlinch);
        }
    }
}

/// <summary>The castle war: members of two other guilds, and no score. It pays who stays.</summary>
sealed class CastleRun(Session session, ActivityDef activity) : BrawlRun(session, activity)
{
    public override void CountRevival() { }

    protected override bool IsRival(Neighbour neighbour) => neighbour.Guild.Length > 0 && neighbour.Guild != Session.Of<Role>().Guild;

    protected override int CampOf(Neighbour? rival) => rival is null ? 1 : rival.Guild == Rivals.First().Guild ? 2 : 3;

    protected override void OnRivalKilled() { }

    protected override void OnSecond()
    {
        if (!Earns(PrizeSeconds))
            return;
        bool isFirst = !IsPaid();
        Complete();
        if (isFirst)
            Session.Did(DeedKind.FoughtForCastle);
    }
}
