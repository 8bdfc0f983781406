namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The answer to a draw or to a question for a lottery's state; its record is up to date.</summary>
    public static readonly UIEvent<gs2c_holidygift_lottery> LotteryAnswered = new(13031);
}

[Window(FullScreen = true)]
public sealed class UIHolidayGift : UIPanelBase<LotteryActivity, UIDataInfoBase>;

/// <summary>The lotteries of one tab: a wheel, two draws, and prizes for the points that draws give.</summary>
public sealed class LotteryActivity : UIPanelControl
{
    const int ScoreText = 940700;
    const float ResultDelay = 0.2f;

    [Field] Sprite wheelTitle = null!;
    [Field] ChoiceTab leftBtns = null!;
    [Field] LotteryWheel wheel = null!;
    [Field] SceneObject rewardgrid = null!, rewardTip = null!, lottery = null!, noLottery = null!;
    [Field] LotteryMilestone prizeItems = null!;
    [Field] Prop getrewardgrid = null!;
    [Field] Label des = null!, curScore = null!, curMonney = null!;
    [Field] ActivityCountdown m_countdownContent = null!;
    [Field] CostLine expendOneItem = null!, expendTenItem = null!;

    int _shownId;

    /// <summary>The tab that the window shows when it opens.</summary>
    public static int OpenType { get; set; } = ActivityTab_Type.LotteryActivity;

    RewardUsualActivityDataBase? Shown => ActivityManager.instance.GetActivity(_shownId) as RewardUsualActivityDataBase;

    /// <summary>What one draw costs; null where draws are free ones.</summary>
    PropData? Cost => OpenType == ActivityTab_Type.RechargeLotteryActivity
        ? null
        : PropData.Parse(Shown?.m_notice ?? "").Find(static cost => cost.id > 0);

    /// <summary>From the click until the arrow stands.</summary>
    bool IsDrawing => wheel.isRotate
        || SentRequests.IsDue(static request => request is c2gs_holidygift_lottery { type: not (int)LotteryRequest.AskState });

    public static bool SendMsg(LotteryRequest type, int activityId) =>
        GatewayClient.Inst.Send(new c2gs_holidygift_lottery { type = (int)type, id = activityId });

    public override void Show()
    {
        _shownId = 0;
        wheelTitle.Picture = OpenType == ActivityTab_Type.RechargeLotteryActivity ? "biaoti1" : "biaoti";
        wheelTitle.UseOwnSize();
        Draw();
    }

    public void ClickGet(PrizeData prize)
    {
        if (!Helpers.BagIsFull(prize.props, tip: true))
            ActivityManager.SendGetActivityReward(_shownId, prize.prizeIndex);
    }

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.LotteryAnswered, GetInfo);
        ListenLate(UIEventEnum.ActivityChanged, Draw);
        ListenLate(UIEventEnum.BagChanged, Draw);
        Listen(() => ref EventDeleManager.instance.player_data, _ => RedrawLate(Draw));
    }

    /// <summary>The prizes come before the wheel has shown them.</summary>
    protected override void OnFrame() => GainNews.IsHeld = IsDrawing;

    protected override void OnDisabled()
    {
        GainNews.IsHeld = false;
        CancelCalls();
        CloseTip();
    }

    [MessageHandler]
    static void Processergs2c_holidygift_lottery(gs2c_holidygift_lottery message)
    {
        if (ActivityManager.instance.GetActivity(message.id) is not RewardUsualActivityDataBase { type: Activity_Type.HolidayGift } record)
            return;
        (record.score, record.freeLotteryTime) = (message.score, message.freetime);
        record.ApplyStates(message.flags);
        UIEventManager.instance.OnEvent(UIEventEnum.LotteryAnswered, message);
    }

    void Draw()
    {
        var listed = ActivityManager.instance.GetUnlockedActivity(OpenType).OfType<RewardUsualActivityDataBase>().ToList();
        var shown = listed.Find(record => record.id == _shownId) ?? listed.FirstOrDefault();
        _shownId = shown?.id ?? 0;
        Rows.Fill(leftBtns, listed, (tab, record) =>
            tab.Show(record.name, record == shown, record.reminder, () => ClickSwitchColor(record.id)));
        (lottery.Active, noLottery.Active) = (shown is not null, shown is null);
        if (shown is null)
            return;

        var slots = PropData.Parse(shown.Args);
        for (int slot = 0; slot < LotteryWheel.Slots; slot++)
            rewardgrid.Child(slot).Get<Prop>()!.Set(slots.ElementAtOrDefault(slot));
        Rows.Fill(prizeItems, [.. shown.prize.OrderBy(static prize => prize.prizeIndex)], static (milestone, prize) =>
            milestone.Show(prize));
        des.Text = shown.content;
        curScore.Text = ActivityTexts.Of(ScoreText, shown.score);
        m_countdownContent.Show(shown);
        DrawCost(shown);
    }

    void DrawCost(RewardUsualActivityDataBase shown)
    {
        var cost = Cost;
        expendOneItem.Show(cost is null ? [] : [cost]);
        expendTenItem.Show(cost is null ? [] : [new PropData(cost.id, cost.number * 10)]);
        curMonney.Text = cost is null ? $"剩余次数:{shown.freeLotteryTime}" : $"{cost.def?.m_name}:{Owned(cost)}";
    }

    static int Owned(PropData cost) => ItemManager.instance.GetPackageIDItemNum(cost.id, cost.binding ? 1 : 0);

    void ClickSwitchColor(int activityId)
    {
        if (!IsDrawing)
            _shownId = activityId;
        Draw();
    }

    void GetOne() => RequestDraws(LotteryRequest.DrawOne, 1);
    void GetTen() => RequestDraws(LotteryRequest.DrawTen, 10);

    /// <summary>Whether the player has enough of an item is the server's to say.</summary>
    void RequestDraws(LotteryRequest type, int draws)
    {
        if (wheel.isRotate || Shown is not { } shown)
            return;
        var cost = Cost;
        if (cost is null && shown.freeLotteryTime < draws)
            UIMessageNew.AddString("抽奖次数不足");
        else if (cost is { id: <= ItemManager.LastCurrency } && Owned(cost) < cost.number * draws)
            UIHelper.ShowNoMoney((Currency_Type)cost.id, cost.number * draws);
        else if (!Helpers.BagIsFullAll(tip: true) && SendMsg(type, shown.id))
        {
            CloseTip();
            GainNews.IsHeld = true;
        }
    }

    void GetInfo(gs2c_holidygift_lottery answer)
    {
        if (answer.id != _shownId)
            return;
        if (answer.rewards is [var first, ..])
            wheel.Spin(Array.IndexOf(Shown!.Args.Split(';'), $"{first.id},{first.value}"), () =>
                After(ResultDelay, () => ShowResult(answer)));
    }

    void ShowResult(gs2c_holidygift_lottery answer)
    {
        rewardTip.Active = true;
        getrewardgrid.Fill([.. answer.rewards.Take(LotteryWheel.Slots).Select(static reward => new PropData(reward.id, reward.value))]);
        var grid = getrewardgrid.Owner.Parent!.Get<Grid>()!;
        int count = Math.Min(answer.rewards.Count, LotteryWheel.Slots);
        grid.Owner.Position =
            new((1 - Math.Min(count, grid.Limit)) * grid.CellWidth / 2, (count - 1) / grid.Limit * grid.CellHeight / 2, 0);
        ItemManager.instance.CheckEquip();
    }

    void CloseTip() => rewardTip.Active = false;
    void OpenRule() => UIManager.instance.OpenUI<UIRuleObjTips>().OpenRule(Shown?.details ?? "");
}

/// <summary>A prize for so many points.</summary>
public sealed class LotteryMilestone : Component
{
    [Field] ItemCell cell = null!;
    [Field] Label points = null!;
    [Field] Button claim = null!;
    [Field] SceneObject waiting = null!;

    PrizeData? _prize;

    public void Show(PrizeData prize)
    {
        _prize = prize;
        cell.Show(prize.props.FirstOrDefault() ?? new PropData());
        cell.IsTicked = prize.prizeState == ActivityPrizeState_Type.Yet;
        points.Text = ActivityTexts.Of(ItemUI.PointsText, prize.condition);
        claim.Usable = waiting.Active = prize.prizeState == ActivityPrizeState_Type.Can;
        claim.Caption!.Text = PrizeLooks.For(PrizeRowKind.Reward, prize.prizeState).Caption(prize);
    }

    void OnClick() => Owner.Above<LotteryActivity>()!.ClickGet(_prize!);
}
