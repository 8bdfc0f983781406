namespace Willowgate;

[Window(FullScreen = true, ScaleBack = true)]
public sealed class UIAuctionHouse : UIPanelBase<AuctionHouse, UIDataInfoBase>;

/// <summary>The four tabs of the auction house.</summary>
public sealed class AuctionHouse : UIPanelControl
{
    static readonly string[] s_captions = ["浏览", "上架", "我的竞拍", "我的寄售"];

    [Field] ChoiceButton tab = null!;
    [Field] List<SceneObject> pages = [];

    [Own] public int curRightIndex { get; private set; }

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.Reconnected, UAuctionData.instance.AskAgain);
        rightBtnClick(0);
    }

    void rightBtnClick(int index)
    {
        curRightIndex = index;
        foreach (var (place, page) in pages.Index())
        {
            page.Active = place == index;
            Rows.Take(tab, place).Show(s_captions[place], place == index, false, () => rightBtnClick(place));
        }
        Rows.HideFrom(tab, pages.Count);
    }
}

/// <summary>A tab that is one list of the player's.</summary>
public abstract class AuctionListTab : Component
{
    [Field] AuctionList list = null!;
    [Field] Label m_GoodNum = null!;

    protected void Follow(List<Auction_Info> listings, UIEvent changed)
    {
        Listen(changed, InitGoodsItem);
        Listen(() => ref EventDeleManager.instance.auctionShelfCheak, list.SetCheak);
        InitGoodsItem();

        void InitGoodsItem()
        {
            list.Show(listings, static row => EventDeleManager.instance.auctionShelfCheak?.Invoke(row), isAwaited: false);
            m_GoodNum.Text = $"{listings.Count}";
        }
    }
}

/// <summary>The listings on which the player has bid.</summary>
public sealed class ShelfPanel : AuctionListTab
{
    protected override void OnEnabled() => Follow(UAuctionData.instance.selfAuctionInfoList, UIEventEnum.AuctionBidsChanged);
}

/// <summary>The player's own listings.</summary>
public sealed class GuildPanel : AuctionListTab
{
    protected override void OnEnabled() => Follow(UAuctionData.instance.RoleAuctionInfoList, UIEventEnum.AuctionOwnListingsChanged);
}
