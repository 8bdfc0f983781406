namespace Willowgate;

public sealed partial class EventDeleManager
{
    /// <summary>The pointer is pressed or released on a cell, where a swipe may begin or end.</summary>
    public Action<SceneObject, bool>? mainPlayerItemPressEvent;

    /// <summary>The pointer is dragged on the bag where it carries no item: a swipe.</summary>
    public Action<SceneObject, Vector2>? objItemDragPosEvent;
}

/// <summary>The content of the bag window: three tabs with three pages each, and the warehouse at its side.</summary>
public sealed partial class characterEquipPanel : UIPanelControl
{
    public const int ItemsTabType = 4;

    internal const int EquipmentTab = 0, ItemsTab = 1, DrugsTab = 2;
    const int Pages = 3, CellsOnPage = 49, SwipeDistance = 50;
    const float FirstSortCooldownSeconds = 10, SortCooldownSeconds = 2;
    const int SortTooSoonText = 70872;

    [Field] SceneObject moveObj = null!;
    [Field] SceneObject ownFrame = null!, dim = null!;
    [Field] List<Toggle> btns = [];
    [Field] Label pageNumber = null!;
    [Field] characterEquipItem m_EquipItem = null!;
    [Field] characterWHousePanel m_warehouse = null!;

    /// <summary>Where the bag stands beside a side panel and in the role window, which both then cover.</summary>
    [Field] Vector3 besidePanel = default;

    bool _isInRoleWindow, _hasSorted;
    float _swipe;
    double _nextSortAt;

    /// <summary>The tab; it outlives the window.</summary>
    public static int _currentType { get; private set; }

    /// <summary>The page; it starts at 1 with each opening.</summary>
    [Own] public int _currentTable { get; private set; } = 1;

    /// <summary>How often the cells were drawn.</summary>
    [Own] internal int DrawCount { get; private set; }

    /// <summary>Drugs are packed from the first cell on, so there a cell is no slot.</summary>
    public static bool ShowsSlots => _currentType != DrugsTab;

    public static bool IsShow(ITEM_TYPE kind) => _currentType switch
    {
        EquipmentTab => kind == ITEM_TYPE.EQUIP_ITEM,
        ItemsTab => kind != ITEM_TYPE.EQUIP_ITEM,
        _ => kind == ITEM_TYPE.DRUG_ITEM,
    };

    public void OpenAlone()
    {
        moveObj.Position = Vector3.Zero;
        Arrange(isInRoleWindow: false, showsWarehouse: false);
    }

    public void OpenBagRightPos() => Arrange(isInRoleWindow: true, showsWarehouse: false);
    public void OpenStorage() => Arrange(_isInRoleWindow, !m_warehouse.Owner.Active);
    public void OpenBagByType(int type) => ClickItemCallBack(type == ItemsTabType ? ItemsTab : EquipmentTab);

    public void ClickLeft() => TurnPage(-1);
    public void ClickRight() => TurnPage(1);

    public void TurnPage(int by)
    {
        _currentTable = (_currentTable - 1 + by + Pages) % Pages + 1;
        AudioPlayHelper.PlaySFX("bg_fanye");
        Draw();
    }

    protected override void OnEnabled()
    {
        ListenLate(UIEventEnum.BagChanged, Draw);
        ListenLate(UIEventEnum.EquipmentChanged, Draw);
        ListenLate(UIEventEnum.HeroLevel, Draw);
        ListenLate(UIEventEnum.ItemLuckChanged, Draw);
        Listen(() => ref EventDeleManager.instance.mainPlayerItemPressEvent, BoxPressCallBack);
        Listen(() => ref EventDeleManager.instance.objItemDragPosEvent, (_, delta) => _swipe += delta.X);
        ListenToRecycling();
        OpenAlone();
        var bags = ItemManager.instance;
        ClickItemCallBack(bags.FullBag is not { } full ? _currentType : full == bags.Equipment ? EquipmentTab : ItemsTab);
        bags.FullBag = null;
        this.AskWhileShown(static () =>
        {
            foreach (var item in ItemManager.instance.Materials.CellItems.Where(item => item.IsStoredValue))
                ItemActions.AskStoredValue(item);
        });
    }

    protected override void OnDisabled()
    {
        (_currentType, _tabBefore) = (_tabBefore ?? _currentType, null);
        UIEventManager.instance.OnEvent(UIEventEnum.RoleWindowCovered, false);
    }

    void Arrange(bool isInRoleWindow, bool showsWarehouse, bool showsRecycling = false)
    {
        _isInRoleWindow = isInRoleWindow;
        bool hasSidePanel = showsWarehouse || showsRecycling;
        ownFrame.Active = dim.Active = !isInRoleWindow || hasSidePanel;
        m_warehouse.Owner.Active = showsWarehouse;
        hangUpSetting.OnShow(showsRecycling);
        // It stays there when the side panel closes: whoever closes one after the other would press what lies behind the bag.
        if (isInRoleWindow || hasSidePanel)
            moveObj.Position = besidePanel;
        UIEventManager.instance.OnEvent(UIEventEnum.RoleWindowCovered, isInRoleWindow && hasSidePanel);
        if (!showsRecycling && _tabBefore is { } tab)
            ClickItemCallBack(tab);
    }

    /// <summary>The role window keeps the bag when its side panel closes.</summary>
    void OnClickClose()
    {
        if (_isInRoleWindow)
            OpenBagRightPos();
        else
            CloseUI();
    }

    internal void ClickItemCallBack(int tab)
    {
        (_currentType, _currentTable, _tabBefore) = (tab, 1, null);
        btns[tab].SetQuietly(true);
        Draw();
    }

    void BoxPressCallBack(SceneObject sender, bool isDown)
    {
        if (!isDown && Math.Abs(_swipe) >= SwipeDistance)
            TurnPage(-Math.Sign(_swipe));
        _swipe = 0;
    }

    void SortBtnCallBack()
    {
        if (Clock.Real < _nextSortAt)
        {
            UIMessageNew.AddString(Helpers.Language(SortTooSoonText));
            return;
        }
        ItemActions.Sort(_currentType == EquipmentTab ? BagType.Equipment : BagType.Materials);
        _nextSortAt = Clock.Real + (_hasSorted ? SortCooldownSeconds : FirstSortCooldownSeconds);
        _hasSorted = true;
    }

    void Draw()
    {
        DrawCount++;
        pageNumber.Text = $"{_currentTable}/{Pages}";
        var bags = ItemManager.instance;
        var bag = _currentType == EquipmentTab ? bags.Equipment : bags.Materials;
        bool isAtAuction = UIManager.instance.IsShown("UIAuctionHouse");
        var drugs = ShowsSlots ? null : bags.GetPackageTypeItem(ITEM_TYPE.DRUG_ITEM).FindAll(IsListed);
        for (int cell = 0; cell < CellsOnPage; cell++)
        {
            int slot = (_currentTable - 1) * CellsOnPage + cell;
            var item = drugs is null ? bag[slot] : drugs.ElementAtOrDefault(slot);
            var view = Rows.Take(m_EquipItem, cell);
            view.SetData(slot, IsListed(item) ? item : null, isLocked: slot >= bags.CurGridNum);
            view.Owner.Get<RecycleTick>()!.Draw();
        }

        bool IsListed(Item? item) => !isAtAuction || item is { CanBeAuctioned: true };
    }
}
