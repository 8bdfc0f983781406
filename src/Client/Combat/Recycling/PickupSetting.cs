namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>int type: a mark of an item of this type has changed.</summary>
    public static readonly UIEvent<int> ItemTypeMarked = new(60016);
}

/// <summary>Edits one of the role's item lists by types: what is picked up, decomposed or recycled.</summary>
public sealed class PickupSetting : Component
{
    const string Rules = "1.背包拾取按钮为总开关\n2.玩家可以设置拾取的物品，未勾选的物品不会显示";
    const int RecycleHelpRow = 1, DecomposeHelpRow = 2;

    [Field] AutoDropType row = null!;

    /// <summary>Only the pick-up page has it.</summary>
    [Field] Toggle? pickupAllTog = null;

    int _settingType = SystemSettingManager.NoPickup;

    /// <summary>The list that is being edited; the pick-up list while no editor is shown.</summary>
    public static int CurSetType { get; private set; } = SystemSettingManager.NoPickup;

    static SystemSettingManager Lists => SystemSettingManager.instance;

    public void SetSettingType(int settingType)
    {
        if (settingType != _settingType)
        {
            CloseEquipTypePanel();
            CurSetType = _settingType = settingType;
        }
        ShowTypes();
    }

    public void ShowTypes()
    {
        Rows.Fill(row, [.. SystemSettingManager.TypesOf(_settingType).Order()], (AutoDropType view, int type) =>
            view.SetCurType(type, _settingType));
        pickupAllTog?.SetQuietly(Lists.dic_noAutoPickup.Count == 0);
    }

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.ItemTypeMarked, ShowTypes);
        ShowTypes();
    }

    /// <summary>The pick-up page may lie over the bag, whose ticks stand for another list.</summary>
    protected override void OnDisabled()
    {
        if (_settingType != SystemSettingManager.NoPickup)
            CurSetType = _settingType = SystemSettingManager.NoPickup;
        CloseEquipTypePanel();
    }

    static void CloseEquipTypePanel()
    {
        if (UIManager.instance.GetUI<UIItemList>() is not null)
            UIManager.instance.CloseUI<UIItemList>();
    }

    static void OpenRule() => UIHelper.ShowHintOnlyOK(Rules);

    void OpenTip() => UIHelper.ShowHintOnlyOK(
        Equip_jiachengDefManager.GetDataByID(_settingType == SystemSettingManager.Recycle ? RecycleHelpRow : DecomposeHelpRow)?.m_talk
        ?? "");

    void OnPickAllTogChange()
    {
        bool picksAll = pickupAllTog!.Value;
        Lists.dic_noAutoPickup.Clear();
        if (!picksAll)
        {
            Lists.dic_noAutoPickup.AddRange(RecoveryDefManager.data.Keys);
            Lists.dic_redNameItem.Clear();
        }
        OnWholeListChanged(picksAll);
    }

    void ClickDefault()
    {
        Lists.dic_noAutoPickup.Clear();
        Lists.dic_redNameItem.Clear();
        OnWholeListChanged(picksAll: true);
    }

    static void OnWholeListChanged(bool picksAll)
    {
        LocallySaveFile.instance.PickupAll = picksAll;
        UIEventManager.instance.OnEvent(picksAll ? UIEventEnum.addNoPickUpItem : UIEventEnum.removeNoPickUpItem);
        UIEventManager.instance.OnEvent(UIEventEnum.ItemTypeMarked, 0);
    }
}

/// <summary>One type of items in a `PickupSetting`.</summary>
public sealed class AutoDropType : Component
{
    /// <summary>The name of a type is the text with this number plus the type.</summary>
    const int TypeNameTexts = 10091000;

    [Field] Toggle selected = null!;
    [Field] Toggle slectedRedName = null!;
    [Field] Label typeDesLab = null!;

    int cursettingType;

    [Own] public int CurType { get; private set; }

    static SystemSettingManager Lists => SystemSettingManager.instance;

    public static string NameOf(int type) => Helpers.Language(TypeNameTexts + type);

    public void SetCurType(int type, int settingType)
    {
        (CurType, cursettingType) = (type, settingType);
        typeDesLab.Text = NameOf(type);
        selected.SetQuietly(SystemSettingManager.ItemsOf(type, settingType)!.Any(item => Lists.IsTicked(item, settingType)));
        slectedRedName.Owner.Active = settingType == SystemSettingManager.NoPickup;
        slectedRedName.SetQuietly(Lists.IsRedNameByType(type));
    }

    /// <summary>The pick-up list holds what is not ticked, the other two what is.</summary>
    void ClickSelect()
    {
        if (selected.Value == (cursettingType == SystemSettingManager.NoPickup))
            Lists.RemoveItemsInNoPickByType(CurType, cursettingType);
        else
            Lists.AddItemsInNoPickByType(CurType, cursettingType);
        UIEventManager.instance.OnEvent(UIEventEnum.ItemTypeMarked, CurType);
    }

    void ClickRedName()
    {
        if (slectedRedName.Value)
            Lists.AddItemsRedNameByType(CurType);
        else
            Lists.RemoveItemsRedNameByType(CurType);
        UIEventManager.instance.OnEvent(UIEventEnum.ItemTypeMarked, CurType);
    }

    void OepnEquipmentType() => UIManager.instance.OpenUI<UIItemList>().ShowType(CurType, cursettingType);
}

/// <summary>The items of one type, each with its own marks.</summary>
[Window]
public sealed class UIItemList : UIPanelBase<ItemListView, UIDataInfoBase>
{
    int _type, _settingType;

    public void ShowType(int type, int settingType)
    {
        (_type, _settingType) = (type, settingType);
        if (m_isMeshSetOver)
            m_meshController!.Show(type, settingType);
    }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        if (_type != 0)
            m_meshController!.Show(_type, _settingType);
    }
}

public sealed class ItemListView : UIPanelControl
{
    [Field] Label titleDes = null!;
    [Field] ItemUI itemSingle = null!;
    [Field] ScrollView scroll = null!;

    public void Show(int type, int settingType)
    {
        titleDes.Text = AutoDropType.NameOf(type);
        ItemDef[] rows = [.. (SystemSettingManager.ItemsOf(type, settingType) ?? []).Select(ItemDefManager.GetDataByID).OfType<ItemDef>()];
        Rows.Fill(itemSingle, rows, (cell, row) => cell.SetData(row, RaiseMarked, settingType));
        scroll.ToStart();
    }

    static void RaiseMarked(int type) => UIEventManager.instance.OnEvent(UIEventEnum.ItemTypeMarked, type);
}
