namespace Willowgate.Tests.Commerce;

public sealed class VipTests : ShopTest
{
    const string Window = "UIVipPrepaid";

    [Fact]
    public void Tokens_raise_the_level_and_each_level_gives_once_a_day()
    {
        Enter(SampleRole.Taoist);
        Tell("give 90001 5");
        Press("UIMain/vip");
        Press($"{Window}/levelUp");
        Assert.Equal("15", Read("VipBuyItemPanel/field/text"));
        Press("VipBuyItemPanel/m_buy");
        Press($"{Window}/levelUp");

        foreach (int level in (int[])[1, 2])
        {
            Assert.Equal($"VIP{level} 特权", Read($"{Window}/pageTitle"));
            Press($"{Window}/dailycanGet");
        }
        Assert.Equal(("VIP3 特权", false), (Read($"{Window}/pageTitle"), Sees($"{Window}/dailycanGet")));
        Press($"{Window}/close");
        Wait(1);
        Assert.Equal(("vip2", false), (Read("UIMain/vip/caption"), Sees("UIMain/vip/dot")));
        NextDay();
        Wait(1);
        Assert.True(Sees("UIMain/vip/dot"));
    }

    [Fact]
    public void A_week_card_is_paid_counts_its_days_and_gives_once_a_day()
    {
        const string Card = $"{Window}/card#1";
        Enter(SampleRole.Taoist);
        Command("paymode inside");
        int gold = Gold;
        UIVipPrepaid.Open(VIPShowType.CardActivity);
        Wait(1.5);
        Assert.False(Sees($"{Window}/due"));
        Press($"{Card}/buy");
        Press("BuyTypePanel/confirm");
        Wait(1);
        Assert.Equal(("剩余7天", true), (Read($"{Card}/restTimeLab"), Sees($"{Window}/due")));
        Press($"{Card}/getReward");
        Wait(1);
        Assert.Equal((gold + 360, "已领取", false), (Gold, Read($"{Card}/getReward/caption"), Sees($"{Window}/due")));

        NextDay();
        Press($"{Card}/getReward");
        Assert.Equal((gold + 420, "剩余6天"), (Gold, Read($"{Card}/restTimeLab")));
        Tell($"day {Server.Day + 6}");
        Assert.False(Sees($"{Card}/getReward"));
    }

    [Fact]
    public void The_light_that_invites_to_the_first_recharge_goes_with_the_payment()
    {
        const string Light = "UIMain/UIFirstRushVal/glint";
        Enter(SampleRole.New);
        Command("task none");
        Tell("level 40");
        Assert.True(Sees(Light));
        Command("paymode inside");
        Open<UIRecharge>();
        Press("UIRecharge/card");
        Press("BuyTypePanel/confirm");
        Wait(1);
        UIManager.instance.CloseAllUI();
        Wait(0.5);
        Assert.Equal((true, false), (Sees("UIMain/UIFirstRushVal/dot"), Sees(Light)));
    }

    [Fact]
    public void A_dead_hero_is_offered_revival_again_when_the_window_closes_and_after_an_order()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("die");
        Until(() => IsOpen<UICommonHint>());
        UIManager.instance.CloseUI<UICommonHint>();
        Open<UIVipPrepaid>();
        Press($"{Window}/close");
        Assert.True(IsOpen<UICommonHint>());

        UIManager.instance.CloseUI<UICommonHint>();
        Command("paymode inside");
        Open<UIRecharge>();
        Press("UIRecharge/card");
        Press("BuyTypePanel/confirm");
        Assert.True(IsOpen<UICommonHint>() && !IsOpen<UIRecharge>() && Gold > 0);
    }

    [Fact]
    public void A_refused_claim_can_be_repeated_at_once_and_the_window_comes_back_after_the_recharge()
    {
        Enter(SampleRole.Taoist);
        Open<UIVipPrepaid>();
        Command($"refuse {nameof(c2gs_get_vip_award)} 1");
        Press($"{Window}/dailycanGet");
        Command("clear");
        Press($"{Window}/dailycanGet");
        Assert.Equal("VIP2 特权", Read($"{Window}/pageTitle"));
        Press($"{Window}/充值");
        Press("UIRecharge/close");
        Assert.True(IsOpen<UIVipPrepaid>());
    }

    [Theory]
    [InlineData("", "13800000000", "请填写联系号码", 0)]
    [InlineData("42", "19800000000", "手机号码格式不正确", 0)]
    [InlineData("42", "13800000000", "联系号码已提交", 1)]
    public void The_customer_service_checks_its_form_and_sends_a_number_once(string contact, string phone, string tip, int requests)
    {
        Enter(SampleRole.New);
        Open<VIPService>();
        Type("VIPService/m_input", contact);
        Type("VIPService/m_phoneInput", phone);
        DoubleClick("VIPService/m_sureBtn");
        Assert.Contains(tip, Tips);
        Assert.Equal(requests, Sent<c2gs_distinguished_guest>().Count);
    }

    [Fact]
    public void The_dot_is_there_again_after_a_look_at_another_player()
    {
        Enter(SampleRole.Taoist);
        Command("task none");
        Open<UIRankingList>();
        Press("UIRankingList/row#2");
        Press("UIButtonList/查看详情");
        Tell("money 1 500");
        Wait(1.5);
        Press("UICharacter/close");
        UIManager.instance.CloseAllUI();
        Wait(1.5);
        Assert.True(Sees("UIMain/vip/dot"));
    }
}
