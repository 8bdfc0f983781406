/*
 * Shows the bag full, with its warehouse and empty, and the offers that follow two give commands.
 * The role picks the contents: Warrior brings a filled bag, New an empty one. Warehouse continues
 * from Full.
 */
namespace Willowgate.Gallery;

static class BagScenes
{
    [Scene("bag")]
    static void Full(Driver game)
    {
        game.Enter(SampleRole.Warrior);
        game.Open<UIPlayerBag>();
    }

    [Scene("bag-warehouse")]
    static void Warehouse(Driver game)
    {
        Full(game);
        game.Press("UIPlayerBag/道具");
        game.Press("UIPlayerBag/storage");
    }

    [Scene("bag-empty")]
    static void Empty(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Open<UIPlayerBag>();
        game.Press("UIPlayerBag/storage");
    }

    [Scene("bag-offers")]
    static void Offers(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Command("give 21100");
        game.Command("give 20201 3");
    }
}
