namespace Willowgate.Gallery;

static class RechargeScenes
{
    [Scene("recharge")]
    static void Options(Driver game)
    {
        game.Enter();
        game.Open<UIRecharge>();
    }

    [Scene("recharge-empty")]
    static void Empty(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Push(new gs2c_get_rushval_list());
        game.Open<UIRecharge>();
    }

    [Scene("recharge-service")]
    static void Service(Driver game)
    {
        game.Enter(SampleRole.Taoist);
        game.Open<UIRecharge>();
        game.Press("UIRecharge/card#3");
    }

    [Scene("recharge-first")]
    static void First(Driver game)
    {
        game.Enter(SampleRole.Mage);
        game.Open<UIFirstRushVal>();
    }

    [Scene("recharge-first-paid")]
    static void FirstPaid(Driver game)
    {
        game.Enter();
        game.Open<UIFirstRushVal>();
        game.Press("UIFirstRushVal/dayBtn#2");
    }

    [Scene("vip")]
    static void Privileges(Driver game)
    {
        game.Enter();
        game.Open<UIVipPrepaid>();
    }

    [Scene("vip-none")]
    static void NoVip(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Open<UIVipPrepaid>();
    }

    [Scene("vip-cards")]
    static void Cards(Driver game)
    {
        game.Enter();
        game.Open<UIVipPrepaid>().ShowVIPPanel(VIPShowType.CardActivity);
    }

    [Scene("vip-service")]
    static void CustomerService(Driver game)
    {
        game.Enter();
        game.Open<VIPService>();
    }
}
