using Willowgate.PracticeServer;
using RoleProgress = Willowgate.PracticeServer.Progress;

namespace Willowgate.Tests.PracticeServers;

/// <summary>What the practice server offers to all its features, seen from the client.</summary>
public sealed class ServerRoleTests : InGame
{
    const int Herb = 19_990, Sabre = 10211, Levels = 7;

    [Fact]
    public void Level_health_and_money_are_the_same_after_a_new_entry()
    {
        Enter(SampleRole.Mage);
        Assert.Equal(95, Helpers.level);
        int healthAt95 = Helpers.PlayerInfo.m_maxHP;
        foreach (string line in (string[])["level 100", "prop 6 77", "money 2 40", "prop 11 900"])
            Command(line);
        Assert.True(Helpers.PlayerInfo.m_maxHP > healthAt95);
        Assert.Equal((100, 40, 900), (Helpers.level, Helpers.playerData.m_gold, Helpers.playerData.m_coin));

        Enter(SampleRole.Mage);
        Assert.Equal((100, 40, 900), (Helpers.level, Helpers.playerData.m_gold, Helpers.playerData.m_coin));
        Assert.InRange(Helpers.PlayerInfo.m_HP, 77, healthAt95 / 2);
    }

    [Fact]
    public void Experience_raises_several_levels_at_once_and_stops_at_the_last()
    {
        Enter(SampleRole.New);
        OnServer(session => session.Of<RoleProgress>().GainExperience(PlayerExpDefManager.data[1].m_exp + PlayerExpDefManager.data[2].m_exp + 5));
        Assert.Equal((3, 5), (Helpers.level, Helpers.PlayerInfo.m_exp));
        OnServer(session => session.Of<RoleProgress>().GainExperience(int.MaxValue));
        Assert.Equal(RoleProgress.MaxLevel, Helpers.level);
    }

    [Fact]
    public void A_deed_without_an_answer_of_its_own_is_refused_too()
    {
        Enter(SampleRole.Taoist);
        int held = Pieces();
        Assert.Equal((held, false), Try($"refuse {nameof(c2gs_bag_sell_items)}", $"refuse {nameof(c2gs_create_team)}"));
        Assert.Equal((held - 1, true), Try("clear"));

        (int, bool) Try(params string[] drills)
        {
            Array.ForEach(drills, Command);
            ItemActions.Sell(ItemManager.instance.Equipment.Items.First(), 1);
            GatewayClient.Inst.Send(new c2gs_create_team());
            Wait(0.5);
            return (Pieces(), OnServer(session => session.Of<Teams>().Own is not null));
        }

        static int Pieces() => ItemManager.instance.Equipment.Items.Count();
    }

    [Fact]
    public void What_was_under_way_when_a_role_left_is_ignored()
    {
        Enter();
        Server.Invoke(() => Server.HoldsRequests = true);
        LoginFlow.ChangeRole();
        GatewayClient.Inst.Send(new c2gs_rank_flip { type = Levels, page = 1 });
        Wait(0.2);
        Server.Invoke(() => Server.HoldsRequests = false);
        Until(() => GameStateMachine.instance.In(GameStateEnum.Choice_Role));
        Enter(SampleRole.Mage);
        Assert.Empty(Server.Record.Errors);
    }

    [Fact]
    public void Paying_and_giving_take_all_or_nothing()
    {
        Enter(SampleRole.New);
        ItemDefManager.Load([.. ItemDefManager.data.Values, new ItemDef { m_id = Herb, m_type = 2, m_name = "甘草", m_overlaycnt = 10 }]);
        Command("money 1 100");
        OnServer(session =>
        {
            var spent = new List<(long, long)>();
            Server.Deed += deed => spent.Add((deed.Id, deed.Count));
            var bag = session.Of<Bag>();
            int free = bag.FreeSlots(BagKind.Materials).Count();
            Assert.True(session.Give($"{Herb},14;{Herb},5"));
            Assert.Equal(free - 2, bag.FreeSlots(BagKind.Materials).Count());

            Assert.False(session.Give($"1,5;{Herb},{(free - 2) * 10 + 2}"));
            Assert.False(session.Give($"1,5;{Sabre},{bag.OpenCells + 1}"));
            Assert.False(session.TryPay($"1,60;{Herb},20"));
            Assert.False(session.TryPay("1,60;1,60"));
            Assert.False(session.TryPay(new Goods(Purse.Coin, -5)));
            Assert.Equal((100, 19), (session.CountOf(Purse.Coin), session.CountOf(Herb)));
            Assert.Empty(spent);

            Assert.True(session.TryPay($"1,60;{Herb},12"));
            Assert.Equal(7, session.CountOf(Herb));
            Assert.Equal([(Purse.Coin, 60), (Herb, 12)], spent);
        });
        Assert.Equal(40, Helpers.playerData.m_coin);
    }

    [Fact]
    public void A_refused_reply_carries_the_code_or_becomes_a_tip()
    {
        Assert.Equal(7, Assert.IsType<gs2c_delete_player_ret>(Refusals.For<gs2c_delete_player_ret>(new c2gs_delete_player(), 7)).ret_code);
        Enter(SampleRole.New);
        Push(Refusals.For<gs2c_get_lines>(new c2gs_get_lines(), 7));
        Until(() => Tips.Contains("请求被拒绝（7）"));
    }

    [Fact]
    public void Poison_rewards_the_player_who_has_a_new_connection_and_nobody_while_he_is_away()
    {
        const int Poison = 30115, Wolf = 2002, Damage = 10;
        Enter(SampleRole.New);
        Command($"spawn {Wolf}");
        var wolf = OnServer(session =>
        {
            var monster = Server.Shared<Population>().Entities.OfType<WildMonster>().Last();
            Server.Shared<Fights>().Afflict(session, monster, BuffDefManager.GetDataByID(Poison)!, Damage);
            return monster;
        });
        long key = ChoiceRoleData.instance.useKey;
        Server.Command("drop node");
        Server.Command("drop 0");
        Wait(2);
        Assert.Equal(wolf.MaxHealth, wolf.Health);
        Server.Command("clear");
        Until(() => ChoiceRoleData.instance.useKey != key && ClientSession.State == SessionState.Playing, 40);
        Until(() => wolf.Health == 0, 8);
        Settle();
        Assert.Equal(wolf.Row.m_exp, Helpers.PlayerInfo.m_exp);
    }

    /// <summary>The client keeps settings under a role's number, and each run of the server counts anew.</summary>
    [Fact]
    public void A_role_that_is_made_on_another_day_has_a_number_far_from_the_last_one()
    {
        GoToLoginScreen();
        GoToServers();
        GoToRoles();
        var account = Server.Shared<Accounts>().RoleOf(ChoiceRoleData.instance.Get(0)!.m_msg.player_id)!.Owner;
        long[] made = [.. ((string[])["云起", "云落"]).Select(name =>
        {
            List<Role> roles = Server.Shared<Accounts>().Find(account)!.Roles;
            roles.RemoveAt(0);
            GatewayClient.Inst.Send(new c2gs_create_player { name = name, career = 1, sex = 1 });
            Until(() => roles[^1].Name == name);
            Assert.True(Server.Command($"day {Server.Day + 1}"));
            return roles[^1].Id;
        })];
        Assert.True(made[1] - made[0] > 1_000_000, string.Join(", ", made));
    }

    [Fact]
    public void An_operation_that_nobody_answers_is_an_error()
    {
        using var server = Server.Start(new() { Port = 0, ClockByHand = true, Print = _ => { } });
        using var client = new System.Net.Sockets.TcpClient();
        client.Connect(server.GameGateway);
        Assert.True(SpinWait.SpinUntil(() => server.Sessions.Count > 0, 60_000));
        server.Invoke(() =>
        {
            var session = server.Sessions[0];
            session.Identity = new(1, 1, 1, "", "", "");
            server.Answer(session, c2gs_npc_operator.Id, new c2gs_npc_operator { operator_type = 9999 }, unknownFields: 0);
        });
        Assert.Contains("no handler for operation 9999", Assert.Single(server.Record.Errors));
    }

    [Fact]
    public void Requests_on_a_slow_line_keep_their_order()
    {
        // The delays of real time are never exact.
        using var server = Server.Start(new() { Port = 0, Print = _ => { } });
        using var client = new System.Net.Sockets.TcpClient();
        client.Connect(server.GameGateway);
        Assert.True(SpinWait.SpinUntil(() => server.Sessions.Count > 0, 60_000));
        Assert.True(server.Command("late 0 50"));
        List<int> heard = [];
        int[] sent = [.. Enumerable.Range(0, 500)];
        foreach (int i in sent)
        {
            server.Invoke(() => server.Sessions[0].Hear(c2gs_player_move.Id, () => heard.Add(i)));
            Thread.Sleep(1);
        }
        int[] arrived = [];
        SpinWait.SpinUntil(() =>
        {
            server.Invoke(() => arrived = [.. heard]);
            return arrived.Length == sent.Length;
        }, 10_000);
        Assert.Equal(sent, arrived);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void A_second_client_with_the_same_account_puts_the_first_one_out(bool hasSameRole, bool resumes)
    {
        Enter();
        using var client = new System.Net.Sockets.TcpClient();
        client.Connect(Server.GameGateway);
        Until(() => Server.Sessions.Count(session => session.IsGame) == 2);
        Server.Invoke(() =>
        {
            var second = Server.Sessions.Last(session => session.IsGame);
            second.Identity = new(1, 1, 1, "", "", "");
            var accounts = Server.Shared<Accounts>();
            var role = accounts.RoleOf(ChoiceRoleData.instance.usePlayerId)!;
            var account = accounts.Find(role.Owner)!;
            if (!hasSameRole)
                account.Roles.Add(role = new() { Owner = account.Id, Server = role.Server, Name = "二号", Career = 1, Sex = 1 });
            if (resumes)
                Answer(second, c2gs_reconnect.Id, new c2gs_reconnect { player_id = role.Id, key = role.Key = 5 });
            else
            {
                Answer(second, c2gs_login.Id, new c2gs_login { account_id = account.Id, sign = accounts.IssueToken(account), version = role.Server });
                Answer(second, c2gs_enter_game.Id, new c2gs_enter_game { player_id = role.Id });
            }
            Assert.Equal([second], Server.Playing);
        });
        Until(static () => UIManager.instance.GetUI<UICommonHint>() is not null && Hint.Current.Text == Helpers.Language(760038));

        void Answer(Session session, int id, IMessage request) => Server.Answer(session, id, request, unknownFields: 0);
    }

    /// <summary>A restart of the server forgets them all.</summary>
    [Fact]
    public void A_client_whose_role_is_gone_is_soon_told_to_log_in()
    {
        Enter();
        OnServer(static session => session.Server.Shared<Accounts>().Find(session.Of<Role>().Owner)!.Roles.Clear());
        Server.Command("drop 0");
        Until(static () => UIManager.instance.GetUI<UICommonHint>() is not null && Hint.Current.Text == LoginFailures.ConnectionLost().Text, 10);
    }

    [Fact]
    public void A_bad_command_says_what_is_wrong()
    {
        Assert.False(Server.TryCommand("level 5", out _));
        Enter(SampleRole.New);
        (string Line, string Error)[] cases =
        [
            ("crowd 99999999999999", "a crowd is a number"), ("copy 5", "no copy 5"), ("wings 77", "no wings"), ("wings 1000", "no wings"),
            ("place 999 999", "outside the map"), ("map 7", "no map 7"), ("give", "give ID [COUNT]"), ("give x", "not a valid ID"),
            ("give 987654", "no item"), ("level 101", "between"), ("level 5 5", "too many"), ("clock 25:00", "HH:MM"), ("fly", "help"),
            ("flood 3000000", "between"), ("power -5", "between"), ("grow rebirth 99", "no level 99"), ("grow rank -4", "no level -4"),
            ("title 99999", "no title"), ("moveto 4", "1, 2, 3, 6, 7"), ("moveto 999", "1, 2, 3, 6, 7"),
        ];
        foreach (var (line, expected) in cases)
        {
            Assert.False(Server.TryCommand(line, out string error), line);
            Assert.Contains(expected, error);
        }
    }

    [Fact]
    public void Day_and_clock_reach_the_client_and_the_features_and_the_hero_still_walks()
    {
        Enter(SampleRole.New);
        Assert.Equal(5, Server.Day);
        var days = new List<int>();
        OnServer(_ => Server.TimeChanged += _ => days.Add(Server.Day));
        Command("clock 23:59:58");
        Assert.Equal((23, 59), (Helpers.DateOf(Helpers.serverTime).Hour, Helpers.DateOf(Helpers.serverTime).Minute));
        Wait(3);
        AssertWalks(Key.Left);
        Command("day 2");
        Assert.Equal([5, 6, 2], days);
        AssertWalks(Key.Right);

        // A server time far in the future must not leave the role unable to walk once the clock is right again.
        Push(new gs2c_servertime { servertime = Server.Now + 86_400_000 });
        AssertWalks(Key.Left);
        Enter(SampleRole.New);
        AssertWalks(Key.Right);
    }

    void AssertWalks(Key key)
    {
        var before = OnServer(session => session.Of<RoleLocation>().At);
        PressKey(key, 0.4);
        Wait(0.5);
        Assert.NotEqual(before, OnServer(session => session.Of<RoleLocation>().At));
        Assert.DoesNotContain(Lines, line => line.Contains("is refused"));
    }

    [Fact]
    public void A_hero_who_loses_the_connection_while_dead_is_revived()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("die");
        Until(() => Hero.mDead);
        Command("drop 0");
        Wait(8);
        Press("UICommonHint/回城复活");
        Until(() => Helpers.PlayerInfo.m_HP > 0);
        Wait(3);
        AssertWalks(Key.Left);
    }
}
