namespace Willowgate;

/// <summary>On an item cell: shows what the hero, or the looked-up player, wears on one part.</summary>
public sealed class WornSlot : Component
{
    [Field] int part = 0;

    /// <summary>The icon whose pale outline an empty slot shows.</summary>
    [Field] string outline = "";

    /// <summary>Optional: names the part, or what is worn there.</summary>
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

/// <summary>The head of a pet.</summary>
public sealed class PetItem : Component
{
    [Field] Sprite petIcon = null!;

    public void SetData(PetBase pet) => petIcon.Picture = pet.m_info.m_head;

    /// <summary>An id without a row changes nothing.</summary>
    public void SetData(int petId) => petIcon.Picture = PetDefManager.GetDataByID(petId)?.m_head ?? petIcon.Picture;

    public void RemoveData() => petIcon.Picture = "";
}
