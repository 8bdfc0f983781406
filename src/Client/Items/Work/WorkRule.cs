namespace Willowgate;

/// <summary>A kind of work on worn equipment: which pieces take it, and what its next step costs. Pages and red dots share it.</summary>
public sealed class WorkRule(Func<Item, bool> applies, Func<Item, string?> cost)
{
    public static readonly WorkRule Reroll = new(
        static item => XilianDefManager.GetDataByID(item.ItemID) is not null,
        static item => XilianDefManager.GetDataByID(item.ItemID)?.m_fix_cost);

    public static readonly WorkRule StarUp = new(static item => StarTypeOf(item) > 0, static item => NextStar(item)?.m_cost_item1);

    /// <summary>Null at the top, and for a starred item whose row is missing.</summary>
    public static Equip_starDef? NextStar(Item item) =>
        item.EquipStartID < 1 || item.StarRow is { m_lever: < 1 } ? Equip_starDefManager.getDataByType(StarTypeOf(item), 1)
        : item.StarRow is { } row ? Equip_starDefManager.GetDataByID(row.m_next_id)
        : null;

    public static int PartOf(Item item) => EquipmentDefManager.GetDataByID(item.ItemID)?.m_place ?? -1;

    /// <summary>In the order in which the pages list them.</summary>
    public List<Item> Pieces() =>
        [.. EquipMents.instance.Worn.Where(item => IsWorkable(item) && applies(item)).OrderBy(item => item.Param5)];

    /// <summary>Null when there is no next step.</summary>
    public string? CostOf(Item item) => cost(item);

    public bool IsAffordable(Item item) =>
        cost(item) is { } cell && SynthesisDefManager.IsPriceMet(cell, notify: false);

    public bool IsAnyAffordable() => Pieces().Exists(IsAffordable);

    static int StarTypeOf(Item item) => EquipmentDefManager.GetDataByID(item.ItemID)?.m_start_type ?? 0;

    static bool IsWorkable(Item item) =>
        (EquipPart)PartOf(item) is >= 0 and not (EquipPart.MaBiKing or EquipPart.Fashion or EquipPart.fashionWeapon);
}
