namespace Willowgate.Gallery;

static class ActivityScenes
{
    [Scene("rewards-sign-in")] static void SignIn(Driver game) => Show(game, 58);
    [Scene("rewards-levels")] static void Levels(Driver game) => Show(game, 5);
    [Scene("rewards-online")] static void Online(Driver game) => Show(game, 4, SampleRole.New);
    [Scene("rewards-seven-days")] static void SevenDays(Driver game) => Show(game, 38);
    [Scene("rewards-code")] static void Code(Driver game) => Show(game, 7);
    [Scene("rewards-progress")] static void Progress(Driver game) => Show(game, 23);
    [Scene("rewards-total")] static void Total(Driver game) => Show(game, 16);
    [Scene("rewards-bowl")] static void Bowl(Driver game) => Show(game, 52);
    [Scene("rewards-exchange")] static void Exchange(Driver game) => Show(game, 28);
    [Scene("rewards-login-days")] static void LoginDays(Driver game) => Show(game, 1);
    [Scene("rewards-fund")] static void Fund(Driver game) => Show(game, 36);
    [Scene("rewards-castle")] static void Castle(Driver game) => Show(game, 60);
    [Scene("rewards-vip-offers")] static void VipOffers(Driver game) => Show(game, 35);
    [Scene("rewards-packs")] static void Packs(Driver game) => Show(game, 202);
    [Scene("rewards-rebate")] static void Rebate(Driver game) => Show(game, 51);

    [Scene("rewards-seven-days-weapon")]
    static void Weapon(Driver game)
    {
        Show(game, 38);
        game.Press("UIRewardActivity/dayItem#2");
    }

    [Scene("rewards-offers")]
    static void Offers(Driver game)
    {
        Show(game, 150);
        for (int bought = 0; bought < 3; bought++)
            game.Press("UIRewardActivity/row/m_button");
        game.Wait(3);
    }

    [Scene("rewards-daily-task")]
    static void DailyTask(Driver game)
    {
        game.Enter();
        ActivityManager.instance.OpenRewardActivity(ActivityTab_Type.WangZheDianFeng);
        game.Wait(0.5);
    }

    [Scene("rewards-empty")]
    static void Empty(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Command("task none");
        game.Command("day 31");
        game.Open<UIRewardActivity>();
    }

    [Scene("rewards-sponsorship")]
    static void Sponsorship(Driver game)
    {
        game.Enter();
        game.Open<UISponsorshipPackage>();
    }

    [Scene("rewards-daily")]
    static void Daily(Driver game)
    {
        game.Enter();
        ActivityManager.instance.SkipToDailyActivity(ActivityManager.instance.GetActivity(8));
        game.Wait(0.5);
    }

    [Scene("rewards-wheel")]
    static void Wheel(Driver game)
    {
        game.Enter();
        game.Open<UIHolidayGift>();
    }

    [Scene("rewards-wheel-result")]
    static void WheelResult(Driver game)
    {
        game.Enter();
        ActivityManager.instance.OpenTab(ActivityTab_Type.RechargeLotteryActivity);
        game.Wait(0.5);
        game.Press("UIHolidayGift/ten");
        game.Wait(13, frame: 0.1);
    }

    static void Show(Driver game, int activity, SampleRole role = SampleRole.Warrior)
    {
        game.Enter(role);
        game.Command("task none");
        ActivityManager.instance.SkipToRewardActivity(ActivityManager.instance.GetActivity(activity));
        game.Wait(0.5);
    }
}
