using static Willowgate.FistRushValPrizeState_Type;

namespace Willowgate;

/// <summary>The gifts for the first recharge. It announces itself with the same event as the star-up window.</summary>
[Window(FullScreen = true, Template = "UINewFirstRushVal", Ready = nameof(UIEventEnum.StarUpShown),
    Shown = nameof(UIEventEnum.StarUpShown))]
public sealed class UIFirstRushVal : UIPanelBase<NewFirstRushVal, UIDataInfoBase>;

public sealed class NewFirstRushVal : UIPanelControl
{
    /// <summary>By career, from 1.</summary>
    static readonly string[] s_weapons = ["", "ZSWQ_LV55_TuLong", "FSWQ_LV45_ShiHunLingZhang", "DSWQ_LV50_XiaoYaoShan"];

    [Field] ModelPreview weapon = null!;
    [Field] Vector3 weaponPosition = default, weaponAngles = default;
    [Field] float weaponScale = 1;
    [Field] ChoiceButton dayBtn = null!;
    [Field] NamedReward m_prop = null!;
    [Field] SceneObject rewardBtn = null!, overBtn = null!, overLabel = null!;
    [Field] Label rewardLab = null!;

    int curId = 1;

    static VIPHelper Gifts => VIPHelper.instance;

    FirstRushValData Tier => Gifts.RushValDatas[curId - 1];

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.FirstRechargeChanged, showRewardInfo);
        string model = s_weapons.ElementAtOrDefault((int)Helpers.PlayerInfo.m_career) ?? "";
        weapon.ShowModel(model, ResourceType.DownWeaponRes, weaponPosition, weaponAngles, weaponScale);
        showRewardInfo();
    }

    void GridBtnClick(int day)
    {
        curId = day;
        showRewardInfo();
    }

    void showRewardInfo()
    {
        Rows.Fill(dayBtn, [.. Enumerable.Range(1, Gifts.RushValDatas.Count)], (ChoiceButton button, int day) =>
            button.Show($"第{day}天", day == curId, Gifts.RushValDatas[day - 1].prizeState == Can, () => GridBtnClick(day)));
        Rows.Fill(m_prop, Tier.props, static (cell, reward) => cell.Show(reward));
        overLabel.Active = Gifts.firstrushvalPrizeState > 0;
        overBtn.Active = Tier.prizeState == Yet;
        rewardBtn.Active = !overBtn.Active;
        rewardLab.Text = Gifts.firstrushvalPrizeState < 1 ? "前往充值" : "领取奖励";
    }

    void ButtonOnClick()
    {
        switch (Tier.prizeState)
        {
            case Can when !Helpers.BagIsFull(Tier.props, tip: true):
                GatewayClient.Inst.Send(new c2gs_get_first_rushval_award { id = Tier.id });
                break;
            case Cant when Gifts.firstrushvalPrizeState < 1:
                CloseUI();
                VipRushManager.OpenUIRecharge<UIRecharge>();
                break;
            case Cant:
                UIMessageNew.AddString($"第{Tier.id}天可领取");
                break;
        }
    }
}

/// <summary>A reward in the `ItemCell` of the same object, with its name below.</summary>
public sealed class NamedReward : Component
{
    [Field] Label caption = null!;

    public void Show(PropData reward)
    {
        var cell = Owner.Get<ItemCell>()!;
        cell.Show(reward);
        caption.Text = cell.Item?.ColouredName ?? "";
    }
}
