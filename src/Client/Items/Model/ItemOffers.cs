namespace Willowgate;

/// Which new items offer themselves for use, by their use type. Features add their rules in `IFeature.Register`.
public sealed class ItemOffers : SingleInstance<ItemOffers>
{
    readonly Dictionary<ItemUse_Type, Func<Item, bool>> _rules = new()
    {
        [ItemUse_Type.Chest] = static item => item.GetItemType != ITEM_TYPE.DRUG_ITEM,
        [(ItemUse_Type)18] = static _ => true,
        [(ItemUse_Type)35] = static _ => true,
        [ItemUse_Type.ExperienceOrb] = static _ => Helpers.level < Helpers.globalVariable?.m_paodian_lv,
    };

    public static void When(ItemUse_Type use, Func<Item, bool> offer) => instance._rules.Add(use, offer);

    public static bool IsOffered(Item item) => instance._rules.GetValueOrDefault((ItemUse_Type)item.UseType)?.Invoke(item) == true;

    internal static void Consider(Item item)
    {
        if (IsOffered(item))
            UIEventManager.instance.OnEvent(UIEventEnum.ItemOffered, item);
    }
}
