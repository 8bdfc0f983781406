namespace Willowgate;

/// <summary>The bonuses of the whole guild, which officers raise with its funds.</summary>
public sealed class CollecBonusFace : GuildBuildingPage
{
    [Field] CollecBonusNode row = null!;
    [Field] Label m_wuzi = null!;
    [Field] SceneObject empty = null!;

    protected override int RulesTitle => 930033;
    protected override UIEvent Subject => UIEventEnum.GuildBonusesChanged;

    protected override void Draw()
    {
        Fill(row, Guild.m_cjgInfos, static (row, bonus) => row.SetData(bonus), empty);
        m_wuzi.Text = $"{Guild.m_fund}";
    }
}

public sealed class CollecBonusNode : Component
{
    [Field] Label m_name = null!, m_level = null!, m_curAttr = null!, m_nextAttr = null!, m_upNeed = null!;
    [Field] Sprite m_icon = null!;
    [Field] SceneObject m_upBtn = null!, top = null!;

    CollecBonusData m_data = null!;

    public void SetData(CollecBonusData bonus)
    {
        bool hasNext = bonus.m_nextRe.Length > 0;
        m_data = bonus;
        m_name.Text = bonus.m_name;
        m_icon.Picture = bonus.m_icon;
        m_level.Text = GuildTexts.Level(bonus.m_lv);
        m_curAttr.Text = bonus.m_curRe;
        m_nextAttr.Text = bonus.m_nextRe;
        m_upNeed.Text = hasNext ? $"{bonus.m_upNeed}" : "";
        m_upBtn.Active = hasNext && GuildInfo.instance.m_role != GuildRole.Member;
        top.Active = !hasNext;
    }

    void UpBtnOnClick() => GuildUpgrade.Of(m_data).Begin();
}

/// <summary>The player's two guild skills.</summary>
public sealed class perBonusFace : GuildBuildingPage
{
    const int Cards = 2;

    [Field] PerBonusNode row = null!;
    [Field] Label m_coin = null!, m_debote = null!;
    [Field] SceneObject empty = null!;

    protected override int RulesTitle => 930035;
    protected override UIEvent Subject => UIEventEnum.GuildSkillsChanged;

    protected override void Ask() => Guild.SendGetSkills();

    protected override void OnShown()
    {
        Listen(UIEventEnum.BagChanged, Invalidate);
        Listen(() => ref EventDeleManager.instance.player_data, _ => Invalidate());
    }

    protected override void Draw()
    {
        Fill(row, Guild.m_skillInfos.Take(Cards).ToList(), static (card, skill) => card.SetNode(skill), empty);
        m_coin.Text = $"{Helpers.playerData.m_coin}";
        m_debote.Text = $"{Guild.m_roleDevote}";
    }
}

public sealed class PerBonusNode : Component
{
    [Field] Label m_name = null!, m_curLevel = null!, m_curAttr = null!, m_des = null!;
    [Field] Label needCoin = null!, needDevote = null!, needItem = null!, itemName = null!;
    [Field] Sprite m_icon = null!;

    /// <summary>The price of the next level and its button; in its place at the top level, `top`.</summary>
    [Field] SceneObject m_obj = null!, top = null!;

    PerBonusData m_data = null!;

    public void SetNode(PerBonusData skill)
    {
        m_data = skill;
        m_name.Text = skill.name;
        m_icon.Picture = skill.iconName;
        m_curLevel.Text = GuildTexts.Level(skill.level);
        m_curAttr.Text = $"{skill.attr1 / 100m:0}%+{skill.attr}";
        m_des.Text = skill.des;
        (m_obj.Active, top.Active) = (skill.n_Id != 0, skill.n_Id == 0);
        needCoin.Text = Price(skill.coinCost, Helpers.playerData.m_coin);
        needDevote.Text = Price(skill.devoteCost, GuildInfo.instance.m_roleDevote);
        itemName.Text = skill.itemId == 0 ? "" : ItemDefManager.NameOf(skill.itemId);
        needItem.Text = skill.itemId == 0 ? "" : Price(skill.itemCost, UIHelper.GetItemNumber(skill.itemId));
    }

    static string Price(int cost, int held) => held < cost ? $"[FF0000]{cost}[-]" : $"{cost}";

    void OnBtnCallBack() => GuildUpgrade.Of(m_data).Begin();
}
