namespace Willowgate;

/// <summary>The first page of the role window: the figure among what it wears, and beside it the bag or one of three sub-pages.</summary>
public sealed class EquipPanel : Component
{
    const int PkText = 11001;
    const string RankWindow = "UIJob", BesideRolePage = "0";

    [Field] Label nameLab = null!;
    [Field] Label levLab = null!;
    [Field] Label car = null!;
    [Field] Label pkVal = null!;
    [Field] Label vipSp = null!;
    [Field] AnimationExcelController job = null!;
    [Field] SceneObject m_ModelTran = null!;
    [Field] SceneObject money = null!;
    [Field] characterAttributePanel attributePanel = null!;
    [Field] ShengxiaoPanel shengxiaoPanel = null!;
    [Field] EquipmentUpdate neigongpanel = null!;

    // The tabs of the three sub-pages.
    [Field] Toggle attributeTab = null!;
    [Field] Toggle zodiacTab = null!;
    [Field] Toggle innerPowerTab = null!;

    PlayerModel? _figure;
    Vector3? _facing;

    /// <summary>Back to the hero's bag, or to a looked-up player's attributes.</summary>
    public void CloseAllPnanel() => ShowSubPage(null);

    protected override void OnEnabled()
    {
        foreach (var change in (IEvent[])[UIEventEnum.HeroLevel, UIEventEnum.PkValueChanged, UIEventEnum.HeroFigureChanged,
            UIEventEnum.HeroWeaponItemChanged, UIEventEnum.WeaponStarsChanged])
            ListenLate(change, Draw);
        Listen(() => ref EventDeleManager.instance.playerDataEvent, _ => RedrawLate(Draw));
        m_ModelTran.Angles = _facing ??= m_ModelTran.Angles;
        money.Active = !LookedAtPlayer.IsShown;
        Draw();
        CloseAllPnanel();
    }

    protected override void OnDisabled()
    {
        RemoveFigure();
        CloseBag();
    }

    void Draw()
    {
        var hero = Helpers.PlayerInfo;
        var player = Helpers.playerData;
        if (LookedAtPlayer.Record is { } other)
        {
            DrawHeader(other.name, other.career, other.level, other.reinLev, other.vip_level, other.guanzhi);
            DrawFigure(other.sex, other.career, Seen(EquipPart.Fashion, EquipPart.Clothe),
                Seen(EquipPart.fashionWeapon, EquipPart.Weapon), strong: 0);
        }
        else
        {
            string name = player.m_leagueName.Length > 0 ? $"{hero.m_name}({player.m_leagueName})" : hero.m_name;
            DrawHeader(name, (int)hero.m_career, hero.m_level, hero.m_reinLev, player.m_vipLevel, hero.m_jobLev);
            DrawFigure(hero.m_sex, (int)hero.m_career, hero.m_configID,
                hero.m_fashionWeaponId > 0 ? hero.m_fashionWeaponId : hero.m_weaponConfigID, hero.m_weaponStrong);
        }
        pkVal.Text = LookedAtPlayer.IsShown ? "" : string.Format(null, Helpers.Language(PkText), hero.m_pkValue);

        static int Seen(EquipPart fashion, EquipPart plain) =>
            (LookedAtPlayer.ShownEquipment(fashion) ?? LookedAtPlayer.ShownEquipment(plain))?.ItemID ?? 0;
    }

    void DrawHeader(string name, int career, int level, int rebirth, int vip, int rank)
    {
        nameLab.Text = name;
        car.Text = Helpers.GetCareer(career);
        levLab.Text = rebirth < 1 ? $"{level}级" : $"{rebirth}转{level}级";
        vipSp.Text = $"vip{vip}";
        var badge = rank > 0 ? OfficialtitleDefManager.GetDataByID(rank) : null;
        job.Owner.Active = badge is not null;
        if (badge is not null)
            job.SwitchSprite(badge.m_iconAnimation);
    }

    void DrawFigure(int sex, int career, int clothes, int weapon, int strong)
    {
        if (_figure is { } shown
            && (shown.m_sex, shown.m_clothesId, shown.m_weaponId, shown.m_strongLevel) == (sex, clothes, weapon, strong))
            return;
        RemoveFigure();
        _figure = new SceneObject("figure", m_ModelTran).Add<PlayerModel>();
        _figure.m_info.m_career = (CommonEnum.Career_Type)career;
        _figure.SetEquipment(sex, clothes, weapon, strong, 0, 0);
    }

    void RemoveFigure()
    {
        _figure?.Owner.Destroy();
        _figure = null;
    }

    void ShowSubPage(Component? page)
    {
        page ??= LookedAtPlayer.IsShown ? attributePanel : null;
        foreach (var (subPage, tab) in ((Component, Toggle)[])[(attributePanel, attributeTab), (shengxiaoPanel, zodiacTab),
            (neigongpanel, innerPowerTab)])
        {
            subPage.Owner.Active = subPage == page;
            tab.SetQuietly(subPage == page);
        }
        if (page is null)
            UIManager.instance.OpenUI<UIPlayerBag>().SetCommand(BesideRolePage);
        else
            CloseBag();
    }

    static void CloseBag()
    {
        if (UIManager.instance.IsShown(nameof(UIPlayerBag)))
            UIManager.instance.CloseUI<UIPlayerBag>();
    }

    void Switch(Component page) => ShowSubPage(page.Owner.Active ? null : page);

    void OpenAttributePanel() => Switch(attributePanel);
    void OpenShengxiaoUI() => Switch(shengxiaoPanel);
    void OpenNeigong() => Switch(neigongpanel);

    static void OpenJobUI() => UIManager.instance.OpenFromHere(RankWindow);
}

/// <summary>The hero's three currencies.</summary>
public sealed class MainPlayerProperty : Component
{
    [Field] Label? m_coin = null;
    [Field] Label? m_gold = null;

    /// <summary>The silver.</summary>
    [Field] Label? m_diamondNum = null;

    protected override void OnEnabled()
    {
        Listen(() => ref EventDeleManager.instance.player_data, _ => Draw());
        Draw();
    }

    void Draw()
    {
        m_coin?.Text = UIHelper.GetCoin(true);
        m_gold?.Text = UIHelper.GetGold(true);
        m_diamondNum?.Text = UIHelper.GetYinliang(true);
    }
}
