namespace Willowgate;

/// <summary>The hero's health and mana, and the warning of low health.</summary>
public sealed class MinHpMp : Component
{
    const int SafePercent = 31;

    [Field] Sprite m_hpSp = null!, m_mpSp = null!;
    [Field] Label m_hpValue = null!, m_mpValue = null!;
    [Field] SceneObject hpworning = null!;

    int m_currentHp;
    Drawn<(int, int)> _health, _mana;

    protected override void OnCreated()
    {
        m_currentHp = Helpers.PlayerInfo.m_HP;
        ListenAlways(UIEventEnum.HeroHealth, ChangeHpInfo);
    }

    protected override void OnFrame()
    {
        var hero = Helpers.PlayerInfo;
        if (_mana.Update((hero.m_MP, hero.m_maxMP)))
            ShowBar(m_mpSp, m_mpValue, hero.m_MP, hero.m_maxMP);
        if (!_health.Update((hero.m_HP, hero.m_maxHP)))
            return;
        ShowBar(m_hpSp, m_hpValue, hero.m_HP, hero.m_maxHP);
        hpworning.Active = hero.m_maxHP > 0 && hero.m_HP * 100L / hero.m_maxHP < SafePercent;
    }

    /// <summary>A gain floats over the hero's head.</summary>
    void ChangeHpInfo(int now, int max, long id)
    {
        if (id != Helpers.PlayerInfo.m_ID)
            return;
        if (now > m_currentHp)
            MainCharacter.instance?.controller.mBind?.AddHp(now - m_currentHp);
        m_currentHp = now;
    }

    void BackOnClickCallBack()
    {
        if (IMapRules.Current.Type == Map_Type.FightLand)
            UIMessageNew.AddString("竞技场内无法进行此操作");
    }

    static void ShowBar(Sprite fill, Label text, int now, int max) =>
        (fill.Fill, text.Text) = (max > 0 ? (float)now / max : 0, $"{now}/{max}");
}
