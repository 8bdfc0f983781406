namespace Willowgate;

static class WornLook
{
    const int ClothesPart = 1, WeaponPart = 5, FashionPart = 33, FashionWeaponPart = 35;

    /// Shows a player in what he wears; fashion covers clothes and weapon. `hasGlow` is for the glow of a strengthened weapon.
    public static void ShowWorn(this ModelPreview stand, int career, int sex, List<item_info> worn, bool hasGlow)
    {
        item_info? clothes = At(FashionPart) ?? At(ClothesPart), weapon = At(FashionWeaponPart) ?? At(WeaponPart);
        stand.ShowPlayer(career, sex, clothes?.item_id ?? 0, weapon?.item_id ?? 0, strongLevel: hasGlow ? weapon?.strong_level ?? 0 : 0);

        item_info? At(int part) => worn.FindLast(item => ItemDefManager.GetDataByID(item.item_id)?.m_equipment == part);
    }
}
