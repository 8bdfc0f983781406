namespace Willowgate;

/// On an item cell: shows what the hero, or the looked-up player, wears on one part.
public sealed class WornSlot : Component
{
    [Field] int part = 0;

    /// The icon whose pale outline an empty slot shows.
    [Field] string outline = "";

    /// Optional: names the part, or what is worn there.
    [Field] Label? caption = null;

    ItemCell Cell => Owner.Get<ItemCell>()!;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.EquipmentChanged, OnEquipmentChanged);
        Listen(UIEventEnum.StarUpResult, _ => Draw());
        Cell.Clicked = OpenTip;
        Draw();
    }

    void OnEquipmentChanged(int changed)
    {
        if (changed == part)
            Draw();
    }

    void Draw()
    {
        var item = LookedAtPlayer.ShownEquipment((EquipPart)part);
        if (item is null)
            Cell.ShowOutline(outline);
        else
            Cell.Show(item);
        caption?.Text = item?.ColouredName ?? Item.GetEquipTypeName(part);
    }

    void OpenTip(ItemCell cell)
    {
        if (cell.Item is not { } item)
            return;
        if (!LookedAtPlayer.IsShown && (EquipPart)part is >= EquipPart.shu and <= EquipPart.zhu)
            EquipMents.instance.m_CurrentPart = (EquipPart)part;
        UIGoodsTips.Open(item, LookedAtPlayer.IsShown ? ShowGoodTipsType.SHOW_OTHER : ShowGoodTipsType.SHOW_EQUIP);
    }
}

/// The head of a pet.
public sealed class PetItem : Component
{
    [Field] Sprite petIcon = null!;

    public void SetData(PetBase pet) => petIcon.Picture = pet.m_info.m_head;

    /// An id without a row changes nothing.
    public void SetData(int petId) => petIcon.Picture = PetDefManager.GetDataByID(petId)?.m_head ?? petIcon.Picture;

    public void RemoveData() => petIcon.Picture = "";
}
