/*
 * Shows the character window for the player's own role and for another player, and a sheet of item
 * cells without that window. The own-role scenes go through Open, which takes a path inside
 * UICharacter to press. OtherPlayer fills a look reply by hand and stores it before opening the
 * same window. Cells clones a template onto the interface's root and gives its cells different
 * items and marks.
 */
using Willowgate.PracticeServer;

namespace Willowgate.Gallery;

static class RoleEquipmentScenes
{
    /// <summary>
    /// An empty button presses nothing and leaves the window on its first page.
    /// </summary>
    static void Open(Driver game, SampleRole role, string button = "")
    {
        game.Enter(role);
        game.Open<UICharacter>();
        if (button.Length > 0)
            game.Press($"UICharacter/{button}");
    }

    [Scene("role-equipment", ComparesPainting = true)]
    static void Full(Driver game) => Open(game, SampleRole.Warrior);

    [Scene("role-equipment-empty")]
    static void Empty(Driver game) => Open(game, SampleRole.New, "zodiacTab");

    [Scene("role-zodiac")]
    static void Zodiac(Driver game) => Open(game, SampleRole.Mage, "zodiacTab");

    [Scene("role-inner-equipment")]
    static void InnerPower(Driver game) => Open(game, SampleRole.Taoist, "innerPowerTab");

    [Scene("role-god-equipment")]
    static void GodEquipment(Driver game) => Open(game, SampleRole.Warrior, "pageTabs/godEquipment");

    [Scene("role-god-equipment-empty")]
    static void NoGodEquipment(Driver game) => Open(game, SampleRole.New, "pageTabs/godEquipment");

    [Scene("item-tips-worn")]
    static void LongestTip(Driver game) => Open(game, SampleRole.Warrior, "slots/weapon");

    [Scene("role-other")]
    static void OtherPlayer(Driver game)
    {
        game.Enter();
        var other = new gs2c_rank_look { name = "沈听雨", level = 88, reinLev = 2, career = 2, vip_level = 5, guanzhi = 2 };
        other.player_equip_item.AddRange(((int[])[10127, 10226, 21600, 21504, 21409, 22032]).Select(id => Bag.NewItem(new(id))));
        // The attributes are computed from the career and level set above, so the numbers shown
        // agree with them.
        other.player_propertys.AddRange(PracticeServer.Progress.BaseAttributes(other.career, other.level)
            .Select(attribute => new properity { id = attribute.Key, value = attribute.Value }));
        // Must be set before the window opens; it is what makes this scene differ from one of the
        // player's own role.
        LookedAtPlayer.Record = other;
        game.Open<UICharacter>();
    }

    [Scene("item-cells")]
    static void Cells(Driver game)
    {
        game.Enter();
        var sheet = Assets.Load<Template>("Gallery/ItemCells")!.Clone(Ui.Root!.Owner);
        var first = sheet.Below<ItemCell>()!;
        // Qualities 1 to 7 take rows 0 to 6 and show items 10211 to 10217. The marked cells go on
        // from row 7.
        for (int quality = 1; quality <= 7; quality++)
            Rows.Take(first, quality - 1).Show(10210 + quality);
        Action<ItemCell>[] marks =
        [
            cell => cell.Show(new PropData(20001, 25, binding: true)),
            cell => cell.Show(20202),
            cell => cell.ShowArrow(ItemManager.Better),
            cell => cell.ShowArrow(ItemManager.BetterLater),
            cell => cell.IsUsable = true,
            cell => cell.IsTicked = true,
            cell => cell.IsSelected = true,
            cell => cell.IsGrey = true,
            cell => cell.ShowOutline("helmet.1"),
            cell =>
            {
                cell.Show((Item?)null);
                cell.IsLocked = true;
            },
            .. ((int[])[3, 5, 7]).Select(level => (Action<ItemCell>)(cell =>
                cell.Owner.Add<PlayerEquipment>().Set(new item_info { id = level, item_id = 10214, strong_level = level }))),
        ];
        // ToList takes all thirteen cells, rows 7 to 19, before the first is marked. Left lazy,
        // the query would take a cell only after the one before it had been changed.
        var cells = marks.Select((_, index) => Rows.Take(first, 7 + index)).ToList();
        foreach (var (cell, mark) in cells.Zip(marks))
        {
            // The plain item comes first and the mark second, because some marks replace it: the
            // locked cell shows null to become empty again.
            cell.Show(21300);
            mark(cell);
        }
        game.Wait(1);
    }
}
