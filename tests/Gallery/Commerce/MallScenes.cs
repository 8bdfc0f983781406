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

    [Scene("mall")]
    static void Mall(Driver game)
    {
        game.Enter();
        game.Open<UIMall>();
        game.Press("UIMall/card#2");
        game.Press("UIMallInfo/most");
        game.Press("UIMallInfo/m_buy");
        game.Wait(4);
    }

    [Scene("mall-buy")]
    static void MallBuy(Driver game)
    {
        game.Enter();
        game.Open<UIMall>();
        game.Press("UIMall/card#3");
    }

    [Scene("mall-trader")]
    static void Trader(Driver game)
    {
        game.Enter();
        game.Open<UIMall>().SetCommand("1;1");
    }

    [Scene("mall-empty")]
    static void MallEmpty(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Push(new gs2c_get_shop_items());
        game.Open<UIMall>();
    }

    [Scene("mall-exchange")]
    static void Exchange(Driver game)
    {
        game.Enter();
        game.Open<UIDuihuanPanel>().SetNum(38_000);
    }

    [Scene("discount")]
    static void Discounts(Driver game)
    {
        game.Enter();
        DiscountManager.Query();
        game.Wait(0.5);
        game.Press("UIDicsount/card#2");
        game.Press("UIDiscountInfo/m_buy");
        game.Wait(4);
    }

    [Scene("discount-buy")]
    static void DiscountBuy(Driver game)
    {
        game.Enter();
        DiscountManager.Query();
        game.Wait(0.5);
        game.Press("UIDicsount/card");
    }

    [Scene("discount-empty")]
    static void DiscountEmpty(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Push(new gs2c_discount_shop_op { type = 1, refresh_time = int.MaxValue });
    }
}
