namespace Willowgate;

/// <summary>The bag's buttons for recycling, decomposing and picking up.</summary>
public sealed partial class characterEquipPanel
{
    [Field] HangUpSettingPanel hangUpSetting = null!;
    [Field] Label pickItemDes = null!;

    /// <summary>Shown again after recycling, unless the player has chosen another meanwhile.</summary>
    int? _tabBefore;

    /// <summary>What pressing the pick-up button would do.</summary>
    static string PickSwitchText => DropItemManager.instance.AutoPick ? "关闭拾取" : "开启拾取";

    /// <summary>Closes the side panel when it is open.</summary>
    public void OpenRecicle()
    {
        bool opens = !hangUpSetting.Owner.Active;
        Arrange(_isInRoleWindow, showsWarehouse: false, opens);
        if (!opens)
            return;
        ShowEquipment();
        hangUpSetting.OpenHuishou();
    }

    public void OpenFenjie()
    {
        Arrange(_isInRoleWindow, showsWarehouse: false, showsRecycling: true);
        ShowEquipment();
        hangUpSetting.OpenFenjie();
    }

    /// <summary>Beside the grades he sees which pieces they mean.</summary>
    void ShowEquipment()
    {
        int before = _tabBefore ?? _currentType;
        ClickItemCallBack(EquipmentTab);
        _tabBefore = before;
    }

    /// <summary>The switch changes when the server reports it.</summary>
    void OpenAutoPickItem()
    {
        UIMessageNew.AddString(PickSwitchText);
        NpcOperations.Send(NpcOperation.SetAutoPick, DropItemManager.instance.AutoPick ? 0 : 1);
    }

    void ListenToRecycling()
    {
        Listen(UIEventEnum.AutoPickChanged, DrawPickSwitch);
        ListenLate(UIEventEnum.ChooseMarksShown, Draw);
        ListenLate(UIEventEnum.RecycleAddVal, Draw);
        DrawPickSwitch();
    }

    void DrawPickSwitch() => pickItemDes.Text = PickSwitchText;
}
