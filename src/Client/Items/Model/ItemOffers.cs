namespace Willowgate;

/// <summary>Which new items offer themselves for use, by their use type. Features add their rules in `IFeature.Register`.</summary>
public sealed class ItemOffers : SingleInstance<ItemOffers>
{
    readonly Dictionary<int, Func<Item, bool>> _rules = new()
    {
        [(int)ItemUse_Type.Chest] = static item => item.GetItemType != ITEM_TYPE.DRUG_ITEM,
        [18] = static _ => true,
        [(int)ItemUse_Type.HolyPet] = static _ => true,
        [(int)ItemUse_Type.ExperienceOrb] = static _ => Helpers.level < Helpers.globalVariable?.m_paodian_lv,
    };

    public static void When(int useType, Func<Item, bool> offer) => instance._rules.Add(useType, offer);

    public static bool IsOffered(Item item) => instance._rules.GetValueOrDefault(item.UseType)?.Invoke(item) == true;

    internal static void Consider(Item item)
    {
        if (IsOffered(item))
            UIEventManager.instance.OnEvent(UIEventEnum.ItemOffered, item);
    }
}
