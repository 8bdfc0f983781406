namespace Willowgate;

/// <summary>`Commerce/AuctionForm`: a bag item, how many of it, and the two prices of the whole lot.</summary>
public sealed class AuctionForm : Component
{
    const int StartPrice = 100, PutUpSound = 4007, BadCountText = 70114, BadPriceText = 80000051;

    [Field] ItemCell cell = null!;
    [Field] Label m_name = null!;
    [Field] SceneObject fields = null!, prompt = null!;
    [Field] CountPicker numberInput = null!, m_Consigunit = null!, yikoujiaMoney = null!;

    [Own] public Item? m_CurrentItem => cell.Item;

    /// <summary>Null clears the form.</summary>
    public void SetData(Item? item)
    {
        cell.Show(item);
        m_name.Text = item?.ColouredName ?? "";
        fields.Active = item is not null;
        prompt.Active = item is null;
        numberInput.Set(1, 1, item?.Number ?? 1);
        m_Consigunit.Set(StartPrice, 1, int.MaxValue);
        yikoujiaMoney.Set(StartPrice + 1, 1, int.MaxValue);
    }

    /// <summary>Whether an item is chosen and all that was entered is valid; says what is not.</summary>
    public bool Check()
    {
        string? fault = m_CurrentItem is null ? null
            : !numberInput.IsTextValid ? Helpers.Language(BadCountText)
            : !m_Consigunit.IsTextValid || !yikoujiaMoney.IsTextValid ? Helpers.Language(BadPriceText)
            : numberInput.Value > m_CurrentItem.Number ? "数量超过拥有数量"
            : yikoujiaMoney.Value <= m_Consigunit.Value ? "一口价必须大于竞拍价"
            : null;
        if (fault is not null)
            UIMessageNew.AddString(fault);
        return m_CurrentItem is not null && fault is null;
    }

    /// <summary>After `Check`. The form keeps what was entered until the server has taken the lot.</summary>
    public void PutUp(int currency, bool isForGuild)
    {
        bool isSent = UAuctionData.instance.SendPutUp(new()
        {
            item_id = m_CurrentItem!.ID, num = numberInput.Value, price = m_Consigunit.Value, buy_price = yikoujiaMoney.Value,
            buy_type = currency, discount = isForGuild ? 1 : 0,
        });
        if (isSent)
            AudioPlayHelper.PlaySFX(PutUpSound);
    }

    protected override void OnStart() => numberInput.LimitReached.Add(static (_, direction) =>
    {
        if (direction > 0)
            UIMessageNew.AddString("此物品已达最大上架数量");
    });

    protected override void OnEnabled() => Listen(UIEventEnum.BagChanged, FollowItem);

    /// <summary>The form follows its own stack and keeps the prices; it clears when the stack is gone.</summary>
    void FollowItem()
    {
        if (m_CurrentItem is null)
            return;
        if (ItemManager.instance.GetPackageItemByID(m_CurrentItem.ID) is not { } item)
        {
            SetData(null);
            return;
        }
        cell.Show(item);
        numberInput.SetMost(item.Number);
    }
}

/// <summary>The tab that puts a bag item up for auction.</summary>
public sealed class ConsignmentPanel : Component
{
    const int LeastCells = 42, VipText = 31000413;

    [Field] AuctionForm form = null!;
    [Field] characterEquipItem itemBagSingle = null!;
    [Field] Button putUp = null!;

    static int needVipLv => Cells.Numbers(Helpers.globalVariable?.m_auctionHouseOpen ?? "") is [[var level, ..], ..] ? level : 0;

    protected override void OnEnabled()
    {
        UIPlayerBag.Beside = PackageLeftMenu.Menu_Auction;
        Listen(UIEventEnum.ItemChosenForAuction, ItemChange);
        Listen(UIEventEnum.AuctionLotTaken, OnLotTaken);
        ListenLate(UIEventEnum.BagChanged, ShowBagList);
        Clear();
    }

    protected override void OnDisabled()
    {
        if (UIPlayerBag.Beside == PackageLeftMenu.Menu_Auction)
            UIPlayerBag.Beside = PackageLeftMenu.Menu_Character;
    }

    void Clear()
    {
        form.SetData(null);
        ShowBagList();
    }

    /// <summary>By then the player may have chosen the next item.</summary>
    void OnLotTaken()
    {
        if (SentRequests.Answered is not c2gs_auction_up { item_id: var lot } || lot == form.m_CurrentItem?.ID)
            Clear();
    }

    void ItemChange(int itemId, int slot)
    {
        bool isEquipment = ItemDefManager.GetDataByID(itemId)?.m_type == (int)ITEM_TYPE.EQUIP_ITEM;
        form.SetData(isEquipment ? ItemManager.instance.GetEquip(slot) : ItemManager.instance.GetItem(slot));
        ShowBagList();
    }

    void ShowBagList()
    {
        putUp.LooksUsable = form.m_CurrentItem is not null;
        List<Item> items =
            [.. ItemManager.instance.Materials.Items.Concat(ItemManager.instance.Equipment.Items).Where(item => item.CanBeAuctioned)];
        Rows.Fill(itemBagSingle, [.. Enumerable.Range(0, Math.Max(items.Count, LeastCells))], (characterEquipItem bagCell, int index) =>
        {
            var item = items.ElementAtOrDefault(index);
            bagCell.SetData(index, item, isLocked: false);
            var cell = bagCell.Owner.Get<ItemCell>()!;
            // A double click must not use or wear what is to be sold.
            cell.DoubleClicked = null;
            cell.IsSelected = item is not null && item.ID == form.m_CurrentItem?.ID;
        });
    }

    void AuctionUpBtnCallBack()
    {
        if (!form.Check())
            return;
        if (VIPHelper.PlayerLevel < needVipLv)
            UIHelper.ShowHintOnlyOK(ItemUse.Text(VipText, needVipLv));
        else
            form.PutUp((int)Currency_Type.Gold, isForGuild: false);
    }
}

/// <summary>The form as a dialog that also chooses the currency, and between the world and the guild.</summary>
[Window]
public sealed class ShangjiaPanel : UIPanelBase<ShangjiaDialog, UIDataInfoBase>
{
    Item? _item;

    public void SetData(Item item)
    {
        _item = item;
        m_meshController?.Form.SetData(item);
    }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        m_meshController!.Form.SetData(_item);
    }
}

public sealed class ShangjiaDialog : UIPanelControl
{
    const int BoundGold = 3;

    [Field] AuctionForm form = null!;
    [Field] Toggle goldTog = null!, worldTog = null!;

    [Own] public AuctionForm Form => form;

    protected override void OnEnabled() => Listen(UIEventEnum.AuctionLotTaken, CloseUI);

    void AuctionUpBtnCallBack()
    {
        if (!form.Check())
            return;
        if (!worldTog.Value && !GuildInfo.instance.m_haveGuild)
            UIMessageNew.AddString("您还没有行会，无法上架");
        else
            form.PutUp(goldTog.Value ? (int)Currency_Type.Gold : BoundGold, isForGuild: !worldTog.Value);
    }
}
