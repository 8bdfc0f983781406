namespace Willowgate;

public enum Auction_Type { All_Goods, Equipment, Materail }

/// <summary>The hundreds name the `Auction_Type`.</summary>
public enum Auction_Detail_Type
{
    Head = 100, Weapon, Clothes, Belt, Bracelet, Ring, Assistant, Boot = 109, NeckLace, Medal, Accessories, hat, trasure, zhuyin, fuyin,
    shengxiao, Prop = 201, SkillBook = 203, Other,
}

public static partial class UIEventEnum
{
    /// <summary>A category was chosen: search for it.</summary>
    public static readonly UIEvent AuctionSearchAsked = new(90008);
}

/// <summary>The browse tab: categories, qualities, order, and one page of listings.</summary>
public sealed class BrowsePanel : Component
{
    /// <summary>How far the list must be pulled beyond an end to turn the page.</summary>
    const float PullDistance = 30;

    static readonly string[] s_qualities = ["全部", "白", "绿", "蓝", "紫", "橙", "金", "红"];

    [Field] AuctionPopList FilterItem = null!;
    [Field] ChoiceButton quality = null!;
    [Field] AuctionList list = null!;
    [Field] Label GoodNum = null!, orderLab = null!;
    [Field] Button left = null!, right = null!;

    /// <summary>Null after the player has folded the open category.</summary>
    Auction_Type? _openType;

    static UAuctionData House => UAuctionData.instance;

    public void Serch(int chosenQuality)
    {
        House.CurrentQuality = chosenQuality;
        AllSeekHandler();
    }

    public void UnitUpDownCallBack() => House.bUnitUpDown = !House.bUnitUpDown;

    /// <summary>Buys the selected row at its present price, without a question. It is for scripts and has no button.</summary>
    public void BuyBtnCallBack()
    {
        if (list.CurrentGoodItem?.CurInfo is { } listing)
            House.SendBuy(listing, listing.Price, type: 0);
    }

    internal void Fold()
    {
        _openType = null;
        House.CurrentType = House.CurrentDetailType = 0;
        DrawFilters();
    }

    protected override void OnStart() => list.Scroll.DragFinished.Add(OnDragFinished);

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.AuctionPageChanged, InitGoodsItem);
        Listen(UIEventEnum.AuctionSearchAsked, AllSeekHandler);
        Listen(() => ref EventDeleManager.instance.auctionBrowseCheak, list.SetCheak);
        Listen(UIEventEnum.RequestsRefused, InitGoodsItem);
        if (UIManager.instance.IsReturning)
            House.AskAgain();
        else
        {
            House.EndSearch();
            UAuctionData.SendAuctionOpenMsg();
        }
        InitGoodsItem();
    }

    void AllSeekHandler()
    {
        _openType = (Auction_Type)House.CurrentType;
        House.SendSearch();
        InitGoodsItem();
    }

    void InitGoodsItem()
    {
        if (!House.bSeekState)
            _openType = (Auction_Type)House.CurrentType;
        list.Show(House.AuctionInfoList, static row => EventDeleManager.instance.auctionBrowseCheak?.Invoke(row), House.IsAwaited);
        GoodNum.Text = House.PageCount > 0 ? $"{House.m_page}/{House.PageCount}" : "";
        left.Usable = House.m_page > 1;
        right.Usable = House.m_page < House.PageCount;
        DrawFilters();
    }

    void DrawFilters()
    {
        Rows.Fill(FilterItem, Enum.GetValues<Auction_Type>(), (AuctionPopList menu, Auction_Type type) =>
            menu.SetPop(type, type == _openType));
        FilterItem.Owner.Parent!.Get<Table>()!.Layout();
        FilterItem.Owner.Above<ScrollView>()!.Restrict(atOnce: true);
        Rows.Fill(quality, [.. s_qualities.Index()], (ChoiceButton button, (int Index, string Item) name) =>
            button.Show(name.Item, name.Index == House.CurrentQuality, false, () => Serch(name.Index)));
        orderLab.Text = House.bUnitUpDown ? "价格从高到低" : "价格从低到高";
    }

    void OrderBtnClick()
    {
        UnitUpDownCallBack();
        AllSeekHandler();
    }

    void ClickLeft()
    {
        if (House.m_page > 1)
            TurnTo(House.m_page - 1);
    }

    void ClickRight()
    {
        if (House.m_page < House.PageCount)
            TurnTo(House.m_page + 1);
    }

    /// <summary>Each of several quick presses turns a page.</summary>
    static void TurnTo(int page)
    {
        House.TurnTo(page);
        Ui.EndDoubleClick();
    }

    void OnDragFinished()
    {
        var scroll = list.Scroll;
        float range = Math.Max((scroll.Bounds?.Height ?? 0) - scroll.Owner.Get<Panel>()!.ClipRect.W, 0);
        if (scroll.Offset.Y > range + PullDistance)
            ClickRight();
        else if (scroll.Offset.Y < -PullDistance)
            ClickLeft();
    }
}

/// <summary>The folding menu of one category, with a button for each of its sub-categories.</summary>
public sealed class AuctionPopList : Component
{
    const int DetailsOfType = 100;

    [Field] ChoiceButton head = null!, detail = null!;
    [Field] Sprite arrow = null!;

    public void SetPop(Auction_Type type, bool isOpen)
    {
        int[] details = [.. Enum.GetValues<Auction_Detail_Type>().Select(static value => (int)value)
            .Where(value => value / DetailsOfType == (int)type)];
        Action clicked = isOpen && details.Length > 0 ? Owner.Above<BrowsePanel>()!.Fold : () => Choose(type, 0);
        head.Show(Helpers.instance.GetAuctionTypeString((int)type), isOpen, false, clicked);
        arrow.Owner.Active = details.Length > 0;
        arrow.Picture = isOpen ? "down" : "right";
        arrow.Color = head.CaptionColor;
        Rows.Fill(detail, isOpen ? details : [], (ChoiceButton button, int value) =>
            button.Show(Helpers.instance.GetAuctionTypeString(value), value == UAuctionData.instance.CurrentDetailType, false, () =>
                Choose(type, value)));
        detail.Owner.Parent!.Get<Grid>()!.Layout();
    }

    static void Choose(Auction_Type type, int detailType)
    {
        UAuctionData.instance.CurrentType = (int)type;
        UAuctionData.instance.CurrentDetailType = detailType;
        UIEventManager.instance.OnEvent(UIEventEnum.AuctionSearchAsked);
    }
}
