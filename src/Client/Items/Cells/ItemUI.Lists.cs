namespace Willowgate;

/// <summary>The cell as an entry of one of the lists of `SystemSettingManager`.</summary>
public sealed partial class ItemUI
{
    [Field] Toggle? selectObj = null;
    [Field] Toggle? slectedRedName = null;
    [Field] SceneObject? pickCaption = null;
    [Field] Sprite? monneyTypeSp = null;

    Action<int>? _typeChanged;
    int curSettingType = SystemSettingManager.NoPickup;

    static SystemSettingManager Lists => SystemSettingManager.instance;

    /// <summary>`typeChanged` gets the item's type in that list's table whenever the player changes a mark.</summary>
    public void SetData(ItemDef row, Action<int>? typeChanged, int settingType)
    {
        (_typeChanged, curSettingType) = (typeChanged, settingType);
        cell.Show(row.m_id);
        nameLab?.Text = row.m_name;
        pickCaption?.Active = settingType == SystemSettingManager.NoPickup;
        slectedRedName?.Owner.Active = settingType == SystemSettingManager.NoPickup;
        UpdateSelectState();
        ShowPrice(settingType == SystemSettingManager.NoPickup ? null : Equip_recoverDefManager.GetDataByID(row.m_id));
    }

    public void UpdateSelectState()
    {
        if (CurrentItem is not { m_id: var item })
            return;
        selectObj?.SetQuietly(Lists.IsTicked(item, curSettingType));
        slectedRedName?.SetQuietly(Lists.dic_redNameItem.Contains(item));
    }

    public void SetAutoDropClick()
    {
        if (CurrentItem is not { m_id: var item })
            return;
        Lists.ToggleTick(item, curSettingType);
        OnMarkChanged(item);
    }

    public void ClickRedName()
    {
        if (CurrentItem is not { m_id: var item })
            return;
        if (Lists.dic_redNameItem.Contains(item))
            Lists.RemoveItemRedName(item);
        else
            Lists.AddItemRedName(item);
        OnMarkChanged(item);
    }

    void OnMarkChanged(int item)
    {
        UpdateSelectState();
        if (SystemSettingManager.TypeOf(item, curSettingType) is { } type)
            _typeChanged?.Invoke(type);
        else
            Log.Warn($"recoveryDef==null,物品id={item}");
    }

    void ShowPrice(Equip_recoverDef? row)
    {
        var price = Cells.Numbers(row?.m_item_id ?? "", least: 2).FirstOrDefault(entry => entry[0] <= ItemManager.LastCurrency);
        monneyTypeSp?.Owner.Active = price is [_, > 0, ..];
        monneyLab?.Text = "";
        if (price is not [var currency, > 0 and var amount, ..])
            return;
        int bonus = Helpers.PlayerInfo.recycleEquipAttr;
        monneyTypeSp?.Picture = ItemManager.GetMonneySpriteByType((Currency_Type)currency);
        monneyLab?.Text = bonus < 1 ? $"{amount + amount * bonus / 100}" : $"{amount}[FF0000]({bonus}%)";
    }
}
