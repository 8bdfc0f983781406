namespace Willowgate;

/// <summary>Which loot the hero takes, and which he walks to.</summary>
public static class PickUp
{
    /// <summary>In cells.</summary>
    public const int WalkDistance = 8;

    /// <summary>Whether the bag has room for so many new cells of that item's kind.</summary>
    public delegate bool HasRoom(ItemDef item, int cells);

    public static readonly HasRoom InBag = static (item, cells) =>
        !Helpers.TypeBagIsFull(item.m_id, cells, (ITEM_TYPE)item.m_type, tip: false);

    public static bool IsInRange(Cell hero, Cell loot, float range) => hero.StepsTo(loot) <= range;

    /// <summary>Fills `chosen` with the wanted, unprotected pieces in range for which the bag has room.</summary>
    public static void Choose(Dictionary<long, DropItem> loot, Cell hero, float range, HasRoom hasRoom, List<DropItem> chosen)
    {
        chosen.Clear();
        int equipment = 0, materials = 0;
        foreach (var piece in loot.Values)
        {
            if (piece is not { itemDef: { } row, IsExcluded: false, isCanPickUp: true } || !IsInRange(hero, piece.Pos, range))
                continue;
            // All that is not equipment shares one bag.
            ref int cells = ref row.m_type == (int)ITEM_TYPE.EQUIP_ITEM ? ref equipment : ref materials;
            if (!hasRoom(row, cells + 1))
                continue;
            if (row.m_type != (int)ITEM_TYPE.COIN_ITEM)
                cells++;
            chosen.Add(piece);
        }
    }

    /// <summary>The nearest piece worth walking to; the last of equally near ones. `isBagFull`: some piece
    /// nearby was left for want of room.</summary>
    public static DropItem? Nearest(Dictionary<long, DropItem> loot, Cell hero, List<long> skipped, HasRoom hasRoom, out bool isBagFull)
    {
        DropItem? nearest = null;
        int least = WalkDistance * WalkDistance;
        isBagFull = false;
        foreach (var piece in loot.Values)
        {
            if (piece is not { itemDef: { } row, IsExcluded: false, isCanPickUp: true } || !IsInRange(hero, piece.Pos, WalkDistance)
                || skipped.Contains(piece.m_serverID))
                continue;
            int x = piece.Pos.X - hero.X, z = piece.Pos.Z - hero.Z;
            if (!hasRoom(row, 1))
                isBagFull = true;
            else if (x * x + z * z <= least)
                (nearest, least) = (piece, x * x + z * z);
        }
        return nearest;
    }
}
