namespace Willowgate.Gallery;

static class MallScenes
{
    const int FlyingShoe = 40000004, MountMaterialRow = 48;

    [Scene("buy")]
    static void Dialog(Driver game)
    {
        game.Enter();
        GetPathManger.instance.GoToMall(FlyingShoe);
    }

    [Scene("buy-quick")]
    static void Quick(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Open<VipBuyItemPanel>().SetCurBuyNum(MountMaterialRow, 12);
    }

    [Scene("buy-star-up")]
    static void StarUp(Driver game)
    {
        game.Enter();
        game.Open<UIEquipUpStar>();
        game.Press("UIEquipUpStar/buyButton");
    }
}
