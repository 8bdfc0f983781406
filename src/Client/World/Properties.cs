namespace Willowgate;

/// <summary>One property: how it is stored, whether the overhead sign shows it, and which event announces it.</summary>
sealed record Property(Action<GamePlayerInfo, long> Set, bool IsShownOverhead = false, Action<GamePlayerInfo, bool>? Notify = null)
{
    /// <summary>For other units, announced only when they are selected.</summary>
    public bool OnlySelected { get; init; }

    public bool IsSentToTeam { get; init; }

    /// <summary>Does not raise `playerDataEvent`.</summary>
    public bool IsQuiet { get; init; }

    public static readonly Dictionary<Property_Type, Property> All = new()
    {
        [Property_Type.Level] = new(SetLevel, IsShownOverhead: true, Level) { OnlySelected = true, IsSentToTeam = true, IsQuiet = true },
        [Property_Type.Hp] =
            new(static (info, value) => info.m_HP = (int)value, IsShownOverhead: true, Health) { IsSentToTeam = true, IsQuiet = true },
        [Property_Type.HpMax] = new(static (info, value) => info.m_maxHP = (int)value, IsShownOverhead: true, Health)
        { OnlySelected = true, IsSentToTeam = true, IsQuiet = true },
        [Property_Type.Mp] =
            new(static (info, value) => info.m_MP = (int)value, IsShownOverhead: false, Mana) { OnlySelected = true, IsQuiet = true },
        [Property_Type.MpMax] =
            new(static (info, value) => info.m_maxMP = (int)value, IsShownOverhead: false, Mana) { OnlySelected = true, IsQuiet = true },
        [Property_Type.Pk] = new(static (info, value) => info.m_pkValue = (int)value, IsShownOverhead: true,
            HeroOnly(static () => Raise(UIEventEnum.PkValueChanged)))
        { IsQuiet = true },
        [Property_Type.PkState] =
            new(static (info, value) => info.m_pkState = (int)value, IsShownOverhead: true, PkMode) { IsQuiet = true },
        [Property_Type.VipLevel] =
            new(static (info, value) => info.m_vipLevel = (int)value, IsShownOverhead: true, Vip) { OnlySelected = true },
        [Property_Type.Speed] = new(static (info, value) => info.m_speed = value / 100f),
        [Property_Type.TitleId] = new(static (info, value) => info.m_titleID = (int)value, IsShownOverhead: true,
            HeroOnly(static () => Raise(UIEventEnum.TitleChanged))),
        [Property_Type.LeagueId] = new(SetGuild, IsShownOverhead: true),
        [Property_Type.LeagueRole] = new(static (info, value) => info.m_leagueRole = (int)value, IsShownOverhead: true),
        [Property_Type.CampID] = new(static (info, value) => info.m_camp = (int)value, IsShownOverhead: true,
            HeroOnly(static () => Raise(UIEventEnum.PlayerDataFilled))),
        [Property_Type.Honor] = new(static (info, value) => info.m_honor = (int)value) { IsQuiet = true },
        [Property_Type.EquipStart] = new(static (info, value) => info.m_weaponStart = (int)value),
        [Property_Type.JobLev] = new(static (info, value) => info.m_jobLev = (int)value, IsShownOverhead: true),
        [Property_Type.BerserkTitle] = new(static (info, value) => info.isHaveKuangbaoTitle = value == 1, IsShownOverhead: true,
            HeroOnly(static () => Raise(UIEventEnum.BerserkTitle))),
        [Property_Type.RankTitle] = new(static (info, value) => info.m_rankTitleID = (int)value, IsShownOverhead: true),
        [Property_Type.FunctionTitle] = new(static (info, value) => info.m_funcTitleID = (int)value, IsShownOverhead: true),
        [Property_Type.Donated] = new(static (info, value) => info.isDonated = value == 1, IsShownOverhead: true),
        [Property_Type.Companion] = new(static (info, value) => info.curBuff = value, IsShownOverhead: false,
            static (info, _) => UIEventManager.instance.OnEvent(UIEventEnum.CompanionChanged, info.curBuff, info.m_ID)),
    };

    static void Raise(UIEvent key) => UIEventManager.instance.OnEvent(key);

    static Action<GamePlayerInfo, bool> HeroOnly(Action notify) => (_, isHero) =>
    {
        if (isHero)
            notify();
    };

    static void SetLevel(GamePlayerInfo info, long value)
    {
        info.m_level = (int)value;
        info.UpdateAttackSpeed();
    }

    static void SetGuild(GamePlayerInfo info, long guild)
    {
        info.m_leagueName = guild == 0 ? "" : Relations.instance.GuildName(guild) is { Length: > 0 } name ? name : info.m_leagueName;
        if (guild == 0)
            info.m_leagueRole = 0;
    }

    public static void Health(GamePlayerInfo info, bool isHero) =>
        UIEventManager.instance.OnEvent(isHero ? UIEventEnum.HeroHealth : UIEventEnum.TargetHealth, info.m_HP, info.m_maxHP, info.m_ID);

    static void Mana(GamePlayerInfo info, bool isHero) =>
        UIEventManager.instance.OnEvent(isHero ? UIEventEnum.HeroMana : UIEventEnum.TargetMana, info.m_MP, info.m_maxMP);

    static void Level(GamePlayerInfo info, bool isHero) =>
        UIEventManager.instance.OnEvent(isHero ? UIEventEnum.HeroLevel : UIEventEnum.TargetLevel, info.m_level);
    static void Vip(GamePlayerInfo info, bool isHero) =>
        UIEventManager.instance.OnEvent(isHero ? UIEventEnum.HeroVip : UIEventEnum.TargetVip, info.m_vipLevel);

    static void PkMode(GamePlayerInfo info, bool isHero)
    {
        if (!isHero)
            return;
        UIEventManager.instance.OnEvent(UIEventEnum.PkModeChanged, info.m_pkState);
    }
}

/// <summary>Changes of single properties.</summary>
public abstract partial class CharacterBase
{
    protected bool IsSelected => GameGlobalData.instance.seleteCharacter?.m_info.m_ID == m_info.m_ID;

    /// <summary>One property by its code. The hero's goes into the player's data as well.</summary>
    public void ChangeStates(int code, long value, bool isHero)
    {
        var type = (Property_Type)code;
        var player = GameGlobalData.instance.playerData;
        int honor = m_info.m_honor;
        bool isQuiet = false;
        if (type is Property_Type.StateFlag or Property_Type.Lucency)
        {
            isQuiet = true;
            if (isHero)
            {
                player.HasNewConditions = true;
                player.m_info.m_state = value;
            }
            SwitchState(value);
            if (isHero)
                CheckStillDead(value);
        }
        else if (Property.All.TryGetValue(type, out var row))
        {
            isQuiet = row.IsQuiet;
            row.Set(m_info, value);
            if (isHero && m_info != player.m_info)
                row.Set(player.m_info, value);
            if (row.IsShownOverhead)
                mBind?.Refresh();
            if (isHero || !row.OnlySelected || (IsSelected && (type != Property_Type.VipLevel || m_info.m_HP > 0)))
                row.Notify?.Invoke(m_info, isHero);
            if (row.IsSentToTeam)
                Relations.instance.TeamMemberChanged?.Invoke(m_info.m_ID, code, value);
            if (type == Property_Type.EquipStart)
                m_meshController.Live()?.ChangeWeaponTexture();
            else if (type == Property_Type.CampID && (isHero || IsSelected))
                DeselectOwnCamp();
        }
        else if (!isHero)
            ChangeAttachment(type, (int)value);
        if (!isHero)
            return;
        if (type == Property_Type.Honor && m_info.m_honor > honor)
            UIMessageNew.AddGain($"获得：荣誉*{m_info.m_honor - honor}");
        player.RaisePropertyChanged(code, value, isQuiet);
    }

    /// <summary>Handles the hero's first condition update after a reconnect. If he is still dead, the
    /// revival request may have been lost.</summary>
    static void CheckStillDead(long mask)
    {
        var roles = ChoiceRoleData.instance;
        if (!roles.b)
            return;
        roles.b = false;
        if ((mask & GameDefaultSet.DEAD_STATE) == 0 || !IHeroUnit.Current.IsInDeadState)
            return;
        CommonHint.m_autoSend = true;
        CharacterManager.instance.RaiseHeroStillDead();
    }

    /// <summary>Other players' wings and mounts arrive as properties.</summary>
    void ChangeAttachment(Property_Type type, int value)
    {
        if (type == Property_Type.Wing)
        {
            m_info.m_wingValue = value;
            CreateWing();
        }
        else if (type == Property_Type.Mount)
        {
            m_info.m_mountConfigID = value;
            CreateMount();
        }
    }

    /// <summary>Auto-fight drops a target that is now in the hero's camp.</summary>
    static void DeselectOwnCamp()
    {
        if (IHeroUnit.Current.IsAutoFighting && GameGlobalData.instance.seleteCharacter is { } target
            && !PlayerManager.instance.IsCanFightByCamp(target.m_info.m_camp))
            GameGlobalData.instance.mSeleteCharacter = null;
    }
}
