using System.Globalization;

namespace Willowgate;

/// <summary>The settings for overhead signs.</summary>
public readonly record struct SignSettings(bool PlayerNames, bool MonsterNames, bool Health, bool Levels, bool Titles)
{
    public static SignSettings Present => new(
        LocallySaveFile.instance.ShowPlayerName, LocallySaveFile.instance.ShowMonsterName, LocallySaveFile.instance.ShowHp,
        LocallySaveFile.instance.ShowLev,
        !LocallySaveFile.instance.ShieldingTitle);
}

/// <summary>What a sign depends on besides the unit's record.</summary>
public readonly record struct SignContext
{
    public bool IsHero { get; init; }
    public bool IsTeam { get; init; }
    public bool IsGuild { get; init; }
    public bool IsEnemy { get; init; }
    public bool HasAttacked { get; init; }
    public bool IsNoticed { get; init; }
    public bool ShowsGuilds { get; init; }
    public int PkLow { get; init; }
    public int PkHigh { get; init; }
}

/// <summary>The contents of an overhead sign, as values that can be compared with the previous ones.</summary>
public readonly record struct SignView
{
    public string Name { get; init; }
    public Vector4 Colour { get; init; }
    public string Guild { get; init; }
    public string Vip { get; init; }
    public string Numbers { get; init; }
    public bool HasBar { get; init; }
    public float Fill { get; init; }
    public bool IsFriend { get; init; }
    public int Title { get; init; }
    public int RankTitle { get; init; }
    public int FuncTitle { get; init; }
    public bool IsRaging { get; init; }
    public int Job { get; init; }
    public bool HasDonated { get; init; }
    public bool IsEnemy { get; init; }
    public bool IsBoss { get; init; }

    /// <summary>Shown for every player on anonymous maps, and for the owner of a beast.</summary>
    const string MaskedName = "神秘玩家";
    const int ElderText = 600015, LeaderText = 600014;

    static readonly Vector4 s_white = Maths.Color("#FFF5DE"), s_yellow = Maths.Color("#FFD23C"), s_red = Maths.Color("#FF8A78"),
        s_green = Maths.Color("#8FE08A"), s_attacker = Maths.Color("#C98A4A"), s_npc = Maths.Color("#E9B44C"),
        s_commonMonster = Maths.Color("#C9CACF"), s_blue = Maths.Color("#8CC0FF"), s_grey = Maths.Color("#A8A4A0");

    public static SignView Of(GameCharacterInfo unit, in SignSettings settings, Map_Type map, in SignContext context) =>
        unit.m_objType switch
        {
            OBJECT_TYPE.NTYPE_PLAYER => Player(unit, settings, map, context),
            OBJECT_TYPE.NTYPE_MONSTER => new()
            {
                Name = context.IsNoticed && settings.MonsterNames ? unit.m_name : "",
                Colour = MonsterPropertyDefManager.GetDataByID(unit.m_configID)?.m_monster_type switch
                {
                    3 => s_yellow,
                    2 => s_green,
                    1 => s_commonMonster,
                    _ => s_red,
                },
                Numbers = context.IsNoticed && settings.Health ? Health(unit) : "",
                HasBar = settings.Health, Fill = Fraction(unit.m_HP, unit.m_maxHP), Guild = "", Vip = "",
                IsBoss = MonsterBase.IsBoss(unit),
            },
            OBJECT_TYPE.NTYPE_NPC => new() { Name = unit.m_name, Colour = s_npc, Guild = "", Vip = "", Numbers = "" },
            _ => new()
            {
                Name = unit.petOwnerName.Length > 0 ? $"{unit.m_name}\n{PlayerName(unit.petOwnerName, map)}" : unit.m_name,
                Colour = s_white, Guild = "", Vip = "",
                Numbers = unit.m_objType == OBJECT_TYPE.NTYPE_PET && settings.Health ? Health(unit) : "",
                HasBar = unit.m_objType == OBJECT_TYPE.NTYPE_PET && settings.Health, Fill = Fraction(unit.m_HP, unit.m_maxHP),
                IsFriend = context.IsTeam,
            },
        };

    static bool IsAnonymous(Map_Type map) => map == Map_Type.AreaFight;
    internal static string PlayerName(string name, Map_Type map) => IsAnonymous(map) ? MaskedName : name;

    static SignView Player(GameCharacterInfo unit, in SignSettings settings, Map_Type map, in SignContext context)
    {
        bool isMasked = IsAnonymous(map);
        return new()
        {
            Name = !settings.PlayerNames ? "" : PlayerName(unit.m_name, map),
            Colour = ColourOf(unit, map, context),
            Guild = context.ShowsGuilds ? GuildLine(unit.m_leagueName, unit.m_leagueRole) : "",
            Vip = settings.PlayerNames && unit.m_vipLevel > 0 ? unit.m_vipLevel.ToString("D2", CultureInfo.InvariantCulture) : "",
            Numbers = settings.Health && settings.Levels ? Health(unit) : "",
            HasBar = settings.Health,
            Fill = Fraction(unit.m_HP, unit.m_maxHP),
            IsFriend = true,
            Title = settings.Titles && !isMasked ? unit.m_titleID : 0,
            RankTitle = settings.Titles && !isMasked ? unit.m_rankTitleID : 0,
            FuncTitle = settings.Titles && !isMasked ? unit.m_funcTitleID : 0,
            IsRaging = settings.Titles && !isMasked && unit.isHaveKuangbaoTitle,
            Job = isMasked || !settings.PlayerNames ? 0 : unit.m_jobLev,
            HasDonated = !isMasked && unit.isDonated,
            IsEnemy = context.IsEnemy,
        };
    }

    /// <summary>The first rule that applies: the map's camps, the hero's team and guild, then the PK value.</summary>
    static Vector4 ColourOf(GameCharacterInfo unit, Map_Type map, in SignContext context) => map switch
    {
        Map_Type.NightFight => unit.m_camp == 1 ? s_red : s_blue,
        Map_Type.Castle =>
            unit.m_camp switch { 1 => s_blue, 2 => s_green, 3 => s_grey, _ => unit.m_leagueName.Length > 0 ? s_white : s_red },
        _ when !context.IsHero && context.IsTeam => s_green,
        _ when !context.IsHero && context.IsGuild => s_red,
        _ when unit.m_pkValue < context.PkLow => context.HasAttacked ? s_attacker : s_white,
        _ => unit.m_pkValue < context.PkHigh ? s_yellow : s_red,
    };

    static string GuildLine(string guild, int role) => guild.Length == 0 ? "" : role switch
    {
        2 => $"<{guild}><{LanguageManager.instance.GetValueById(LeaderText)}>",
        1 => $"<{guild}><{LanguageManager.instance.GetValueById(ElderText)}>",
        _ => $"<{guild}>",
    };

    /// <summary>A player's line also shows career and level.</summary>
    static string Health(GameCharacterInfo unit)
    {
        string health = $"{unit.m_HP}/{unit.m_maxHP}";
        return unit.m_objType != OBJECT_TYPE.NTYPE_PLAYER ? health : unit.m_career switch
        {
            CommonEnum.Career_Type.Warrior => $"{health}/Z{unit.m_level}",
            CommonEnum.Career_Type.Master => $"{health}/F{unit.m_level}",
            CommonEnum.Career_Type.Taoist => $"{health}/D{unit.m_level}",
            _ => $"{health}/{unit.m_level}",
        };
    }

    static float Fraction(int value, int most) => most <= 0 ? 0 : Math.Clamp((float)value / most, 0, 1);
}
