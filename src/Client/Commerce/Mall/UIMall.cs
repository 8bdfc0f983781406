namespace Willowgate;

public sealed partial class EventDeleManager
{
    /// <summary>An entry of the mall was selected.</summary>
    public Action<MallData>? mallDataEvent;
}

/// <summary>The mall and the other shops. Its command is "shop;tab", both from 0.</summary>
[Window(FullScreen = true, Template = "UINewMall")]
public sealed class UIMall : UIPanelBase<UINewMallControl, UIDataInfoBase>
{
    int uiType = -1, leftType;

    public override void SetCommand(string Command)
    {
        string[] parts = Command.Split(';');
        uiType = int.TryParse(parts[0], out int shop) ? shop : -1;
        leftType = int.TryParse(parts.ElementAtOrDefault(1), out int tab) ? tab : 0;
        ShowAskedShop();
    }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        ShowAskedShop();
    }

    void ShowAskedShop()
    {
        if (uiType >= 0)
            m_meshController?.Show(uiType, leftType);
    }
}

public sealed class UINewMallControl : UIPanelControl
{
    [Field] Label titleLab = null!;
    [Field] ChoiceButton tab = null!;
    [Field] UIMallNode nodeSingle = null!;
    [Field] ScrollView m_Scroll = null!;
    [Field] SceneObject empty = null!;

    int mallType, typeLeft;

    /// <summary>The tabs of all shops are numbered on from 1.</summary>
    [Own]
    public int curTypeInt =>
        Helpers.instance.MShopType.Where(shop => shop.Key < mallType).Sum(static shop => shop.Value.Length) + typeLeft + 1;

    string[] TabNames => Helpers.instance.MShopType.GetValueOrDefault(mallType) ?? [];

    public void Show(int shop, int position)
    {
        mallType = shop;
        typeLeft = Math.Clamp(position, 0, Math.Max(TabNames.Length - 1, 0));
        titleLab.Text = Helpers.instance.shopName.ElementAtOrDefault(shop) ?? $"商店{shop}";
        Rows.Fill(tab, [.. TabNames.Index()], (ChoiceButton button, (int Index, string Item) name) =>
            button.Show(name.Item, name.Index == typeLeft, false, () => Show(shop, name.Index)));
        DrawCards();
        if (!UIManager.instance.IsReturning)
            m_Scroll.ToStart();
    }

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.MallLimitsChanged, DrawCards);
        Listen(UIEventEnum.MallCatalogueChanged, DrawCards);
        Listen(() => ref EventDeleManager.instance.mallDataEvent, static entry => UIManager.instance.OpenUI<UIMallInfo>().SetData(entry));
        if (UIManager.instance.IsReturning)
            Show(mallType, typeLeft);
        else
            Show(0, 0);
    }

    void DrawCards()
    {
        var entries = TabNames.Length == 0 ? [] : MallManager.instance.GetMallItem(curTypeInt) ?? [];
        Rows.Fill(nodeSingle, entries, static (card, entry) => card.SetMallData(entry));
        empty.Active = entries.Count == 0;
        m_Scroll.Restrict(atOnce: true);
    }

    void OpenDuihuan() => UIManager.instance.OpenUI<UIDuihuanPanel>();
}

public sealed class UIMallNode : ShopCard
{
    [Field] Label m_dayModeLimit = null!;

    MallData m_data = null!;

    public void SetMallData(MallData entry)
    {
        m_data = entry;
        Draw(entry.m_itemID, entry.m_itemNum, entry.Currency, Short(entry.m_sellPrice, TenThousand), entry.Remaining == 0);
        m_dayModeLimit.Text = entry.Remaining is { } left ? $"今日剩余 {left}" : "";
    }

    void OnSelete()
    {
        if (m_data.Remaining == 0)
            UIMessageNew.AddString(ShopPurchase.SoldOut);
        else
            EventDeleManager.instance.mallDataEvent?.Invoke(m_data);
    }
}

/// <summary>The mall's buy dialog: as many as the player can pay, and at least one.</summary>
[Window(Template = nameof(UIBuy))]
public sealed class UIMallInfo : BuyWindow
{
    const int MostUnlimited = 999;

    MallData? m_data;

    public void SetData(MallData entry)
    {
        m_data = entry;
        Offer(OfferOf(entry));
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Listen(UIEventEnum.MallLimitsChanged, Follow);
        // Whoever lacks silver exchanges gold for it above this dialog.
        Listen(() => ref EventDeleManager.instance.player_data, _ => Follow());
    }

    static BuyOffer OfferOf(MallData entry)
    {
        int affordable = entry.m_sellPrice > 0
            ? Math.Max(ItemManager.instance.GetMonneyNumberByType(entry.Currency) / entry.m_sellPrice, 1)
            : 1;
        return BuyOffer.Of(entry, entry.m_limit == 0 ? Math.Min(affordable, MostUnlimited) : affordable);
    }

    void Follow()
    {
        if (m_data is not null)
            m_meshController?.Follow(OfferOf(m_data));
    }
}
