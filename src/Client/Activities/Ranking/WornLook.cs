namespace Willowgate;

static class WornLook
{
    /// <summary>Shows a player in what he wears; fashion covers clothes and weapon. `hasGlow` is for
    /// the glow of a strengthened weapon.</summary>
    public static void ShowWorn(this ModelPreview stand, int career, int sex, List<item_info> worn, bool hasGlow)
    {
        item_info? clothes = At(EquipPart.Fashion) ?? At(EquipPart.Clothe), weapon = At(EquipPart.fashionWeapon) ?? At(EquipPart.Weapon);
        stand.ShowPlayer(career, sex, clothes?.item_id ?? 0, weapon?.item_id ?? 0, strongLevel: hasGlow ? weapon?.strong_level ?? 0 : 0);

        item_info? At(EquipPart part) => worn.FindLast(item => ItemDefManager.GetDataByID(item.item_id)?.m_equipment == (int)part);
    }
}
