namespace Willowgate;

/// <summary>Which potions and scrolls are due, by the player's thresholds.</summary>
public sealed class Potions
{
    /// <summary>The slots of `SettingData.autoSetSliderVal`.</summary>
    const int Health = 0, Mana = 1, TownScroll = 2, RandomScroll = 3, InstantHealth = 4, InstantMana = 5;

    const int InstantHealthRow = 24, InstantManaRow = 25;

    static readonly int[] s_drinks = [InstantHealth, Health, InstantMana, Mana];

    /// <summary>The item ids of each slot, in order of preference.</summary>
    readonly int[][] _items;
    readonly List<Item> _due = [];

    public Potions()
    {
        var globals = GlobalVariableDefManager.GetDataByID(1);
        int[] scrolls = Ids(globals?.m_autoSetUseItemID);
        if (scrolls.Length <= RandomScroll)
        {
            Log.Error("策划自动使用物品初始值配置错误！");
            scrolls = [0, 0, 50, 51];
        }
        _items =
        [
            Ids(globals?.m_hpitem), Ids(globals?.m_mpitem), [scrolls[TownScroll]], [scrolls[RandomScroll]],
            Ids(Map_conditonDefManager.GetDataByID(InstantHealthRow)?.m_function),
            Ids(Map_conditonDefManager.GetDataByID(InstantManaRow)?.m_function),
        ];
    }

    /// <summary>The potions to drink now; the list is reused. One whose buff still works is not due.</summary>
    public List<Item> Due(GameCharacterInfo hero, int[] thresholds, Func<int, bool> hasBuff)
    {
        _due.Clear();
        foreach (int slot in s_drinks)
        {
            var (value, most) = slot is InstantHealth or Health ? (hero.m_HP, hero.m_maxHP) : (hero.m_MP, hero.m_maxMP);
            if (IsBelow(value, most, thresholds[slot]) && FirstUsable(slot, hero) is { } item && !hasBuff(item.Param1)
                && !_due.Contains(item))
                _due.Add(item);
        }
        return _due;
    }

    /// <summary>The scroll to flee with; the way home comes first.</summary>
    public Item? EscapeScroll(GameCharacterInfo hero, int[] thresholds, bool mayGoHome, bool mayScatter)
    {
        Item? DueIn(int slot) => IsBelow(hero.m_HP, hero.m_maxHP, thresholds[slot]) ? FirstUsable(slot, hero) : null;
        return (mayGoHome ? DueIn(TownScroll) : null) ?? (mayScatter ? DueIn(RandomScroll) : null);
    }

    static bool IsBelow(int value, int most, int percent) => value * 100L < (long)most * percent;

    static int[] Ids(string? cell) => [.. Cells.Numbers(cell ?? "").SelectMany(static entry => entry)];

    Item? FirstUsable(int slot, GameCharacterInfo hero)
    {
        foreach (int id in _items[slot])
            if (ItemManager.instance.GetPackageItemByConID(id) is { Number: > 0 } item && hero.m_level >= item.UseLevel)
                return item;
        return null;
    }
}
