namespace Willowgate.Tables;

/// <summary>The sounds of a skill: when the cast begins, when its effect starts, when it hits. 0 is none.</summary>
public static partial class SkillDefManager
{
    const string LowCostSuffix = "_old";

    /// <summary>Set before loading: the careers' effects are replaced by their cheaper variants.</summary>
    public static bool UsesLowCostEffects { get; set; }

    /// <summary>Null for an unknown skill.</summary>
    public static List<int>? GetAudioDataByID(int id) =>
        GetDataByID(id) is { } row ? [.. Cells.Numbers(row.m_musicID).Select(sound => sound[0])] : null;

    public static int AttackEffectAudioStar(int id) => Sound(id, 0);
    public static int AttackEffectAudioEnter(int id) => Sound(id, 1);
    public static int AttackEffectAudioEed(int id) => Sound(id, 2);

    static partial void Loaded()
    {
        if (!UsesLowCostEffects)
            return;
        string[] careers = ["zs", "fs", "ds"];
        // Rows are read-only once loading is over.
        var effect = typeof(SkillDef).GetProperty(nameof(SkillDef.m_skillres))!;
        foreach (var row in data.Values.Where(row => careers.Any(row.m_skillres.Contains)))
            effect.SetValue(row, row.m_skillres + LowCostSuffix);
    }

    static int Sound(int id, int index)
    {
        int[][] sounds = Cells.Numbers(GetDataByID(id)?.m_musicID ?? "");
        return index < sounds.Length ? sounds[index][0] : 0;
    }
}

/// <summary>Values of a skill's `m_type`.</summary>
public enum CommonType
{
    Hurt = 1, AddBuff, Move, Summon, CiShaJianFa = 6, Trap = 8, ShoulderDash, BossAttack,
    Fireball = 30, FireBang = 32, HellLeiGuang, ThunderBolt, ForLightFilm, SoulFireSign = 39,
}

/// <summary>Values of `m_targetType`.</summary>
public enum CommonTargetType { NoTarget, UseItOnYourSelf, UseOnATarget, MapUseAtSomePoint, UseItOnYourSelfOrATarget }

/// <summary>Values of `m_rangeType`.</summary>
public enum CommonRangeType
{
    SingleTargetAlly = 1, SingleTargetEnemy, ArcAlly, ArcEnemy, CircularRangeAlly, CircularRangeEnemy, LinearRangeAlly, LinearRangeEnemy,
    HalfMoon, HotWall, CircularRangeAllPlayer, OneTargetPlayerAll,
}

/// <summary>Values of `m_autoJudge`.</summary>
public enum CommonAutoJudge { BuffId = 1, SummonPetType, ActiveButtons }

/// <summary>Values of `m_effectType`: how a skill's effect moves.</summary>
public enum SkillEffectKind { None, Missile, Directed, AtTarget, AtCaster }

/// <summary>What a hit report says of one target.</summary>
public enum Effect_Type
{
    Elude = 1, Hit, HitAni, Recovery, Dead, SkillTransferComplete, RecoverLife, Suck_Blood, Rebound, Boom_Hit, Cut,
    Role_Effect_du, Role_Effect_bingdong, EffectLength,
}

/// <summary>The families (id / 100) that have rules of their own.</summary>
public static class SkillFamily
{
    public const int Assassinate = 1101, HalfMoon = 1102, RagingFire = 1103, Charge = 1106, MagicShield = 1201, Lightning = 1205,
        FireWall = 1206, IceStorm = 1207, FireSymbol = 1300, Hiding = 1305;
}

public static class SkillRows
{
    extension(SkillDef row)
    {
        /// <summary>All levels of a skill share their group.</summary>
        public int Group => row.m_id / 10;
        public int Family => row.m_id / 100;
        public CommonType Kind => (CommonType)row.m_type;
        public CommonTargetType TargetType => (CommonTargetType)row.m_targetType;
        public CommonRangeType RangeType => (CommonRangeType)row.m_rangeType;
        public SkillEffectKind EffectKind => (SkillEffectKind)row.m_effectType;
        public bool IsPassive => row.m_passitive == 1;
        public bool IsPlainAttack => row.m_id is 100101 or 120501 or 130001;

        /// <summary>Its name alone decides when it is sent, and that a warrior's next one spends the burning blade.</summary>
        public bool IsNamedPlainAttack => row.m_name.Contains("普通攻击", StringComparison.Ordinal);
    }

    /// <summary>A ground cast's target id holds the cell's column in its upper half and the row in its lower one.</summary>
    public static long TargetOf(Cell cell) => ((long)cell.X << 32) + cell.Z;

    public static Cell CellOf(long target) => new((int)(target >> 32), (short)target);
}
