namespace Willowgate;

/// <summary>What the buy panel shows. `Confirm` takes the chosen count; the panel closes when it answers true.</summary>
public sealed record BuyOffer(int ItemId, Currency_Type Currency, int UnitPrice, Func<int, bool> Confirm)
{
    /// <summary>Items in one unit.</summary>
    public int Amount { get; init; } = 1;
    public int Count { get; init; } = 1;
    public int Most { get; init; } = 1;

    /// <summary>A line beside the level, such as what is left of a limit.</summary>
    public string Note { get; init; } = "";

    /// <summary>The picture of a price that is no currency, such as guild contribution. `Most` then says what can be paid.</summary>
    public string? PriceIcon { get; init; }
    public bool HasMaxButton { get; init; } = true;
    public bool HasCount { get; init; } = true;
    public bool CanBuy { get; init; } = true;

    public static string LeftNote(int count) => $"剩余 {count}";

    public static BuyOffer Of(MallData entry, int most) =>
        new(entry.m_itemID, entry.Currency, entry.m_sellPrice, count => ShopPurchase.Buy(entry, count))
        {
            Amount = entry.m_itemNum,
            Most = Math.Min(most, entry.Remaining ?? most),
            Note = entry.Remaining is { } left ? LeftNote(left) : "",
            CanBuy = entry.Remaining != 0,
        };
}

/// <summary>A dialog with the buy panel. Each kind brings its own offer and bounds.</summary>
public abstract class BuyWindow : UIPanelBase<Buy, UIDataInfoBase>
{
    BuyOffer? _offer;

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        if (_offer is not null)
            Offer(_offer);
    }

    private protected void Offer(BuyOffer offer)
    {
        _offer = offer;
        m_meshController?.SetOffer(offer);
    }

    /// <summary>Enables or disables the buy button, for scripts.</summary>
    public void BuyButton(bool isEnabled)
    {
        if (_offer is not null)
            Offer(_offer with { CanBuy = isEnabled });
    }

    private protected void Close() => UIManager.instance.CloseWindowOf(Owner);
}

/// <summary>The buy panel: the item, a count, and what that costs.</summary>
public sealed class Buy : UIPanelControl
{
    const int LevelText = 300008;

    /// <summary>Between the parts below the description, and from the button's middle to the frame's lower edge.</summary>
    const float Gap = 20, Foot = 92;

    [Field] Sprite frame = null!, prices = null!;
    [Field] ItemCell cell = null!;
    [Field] Label m_name = null!, m_level = null!, note = null!, m_contentOf = null!;
    [Field] CountPicker picker = null!;
    [Field] SceneObject m_minBtn = null!, m_maxBtn = null!;
    [Field] PriceTag m_unitPrice = null!, m_totalPrice = null!;
    [Field] Button m_buy = null!;

    BuyOffer? _offer;

    /// <summary>An item for one sex or career names that too. What the hero does not meet is red.</summary>
    public static string LevelLine(Item item)
    {
        string line = Judged($"{Helpers.Language(LevelText)} {Item.GetLevDes(item)}", Item.IsLevOK(item));
        if (item.Sex != 0)
            line += $" · {Judged(item.Sex == 1 ? "女性" : "男性", item.Sex - 1 == Helpers.PlayerInfo.m_sex)}";
        return item.UseCareer == 0 ? line : $"{line} · {Item.GetCareerDes(item)}";

        static string Judged(string text, bool isMet) => isMet ? text : $"[FF0202]{text}[-]";
    }

    public void SetOffer(BuyOffer offer)
    {
        Owner.Subject = _offer = offer;
        var item = ItemDefManager.GetDataByID(offer.ItemId) is null ? null : new Item(offer.ItemId, offer.Amount);
        cell.Show(item);
        m_name.Text = item?.ColouredName ?? "";
        m_level.Text = item is null ? "" : LevelLine(item);
        m_contentOf.Text = item?.Description ?? "";
        note.Text = offer.Note;
        picker.Owner.Active = offer.HasCount;
        m_minBtn.Active = m_maxBtn.Active = offer.HasMaxButton;
        picker.Set(offer.Count, 1, offer.Most);
        m_buy.Usable = offer.CanBuy;
        DrawPrices();
        Fit();
    }

    /// <summary>The same offer, of which more or fewer can be bought now. The count, and what is being
    /// typed, stay as far as they still fit.</summary>
    public void Follow(BuyOffer offer)
    {
        (_offer, note.Text, m_buy.Usable) = (offer, offer.Note, offer.CanBuy);
        picker.SetMost(offer.Most);
        DrawPrices();
    }

    /// <summary>The parts follow the description, and the dialog stays in the screen's middle.</summary>
    void Fit()
    {
        float top = frame.Owner.Position.Y + frame.Height / 2f, low = m_contentOf.Owner.Position.Y - m_contentOf.Height - Gap;
        if (picker.Owner.Active)
            low = Put(picker.Owner, low, m_buy.Owner.Get<Sprite>()!.Height);
        low = Put(prices.Owner, low, prices.Height);
        Put(m_buy.Owner, low, m_buy.Owner.Get<Sprite>()!.Height);
        frame.Height = (int)(top - m_buy.Owner.Position.Y + Foot);
        float middle = top - frame.Height / 2f;
        frame.Owner.Position = new(0, middle, 0);
        Owner.Position = Owner.Position with { Y = -middle };

        static float Put(SceneObject part, float top, float height)
        {
            part.Position = part.Position with { Y = top - height / 2 };
            return top - height - Gap;
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        picker.Changed.Add(_ => DrawPrices());
    }

    protected override void OnEnabled() => Listen(() => ref EventDeleManager.instance.player_data, _ => DrawPrices());

    void DrawPrices()
    {
        if (_offer is not { } offer)
            return;
        long total = (long)offer.UnitPrice * picker.Value;
        bool isShort = picker.Value > offer.Most
            || (offer.PriceIcon is null && total > ItemManager.instance.GetMonneyNumberByType(offer.Currency));
        m_unitPrice.Show(offer.Currency, offer.UnitPrice);
        m_totalPrice.Show(offer.Currency, total, isShort);
        if (offer.PriceIcon is { } picture)
            m_unitPrice.Picture = m_totalPrice.Picture = picture;
    }

    void BuyOnClick()
    {
        if (_offer is { CanBuy: true } offer && picker.CheckText() && offer.Confirm(picker.Value))
            CloseUI();
    }
}

/// <summary>`Shared/PriceTag`: a currency's icon and an amount, which turns red when it cannot be paid.</summary>
public sealed class PriceTag : Component
{
    [Field] Sprite icon = null!;
    [Field] Label amount = null!;
    [Field] Vector4 usualColor = Vector4.One, shortColor = Vector4.One;

    [Own] public string Picture { get => icon.Picture; set => icon.Picture = value; }

    public void Show(Currency_Type currency, long price, bool isShort = false) => Show(currency, $"{price}", isShort);

    public void Show(Currency_Type currency, string price, bool isShort = false)
    {
        icon.Picture = ItemManager.GetMonneySpriteByType(currency);
        amount.Text = price;
        amount.Color = isShort ? shortColor : usualColor;
    }
}
