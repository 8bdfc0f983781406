namespace Willowgate;

/// <summary>Which equipment in the bag is better than what is worn.</summary>
public sealed partial class ItemManager
{
    /// <summary>The answers of `CheckEquipByItem`.</summary>
    public const int NotBetter = 0, Better = 1, BetterLater = 2;

    /// <summary>"ids;level,rebirth": the equipment of the first recharge, and the levels that it counts as.</summary>
    const int FirstRechargeCondition = 38;

    int[][]? _firstRecharge;

    /// <summary>The best upgrade that can be worn now, for each part that has one.</summary>
    public Dictionary<EquipPart, Item> betterItemDic { get; } = [];

    int[][] FirstRecharge => _firstRecharge ??= Cells.Numbers(Map_conditonDefManager.GetDataByID(FirstRechargeCondition)?.m_function ?? "");

    public void CheckEquip()
    {
        betterItemDic.Clear();
        foreach (var item in Equipment.Items.Where(IsCanEquip))
        {
            var part = (EquipPart)item.Equipment;
            if (part is EquipPart.MaBiKing or EquipPart.Fashion or EquipPart.fashionWeapon)
                continue;
            var rival = betterItemDic.GetValueOrDefault(part) ?? EquipMents.instance.GetEquipMentItem(part);
            if (rival is null || rival.Fighting < item.Fighting)
                betterItemDic[part] = item;
        }
        if (betterItemDic.Count > 0)
            Events.OnEvent(UIEventEnum.BetterEquipmentFound);
    }

    public bool IsCanEquip(Item item) => item.IsEquipment && Item.IsLevOK(item) && SuitsHero(item);

    /// <summary>Judges by level, for the arrows on cells, the offers and the recycling.</summary>
    public int CheckEquipByItem(Item item)
    {
        if (EquipMents.instance.GetEquipMentItem(item.Equipment) is { } worn)
        {
            var (level, rebirth) = LevelsOf(item);
            var (wornLevel, wornRebirth) = LevelsOf(worn);
            if (wornLevel < 1 || (wornLevel >= level && wornRebirth >= rebirth))
                return NotBetter;
        }
        if (!SuitsHero(item))
            return NotBetter;
        return IsCanEquip(item) ? Better : BetterLater;
    }

    public bool CheckIsFirstPayEquit(int itemId) => FirstRecharge is [var ids, ..] && ids.Contains(itemId);

    (int Level, int Rebirth) LevelsOf(Item item) =>
        CheckIsFirstPayEquit(item.ItemID) && FirstRecharge is [_, [var level, var rebirth, ..], ..]
            ? (level, rebirth)
            : (item.UseLevel, item.EquipLevel);

    static bool SuitsHero(Item item) =>
        (item.Sex == 0 || item.Sex - 1 == Helpers.PlayerInfo.m_sex)
            && (item.UseCareer == 0 || item.UseCareer == (int)Helpers.PlayerInfo.m_career);
}
