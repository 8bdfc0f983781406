using Willowgate.PracticeServer;

namespace Willowgate.Tests.Tasks;

/// <summary>What a new day brings and what it leaves, whether the hero hunts at midnight or his player is away.</summary>
public sealed class NewDayTests : InGame
{
    const int DailyHunt = 50110, Bounty = 50112, SecondErrand = 50113, PeakBounty = 50202, CareerWeapon = 10213;

    static TaskManager Book => TaskManager.instance;

    void NextDay() => Assert.True(Server.Command($"day {Server.Day + 1}"));

    void HandIn(int task)
    {
        Command($"task done {task}");
        GatewayClient.Inst.Send(new c2gs_complete_task { task_data_id = task });
        Settle();
        Assert.True(Book.IsCompleteTask(task));
    }

    [Theory]
    [InlineData("plays on")]
    [InlineData("plays another role")]
    [InlineData("chooses a role")]
    [InlineData("has lost the line")]
    public void The_daily_tasks_come_again_for_who(string whereabouts)
    {
        Enter();
        HandIn(DailyHunt);
        switch (whereabouts)
        {
            case "plays another role":
                Enter(SampleRole.Mage);
                break;
            case "chooses a role":
                LoginFlow.ChangeRole();
                Until(() => GameStateMachine.instance.In(GameStateEnum.Choice_Role));
                break;
            case "has lost the line":
                Server.Command("drop 0");
                break;
        }
        NextDay();
        if (whereabouts == "has lost the line")
            Until(() => IsInWorld && Book.Find(DailyHunt) is not null, 60);
        else if (whereabouts != "plays on")
            Enter();
        Settle();
        Assert.Equal((true, false), (Book.Find(DailyHunt)?.IsGoing, Book.IsCompleteTask(DailyHunt)));

        // Once a day.
        HandIn(DailyHunt);
        Enter(SampleRole.Mage);
        Enter();
        Assert.True(Book.IsCompleteTask(DailyHunt));
    }

    [Fact]
    public void A_bounty_keeps_its_kills_and_the_hunt_goes_on()
    {
        Enter();
        Command($"task {Bounty}");
        TaskUnderWay.instance.Begin(Book.Find(Bounty)!);
        Until(() => Kills() > 0, 120);
        Assert.True(Server.Command("clock 23:59:59"));
        int day = Server.Day, kills = Kills();
        Until(() => Server.Day > day, 5);
        Wait(1);
        Assert.InRange(Kills(), kills, kills + 3);
        kills = Kills();
        Until(() => Kills() > kills, 30);
        Assert.Equal((Bounty, true), (TaskAutoProcess.instance.taskTarget?.taskId, AutoRealize.instance.AutoFightState));

        static int Kills() => Book.Find(Bounty)?.taskTarget.Number() ?? -1;
    }

    /// <summary>The bounty is there again, a task that follows another one only after that.</summary>
    [Theory]
    [InlineData(SecondErrand, "1,2000;40003,5", null)]
    [InlineData(PeakBounty, "1,2000;20101,2;40012,10", null)]
    [InlineData(Bounty, "1,6000;40002,12", false)]
    public void The_reward_of_a_finished_task_comes_by_mail(int task, string reward, bool? isDoneAgain)
    {
        Enter();
        Command($"task {task}");
        Command($"task done {task}");
        long experience = Helpers.PlayerInfo.m_exp;
        NextDay();
        Settle();
        var mail = OnServer(static session => session.Of<Mailbox>().Mails.Single(static mail => mail.title == "昨日任务的酬劳"));
        Assert.Equal(reward, string.Join(';', mail.items.Select(static item => $"{item.item_data_id},{item.num}")));
        Assert.Equal((experience + 3000, isDoneAgain), (Helpers.PlayerInfo.m_exp, Book.Find(task)?.CanHandIn));
    }

    [Fact]
    public void Who_is_away_for_two_midnights_is_paid_once()
    {
        Enter();
        Command($"task {Bounty}");
        Command($"task done {Bounty}");
        long experience = Helpers.PlayerInfo.m_exp;
        Enter(SampleRole.Mage);
        NextDay();
        NextDay();
        Enter();
        Settle();
        Server.Command("drop 0");
        NextDay();
        Until(static () => IsInWorld && !ClientSession.IsRestoring, 60);
        Settle();
        Assert.Equal((1, experience + 3000),
            (OnServer(static session => session.Of<Mailbox>().Mails.Count(static mail => mail.title == "昨日任务的酬劳")), Helpers.PlayerInfo.m_exp));
    }

    [Fact]
    public void A_break_that_nobody_pays_for_comes_after_seven_days()
    {
        Enter();
        QieGe.SendNpcOptMsg(NpcOperation.AskBreak, "");
        Settle();
        int health = Helpers.PlayerInfo.m_maxHP;
        List<bool> gains = [];
        for (int day = 1; day <= 8; day++)
        {
            NextDay();
            Settle();
            gains.Add(Helpers.PlayerInfo.m_maxHP >= health + 500);
        }
        Assert.Equal([false, false, false, false, false, false, true, true], gains);
    }

    [Fact]
    public void What_the_auction_has_not_sold_is_back_when_its_owner_returns()
    {
        Enter();
        OnServer(static session =>
        {
            session.Of<AuctionBook>().Listings.RemoveAll(static listing => listing.IsOwn);
            session.Of<AuctionBook>().Add(Bag.NewItem(new(CareerWeapon)), price: 100, buyOut: 200);
        });
        Enter(SampleRole.Mage);
        NextDay();
        Assert.True(Server.Command("clock 23:00"));
        Enter();
        UAuctionData.SendAuctionOpenMsg();
        Wait(0.3);
        Assert.Empty(UAuctionData.instance.RoleAuctionInfoList);
        Assert.Equal(CareerWeapon, OnServer(static session => session.Of<Mailbox>().Mails[^1].items[0].item_data_id));
    }

    /// <summary>The bowl could be claimed for three days.</summary>
    [Fact]
    public void What_activities_owe_at_their_end_comes_by_mail_also_to_who_was_away()
    {
        Enter(SampleRole.Mage);
        Enter();
        foreach (int day in (int[])[31, 35])
        {
            Assert.True(Server.Command($"day {day}"));
            Wait(2);
        }
        for (int visit = 0; visit < 2; visit++)
        {
            Enter(SampleRole.Mage);
            Assert.Equal([("开服排行", 200), ("聚宝盆", 128)], OnServer(static session => session.Of<Mailbox>().Mails
                .Where(static mail => mail.title is "开服排行" or "聚宝盆").Select(static mail => (mail.title!, mail.items[0].num)).ToArray()));
            Enter();
        }
    }

    [Fact]
    public void The_date_follows_a_machine_that_slept()
    {
        var (start, slept) = (DateTimeOffset.UnixEpoch, TimeSpan.Zero);
        Server server = null!;
        using (server = Server.Start(new()
        {
            Port = 0, ClockByHand = true, Print = static _ => { }, Features = [new ClockFeature()],
            MachineTime = () => start.AddSeconds(server?.Uptime ?? 0) + slept,
        }))
        {
            var before = server.LocalTime;
            // It sleeps, its clock is set back and then right again, and it sleeps once more.
            foreach (var (change, passed) in ((int, int)[])[(0, 0), (20, 20), (-3, 20), (3, 20), (2, 22)])
            {
                slept += TimeSpan.FromHours(change);
                server.Advance(10);
                server.Advance(10);
                Assert.Equal(TimeSpan.FromHours(passed), server.LocalTime - before - TimeSpan.FromSeconds(server.Uptime));
            }
            Assert.Equal(6, server.Day);
        }
    }
}
