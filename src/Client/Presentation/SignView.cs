using System.Globalization;

namespace Willowgate;

/// What the player has asked to see over heads.
public readonly record struct SignSettings(bool PlayerNames, bool MonsterNames, bool Health, bool Levels, bool Titles)
{
    public static SignSettings Present => new(
        LocallySaveFile.instance.ShowPlayerName, LocallySaveFile.instance.ShowMonsterName, LocallySaveFile.instance.ShowHp, LocallySaveFile.instance.ShowLev,
        !LocallySaveFile.instance.ShieldingTitle);
}

/// What is known of a unit besides its record.
public readonly record struct SignContext(bool IsHero, bool IsTeam, bool IsGuild, bool IsEnemy, bool HasAttacked,
    bool IsNoticed, bool ShowsGuilds, int PkLow, int PkHigh);

/// All that stands over a head: a plain view of what is known. It is drawn anew only where it differs.
public readonly record struct SignView(
    string Name, Vector4 Colour, string Guild, string Vip, string Numbers, bool HasBar, float Fill, bool IsFriend,
    int Title, int RankTitle, int FuncTitle, bool IsRaging, int Job, bool HasDonated, bool IsEnemy, bool IsBoss)
{
    /// On maps where nobody may know anybody.
    const string MaskedName = "神秘玩家";
    const int ElderText = 600015, LeaderText = 600014;

    static readonly Vector4 s_white = Maths.Color("#FFF5DE"), s_yellow = Maths.Color("#FFD23C"), s_red = Maths.Color("#FF8A78"),
        s_green = Maths.Color("#8FE08A"), s_attacker = Maths.Color("#C98A4A"), s_npc = Maths.Color("#E9B44C"),
        s_commonMonster = Maths.Color("#C9CACF"), s_blue = Maths.Color("#8CC0FF"), s_grey = Maths.Color("#A8A4A0");

    public static SignView Of(GameCharacterInfo unit, in SignSettings settings, CommonEnum.Map_Type map, in SignContext context) => unit.m_objType switch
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
            Name = unit.petOwnerName.Length > 0 ? $"{unit.m_name}\n{unit.petOwnerName}" : unit.m_name, Colour = s_white, Guild = "", Vip = "",
            Numbers = unit.m_objType == OBJECT_TYPE.NTYPE_PET && settings.Health ? Health(unit) : "",
            HasBar = unit.m_objType == OBJECT_TYPE.NTYPE_PET && settings.Health, Fill = Fraction(unit.m_HP, unit.m_maxHP), IsFriend = context.IsTeam,
        },
    };

    static SignView Player(GameCharacterInfo unit, in SignSettings settings, CommonEnum.Map_Type map, in SignContext context)
    {
        bool isMasked = map == CommonEnum.Map_Type.AreaFight;
        return new()
        {
            Name = !settings.PlayerNames ? "" : isMasked ? MaskedName : unit.m_name,
            Colour = ColourOf(unit, map, context),
            Guild = context.ShowsGuilds ? GuildLine(unit.m_leagueName, unit.m_leagueRole) : "",
            Vip = unit.m_vipLevel > 0 ? unit.m_vipLevel.ToString("D2", CultureInfo.InvariantCulture) : "",
            Numbers = settings.Health && settings.Levels ? Health(unit) : "",
            HasBar = settings.Health,
            Fill = Fraction(unit.m_HP, unit.m_maxHP),
            IsFriend = true,
            Title = settings.Titles && !isMasked ? unit.m_titleID : 0,
            RankTitle = settings.Titles && !isMasked ? unit.m_rankTitleID : 0,
            FuncTitle = settings.Titles && !isMasked ? unit.m_funcTitleID : 0,
            IsRaging = settings.Titles && !isMasked && unit.isHaveKuangbaoTitle,
            Job = isMasked ? 0 : unit.m_jobLev,
            HasDonated = !isMasked && unit.isDonated,
            IsEnemy = context.IsEnemy,
        };
    }

    /// The first rule that applies: the map's camps, the hero's own people, then what somebody has on his conscience.
    static Vector4 ColourOf(GameCharacterInfo unit, CommonEnum.Map_Type map, in SignContext context) => map switch
    {
        CommonEnum.Map_Type.NightFight => unit.m_camp == 1 ? s_red : s_blue,
        CommonEnum.Map_Type.Castle => unit.m_camp switch { 1 => s_blue, 2 => s_green, 3 => s_grey, _ => unit.m_leagueName.Length > 0 ? s_white : s_red },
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

    /// A player's also tells calling and level.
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
