namespace Willowgate;

/// <summary>Monster searches. Unreachable monsters are skipped.</summary>
public partial class MonsterManager
{
    const float UnreachableResetSeconds = 40;

    TimeTask? _unreachableReset;

    /// <summary>Ids of monsters to which the hero found no route.</summary>
    public readonly List<long> CantFindPathMonsterList = [];

    static readonly List<MessageCharacterController> s_found = [];

    bool IsTargetable(MonsterBase monster) => Targets.IsLive(monster) && !CantFindPathMonsterList.Contains(monster.m_info.m_ID);

    /// <summary>Clears the unreachable list, and repeats that periodically during auto-fight.</summary>
    public void MonsterDoNotWalkClear(object? unused)
    {
        CantFindPathMonsterList.Clear();
        TimeTaskManager.instance.RemoveTask(_unreachableReset);
        _unreachableReset = IHeroUnit.Current.IsAutoFighting
            ? TimeTaskManager.instance.AddTask(MonsterDoNotWalkClear, UnreachableResetSeconds, null)
            : null;
    }

    public void MonsterDoNotWalkClear2() => CantFindPathMonsterList.Clear();

    /// <summary>The one nearest to the hero whose cell lies in a square around another; the training dummy only if
    /// asked for, and none of `skipped`.</summary>
    public MonsterBase? GetNear(Vector3 v, float range, bool is_auto_fight, bool isContainsLgs, List<long>? skipped = null)
    {
        MonsterBase? nearest = null;
        if (IHeroUnit.Current.Unit is not { } hero)
            return null;
        float least = float.PositiveInfinity;
        foreach (var monster in All)
            if (IsTargetable(monster) && (isContainsLgs || !monster.IsTrainingDummy) && Targets.IsInSquare(monster.m_info.m_pos, v, range)
                && skipped?.Contains(monster.m_info.m_ID) != true)
                KeepNearest(monster, hero.Owner.Position, ref nearest, ref least);
        return nearest;
    }

    /// <summary>The one of a species that is nearest to a point of the world, however far.</summary>
    public MonsterBase? GetNear(Vector3 v, int species, List<long>? skipped = null)
    {
        MonsterBase? nearest = null;
        float least = float.PositiveInfinity;
        foreach (var monster in All)
            if (IsTargetable(monster) && MonsterPropertyDefManager.GetDataByID(monster.m_info.m_configID)?.m_species_type == species
                && skipped?.Contains(monster.m_info.m_ID) != true)
                KeepNearest(monster, v, ref nearest, ref least);
        return nearest;
    }

    /// <summary>The nearest within so many world units of the hero.</summary>
    public MonsterBase? GetNearByRealPos(Vector3 v, float range, bool is_auto_fight, bool isContainsLgs)
    {
        MonsterBase? nearest = null;
        if (IHeroUnit.Current.Unit is not { } hero)
            return null;
        float least = MathF.BitIncrement(range);
        foreach (var monster in All)
            if (IsTargetable(monster) && (isContainsLgs || !monster.IsTrainingDummy))
                KeepNearest(monster, hero.Owner.Position, ref nearest, ref least);
        return nearest;
    }

    static void KeepNearest(MonsterBase monster, Vector3 from, ref MonsterBase? nearest, ref float least)
    {
        float distance = Vector3.Distance(monster.Owner.Position, from);
        if (distance < least)
            (nearest, least) = (monster, distance);
    }

    /// <summary>All in a square in front of a unit. A warrior's attack misses the cell at his side. The
    /// list is reused by the next search.</summary>
    public List<MessageCharacterController> GetNearAll(SceneObject from, Vector3 pos, float range)
    {
        s_found.Clear();
        var side = Targets.SideCell(pos, from.Angles.Y);
        bool isWarrior = IHeroUnit.Current.Unit?.m_info.m_career == CommonEnum.Career_Type.Warrior;
        foreach (var monster in All)
            if (IsTargetable(monster) && Targets.IsInSquare(monster.m_info.m_pos, pos, range) && Targets.IsInFront(from, monster.Owner)
                && !(isWarrior && Targets.IsCell(monster.m_info.m_pos, side)))
                s_found.Add(monster);
        return s_found;
    }

    /// <summary>All in a square around a cell; the same list.</summary>
    public List<MessageCharacterController> GetNearGridAll(Vector3 pos, float range)
    {
        s_found.Clear();
        foreach (var monster in All)
            if (IsTargetable(monster) && Targets.IsInSquare(monster.m_info.m_pos, pos, range))
                s_found.Add(monster);
        return s_found;
    }

    /// <summary>With their distances in cells.</summary>
    public void GetNearList(Dictionary<CharacterBase, float> table, Vector3 v, float range)
    {
        foreach (var monster in All)
            if (IsTargetable(monster) && Targets.IsInSquare(monster.m_info.m_pos, v, range))
                table[monster] = Vector3.Distance(monster.m_info.m_pos, v);
    }

    /// <summary>With their distances in world units.</summary>
    public void GetNearList1(Dictionary<CharacterBase, float> table, Vector3 v, float range)
    {
        foreach (var monster in All)
            if (IsTargetable(monster) && Vector3.Distance(monster.Owner.Position, v) is var distance && distance <= range)
                table[monster] = distance;
    }

    public void GetMonsterPos(float distance, List<MiniPosInfo> into)
    {
        if (IHeroUnit.Current.Unit is not { } hero)
            return;
        foreach (var monster in All)
            if (monster.m_info.m_HP > 0 && Vector3.Distance(monster.Owner.Position, hero.Owner.Position) < distance)
                into.Add(MiniPosInfo.At(monster.m_info.m_pos, 2));
    }

    // Areas of skills

    /// <summary>The cross product of p0→p1 and p0→p2; its sign tells on which side p2 lies.</summary>
    public static float Multiply(float p1x, float p1y, float p2x, float p2y, float p0x, float p0y) =>
        (p1x - p0x) * (p2y - p0y) - (p2x - p0x) * (p1y - p0y);

    static float Multiply(Vector3 p1, Vector3 p2, Vector3 p0) => Multiply(p1.X, p1.Z, p2.X, p2.Z, p0.X, p0.Z);

    /// <summary>Whether a point lies inside, or on the edge of, a quadrilateral whose corners are given in order.</summary>
    public static bool isINRect(Vector3 point, Vector3 a, Vector3 b, Vector3 c, Vector3 d) =>
        Multiply(point, a, b) * Multiply(point, d, c) <= 0 && Multiply(point, d, a) * Multiply(point, c, b) <= 0;
}
