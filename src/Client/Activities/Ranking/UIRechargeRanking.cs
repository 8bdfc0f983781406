namespace Willowgate;

[Window(FullScreen = true)]
public sealed class UIRechargeRanking : UIPanelBase<RechargeRanking, UIDataInfoBase>;

/// <summary>The board as it was when the window opened, beside the prizes.</summary>
public sealed class RechargeRanking : UIPanelControl
{
    const int TotalText = 80000074, ConditionText = 80000075;

    [Field] Label m_curChargeNum = null!, m_condiction = null!;
    [Field] InfiniteScroll rows = null!;
    [Field] SceneObject m_tips = null!;
    [Field] PrizeList prizes = null!;

    public override void Show()
    {
        var (store, activity) = (RechargeRankingManager.instance, RechargeRankingManager.Activity);
        var listed = store.m_rankingList;
        m_curChargeNum.Text = ActivityTexts.Of(TotalText, store.m_myMoney);
        m_condiction.Text = activity is null ? "" : ActivityTexts.Of(ConditionText, activity.Args);
        m_tips.Active = listed.Count == 0;
        rows.InitCellData(listed.Count, (row, index) => row.Get<RechargeRankingNode>()!.SetData(listed[index]));
        prizes.Init(activity);
    }
}

public sealed class RechargeRankingNode : Component
{
    [Field] RankMedal medal = null!;
    [Field] Label m_name = null!, m_occ = null!, m_combatPower = null!, m_level = null!;

    public void SetData(RechareRankingData row)
    {
        medal.Show(row.order);
        (m_name.Text, m_occ.Text, m_combatPower.Text, m_level.Text) = (row.name, row.occ, $"{row.combatPower}", $"{row.roleLevel}");
    }
}

/// <summary>The prizes of the recharge ranking, which are claimed after its end.</summary>
public sealed class PrizeList : RewardUsualActivityPanel
{
    const int NotEndedText = 80000073;

    [Field] SceneObject ended = null!;

    bool _hasEnded;

    public override void Claim(PrizeData prize)
    {
        if (m_data is RechargeRankingActivityData { HasEnded: false })
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, ActivityTexts.Of(NotEndedText));
        else
            base.Claim(prize);
    }

    /// <summary>The end may come while the window is open.</summary>
    protected override void OnFrame()
    {
        if (m_data is RechargeRankingActivityData activity && activity.HasEnded != _hasEnded)
            Draw();
    }

    protected override void Draw()
    {
        if (m_data is not RechargeRankingActivityData activity)
            return;
        _hasEnded = activity.HasEnded;
        activity.SetRanking(RechargeRankingManager.instance.m_myRank);
        base.Draw();
        ended.Active = activity.IsOpen && _hasEnded;
        m_countdownObj!.Active = activity.IsOpen && !_hasEnded;
    }
}

/// <summary>The button on the main screen, while the activity is open.</summary>
public sealed class RechargeRankingBtn : Component
{
    protected override void OnCreated()
    {
        ListenAlways(UIEventEnum.ActivitiesRebuilt, Draw);
        ListenAlways(() => ref EventDeleManager.instance.rechargeRankingShow, _ => Draw());
        ListenAlways(() => ref EventDeleManager.instance.rechargeRankingClose, _ =>
        {
            Draw();
            UIManager.instance.CloseUI<UIRechargeRanking>();
            UIManager.instance.DelUI<UIRechargeRanking>();
        });
    }

    protected override void OnStart() => Draw();

    void Draw() => Owner.Get<FunctionManageItem>()!.IsAvailable = RechargeRankingManager.Activity is { IsOpen: true };

    void BtnClickCallBack() => UIManager.instance.OpenUI<UIRechargeRanking>(PanelShowStyle.CenterScaleBigNomal);
}
