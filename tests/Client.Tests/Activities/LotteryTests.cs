namespace Willowgate.Tests.Activities;

public sealed class LotteryTests : InHall
{
    const string Window = nameof(UIHolidayGift);

    LotteryWheel Arrow => Find($"{Window}/wheel").Get<LotteryWheel>()!;

    [Theory]
    [InlineData(20)]
    [InlineData(60)]
    public void The_arrow_stops_on_the_slot_of_the_first_reward(int framesPerSecond)
    {
        Enter();
        Open<UIHolidayGift>();
        var wheel = Arrow;
        foreach (var (slot, reward) in PropData.Parse(Record(120).Args).Index())
        {
            Push(new gs2c_holidygift_lottery { id = 120, rewards = { new properity { id = reward.id, value = reward.number } } });
            Until(() => wheel.isRotate);
            int frames = 0;
            for (; wheel.isRotate && frames < 13 * framesPerSecond; frames++)
                App.Step(1f / framesPerSecond);
            Assert.Equal((false, (360 - 36 * slot) % 360), (wheel.isRotate, wheel.Angle));
            Assert.True(frames >= 3 * framesPerSecond - 2);
        }
    }

    [Fact]
    public void A_double_click_draws_once_and_a_milestone_changes_at_once()
    {
        Enter();
        Open<UIHolidayGift>();
        Command($"silent {nameof(c2gs_holidygift_lottery)}");
        Press($"{Window}/one");
        Command("clear");
        Wait(SentRequests.TimeoutSeconds, frame: 0.25);
        Assert.Equal(30, Owned(80001));

        DoubleClick($"{Window}/ten");
        Until(() => Arrow.isRotate);
        Command("give 20202");
        Wait(2, frame: 0.1);
        Assert.Equal((true, "", false), (Arrow.isRotate, Tips, IsOpen<UISkillTips>()));
        Until(() => !Arrow.isRotate);
        Step();
        Assert.True(Tips.Contains("获得") && IsOpen<UISkillTips>());
        Wait(1);
        Assert.Equal((20, 10), (Owned(80001), FindAll($"{Window}/getrewardgrid").Count));
        Press($"{Window}/ok");
        Assert.Equal("当前积分：22", Read($"{Window}/curScore"));

        Press($"{Window}/claim#2");
        Assert.Equal("已领取", Read($"{Window}/claim#2"));
    }

    [Fact]
    public void The_prizes_of_a_draw_whose_answer_was_lost_are_shown_after_the_reconnect()
    {
        Enter();
        Open<UIHolidayGift>();
        Server.Command($"late {gs2c_holidygift_lottery.Id} 600000");
        Press($"{Window}/ten");
        Server.Command("clear");
        Server.Command("drop 0");
        Until(() => FindAll($"{Window}/getrewardgrid").Count == 10, 60);
    }

    [Fact]
    public void What_waits_for_the_wheel_is_forgotten_with_the_role()
    {
        Enter();
        Open<UIHolidayGift>();
        Press($"{Window}/ten");
        Until(() => Arrow.isRotate);
        Command("give 20202");
        Wait(0.5);
        Assert.True(Arrow.isRotate);
        LoginFlow.ChangeRole();
        Until(() => GameStateMachine.instance.In(GameStateEnum.Choice_Role));
        Wait(1);
        Assert.Null(Ui.Root!.Owner.Below<UISkillTips>());
    }

    [Fact]
    public void The_money_beside_a_draws_price_follows_the_purse()
    {
        GoToLoginScreen();
        Change(ActivityDefManager.GetDataByID(120), nameof(ActivityDef.m_notice), "2,20,0");
        Enter();
        Open<UIHolidayGift>();
        Command("money 2 500");
        Wait(0.1);
        Assert.Equal("元宝:500", Read($"{Window}/curMonney"));
    }
}
