namespace Willowgate.Gallery;

static class RecyclingScenes
{
    [Scene("recycle")]
    static void Recycle(Driver game)
    {
        game.Enter();
        game.Open<UIPlayerBag>();
        game.Press("UIPlayerBag/recycle");
        game.Press("hangUpSetting/白绿装备/selected");
    }

    [Scene("recycle-items")]
    static void Items(Driver game)
    {
        Recycle(game);
        game.Press("hangUpSetting/白绿装备/openTypeBtn");
    }

    [Scene("recycle-decompose-empty")]
    static void Decompose(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Open<UIPlayerBag>();
        game.Press("UIPlayerBag/decompose");
    }
}
