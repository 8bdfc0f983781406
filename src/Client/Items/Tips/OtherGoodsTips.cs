namespace Willowgate;

/// <summary>The content of the tip window: the item's tip with its buttons, the worn item's beside it, and
/// the dialog that asks for a count.</summary>
public sealed class OtherGoodsTips : UIPanelControl
{
    const int WearText = 800011, TakeOffText = 800012;

    [Field] ItemTipView tip = null!;
    [Field] ItemTipView worn = null!;
    [Field] SceneObject BatchUsePanel = null!;
    [Field] Label countTitle = null!;
    [Field] ItemCell countCell = null!;
    [Field] Label countName = null!;
    [Field] CountPicker picker = null!;

    ItemTipRequest? _request;
    (int Number, long? Rival) _drawn;
    Action<int>? _counted;

    /// <summary>How many of the stack cannot be chosen.</summary>
    int _kept;

    /// <summary>Puts a link to the item into the chat. The chat sets it.</summary>
    public static Action<Item>? ShowInChat { get; set; }

    public static void UseItem(Item item) => ItemUse.Use(item);
    public static void GoUiByPathId(int path) => ItemUse.OpenPath(path);

    public void ShowTips(ItemTipRequest request)
    {
        _request = request;
        BatchUsePanel.Active = false;
        Draw();
        if (request is { Item.IsStoredValue: true, Mode: ShowGoodTipsType.SHOW_PACKAGE })
            ItemActions.AskStoredValue(request.Item);
    }

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.ItemLuckChanged, Draw);
        ListenLate(UIEventEnum.BagChanged, Follow);
        ListenLate(UIEventEnum.EquipmentChanged, Follow);
    }

    /// <summary>Items are used up, sold, put on and taken off by themselves too, while a tip is open.</summary>
    void Follow()
    {
        if (_request is not { Mode: ShowGoodTipsType.SHOW_PACKAGE or ShowGoodTipsType.SHOW_EQUIP, Item.ID: var id and not 0 } request)
            return;
        var now = request.Mode == ShowGoodTipsType.SHOW_EQUIP
            ? EquipMents.instance.GetEquipMentItemByID(id)
            : ItemManager.instance.GetPackageItemByID(id);
        if (now is null)
            CloseUI();
        else if (_drawn != (now.Number, RivalOf(request)?.ID))
        {
            _request = request with { Item = now };
            Draw();
            if (!BatchUsePanel.Active)
                return;
            DrawCount(now);
            picker.SetMost(now.Number - _kept);
        }
    }

    /// <summary>The worn piece that a carried one would replace.</summary>
    static Item? RivalOf(ItemTipRequest request) =>
        request is { Mode: ShowGoodTipsType.SHOW_PACKAGE, Item: { IsEquipment: true, Equipment: var part } }
            ? EquipMents.instance.GetEquipMentItem(part)
            : null;

    void Draw()
    {
        if (_request is not var (item, mode, _, showsSource, pointer))
            return;
        var rival = RivalOf(_request);
        _drawn = (item.Number, rival?.ID);
        tip.Show(item, mode == ShowGoodTipsType.SHOW_EQUIP, ItemTipText.Sections(item, mode, showsSource), [.. ActionsOf(_request)]);
        worn.Owner.Active = rival is not null;
        if (rival is not null)
            worn.Show(rival, isWorn: true, ItemTipText.Sections(rival, mode, showsSource), []);

        var wornSize = rival is null ? Vector2.Zero : worn.Size;
        worn.Owner.Position = BesidePointer.Corner(Owner, pointer, new(tip.Size.X + wornSize.X, Math.Max(tip.Size.Y, wornSize.Y)));
        tip.Owner.Position = worn.Owner.Position + new Vector3(wornSize.X, 0, 0);
    }

    IEnumerable<TipAction> ActionsOf(ItemTipRequest request)
    {
        var item = request.Item;
        bool isWorn = request is { Mode: ShowGoodTipsType.SHOW_EQUIP, IsOfOtherPlayer: false };
        bool isCarried = request.Mode == ShowGoodTipsType.SHOW_PACKAGE;
        bool isUsable = isCarried && item is { HasEquipmentTip: false, IfUse: 1 } && (!item.IsStoredValue || item.LuckValue >= item.Param1);
        bool isStack = item is { HasEquipmentTip: false, Number: > 1 };
        bool isTraded = request.Mode == ShowGoodTipsType.SHOW_TRADE && item.GetItemType != ITEM_TYPE.YUANBAO_ITEM;
        bool isBatchKind = item is { Overlaycnt: >= 2, GetItemType: ITEM_TYPE.CHEST_ITEM or ITEM_TYPE.NORMAL_ITEM };
        (bool IsOffered, string Caption, Action Run)[] all =
        [
            (isWorn, Helpers.Language(TakeOffText), Closing(ItemActions.Unequip)),
            (isCarried && (item.HasEquipmentTip || item.IsFashion), Helpers.Language(WearText), Closing(ItemUse.Wear)),
            (isUsable, "使用", Closing(ItemUse.Use)),
            (isUsable && isStack && isBatchKind, "批量使用", AskHowManyToUse),
            (isCarried && item is { HasEquipmentTip: false, CanQuickUse: 1 }, "快捷栏", Closing(ItemActions.PutOnQuickBar)),
            (isStack && (isCarried || isTraded), "拆分", AskHowManyToSplit),
            (isCarried && item.SellValue != 0, "出售", Closing(ItemUse.Sell)),
            (ShowInChat is not null && (isWorn || (isCarried && (item.HasEquipmentTip || item.CanShow == 1))), "展示", Closing(ShowOff)),
            (request.Mode == ShowGoodTipsType.storage, "取出", Closing(characterWHouseItem.TakeOut)),
        ];
        return all.Where(action => action.IsOffered).Select(action => new TipAction(action.Caption, action.Run));

        Action Closing(Action<Item> act) => () =>
        {
            CloseUI();
            act(item);
        };
    }

    static void ShowOff(Item item)
    {
        UIManager.instance.CloseUI("UIPlayerBag");
        ShowInChat?.Invoke(item);
    }

    void AskHowManyToUse()
    {
        if (_request?.Item is { } item && !ItemUse.RefusesExperience(item))
            AskCount("批量使用", item, item.Number, kept: 0, count => ItemUse.UseMany(item, count));
    }

    void AskHowManyToSplit()
    {
        if (_request?.Item is { } item)
            AskCount("拆分", item, 1, kept: 1, count => ItemActions.Split(item, count));
    }

    void AskCount(string title, Item item, int first, int kept, Action<int> counted)
    {
        (_counted, _kept) = (counted, kept);
        BatchUsePanel.Active = true;
        countTitle.Text = title;
        DrawCount(item);
        picker.Set(first, 1, item.Number - kept);
    }

    void DrawCount(Item item)
    {
        countCell.Show(item);
        countCell.Clicked = static _ => { };
        countName.Text = $"{item.Name}\n背包中有 {item.Number} 个";
    }

    void SureBtnCallBack()
    {
        if (!picker.CheckText())
            return;
        CloseUI();
        _counted?.Invoke(picker.Value);
    }

    void CancelBtnCallBack() => BatchUsePanel.Active = false;
}
