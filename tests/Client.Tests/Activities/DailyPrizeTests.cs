using Willowgate.PracticeServer;

namespace Willowgate.Tests.Activities;

public sealed class DailyPrizeTests : InHall
{
    const int Town = 1001, Chest = 3, Feast = 8, Siege = 10, Trial = 74, Castle = 75, HomeStone = 10002, Raider = 80013;
    const string Question = "UICommonHint/确定", Revival = "UICommonHint/回城复活";

    readonly Dictionary<string, Action> _ways;

    public DailyPrizeTests() => _ways = new()
    {
        ["exit"] = () => Send(new c2gs_pre_leave_copy_map()),
        ["scroll"] = () => ItemUse.Use(ItemManager.instance.GetPackageItemByConID(HomeStone)!),
        ["boss"] = () => BossTravel.Begin(WorldBossManager.instance.GetBossById(80001)!),
        ["call"] = () => NpcOperations.Send(NpcOperation.GoToMap, "1002,0,0"),
        ["activity"] = () => Join(Chest),
        ["role"] = () =>
        {
            Enter(SampleRole.Mage);
            Enter();
        },
        ["login"] = () =>
        {
            long key = ChoiceRoleData.instance.useKey;
            NetworkHelper.ReturnLogin(true, "");
            Until(() => ChoiceRoleData.instance.useKey != key && IsInWorld, 60);
        },
        ["line"] = () =>
        {
            Server.Command("drop node");
            Server.Command("drop 0");
            Wait(310, frame: 0.5);
            Server.Command("clear");
            Press(Question);
            Until(IsOpen<UILogin>);
            Enter();
        },
        ["death"] = () =>
        {
            // The ring that would raise him on the spot cools down.
            Command($"value 48 {Server.NowSeconds + 300}");
            Command("die");
            Until(() => Sees(Revival));
            Press(Revival);
        },
        ["close"] = () => Command($"activity {_activity} close"),
    };

    int _activity;

    static int Map => SceneHelper.bIsChangeScene ? 0 : GameGlobalData.instance.mapData.m_mapID;

    [Fact]
    public void What_the_hall_shows_comes_once_a_day_whichever_way_he_leaves()
    {
        (int Activity, string Way)[] visits =
        [
            (Chest, "role"), (Feast, "scroll"), (57, "exit"), (63, "login"), (64, "boss"), (65, "call"), (67, "boss"), (68, "role"), (73, "scroll"),
            (Siege, "exit"), (69, "close"), (Castle, "call"), (76, "boss"), (79, "activity"),
            .. _ways.Keys.Select(way => (Trial, way)),
        ];
        Enter();
        Assert.Equal(Catalogue.Data.Values.Where(record => record.mapId != 0).Select(record => record.id).Order(),
            visits.Select(visit => visit.Activity).Distinct().Order());
        List<string> faults = [];
        foreach (var (activity, way) in visits)
        {
            Command($"day {Server.Day + 1}");
            Command("value 50 0");
            foreach (string expected in (string[])["once", "never"])
            {
                var before = Held(activity);
                Join(activity);
                Do();
                if (expected == "once")
                    _ways[way]();
                else
                    Send(new c2gs_pre_leave_copy_map());
                Wait(0.5, frame: 0.1);
                AgreeIfAsked();
                Until(() => Map is not 0);
                Wait(1, frame: 0.1);
                var shown = ((DailyActivityDataBase)Catalogue.GetActivity(activity)!).props;
                var gained = Held(activity).Zip(before, static (now, then) => now - then);
                var due = shown.Where(IsItem).Select(prop => expected == "once" ? prop.number : 0L);
                if (!gained.SequenceEqual(due))
                    faults.Add($"{activity} {way} {expected}: {string.Join(' ', gained)}");
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Theory]
    [InlineData(Siege, "击倒十二头攻城妖狼便有奖励")]
    [InlineData(57, "击倒十名掷骨者便有奖励")]
    [InlineData(Castle, "守满一分钟，便有参战奖励")]
    public void Where_he_may_stay_he_is_told_what_to_do_and_when_it_is_done(int activity, string rule)
    {
        Enter();
        Join(activity);
        int map = Map;
        Assert.Contains(rule, Read("UIMarqueeOther"), StringComparison.Ordinal);
        Assert.Contains(rule, Read("UIMain"), StringComparison.Ordinal);
        Do();
        Assert.Contains($"{Catalogue.GetActivity(activity)!.name}已完成", Tips, StringComparison.Ordinal);
        Wait(20, frame: 0.1);
        Assert.Equal(map, Map);
    }

    [Fact]
    public void Whoever_is_sent_home_by_the_clock_reads_why()
    {
        Enter();
        Join(Castle);
        _ways["close"]();
        Until(() => Map == Town);
        Assert.Contains("夺城战已结束", Tips, StringComparison.Ordinal);
    }

    [Fact]
    public void The_castle_war_has_its_fighters_and_its_mails_come_once()
    {
        (string Title, int Gold)[] due = [("夺城之约", 0), ("城防司库", 548)];
        Enter();
        string guild = OnServer(session => session.Of<Role>().Guild);
        for (int stay = 0; stay < 2; stay++)
        {
            int mails = MailManager.instance.Count;
            Join(Castle);
            var fighters = PlayerManager.instance.players.Values.ToList();
            Assert.Equal(6, fighters.Count);
            Assert.Equal([2, 3], fighters.Select(player => player.m_info.m_camp).Distinct().Order());
            Assert.DoesNotContain(fighters, player => player.m_info.m_leagueName == guild);
            Wait(61, frame: 0.5);
            Assert.Equal(stay == 0 ? due : [], MailManager.instance.data.Take(MailManager.instance.Count - mails).Select(GoldIn).OrderBy(mail => mail.Item2));
            Send(new c2gs_pre_leave_copy_map());
            Until(() => Map == Town);
        }

        static (string, int) GoldIn(MailItemData mail) =>
            (mail.data.title, mail.attachment.Where(prop => prop.id == Purse.Gold).Sum(prop => prop.number));
    }

    [Fact]
    public void The_hunts_rewards_light_up_as_they_are_paid()
    {
        const int Hunt = 65;
        int[] rewards = [20203, 20202, 20201];
        Enter();
        Join(Hunt);
        long[] before = Owned();
        foreach (var (damage, expected) in ((int, long[])[])[(1, [0, 0, 1]), (1_000_000, [1, 1, 1])])
        {
            OnServer(session =>
            {
                var boss = session.Server.Shared<Population>().Entities.Single(entity => entity.Map == session.Of<RoleLocation>().Map);
                session.Server.Shared<Fights>().Strike(session, boss, damage);
            });
            Wait(2, frame: 0.1);
            Assert.Equal(expected, Owned().Zip(before, static (now, then) => now - then));
            Assert.Equal(expected, ActivityMapState.instance.Earned.Select(static isEarned => isEarned ? 1L : 0));
        }

        long[] Owned() => OnServer(session => Array.ConvertAll(rewards, session.CountOf));
    }

    /// <summary>The way to the night battle was announced, but the player never heard of it.</summary>
    [Fact]
    public void An_entrance_that_was_lost_with_the_line_spoils_no_later_one()
    {
        const int NightBattle = 73;
        Enter();
        Server.Command($"late {gs2c_pre_enter_map_activity.Id} 60000");
        Command($"activity {NightBattle} open");
        Catalogue.SkipToDailyActivity(Catalogue.GetActivity(NightBattle));
        Press("UIDailyActivity/m_button");
        Until(() => Server.Record.Count(c2gs_pre_enter_map_activity.Id) == 1);
        Server.Command("drop 0");
        Server.Command("clear");
        Until(() => Server.Record.Count(c2gs_reconnect.Id) == 1 && IsInWorld);
        Assert.Equal(Town, Map);
        Join(Chest);
        Assert.Equal(Map, OnServer(session => session.Of<RoleLocation>().Map));
        Assert.True(Sees("UIMain/剩余怪物数量:10"));
    }

    [Fact]
    public void Whose_way_home_was_lost_with_the_line_can_leave_the_trial_again()
    {
        Enter();
        Join(Trial);
        Command("score 500");
        Server.Command($"late {gs2c_pre_leave_copy_map.Id} 60000");
        NpcOperations.Send(NpcOperation.FinishTrial);
        Until(() => Server.Record.Count(gs2c_pre_leave_copy_map.Id) == 1);
        Server.Command("drop 0");
        Server.Command("clear");
        Until(() => Server.Record.Count(c2gs_reconnect.Id) == 1 && IsInWorld);
        NpcOperations.Send(NpcOperation.FinishTrial);
        Until(() => Map == Town);
    }

    [Theory]
    [InlineData(Feast)]
    [InlineData(57)]
    [InlineData(67)]
    public void Whoever_stays_over_midnight_earns_the_prize_of_the_new_day_too(int activity)
    {
        const double RespawnSeconds = 30;
        Enter();
        Join(activity);
        var before = Held(activity);
        for (int day = 1; day <= 2; day++)
        {
            for (int round = 0; round < 2; round++)
            {
                Do();
                Wait(RespawnSeconds, frame: 0.1);
            }
            var due = ((DailyActivityDataBase)Catalogue.GetActivity(activity)!).props.Where(IsItem).Select(prop => (long)prop.number * day);
            Assert.Equal(due, Held(activity).Zip(before, static (now, then) => now - then));
            Command("clock 23:59:59");
            Wait(2);
        }
    }

    /// <summary>The rules ask for a minute, or for so many kills, but not for one stay.</summary>
    [Theory]
    [InlineData(Feast, 0)]
    [InlineData(Castle, 0)]
    [InlineData(57, 6)]
    [InlineData(Siege, 7)]
    [InlineData(67, 2)]
    public void What_two_stays_of_a_day_bring_together_earns_the_prize(int activity, int kills)
    {
        Enter();
        var before = Held(activity);
        for (int stay = 1; stay <= 2; stay++)
        {
            Join(activity);
            if (kills == 0)
                Wait(35, frame: 0.5);
            Kill(kills);
            var due = ((DailyActivityDataBase)Catalogue.GetActivity(activity)!).props.Where(IsItem).Select(prop => stay == 1 ? 0L : prop.number);
            Assert.Equal(due, Held(activity).Zip(before, static (now, then) => now - then));
            Command($"map {Town}");
        }
    }

    void AgreeIfAsked()
    {
        if (Sees(Question))
            Press(Question);
    }

    static bool IsItem(PropData prop) => !Purse.IsCurrency(prop.id);

    static void Send(IMessage request) => GatewayClient.Inst.Send(request);

    List<long> Held(int activity)
    {
        var items = ((DailyActivityDataBase)Catalogue.GetActivity(activity)!).props.Where(IsItem).Select(static prop => prop.id).ToList();
        return OnServer(session => items.ConvertAll(session.CountOf));
    }

    void Join(int activity)
    {
        _activity = activity;
        Command($"activity {activity} open");
        Catalogue.SkipToDailyActivity(Catalogue.GetActivity(activity));
        Press("UIDailyActivity/m_button");
        AgreeIfAsked();
        int map = ActivityVisit.MapOf(ActivityDefManager.GetDataByID(activity)!);
        Until(() => Map == map && OnServer(session => session.Of<ActivityVisit>().Run is not null));
        Wait(0.5, frame: 0.1);
        AutoRealize.instance.CloseAutoFight();
    }

    /// <summary>What the activity's rules ask for. In the trial that are five of ten: with the last one it would pay before he leaves.</summary>
    void Do()
    {
        const int NeededInTrial = 5;
        if (_activity is Feast or Castle)
            Wait(61, frame: 0.5);
        Kill(_activity == Trial ? NeededInTrial : int.MaxValue);
    }

    void Kill(int most)
    {
        OnServer(session =>
        {
            var enemies = session.Server.Shared<Population>().Entities
                .Where(entity => entity.Map == session.Of<RoleLocation>().Map && entity.CanBeFought
                    && (_activity != Siege || entity is WildMonster { Row.m_id: Raider }));
            foreach (var entity in enemies.Take(most).ToList())
                session.Server.Shared<Fights>().Strike(session, entity, 1_000_000);
        });
        Wait(0.5, frame: 0.1);
    }
}
