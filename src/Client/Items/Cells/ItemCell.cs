namespace Willowgate;

/// <summary>Draws one item in `Shared/ItemCell` or `Shared/SmallCell`. A click opens the item's tip, unless `Clicked` is set.</summary>
public sealed class ItemCell : Component, IPointer
{
    /// <summary>A single click waits so long for a second one: less than `Ui.DoubleClickSeconds`, so
    /// that the item's tip comes soon.</summary>
    internal const float SecondClickSeconds = 0.35f;

    const int HighestQuality = 7, FirstGlintingQuality = 2;

    [Field] Sprite icon = null!;
    [Field] FramePlayer glint = null!;
    [Field] Label count = null!;
    [Field] Label level = null!;
    [Field] Sprite better = null!;
    [Field] SceneObject bound = null!;
    [Field] SceneObject locked = null!;
    [Field] SceneObject choice = null!;
    [Field] SceneObject chest = null!;
    [Field] SceneObject usable = null!;
    [Field] SceneObject tick = null!;

    /// <summary>The ground of an empty cell.</summary>
    [Field] string emptyGround = "slot";

    [Field] bool showsGlint = true;

    DelayedCall? _singleClick;

    /// <summary>Null while the cell is empty.</summary>
    [Own] public Item? Item { get; private set; }

    /// <summary>What the last click hit. After a delayed single click the cell may show something else.</summary>
    [Own] public Item? ClickedItem { get; private set; }

    [Own] public Action<ItemCell>? Clicked { get; set; }

    /// <summary>While set, a single click waits for a second one.</summary>
    [Own] public Action<ItemCell>? DoubleClicked { get; set; }

    // The marks that `Show` does not set. It clears all of them but the selection.
    [Own] public bool IsLocked { get => locked.Active; set => locked.Active = value; }
    [Own] public bool IsSelected { get => choice.Active; set => choice.Active = value; }
    [Own] public bool IsTicked { get => tick.Active; set => tick.Active = value; }
    [Own] public bool IsUsable { get => usable.Active; set => usable.Active = value; }
    [Own] public bool IsGrey { get => icon.Color != Vector4.One; set => icon.Color = value ? new(0, 0, 0, 1) : Vector4.One; }

    /// <summary>The text in the lower right corner.</summary>
    [Own] public string CountText { get => count.Text; set => count.Text = value; }

    /// <summary>The text in the upper left corner.</summary>
    [Own] public string LevelText { get => level.Text; set => level.Text = value; }

    public void Show(Item? item) => Show(item, item?.Number ?? 0, item?.Bind == 1);

    public void Show(PropData reward) => Show(reward.prop, reward.number, reward.binding);

    /// <summary>An id without a row leaves the cell empty.</summary>
    public void Show(int itemId, int amount = 1) => Show(new PropData(itemId, amount));

    /// <summary>Takes an answer of `ItemManager.CheckEquipByItem`.</summary>
    public void ShowArrow(int verdict)
    {
        better.Owner.Active = verdict != ItemManager.NotBetter;
        better.Picture = verdict == ItemManager.BetterLater ? "beibao_jiantou03" : "jiantou_up_green";
    }

    /// <summary>The pale outline of what belongs into an empty cell.</summary>
    public void ShowOutline(string picture)
    {
        Show((Item?)null);
        icon.Picture = picture;
        icon.Color = new(0, 0, 0, 0.3f);
    }

    /// <summary>A copy of the icon to carry around.</summary>
    public SceneObject CloneIcon(SceneObject parent) => icon.Owner.Clone(parent);

    public void OpenTip() => OpenTip(Item);

    static void OpenTip(Item? item)
    {
        if (item is not null)
            UIGoodsTips.Open(item);
    }

    public void OpenBaoXiangUI()
    {
        if (Item is { } item)
            UIBaoxiangInfo.Open(item.ItemID);
    }

    protected override void OnDisabled() => CancelClick();

    void Show(Item? item, int amount, bool isBound)
    {
        Item = item;
        Owner.Subject = item?.ID;
        int quality = Math.Clamp(item?.Quality ?? 0, 1, HighestQuality);
        Owner.Get<Sprite>()!.Picture = item is null ? emptyGround : $"quality{quality - 1}";
        icon.Picture = item?.Icon ?? "";
        count.Text = item is not null && amount > 1 ? UIHelper.MoneyTransform(amount, true) : "";
        level.Text = item?.EquipStart > 0 ? $"+{item.EquipStart}" : "";
        bound.Active = item is not null && isBound;
        chest.Active = item?.GetItemType == ITEM_TYPE.CHEST_ITEM;
        better.Owner.Active = IsLocked = IsTicked = IsUsable = IsGrey = false;
        glint.Owner.Active = showsGlint && quality >= FirstGlintingQuality;
        if (glint.Owner.Active && Helpers.QualityFrames(quality) is var frames && glint.Frames != frames)
            glint.Frames = frames;
    }

    void IPointer.OnPointer(in PointerEvent e)
    {
        if (e.Kind != PointerKind.Click)
            return;
        // After another item has come, the second half of a double click never gets here.
        if (_singleClick is null)
            ClickedItem = Item;
        if (DoubleClicked is null || Item is null)
            Click();
        else if (_singleClick is null)
        {
            IsSelected = true;
            _singleClick = After(SecondClickSeconds, Click, real: true);
        }
        else
        {
            CancelClick();
            DoubleClicked(this);
        }
    }

    void Click()
    {
        CancelClick();
        if (Clicked is null)
            OpenTip(ClickedItem);
        else
            Clicked(this);
    }

    void CancelClick()
    {
        if (_singleClick is null)
            return;
        _singleClick.Cancel();
        _singleClick = null;
        IsSelected = false;
    }
}
