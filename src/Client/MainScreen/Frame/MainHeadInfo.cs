using static Willowgate.CommonEnum;

namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>bool: the first-recharge button glints, or no longer.</summary>
    public static readonly UIEvent<bool> FirstPayEffect = new(13029);
}

/// <summary>The player's frame: portrait, name, level, VIP level, power, and the chooser of the PK mode.</summary>
public sealed class MainHeadInfo : Component
{
    const int LevelUpSound = 2000, ClickSound = 4001, FirstPayLevel = 40;
    const int ForbiddenHereText = 70347, InArenaText = 800015, NoGuildText = 930131;
    const float LevelUpSeconds = 1.2f;

    [Field] Sprite m_head = null!, m_stateValue = null!;
    [Field] Label m_name = null!, m_level = null!, lev = null!, m_vip = null!, m_fightValue = null!;
    [Field] SceneObject m_stateChose = null!;

    int m_currentLevel;
    Drawn<(string, int)> _face;
    Drawn<(int, int)> _level;
    Drawn<int> _vip, _power, _mode;
    Drawn<string> _name;

    static bool IsModeFixed => IMapRules.Current.Type is Map_Type.Feast or Map_Type.SandCityWar or Map_Type.TeamTower;

    public static void VipBtnCallBack()
    {
        UIManager.instance.ClearState();
        UIVipPrepaid.Open(VIPShowType.Privilege);
    }

    public static void RechargeBtnCallBack()
    {
        UIManager.instance.ClearState();
        VipRushManager.OpenUIRecharge<UIRecharge>();
    }

    protected override void OnCreated()
    {
        m_currentLevel = Helpers.level;
        ListenAlways(UIEventEnum.HeroLevel, ChangeLevelInfo);
        ListenAlways(UIEventEnum.PkModeChanged, CloseChooser);
    }

    protected override void OnDisabled() => CloseChooser();

    protected override void OnFrame()
    {
        var hero = Helpers.PlayerInfo;
        if (_face.Update((hero.m_modelName, hero.m_sex)))
            Portrait.Show(m_head, hero);
        if (_name.Update(hero.m_name))
            m_name.Text = hero.m_name;
        if (_level.Update((hero.m_level, hero.m_reinLev)))
            (lev.Text, m_level.Text) = ($"{hero.m_level}", hero.m_reinLev < 1 ? $"{hero.m_level}级" : $"{hero.m_reinLev}转{hero.m_level}级");
        if (_vip.Update(Helpers.playerData.m_vipLevel))
            m_vip.Text = $"vip{Helpers.playerData.m_vipLevel}";
        if (_power.Update(hero.m_fightIngcapacity))
            m_fightValue.Text = $"战力 {hero.m_fightIngcapacity}";
        if (_mode.Update(hero.m_pkState))
            m_stateValue.Picture = Helpers.instance.GetPkStateString(Math.Max(hero.m_pkState, 1));
    }

    void ChangeLevelInfo(int level)
    {
        if (level == m_currentLevel)
            return;
        var events = UIEventManager.instance;
        if (MainCharacter.instance?.controller is { } hero)
            IUnitEffects.Current.On(hero.Owner, "shenji_buff", EffectPlace.Plain, once: false)?.Destroy(LevelUpSeconds);
        AudioPlayHelper.PlaySFX(LevelUpSound);
        if (level >= FirstPayLevel && m_currentLevel < FirstPayLevel && !Define.iosAuditPackage)
            events.OnEvent(UIEventEnum.FirstPayEffect, true);
        m_currentLevel = level;
        if (Helpers.PlayerInfo.m_wings < 1)
            events.OnEvent(UIEventEnum.GoldForWings);
        if (Helpers.PlayerInfo.m_mount < 1)
            events.OnEvent(UIEventEnum.GoldForMounts);
        IPlatformServices.Current.Report("升级属性上报", $"{level}");
    }

    void OpenMainCharacter()
    {
        if (IMapRules.Current.Type == Map_Type.FightLand)
        {
            Helpers.SendMessage(InArenaText);
            return;
        }
        AudioPlayHelper.PlaySFX(ClickSound);
        FunctionButtons.OpenCharacter();
    }

    void OpenStateChose()
    {
        if (IsModeFixed)
            Helpers.SendMessage(ForbiddenHereText);
        else
            m_stateChose.Active = !m_stateChose.Active;
    }

    /// <summary>The frame shows the new mode when the server has confirmed it.</summary>
    void StateChoseModel(int mode)
    {
        if (mode == Helpers.PlayerInfo.m_pkState)
            CloseChooser();
        else if (!Helpers.instance.IsCanChangeModle(mode))
            return;
        else if (mode == (int)MainCharacterPkPattern.PkPattern_Faction && Helpers.PlayerInfo.m_leagueName.Length == 0)
            Helpers.SendMessage(NoGuildText);
        else
            GatewayClient.Inst.Send(new c2gs_change_pk_state { pk_state = mode });
    }

    void CloseChooser() => m_stateChose.Active = false;
}
