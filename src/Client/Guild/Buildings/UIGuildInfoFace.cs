namespace Willowgate;

/// <summary>The strip above the buildings: the guild's figures, and the way to its steward.</summary>
public sealed class UIGuildBaseInfo : GuildPage
{
    const int Steward = 100326, StewardAwayText = 7000004;

    [Field] Label m_guildName = null!, m_leaderName = null!, m_member = null!, m_fight = null!, m_ranking = null!;
    [Field] Label level = null!, funds = null!;
    [Field] GuildUpgradeCost levelCost = null!;

    protected override void Draw()
    {
        m_guildName.Text = Guild.m_name;
        m_leaderName.Text = Guild.m_leaderName;
        m_member.Text = $"{Guild.m_count}/{Guild.m_maxCount}";
        m_fight.Text = $"{Guild.m_fight}";
        m_ranking.Text = Guild.m_rank < 1 ? "未上榜" : $"{Guild.m_rank}";
        level.Text = GuildTexts.Level(Guild.m_level);
        funds.Text = $"{Guild.m_fund}";
        levelCost.Show(LeagueDefManager.GetDataByID(Guild.m_level + 1) is null
            ? null
            : LeagueDefManager.GetDataByID(Guild.m_level)?.m_level_up_fund);
    }

    void TaskBtnCallBack()
    {
        AutoRealize.instance.CloseAutoFight();
        UIManager.instance.CloseUI<UIGuild>();
        if (NpcDefManager.GetDataByID(Steward) is not { } steward || steward.Place is not var (map, cell))
            return;
        if (map == GameGlobalData.instance.mapData.m_mapID)
            TaskManager.instance.GotoNpcAndOpenUI(steward);
        else if (!AutoRealize.instance.WalkTo(new AutoTarget(map, cell)))
            UIMessageNew.AddString(GuildDialog.Text(StewardAwayText, MapDefManager.GetDataByID(map)?.m_name ?? ""));
    }
}

/// <summary>The level of one building, and the price of its next.</summary>
public sealed class GuildBuildingCard : GuildPage
{
    [Field] GuildBuilding building = GuildBuilding.Shop;
    [Field] Label level = null!;
    [Field] GuildUpgradeCost cost = null!;

    protected override void Draw()
    {
        int now = Guild.LevelOf(building);
        level.Text = now > 0 ? GuildTexts.Level(now) : "未建造";
        cost.Show(GuildInfo.GetBuildDef((int)building, now)?.m_up_needs);
    }
}

/// <summary>The price of a next level, in a colour that tells whether the guild's funds reach.</summary>
public sealed class GuildUpgradeCost : Component
{
    [Field] Label label = null!;
    [Field] Vector4 enoughColor = Vector4.One;
    [Field] Vector4 lackingColor = Vector4.One;

    /// <summary>Null at the top level.</summary>
    public void Show(int? funds)
    {
        label.Text = funds is { } price ? $"升级需资金 {UIHelper.MoneyTransform(price, true)}" : "已满级";
        label.Color = GuildInfo.instance.m_fund < funds ? lackingColor : enoughColor;
    }
}

/// <summary>The buildings' page: it raises guild and buildings, and gives way to the page of the building that is entered.</summary>
public sealed class UIGuildInfoFace : GuildPage
{
    const int RulesTitle = 930211, RulesText = 930212, NotOpenText = 920312;

    [Field] SceneObject home = null!, donation = null!;

    /// <summary>In the order of `GuildBuilding`.</summary>
    [Field] List<SceneObject> pages = [];

    /// <summary>Back to the building cards.</summary>
    public void InitFace()
    {
        donation.Active = false;
        pages.ForEach(static page => page.Active = false);
        Invalidate();
    }

    protected override void OnShown() => InitFace();

    protected override void Draw() => home.Active = !pages.Exists(static page => page.Active);

    void UpBtnCallBack() => GuildUpgrade.OfGuild().Begin();
    void ShopUpBtnCallBack() => GuildUpgrade.Of(GuildBuilding.Shop).Begin();

    // The two names are crossed; templates and scripts know them so.
    void PersonUpBtnCallBack() => GuildUpgrade.Of(GuildBuilding.Bonuses).Begin();
    void CollecUpBtnCallBack() => GuildUpgrade.Of(GuildBuilding.Skills).Begin();

    void OpenShopFace() => Enter(GuildBuilding.Shop);
    void OpenColleBounsFace() => Enter(GuildBuilding.Bonuses);
    void OpenPerBounsFace() => Enter(GuildBuilding.Skills);
    void JYTUpCallBack() => GuildDialog.Tip(NotOpenText);
    void RuleBtnCallBack() => ShowRules(RulesTitle, RulesText);

    void OpenDonation()
    {
        if (LeagueDefManager.GetDataByID(Guild.m_level) is null)
            Log.Info($"没有改帮派等级{Guild.m_level}");
        donation.Active = true;
    }

    void Enter(GuildBuilding building)
    {
        if (Guild.LevelOf(building) <= 0)
        {
            UIMessageNew.AddString("请升级此建筑");
            return;
        }
        pages[(int)building - 1].Active = true;
        Draw();
    }
}

/// <summary>The page of one building, with its rules and the way back.</summary>
public abstract class GuildBuildingPage : GuildPage
{
    /// <summary>The language id of the rules' title; their text has the next.</summary>
    protected abstract int RulesTitle { get; }

    protected void RuleBtnCallBack() => ShowRules(RulesTitle, RulesTitle + 1);

    protected void BackBtnCallBack()
    {
        Owner.Active = false;
        UIEventManager.instance.OnEvent(UIEventEnum.GuildDataChanged);
    }
}
