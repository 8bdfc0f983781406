namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The role window has another player to show, or the own one again.</summary>
    public static readonly UIEvent LookedAtPlayerChanged = new(210101);
}

/// <summary>The other player whom the pages of the role window show instead of the hero.</summary>
public sealed class LookedAtPlayer : RoleStore<LookedAtPlayer>
{
    /// <summary>Null while the pages show the hero.</summary>
    public static gs2c_rank_look? Record
    {
        get => instance._record;
        set
        {
            if (instance._record == value)
                return;
            instance._record = value;
            UIEventManager.instance.OnEvent(UIEventEnum.LookedAtPlayerChanged);
        }
    }

    gs2c_rank_look? _record;

    public static bool IsShown => Record is not null;

    public static Item? EquipmentAt(int part) =>
        Record?.player_equip_item.FindLast(item => ItemDefManager.GetDataByID(item.item_id)?.m_equipment == part) is { } worn
            ? new(worn)
            : null;

    /// <summary>What the shown player wears there, be it the hero or the other one.</summary>
    public static Item? ShownEquipment(EquipPart part) => IsShown ? EquipmentAt((int)part) : EquipMents.instance.GetEquipMentItem(part);

    public static string AttributeText(int id) =>
        Record?.player_propertys.FindLast(entry => entry.id == id) is { } found
            ? AttributeDefManager.GetPlayerAttributeVal(id, found.value)
            : "0";

    /// <summary>His row of a growth line; 0 when he has not begun it.</summary>
    public static int GrowthRow(int function) => Record?.attributes.FindLast(entry => entry.id == function)?.value ?? 0;
}
