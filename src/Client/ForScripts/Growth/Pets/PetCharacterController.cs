using static Willowgate.Protocol.MainCharacterPkPattern;

namespace Willowgate;

public enum PetState { Attack, Idle, Guard }

/// <summary>A pet whose walk the client computes: it follows the hero, or its target, cell by cell and tells the server. No message creates
/// one; its maker fills the record and calls `SetGrow`.</summary>
public sealed class PetCharacterController : CharacterBase
{
    /// <summary>World units a second.</summary>
    const float Speed = 1;
    const float GrowSeconds = 2, GuardRange = 5, AttackRange = 10, LootRange = 10, SnapShare = 0.3f;

    static readonly Cell[] s_directions = [new(-1, 0), new(1, 0), new(0, 1), new(0, -1), new(-1, 1), new(1, 1), new(-1, -1), new(1, -1)];

    readonly List<Cell> m_PathPosList = [];
    bool m_grow, is_star;

    /// <summary>The direction of the present walk; its goal lies so far from whom it follows.</summary>
    Cell? direction;

    [Own] public PetCharacterMachine m_fsm_machine { get; } = new();
    [Own] public PetState cur_pet_state { get; set; } = PetState.Guard;
    [Own] public bool m_bDead { get; set; }

    /// <summary>The cell of the step under way; null between two steps.</summary>
    [Own] public Cell? Next { get; private set; }

    /// <summary>What `CheckDropItems` has found.</summary>
    [Own] public Stack<DropItem> targetsPos { get; } = [];

    float m_tourRange => cur_pet_state == PetState.Attack ? AttackRange : GuardRange;
    PetDef? pet_def => PetDefManager.GetDataByID(m_info.m_configID);
    CharacterStateType State => m_fsm_machine.m_curState?.Kind ?? CharacterStateType.IDLE_STATE;

    static MessageCharacterController? Target
    {
        get => GameGlobalData.instance.m_pet_seleteChatacter.Live();
        set => GameGlobalData.instance.m_pet_seleteChatacter = value;
    }

    static Cell CellOf(Vector3 place) => new((int)place.X, (int)place.Z);
    static Vector3 PlaceOf(Cell cell) => new(cell.X, 0, cell.Z);

    float CellsTo(CharacterBase other) => Vector3.Distance(m_info.m_pos with { Y = 0 }, other.m_info.m_pos with { Y = 0 });

    protected override void OnStart()
    {
        Owner.Position = CharacterMovePath.World(m_info.m_pos);
        SetClothes(m_info.m_modelName.Length > 0 ? m_info.m_modelName : PetBase.DefaultModel, null, 0, -1);
    }

    protected override void OnDestroyed()
    {
        RemoveHead();
        base.OnDestroyed();
    }

    public override void SetClothesOver(bool complete)
    {
        base.SetClothesOver(complete);
        if (complete && m_grow)
            PetGrow();
    }

    /// <summary>It rises as soon as its model is there, and then begins to follow.</summary>
    public void SetGrow()
    {
        m_grow = true;
        if (m_setOver)
            PetGrow();
    }

    void PetGrow()
    {
        m_grow = false;
        Switch(new PetCharacterGrowState());
        if (pet_def is { m_growEffect.Length: > 0 } row)
            IUnitEffects.Current.At(Owner.WorldPosition, row.m_growEffect);
        After(GrowSeconds, () =>
        {
            Idle();
            is_star = true;
        });
    }

    public void Idle()
    {
        if (State != CharacterStateType.SKILL_STATE)
            Switch(new PetCharacterIdleState());
    }

    public void FightIdle() => Switch(new PetCharacterFightIdle());

    void Switch(PetCharacterState state)
    {
        if (!m_bDead && State != CharacterStateType.DEAD_STATE)
            m_fsm_machine.Enter(this, state);
    }

    public void ShowMesh(bool isShown) => resObj?.Active = isShown;

    public override void OnEvent(string text) => m_fsm_machine.m_curState?.OnEvent(this, text);
    protected override void OnFrame() => m_fsm_machine.Update(this);

    protected override void OnStep()
    {
        if (is_star && cur_pet_state != PetState.Idle && State != CharacterStateType.DEAD_STATE)
            Follow();
        m_fsm_machine.FixedUpdate(this);
    }

    // Walking

    void Follow()
    {
        if (IHeroUnit.Current.Unit is not { } hero)
            return;
        var followed = (CharacterBase?)Target ?? hero;
        Next ??= CellsTo(followed) > 1 ? NextCell(hero, followed) : null;
        if (Next is not { } next)
        {
            if (State == CharacterStateType.MOVE_STATE)
                Idle();
            return;
        }
        Face(followed.Owner.Position);
        if (State != CharacterStateType.MOVE_STATE)
            Switch(new PetCharacterMoveState());
        var end = CharacterMovePath.World(PlaceOf(next));
        Owner.Position = Maths.Towards(Owner.Position, end, Speed * Clock.Delta);
        if (Owner.Position == end)
            (m_info.m_pos, Next, direction) = (PlaceOf(next), null, null);
    }

    /// <summary>Null where the pet or its goal is off the map; without a path, the goal itself.</summary>
    Cell? NextCell(CharacterBase hero, CharacterBase followed)
    {
        static int Snap(float share) => Math.Abs(share) > SnapShare ? Math.Sign(share) : 0;
        var toHero = Maths.Normal((hero.m_info.m_pos - m_info.m_pos) with { Y = 0 });
        m_info.m_dir = PlaceOf(direction ??= new(Snap(toHero.X), Snap(toHero.Z)));
        Cell from = CellOf(m_info.m_pos), goal = CellOf(followed.m_info.m_pos + m_info.m_dir);
        if (MapControl.Instance.Finder is not { } finder || !finder.Grid.Has(from.X, from.Z) || !finder.Grid.Has(goal.X, goal.Z)
            || from == goal)
            return null;
        return finder.Find(from, goal, m_PathPosList) ? m_PathPosList[^2] : goal;
    }

    internal void Face(Vector3 place)
    {
        var way = (place - Owner.Position) with { Y = 0 };
        if (way.LengthSquared() > 1e-6f)
            Owner.Rotation = Maths.Look(way);
    }

    /// <summary>The next walk ends on a random side of whom it follows.</summary>
    public void RangeDirection() => direction = s_directions[Maths.Random(0, s_directions.Length)];

    public override void Teleport(Vector3 cell)
    {
        Idle();
        (m_info.m_pos, Next, direction) = (cell, null, null);
        Owner.Position = CharacterMovePath.World(cell);
    }

    // Fighting and loot

    public void OnSkill()
    {
        if (Target is null)
            TrackMonster();
        else
            OnClickSkill();
    }

    public void TrackMonster()
    {
        if (IHeroUnit.Current.Unit is { } hero)
            Target ??= MonsterManager.instance.GetNear(hero.m_info.m_pos, m_tourRange, is_auto_fight: false, isContainsLgs: false);
    }

    /// <summary>A target beyond the skill's range is walked to by the following.</summary>
    public void OnClickSkill()
    {
        if (Target is not { } target || !int.TryParse(pet_def?.m_skillid, out int id) || SkillDefManager.GetDataByID(id) is not { } skill)
            return;
        if (CellsTo(target) > m_tourRange
            || (target.m_info.m_objType == OBJECT_TYPE.NTYPE_PLAYER && Helpers.PlayerInfo.m_pkState == (int)PkPattern_Peace))
            Target = null;
        else if (CellsTo(target) <= skill.m_distance_grid && State != CharacterStateType.SKILL_STATE)
            Switch(new PetCharacterSkillState(skill, target.m_info.m_ID));
    }

    public void CheckDropItems()
    {
        targetsPos.Clear();
        foreach (var drop in DropItemManager.instance.Dic.Values)
            if (drop is { isCanPickUp: true, IsExcluded: false, itemDef: { } row }
                && !Helpers.TypeBagIsFull(row.m_id, 1, (ITEM_TYPE)row.m_type, tip: false)
                && Vector3.Distance(CharacterMovePath.World(PlaceOf(drop.Pos)), Owner.WorldPosition) <= LootRange)
                targetsPos.Push(drop);
    }

    // The server reports nothing about it.
    public override void OnHit(long caster) { }
    public override void OnDead(long caster) { }
    public override void OnAnimationDead(long caster) { }
    public override void ResetAlive() { }
    public override void OnPushMove(long caster, Vector3 cell, int skill, Vector3 casterCell) { }
    public override void OnSkillMove(Vector3 cell, int skill) { }
}
