namespace Willowgate;

public sealed partial class EventDeleManager
{
    /// <summary>An offer of the discount shop was selected.</summary>
    public Action<DiscountDatas>? discountSelecte;
}

/// <summary>The discount shop.</summary>
[Window(FullScreen = true, Template = "UIDailyDiscount",
    Ready = nameof(UIEventEnum.DiscountOffersChanged), Shown = nameof(UIEventEnum.DiscountOffersChanged))]
public sealed class UIDicsount : UIPanelBase<Discount, UIDataInfoBase>;

public sealed class Discount : UIPanelControl
{
    const int MostOffers = 8, EndedText = 904057, EndsInText = 730004, RulesText = 905002, RefreshInText = 905003, TicketsText = 905004,
        AskText = 905006;

    [Field] UIDiscountNode card = null!;
    [Field] Label m_timeLab = null!, m_timeOut = null!, m_titackLab = null!, m_des = null!;
    [Field] SceneObject empty = null!;

    /// <summary>What the cards say, in their order.</summary>
    (int Item, int Count, int Bind, int Price)[] _shown = [];
    TimeEvent? _activityTimer;
    long _shownSeconds;

    /// <summary>The refresh time that has passed and was asked about.</summary>
    int? _queriedTime;

    static DiscountManager Shop => DiscountManager.instance;
    static long ActivitySecondsLeft => DiscountManager.active is { IsOpen: true } activity ? ActivityCountdown.SecondsLeft(activity) : 0;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.DiscountOffersChanged, Open);
        Listen(UIEventEnum.DiscountSwitched, _ => StartActivityCountdown());
        Listen(UIEventEnum.BagChanged, DrawTickets);
        Listen(() => ref EventDeleManager.instance.discountSelecte, static offer =>
            UIManager.instance.OpenUI<UIDiscountInfo>().SetData(offer));
        Listen(UIEventEnum.Reconnected, DiscountManager.Query);
        m_des.Text = ActivityTexts.Of(RulesText);
        StartActivityCountdown();
        Open();
    }

    protected override void OnDisabled() => _activityTimer?.Stop();

    protected override void OnFrame()
    {
        long left = Math.Max(Shop.time - Helpers.serverTime, 0);
        if (left == _shownSeconds)
            return;
        _shownSeconds = left;
        m_timeLab.Text = ItemUse.Text(RefreshInText, left / 60 % 60, left % 60);
        if (left > 0 || _queriedTime == Shop.time)
            return;
        _queriedTime = Shop.time;
        DiscountManager.Query();
    }

    /// <summary>When the offers have changed, an open buy dialog closes: its position may mean another one now.</summary>
    void Open()
    {
        List<DiscountDatas> offers = [.. Shop.discountList.Where(static offer => offer.m_def is not null).Take(MostOffers)];
        (int, int, int, int)[] shown = [.. offers.Select(static offer => (offer.m_itemId, offer.m_num, offer.m_bind, offer.m_sellPrice))];
        if (!shown.SequenceEqual(_shown))
            UIManager.instance.CloseUI<UIDiscountInfo>();
        _shown = shown;
        Rows.Fill(card, offers, static (card, offer) => card.SetData(offer));
        empty.Active = offers.Count == 0;
        _shownSeconds = -1;
        DrawTickets();
    }

    void DrawTickets() => m_titackLab.Text = ItemUse.Text(TicketsText, DiscountManager.Tickets);

    void StartActivityCountdown()
    {
        _activityTimer?.Stop();
        DrawActivityCountdown();
        if (ActivitySecondsLeft > 0)
            _activityTimer = SmartTimer.instance.Subscribe(ActivitySecondsLeft + 1, false, TimeEventType.IngoreTimeScale)
                .SetIntervalTime(1).OnUpdate(DrawActivityCountdown);
    }

    void DrawActivityCountdown() => m_timeOut.Text = ActivitySecondsLeft is > 0 and var left
        ? Helpers.Language(EndsInText) + TimeUtility.TimeToChineseString(left)
        : Helpers.Language(EndedText);

    async void UpdateBtnCallBack()
    {
        int gold = DiscountManager.money;
        if (DiscountManager.Tickets > 0
            || (ShopPurchase.CanPay(Currency_Type.Gold, gold) && await IStage.Current.Confirm(ItemUse.Text(AskText, gold))))
            Shop.Refresh();
    }
}

public sealed class UIDiscountNode : ShopCard
{
    const int DiscountText = 70365;

    [Field] Label m_price = null!, m_discount = null!;
    [Field] Sprite strike = null!;

    DiscountDatas m_data = null!;

    public void SetData(DiscountDatas offer)
    {
        m_data = offer;
        Draw(offer.m_itemId, offer.m_num, Currency_Type.yinliang, $"{offer.m_sellPrice}", offer.m_state == (int)DiscountState.Bought);
        m_price.Text = $"原价 {offer.m_price}";
        strike.Width = m_price.Width;
        m_discount.Text = ItemUse.Text(DiscountText, offer.m_discount);
    }

    void OnSelete()
    {
        if (m_data.m_state == (int)DiscountState.Bought)
            UIMessageNew.AddString("此商品已购买过");
        else
            EventDeleManager.instance.discountSelecte?.Invoke(m_data);
    }
}

/// <summary>The discount shop's buy dialog.</summary>
[Window(Template = nameof(UIBuy))]
public sealed class UIDiscountInfo : BuyWindow
{
    public void SetData(DiscountDatas offer) =>
        Offer(new(offer.m_itemId, Currency_Type.yinliang, offer.m_sellPrice, _ => DiscountManager.instance.Buy(offer))
        {
            Amount = offer.m_num,
            Note = $"原价 {offer.m_price}",
            HasCount = false,
        });
}

/// <summary>The discount shop's button on the main screen. Its dot shows until the shop has been opened.</summary>
public sealed class UIDiscountBtnRemind : Component
{
    [Field] SceneObject m_reminder = null!;

    protected override void OnCreated()
    {
        ListenAlways(UIEventEnum.DiscountQueryAnswered, () => m_reminder.Active = false);
        ListenAlways(UIEventEnum.DiscountSwitched, _ => Draw());
        ListenAlways(UIEventEnum.ActivitiesRebuilt, Draw);
        m_reminder.Active = true;
    }

    protected override void OnStart() => Draw();

    void Draw() => Owner.Get<FunctionManageItem>()!.IsAvailable = DiscountManager.BDiscountIsOpen;

    void OnClick() => DiscountManager.Query();
}
