using static Willowgate.ActivityPrizeState_Type;

namespace Willowgate;

/// <summary>One prize of any reward activity: condition, cells, progress or price, and the button
/// that `PrizeLooks` gives its state.</summary>
public sealed class ActivityPrizeItem : Component
{
    const int OwnedOfNeededText = 760018, FundNotDueText = 902163, EndedText = 904057, ID_Activity_ReplenishReceiveTips = 740002;
    const int ID_Activity_VipDiscountTips = 30402, ID_Activity_VipDiscountGoto = 30404, ID_Activity_VipDiscountLevelLimit = 30406;

    [Field] Label m_condition = null!, markText = null!;
    [Field] Prop m_prop = null!;
    [Field] Button m_button = null!, plainButton = null!;
    [Field] SceneObject m_yetReceive = null!, btnRenminder = null!;

    // A row of a list has these; a pack's card has not.
    [Field] Label? conditionNum = null, m_price1 = null, m_price2 = null, priceCaption = null, soldOut = null;
    [Field] SceneObject? priceGroup = null, m_exchange = null, arrow = null, strike = null;
    [Field] Prop? m_exchangeProp = null;
    [Field] Sprite? bgbgbg = null, buyMonneyType = null, vipDiscountSp = null, giftSp = null;
    [Field] Vector4 enoughColor = Vector4.One, lackingColor = Vector4.One, plainColor = Vector4.One;

    /// <summary>Where the rewards of a row without a price have to end.</summary>
    [Field] float rewardsEnd = 0;

    RewardActivityDataBase? m_activityData;
    PrizeData? m_data;
    PrizeRowKind _kind;
    GameTask? _task;
    long _shownSeconds;

    [Own] public int activityId => m_activityData?.id ?? 0;
    [Own] public int prizeIndex => m_data?.prizeIndex ?? 0;

    bool IsMissedDay => m_activityData is NewServiceLoginActivityData login && login.IsMissed(m_data!);

    public void Init(RewardActivityDataBase activityData, PrizeData data, int i)
    {
        (m_activityData, m_data, _kind) = (activityData, data, PrizeLooks.KindOf(activityData));
        Owner.Subject = data;
        _task = _kind == PrizeRowKind.Task ? TaskActivities.HeldTask(data) : null;
        bgbgbg?.Picture = i % 2 == 1 ? "tiao_diban01" : "tiao_diban02";
        m_condition.Text = data is ExchangePrizeData ? ""
            : _task is null ? data.conditionDes : $"{data.conditionDes}\n{_task.taskDescription}";
        DrawCost(data as ExchangePrizeData);
        DrawProgress(activityData, data);
        DrawPrice(activityData, data);
        PlaceRewards();
        m_prop.Fill(data.props);
        DrawButton(data);
    }

    protected override void OnFrame()
    {
        if (_kind == PrizeRowKind.Online && m_data is { prizeState: Not } prize && PrizeLooks.OnlineSecondsLeft(prize) != _shownSeconds)
            DrawButton(prize);
    }

    void DrawButton(PrizeData prize)
    {
        _shownSeconds = PrizeLooks.OnlineSecondsLeft(prize);
        var (style, caption) = LookOf(prize);
        m_button.Owner.Active = style is PrizeButtonStyle.Main or PrizeButtonStyle.Off;
        m_button.Usable = style == PrizeButtonStyle.Main;
        plainButton.Owner.Active = style is PrizeButtonStyle.Plain or PrizeButtonStyle.PlainOff;
        plainButton.LooksUsable = style == PrizeButtonStyle.Plain;
        m_yetReceive.Active = style == PrizeButtonStyle.Mark;
        soldOut?.Owner.Parent!.Active = style == PrizeButtonStyle.SoldOut;
        soldOut?.Text = caption(prize);
        m_button.Caption!.Text = plainButton.Caption!.Text = markText.Text = caption(prize);
        btnRenminder.Active = style == PrizeButtonStyle.Main && _kind switch
        {
            PrizeRowKind.Pack => PrizePrice.Of(m_activityData!, prize).IsFree,
            PrizeRowKind.Offer or PrizeRowKind.VipOffer => false,
            _ => true,
        };
    }

    PrizeLooks.Look LookOf(PrizeData prize)
    {
        if (_kind != PrizeRowKind.Task)
            return IsMissedDay ? PrizeLooks.MakeUp
                : m_activityData is GrowthFundActivityData { isBuy: false } ? PrizeLooks.FundNotBought
                : prize.prizeState == Can && m_activityData is RechargeRankingActivityData { HasEnded: false } ? PrizeLooks.DueAtEnd
                : _kind == PrizeRowKind.Pack ? PrizeLooks.ForPack(PrizePrice.Of(m_activityData!, prize), prize.prizeState)
                : PrizeLooks.For(_kind, prize.prizeState);
        var state = TaskActivities.StateOf(prize);
        return _task is null && state == Not ? PrizeLooks.TaskNotHeld : PrizeLooks.For(_kind, state);
    }

    void DrawCost(ExchangePrizeData? offer)
    {
        m_exchange?.Active = offer is not null;
        if (offer is null || m_exchangeProp is null)
            return;
        Rows.Fill(m_exchangeProp, offer.exchange, static (cell, cost) =>
        {
            cell.Set(cost);
            cell.SetNumber($"[{(cost.number0 < cost.number ? "ff8a78" : "ffffff")}]"
                + $"{ActivityTexts.Of(OwnedOfNeededText, cost.number0, cost.number)}[-]");
        });
    }

    /// <summary>Between the costs, of which two fit in without moving the arrow, and the price.</summary>
    void PlaceRewards()
    {
        if (m_exchangeProp is null)
            return;
        Grid costs = m_exchangeProp.Owner.Parent!.Get<Grid>()!, rewards = m_prop.Owner.Parent!.Get<Grid>()!;
        int count = m_data is ExchangePrizeData offer ? Math.Max(offer.exchange.Count, 2) : 2;
        var move = new Vector3(costs.Owner.Position.X + Math.Min(count * costs.CellWidth, costs.Room) - arrow!.Position.X, 0, 0);
        arrow.Position += move;
        rewards.Owner.Position += move;
        float end = priceGroup is { Active: true } ? priceGroup.Position.X : rewardsEnd;
        rewards.Room = end - rewards.Owner.Position.X + rewards.CellWidth / 2;
    }

    void DrawProgress(RewardActivityDataBase activity, PrizeData prize)
    {
        if (conditionNum is null)
            return;
        long reached = prize.prizeState == Not ? Math.Min(activity.amount, prize.condition) : prize.condition;
        (conditionNum.Text, conditionNum.Color) = activity.type switch
        {
            Activity_Type.DailyRushValCheck or Activity_Type.DailyTotalCheck when prize.condition >= 1 =>
                ($"{reached}/{prize.condition}", reached < prize.condition ? lackingColor : enoughColor),
            Activity_Type.LevelCompetition => ($"剩余{prize.restCount}份", prize.restCount < 1 ? lackingColor : plainColor),
            _ when _task?.taskTarget is { } goal && goal.Count() > 0 =>
                ($"{Math.Min(goal.Number(), goal.Count())}/{goal.Count()}", goal.isComplete ? enoughColor : plainColor),
            _ when prize is ExchangePrizeData offer => ($"已兑{ActivityTexts.Of(OwnedOfNeededText, offer.current, offer.count)}", plainColor),
            _ when activity is RankingActivityDataBase => (RankingActivityPanel.HolderOf(prize), plainColor),
            _ => ("", plainColor),
        };
    }

    void DrawPrice(RewardActivityDataBase activity, PrizeData prize)
    {
        bool isOffer = _kind is PrizeRowKind.Offer or PrizeRowKind.VipOffer, isSponsorship = activity.id == CONST.SponsorshipPackageId;
        string[] pictures = isOffer ? prize.m_srcItems.Split(';') : [""];
        giftSp?.Picture = isSponsorship ? pictures[0] : "";
        vipDiscountSp?.Picture = pictures.ElementAtOrDefault(isSponsorship ? 1 : 0) ?? "";
        priceGroup?.Active = isOffer || IsMissedDay;
        if (priceGroup is not { Active: true })
            return;

        var price = PrizePrice.Of(activity, prize);
        bool hasOldPrice = isOffer && !isSponsorship && prize.m_totalLimitDes > 0;
        buyMonneyType!.Picture = price.IsMoney ? "" : ItemManager.GetMonneySpriteByType(price.Currency);
        priceCaption!.Text = !isOffer ? "补领" : int.TryParse(activity.Args, out int caption) ? ActivityTexts.Of(caption) : "";
        m_price2!.Text = PriceText(price.Amount);
        m_price2.Color = price.IsAffordable ? plainColor : lackingColor;
        m_price1!.Text = isSponsorship ? ActivityTexts.Of(prize.m_totalLimitDes)
            : hasOldPrice ? $"原价 {PriceText(prize.m_totalLimitDes)}" : isOffer ? "" : "已错过";
        strike!.Active = hasOldPrice;

        string PriceText(int amount) =>
            price.IsMoney ? ActivityTexts.Of(PrizeLooks.YuanText, amount) : UIHelper.MoneyTransform(amount, true);
    }

    void ButtonOnClick()
    {
        if (_kind == PrizeRowKind.Task)
            TaskActivities.Process(m_data!);
        else if (m_data is { prizeState: not Yet } prize && Owner.Above<ActivityPanelBase>() is { } panel
            && !Helpers.BagIsFull(prize.props, tip: true))
            ClaimOrBuy(prize, panel);
    }

    void ClaimOrBuy(PrizeData prize, ActivityPanelBase panel)
    {
        int activity = activityId;
        var price = PrizePrice.Of(m_activityData!, prize);
        switch (_kind, prize.prizeState)
        {
            case (PrizeRowKind.SingleRecharge, Not) or (PrizeRowKind.Offer or PrizeRowKind.Pack, _) when price.IsMoney:
                RechargeLinks.instance.Buy(price.Option);
                break;
            case (PrizeRowKind.Offer or PrizeRowKind.Pack, _):
                if (price.CanPay())
                    panel.Claim(prize);
                break;
            case (PrizeRowKind.VipOffer, Can):
                ActivityPurchase.AskForGold(price.Amount, ActivityTexts.Of(ID_Activity_VipDiscountTips, price.Amount, prize.condition),
                    ClaimAfterQuestion);
                break;
            case (PrizeRowKind.VipOffer, Not) when Helpers.playerData.m_vipLevel < prize.condition:
                ActivityPurchase.OfferRecharge(ActivityTexts.Of(ID_Activity_VipDiscountGoto, prize.condition));
                break;
            case (PrizeRowKind.VipOffer, Not):
                UIHelper.ShowHintOnlyOK(ActivityTexts.Of(ID_Activity_VipDiscountLevelLimit));
                break;
            case (PrizeRowKind.LoginDay, Not):
                ActivityPurchase.AskForGold(price.Amount, ActivityTexts.Of(ID_Activity_ReplenishReceiveTips, price.Amount),
                    ClaimAfterQuestion);
                break;
            case (PrizeRowKind.Fund, Not):
                UIMessageNew.AddString(ActivityTexts.Of(FundNotDueText));
                break;
            case (_, Can):
                panel.Claim(prize);
                break;
        }

        // The hall shows another activity in this panel when this one ends.
        void ClaimAfterQuestion()
        {
            if (panel.activityId == activity)
                panel.Claim(prize);
            else
                UIMessageNew.AddString(ActivityTexts.Of(EndedText));
        }
    }
}

static class PrizeRows
{
    /// <summary>A prize row for each of the record's prizes, from the top. The rows read the list
    /// again whenever they are refreshed.</summary>
    public static void InitCellData(this InfiniteScroll scroll, int count, RewardActivityDataBase record, List<PrizeData> prizes) =>
        scroll.InitCellData(count, (row, place) => row.Get<ActivityPrizeItem>()!.Init(record, prizes[place], place));

    /// <summary>A cell for each reward, grown from this one.</summary>
    public static void Fill(this Prop first, IReadOnlyList<PropData> rewards)
    {
        Rows.Fill(first, rewards, static (cell, reward) => cell.Set(reward));
        first.Owner.Parent!.Get<Grid>()!.Layout();
    }
}
