/*
 * Opens item tips for items written out by hand, and the chest window. ShowTip is the common path:
 * enter as Warrior, place the pointer, open the tip in the given mode and let it settle. Count
 * goes on from such a tip by pressing a button in it, while Chest opens its own window and doesn't
 * use ShowTip.
 */
namespace Willowgate.Gallery;

static class TipScenes
{
    [Scene("item-tips")]
    static void Equipment(Driver game) => ShowTip(game, ShowGoodTipsType.SHOW_PACKAGE, new item_info
    {
        id = 1, item_id = 10216, count = 1, bind = 1, rise_star = 20109, source = 3, map_id = 1002, player_name = "秦破岳", time = 378_000_000,
        @base = { Attribute(6, 54), Attribute(7, 118), Attribute(2, 90), Attribute(14, 9), Attribute(26, 300), Attribute(22, 150) },
        rand = { Attribute(7, 10) },
        element = { Attribute(15, 4) },
    });

    [Scene("item-tips-potion")]
    static void Potion(Driver game) => ShowTip(game, ShowGoodTipsType.SHOW_PACKAGE, new item_info { id = 1, item_id = 20002, count = 86 });

    [Scene("item-tips-stored")]
    static void Stored(Driver game) => ShowTip(game, ShowGoodTipsType.storage, new item_info { id = 1, item_id = 20206, count = 1, lucky = 37 });

    [Scene("item-tips-count")]
    static void Count(Driver game)
    {
        ShowTip(game, ShowGoodTipsType.SHOW_PACKAGE, new item_info { id = 1, item_id = 20202, count = 12 });
        game.Press("UIGoodsTips/批量使用");
    }

    [Scene("item-chest")]
    static void Chest(Driver game)
    {
        game.Enter(SampleRole.Warrior);
        UIBaoxiangInfo.Open(20203);
        game.Settle();
    }

    static properity Attribute(int id, int value) => new() { id = id, value = value };

    static void ShowTip(Driver game, ShowGoodTipsType mode, item_info item)
    {
        game.Enter(SampleRole.Warrior);
        // Placed before the tip opens, so that a tip which follows the pointer lands on the same
        // spot in every run.
        game.Hover("@250,360");
        UIGoodsTips.Open(new(item), mode);
        game.Settle();
    }
}
