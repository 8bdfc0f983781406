namespace Willowgate;

/// <summary>The panel shown beside the bag.</summary>
public enum PackageLeftMenu { Menu_Character, Menu_Chat, Menu_Auction, Menu_WHouse, Menu_Recost, Menu_TurnItemIn, Menu_Trade }

/// <summary>The bag: alone in a frame of its own, or with the command "0" as the right half of the role window.</summary>
[Window]
public sealed class UIPlayerBag : UIPanelBase<characterEquipPanel, UIDataInfoBase>
{
    string _command = "";

    /// <summary>Decides what a click on an item offers.</summary>
    public static PackageLeftMenu Beside { get; set; }

    public override void Show()
    {
        base.Show();
        // One from an opening that ended before the template was there.
        _command = "";
        m_meshController?.OpenAlone();
        Beside = PackageLeftMenu.Menu_Character;
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Bag, false);
    }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        SetCommand(_command);
    }

    /// <summary>A command that comes before the template waits for it.</summary>
    public override void SetCommand(string Command)
    {
        _command = m_isMeshSetOver ? "" : Command;
        if (!m_isMeshSetOver)
            return;
        var panel = m_meshController!;
        switch (Command)
        {
            case "0": panel.OpenBagRightPos(); break;
            case "1": panel.OpenFenjie(); break;
            case "2": panel.OpenRecicle(); break;
            case "3": panel.OpenStorage(); break;
            case "4": panel.OpenBagByType(characterEquipPanel.ItemsTabType); break;
            case "5": panel.ClickItemCallBack(characterEquipPanel.EquipmentTab); break;
            case "6": panel.ClickItemCallBack(characterEquipPanel.DrugsTab); break;
        }
    }
}
