namespace Willowgate;

/// The bag's buttons for recycling, decomposing and picking up.
public sealed partial class characterEquipPanel
{
    [Field] HangUpSettingPanel hangUpSetting = null!;
    [Field] Label pickItemDes = null!;

    /// Shown again after recycling, unless the player has chosen another meanwhile.
    int? _tabBefore;

    /// What pressing the pick-up button would do.
    static string PickSwitchText => DropItemManager.instance.AutoPick ? "关闭拾取" : "开启拾取";

    /// Closes the side panel when it is open.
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

    /// Beside the grades he sees which pieces they mean.
    void ShowEquipment()
    {
        int before = _tabBefore ?? _currentType;
        ClickItemCallBack(EquipmentTab);
        _tabBefore = before;
    }

    /// The switch changes when the server reports it.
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
