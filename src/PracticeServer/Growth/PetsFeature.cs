namespace Willowgate.PracticeServer;

/// <summary>Holy pets and summoned beasts.</summary>
sealed class PetsFeature : IServerFeature
{
    const int Taoist = 3;
    const int PetLimitAttribute = (int)Attribute_Type.Pet_Limit, PickRangePerPet = 1;
    const int Fox = 40021, Kirin = 40023, NeighbourWithBeast = 2, NeighboursBeast = 40003;

    /// <summary>The beast of each level of the skill that summons it.</summary>
    static readonly int[] s_beasts = [40001, 40002, 40005];

    PetEntity? _neighboursBeast;

    sealed class OwnBeast
    {
        public PetEntity? Entity { get; set; }
    }

    static IEnumerable<int> HolyBuffs => (GlobalVariableDefManager.GetDataByID(1)?.m_grace ?? "")
        .Split(';', StringSplitOptions.RemoveEmptyEntries).Select(entry => int.Parse(entry.Split(':')[0], null));

    public void Register(Server server)
    {
        server.Furnishing += static (session, sample) =>
        {
            if (sample == SampleRole.New)
                return;
            GiveHolyPet(session, Fox);
            GiveHolyPet(session, Kirin);
        };
        server.Entering += static (session, property) =>
        {
            property.grade.Add(new() { id = (int)GradeEntry.Companion, value = session.Of<GrowthState>().Companion });
            property.base_properity.Add(new() { id = PetLimitAttribute, value = session.Of<Role>().Career == Taoist ? 1 : 0 });
        };
        server.Entered += static session => session.Send(new gs2c_init_lingshou_info());
        server.Arrived += BringBeastAlong;
        server.Left += Dismiss;
        server.Every(1, () => GiveNeighbourHisBeast(server));
        server.OnNpcOperation(NpcOperation.SummonHolyPet, static (session, content) =>
            Follow(session, GrowthRules.Numbers(content).FirstOrDefault()));
        server.OnUseItem(ItemUse_Type.HolyPet, static use =>
        {
            use.Limit(1);
            return use.Session.Of<Buffs>().Has(use.Row.m_param1)
                ? use.Refuse("已经拥有这只圣宠")
                : GiveHolyPet(use.Session, use.Row.m_param1);
        });
        server.Shared<Fights>().Summoning += Summon;
        // He does not summon another while he has one.
        server.Deed += static deed =>
        {
            if (deed.Kind == DeedKind.Raised && deed.Session.Of<OwnBeast>().Entity is not null
                && SkillDefManager.GetDataByID((int)deed.Id) is { Kind: CommonType.Summon } skill)
                Summon(deed.Session, skill);
        };
        server.On<c2gs_petuseskill>(static (session, request) => session.Of<OwnBeast>().Entity?.Command(request.skillId, request.targetId));
        server.Ignore<c2gs_petmoveto>();
        server.Ignore<c2gs_petstopmove>();
        server.Command("pet", "the hero summons the beast of that row; \"off\" sends it away", static (Session session, string row) =>
        {
            if (row == "off")
                Dismiss(session);
            else if (int.TryParse(row, out int id) && PetDefManager.GetDataByID(id) is not null)
                Summon(session, id, isNew: true);
            else
                throw new CommandException($"there is no beast {row}; there are {string.Join(", ", PetDefManager.data.Keys)}");
        });
    }

    static bool GiveHolyPet(Session session, int buff)
    {
        const double AfterItsEnd = 0.1;
        session.Of<Buffs>().Add(buff);
        Recount(session);
        if (BuffDefManager.GetDataByID(buff) is { m_duration: > 0 } row)
            session.After(row.m_duration / 1000.0 + AfterItsEnd, Recount);
        return true;
    }

    /// <summary>Each holy pet widens the pick-up range; one that has run out no longer follows.</summary>
    static void Recount(Session session)
    {
        var buffs = session.Of<Buffs>();
        session.Of<Progress>().SetBonus("holy pets", (LootFeature.RangeAttribute, HolyBuffs.Count(buffs.Has) * PickRangePerPet));
        if (session.Of<GrowthState>().Companion is not 0 and var following && !buffs.Has(following))
            Follow(session, 0);
    }

    static void Follow(Session session, int buff)
    {
        if (buff == 0 || (HolyBuffs.Contains(buff) && session.Of<Buffs>().Has(buff)))
            session.Of<Progress>().Set(Property_Type.Companion, session.Of<GrowthState>().Companion = buff);
        else
            session.AnswerNpc(NpcResult.Invalid);
    }

    static void Summon(Session session, SkillDef skill) =>
        Summon(session, s_beasts[Math.Clamp(skill.m_level, 1, s_beasts.Length) - 1], isNew: true);

    /// <summary>`former` is the same beast on the map that he has left.</summary>
    static void Summon(Session session, int rowId, bool isNew, PetEntity? former = null)
    {
        Dismiss(session);
        var world = session.Server.Shared<Population>();
        var place = session.Of<RoleLocation>();
        var row = PetDefManager.GetDataByID(rowId)!;
        var beast = new PetEntity(world, place.Map, row, session.Role, () => place.At) { Master = session, IsNew = isNew };
        if (former is not null)
            beast.TakeOver(former);
        world.Add(session.Of<OwnBeast>().Entity = beast);
        Introduce(session, beast);
    }

    static void Introduce(Session session, PetEntity beast) => session.Send(new gs2c_pet_info
    {
        id = beast.Id, data_id = beast.Row.m_id, pet_type = beast.Row.m_type, speed = beast.Row.m_speed, hp = beast.Health,
        hp_max = beast.MaxHealth,
    });

    /// <summary>To another map, or over a lost connection.</summary>
    static void BringBeastAlong(Session session)
    {
        if (session.Of<OwnBeast>().Entity is not { } beast)
            return;
        if (beast.Map != session.Of<RoleLocation>().Map)
            Summon(session, beast.Row.m_id, isNew: false, beast);
        else if (beast.Master != session)
        {
            beast.Master = session;
            Introduce(session, beast);
        }
    }

    static void Dismiss(Session session)
    {
        if (session.Of<OwnBeast>().Entity is not { } beast)
            return;
        var world = session.Server.Shared<Population>();
        world.Broadcast(beast, new gs2c_remove_pet { id = beast.Id });
        world.Remove(beast);
        session.Of<OwnBeast>().Entity = null;
    }

    /// <summary>As soon as he walks the town.</summary>
    void GiveNeighbourHisBeast(Server server)
    {
        var world = server.Shared<Population>();
        if (_neighboursBeast is null
            && world.Entities.FirstOrDefault(entity => entity.Id == server.Neighbours[NeighbourWithBeast].Id) is { } owner
            && PetDefManager.GetDataByID(NeighboursBeast) is { } row)
            world.Add(_neighboursBeast = new(world, owner.Map, row, owner.Id, () => owner.At));
    }
}

/// <summary>A summoned beast: it follows its master, and fights the monsters near him or the one that he names.</summary>
sealed class PetEntity : Entity
{
    const int Guard = 1, Rest = 7, Attack = 8;

    /// <summary>Cells: it stays so near its master, guards so far around him, and jumps to him from further than that.</summary>
    const int FollowCells = 2, GuardCells = 4, LostCells = 15;
    const double RiseSeconds = 2, LookSeconds = 0.2, BlowSeconds = 0.4, RecoverSeconds = 1;

    readonly long _masterId;
    readonly Func<Cell> _masterCell;
    int _command = Guard;
    long _target;

    public PetEntity(Population world, int map, PetDef row, long masterId, Func<Cell> masterCell)
        : base(world, map, Beside(world, map, masterCell()))
    {
        (Row, _masterId, _masterCell) = (row, masterId, masterCell);
        Health = MaxHealth = row.m_hp;
        Speed = row.m_speed * 100;
    }

    public PetDef Row { get; }

    /// <summary>Null for a neighbour's beast, which does not fight.</summary>
    public Session? Master { get; set; }

    /// <summary>While his connection is lost, it does not fight either.</summary>
    bool HasMaster => Master is { Role: not 0 };

    /// <summary>It is still rising.</summary>
    public bool IsNew { get; set; }

    /// <summary>Health and orders; a target stays behind.</summary>
    public void TakeOver(PetEntity former) => (Health, _command) = (former.Health, former._command);

    /// <summary>Any other number is the cast of a pet that the client drives.</summary>
    public void Command(int command, long target)
    {
        if (command is Guard or Rest or Attack)
            (_command, _target) = (command, target);
    }

    public override IMessage Appearance()
    {
        var look = new gs2c_look_info_pet
        {
            id = Id, master_id = _masterId, pet_type = Row.m_type, data_id = Row.m_id, name = Row.m_name, level = Row.m_level, hp = Health,
            hp_max = MaxHealth, x = Ground.Wire(At.X), y = Ground.Wire(At.Z), move_speed = Row.m_speed, first = IsNew ? 1 : 0,
        };
        look.posinfos.AddRange(Path(Next));
        return look;
    }

    protected override IMessage Step(Cell from, Cell to, double begins, double ends) => new gs2c_pet_move_info
    {
        id = Id, pos_x = Ground.Wire(from.X), pos_y = Ground.Wire(from.Z),
        pos_infos = new() { x = Ground.Wire(to.X), y = Ground.Wire(to.Z) },
    };

    protected override IEnumerable<double> Behave()
    {
        yield return IsNew ? RiseSeconds : 0;
        IsNew = false;
        bool wasWalking = false;
        while (true)
        {
            FinishStep();
            if (_command != Rest && Ground.Steps(At, _masterCell()) > LostCells)
                JumpTo(_masterCell());
            var enemy = FindEnemy();
            var (goal, reach) = enemy is null ? (_masterCell(), FollowCells) : (enemy.At, 1);
            bool isFar = Ground.Steps(At, goal) > reach;
            if (_command != Rest && (isFar || IsTaken(At)))
            {
                if ((isFar ? StepToward(goal) : CellBeside(goal, reach)) is { } next)
                {
                    wasWalking = true;
                    yield return GoTo(next);
                    continue;
                }
                if (isFar)
                    JumpTo(goal);
            }
            if (wasWalking)
                World.Broadcast(this, new gs2c_pet_stop_move { id = Id, pos_x = Ground.Wire(At.X), pos_y = Ground.Wire(At.Z) });
            wasWalking = false;
            if (enemy is null || Ground.Steps(At, goal) > 1 || SkillDefManager.GetDataByID(int.Parse(Row.m_skillid, null)) is not { } skill)
            {
                yield return LookSeconds;
                continue;
            }
            World.Broadcast(this,
                new gs2c_use_skill { casterid = Id, skillid = skill.m_id, targetid = enemy.Id, time = World.Timestamp(World.Now) });
            yield return BlowSeconds;
            if (enemy.Health > 0 && HasMaster)
                Master!.Server.Shared<Fights>().Strike(Master, enemy, skill, Id);
            yield return RecoverSeconds;
        }
    }

    /// <summary>Also over what blocks its way.</summary>
    void JumpTo(Cell goal)
    {
        At = Beside(World, Map, goal);
        World.Broadcast(this, new gs2c_teleport { id = Id, pos_x = Ground.Wire(At.X), pos_y = Ground.Wire(At.Z) });
    }

    static Cell Beside(Population world, int map, Cell cell) =>
        MapGrids.FreeCellNear(map, cell with { X = cell.X + 1 }, suits: next => next.X != cell.X && !world.HasMonsterOn(map, next));

    /// <summary>Its master or a monster is there, or one of them would hide the other: the camera looks from the south.</summary>
    bool IsTaken(Cell cell)
    {
        var master = _masterCell();
        return (cell.X == master.X && Math.Abs(cell.Z - master.Z) <= FollowCells) || World.HasMonsterOn(Map, cell);
    }

    /// <summary>Through a crowd where no way leads around it.</summary>
    Cell? StepToward(Cell goal) => Ground.Toward(Map, At, goal, cell => !IsTaken(cell)) ?? Ground.Toward(Map, At, goal);

    /// <summary>The neighbouring cell to which it steps aside without leaving its goal; null when there is none.</summary>
    Cell? CellBeside(Cell goal, int reach)
    {
        var own = MapGrids.FreeCellNear(Map, At, minSteps: 1, cell => Ground.Steps(cell, goal) <= reach && !IsTaken(cell));
        return Ground.Steps(At, own) == 1 ? own : null;
    }

    /// <summary>Guarding, it goes only for monsters that attack by themselves.</summary>
    WildMonster? FindEnemy()
    {
        if (!HasMaster || _command == Rest)
            return null;
        var near = World.Entities.OfType<WildMonster>().Where(monster => monster.Map == Map && monster.Health > 0 && monster.IsVisible);
        return near.FirstOrDefault(monster => monster.Id == _target && Ground.Steps(monster.At, _masterCell()) < LostCells) ?? near
            .Where(monster => (_command == Attack || monster.Row.m_active != 0) && Ground.Steps(monster.At, _masterCell()) <= GuardCells)
            .MinBy(monster => Ground.Steps(monster.At, At));
    }
}
