using System.Reflection;
using Willowgate.Tests.Login;

namespace Willowgate.Tests.Scene;

/// <summary>The whole game, from map to map.</summary>
public sealed class TravelTests : InGame
{
    const int Town = 1001, Field = 1002;

    public TravelTests() => Enter();

    [Fact]
    public void Fifty_map_changes_leak_nothing()
    {
        var second = CountLeftovers();
        for (int journey = 1; journey <= 50; journey++)
        {
            int map = journey % 2 == 1 ? Field : Town;
            Server.Command($"map {map}");
            // No time passes on the server, so nobody comes into sight.
            for (int frame = 0; frame < 200 || !HasArrived(map) && frame < 2000; frame++)
            {
                if (!HasArrived(map))
                    Step(0);
                App.Step(0.02);
            }
            Assert.True(HasArrived(map));
            if (journey == 2)
                second = CountLeftovers();
        }
        Assert.Equal(second, CountLeftovers());
    }

    [Fact]
    public void Twenty_logouts_leak_nothing()
    {
        (int Objects, int Listeners, int Messages) second = default;
        for (int round = 1; round <= 20; round++)
        {
            Command("trap");
            NetworkHelper.RepeatLogin();
            Until(IsOpen<UILogin>);
            Wait(5, frame: 0.2);
            var now = (Objects: LoginHygieneTests.Objects(), Listeners: LoginHygieneTests.Listeners(), Messages: PooledMessages.InUse);
            List<SceneObject> all = [];
            SceneObject.FindAll(all, null, null);
            Assert.DoesNotContain(all, one => one.Name.Contains("huoqiang"));
            if (round == 2)
                second = now;
            if (round == 20)
                Assert.True(now.Objects <= second.Objects && (now.Listeners, now.Messages) == (second.Listeners, second.Messages), $"{second} became {now}");
            else
                Enter();
        }
    }

    [Fact]
    public void An_unknown_map_behind_a_door_shows_a_dialog_and_the_hero_stays()
    {
        Push(new gs2c_pre_changemap_at_transport { ret = 1, map_data_id = 1101 });
        Assert.Equal(["There is no map 1101"], TakeErrors());
        Assert.True(IsOpen<UICommonHint>() && HasArrived(Town));
    }

    /// <summary>He arrives beside the other door, so it does not take him back.</summary>
    [Fact]
    public void Stepping_onto_a_door_changes_the_map()
    {
        Server.Command("place 90 50");
        Until(() => MainCharacter.instance!.controller.At.X == 90);
        Assert.False(SceneHelper.bIsChangeScene);
        Server.Command("place 92 50");
        Until(() => IsOn(Field));
        Assert.Equal(Field, GameGlobalData.instance.mapData.m_mapID);
        Assert.InRange(MainCharacter.instance!.controller.At.X, 4, 10);
    }

    /// <summary>Who arrives on a door does not go through it.</summary>
    [Fact]
    public void Whoever_is_put_at_a_door_stands_beside_it_and_the_next_press_leads_through()
    {
        const int DoorToField = 1;
        var door = TransdoorsDefManager.GetTransdoorsInfo(Town)[DoorToField];
        Command($"map {Town} {door.X} {door.Z}");
        Assert.True(AutoRealize.instance.WalkTo(new(Town, door)));
        Until(() => IsOn(Field));
    }

    [Theory]
    [InlineData(2)]
    [InlineData(8)]
    [InlineData(20)]
    public void A_new_login_during_a_change_leaves_one_hero(int frames)
    {
        Server.Command($"map {Field}");
        for (int i = 0; i < frames; i++)
            Step();
        long key = ChoiceRoleData.instance.useKey;
        Server.Command("drop 0");
        Until(() => !IsOpen<UIHoldOn>() && ChoiceRoleData.instance.useKey != ChoiceRoleData.NoKey
            && ChoiceRoleData.instance.useKey != key);
        Until(() => IsOn(GameGlobalData.instance.mapData.m_mapID));
        List<SceneObject> heroes = [];
        SceneObject.FindAll(heroes, null, null);
        var hero = Assert.Single(heroes, one => one.Get<MainCharacterController>() is not null);
        Assert.Same(hero, SceneHelper.Followed);
        Assert.False(SceneHelper.bIsChangeScene || GameGlobalData.instance.mapData.m_isChangingMap);
    }

    [Fact]
    public void A_lost_arrival_puts_the_hero_back_on_the_old_map()
    {
        Server.Command($"drop {c2gs_changemap_at_transport.Id}");
        Server.Command($"map {Field}");
        Until(() => Server.Record.Count(c2gs_changemap_at_transport.Id) == 1);
        Server.Command("clear");
        Until(() => Server.Record.Count(c2gs_enter_map.Id) == 2);
        Until(() => IsOn(Town));
        Assert.NotNull(MainCharacter.instance);
    }

    /// <summary>The server had announced the first flight when the connection was lost.</summary>
    [Fact]
    public void After_a_flight_that_was_lost_the_next_one_ends_where_it_leads()
    {
        const int BattleField = 1004;
        Server.Invoke(() => Server.Playing[^1].Silently(() => Server.Playing[^1].Of<PracticeServer.Travel>().Announce(PracticeServer.TravelKind.Shoes, Field)));
        long key = ChoiceRoleData.instance.useKey;
        Server.Command("drop 0");
        Until(() => ChoiceRoleData.instance.useKey != key && IsInWorld);
        Travel.Fly(BattleField, 0, 0, Travel.ToCell);
        Until(() => IsOn(BattleField));
        Wait(1);
        Server.Invoke(() => Assert.Equal(BattleField, Server.Playing[^1].Of<PracticeServer.RoleLocation>().Map));
    }

    /// <summary>Otherwise the client takes the second announcement for a copy of the first, and the server waits for him for ever.</summary>
    [Fact]
    public void Whoever_asks_twice_for_the_same_way_arrives_twice()
    {
        GatewayClient.Inst.Send(new c2gs_pre_transfer_shoes { map_data_id = Field, use_type = Travel.ToCell });
        NpcOperations.Send(NpcOperation.GoToMap, $"{Field},0,0");
        Until(() => IsOn(Field));
        Assert.Equal(2, Sent<c2gs_transfer_shoes>().Count);
        Assert.True(OnServer(static session => session.Of<PracticeServer.RoleLocation>().IsOnMap));
    }

    /// <summary>The player has read that there was no answer.</summary>
    [Fact]
    public void Whoever_arrives_late_stays_there()
    {
        const int BattleField = 1004;
        Server.Command($"late {gs2c_pre_transfer_shoes.Id} 6000");
        NpcOperations.Send(NpcOperation.GoToMap, $"{Field},0,0");
        Wait(0.5);
        GatewayClient.Inst.Send(new c2gs_pre_transfer_shoes { map_data_id = BattleField, use_type = Travel.ToCell });
        Until(() => IsOn(Field));
        Wait(8);
        Assert.Equal((Field, 1), (GameGlobalData.instance.mapData.m_mapID, Server.Record.Count(gs2c_pre_transfer_shoes.Id)));
    }

    /// <summary>No answer came, so he has asked again.</summary>
    [Fact]
    public void A_flight_that_is_asked_for_again_on_the_way_is_made_and_paid_once()
    {
        const int Price = 2;
        Command($"give {Travel.ShoeItem} 5");
        int held = Travel.Shoes;
        Server.Command($"late {gs2c_pre_transfer_shoes.Id} 6000");
        for (int press = 0; press < 2; press++)
        {
            GatewayClient.Inst.Send(new c2gs_pre_transfer_shoes { map_data_id = Field, use_type = Travel.ToMap });
            Wait(5.5);
        }
        Until(() => IsOn(Field));
        Wait(8);
        Assert.Equal((2, 1, held - Price), (Sent<c2gs_pre_transfer_shoes>().Count, Server.Record.Count(gs2c_pre_transfer_shoes.Id), Travel.Shoes));
    }

    [Theory]
    [InlineData(FlightReason.ToMap)]
    [InlineData(FlightReason.ToWorldBoss)]
    public void A_flight_that_was_lost_costs_nothing_on_the_next_way(FlightReason reason)
    {
        const int Shoe = PracticeServer.Flight.Shoe, Boss = 80001;
        Command($"give {Shoe} 5");
        Command($"boss {Boss} alive");
        var held = Held();
        Server.Command($"late {gs2c_pre_transfer_shoes.Id} 60000");
        GatewayClient.Inst.Send(new c2gs_pre_transfer_shoes { map_data_id = Field, use_type = (int)reason, use_id = Boss });
        Until(() => Server.Record.Count(gs2c_pre_transfer_shoes.Id) == 1);
        long key = ChoiceRoleData.instance.useKey;
        Server.Command("drop 0");
        Server.Command("clear");
        Until(() => ChoiceRoleData.instance.useKey != key && IsInWorld);
        NpcOperations.Send(NpcOperation.GoToMap, $"{Field},0,0");
        Until(() => IsOn(Field));
        Wait(1);
        Assert.Equal(held, Held());

        static (int Shoes, int Coins, int Challenges) Held() =>
            (Travel.Shoes, Helpers.playerData.m_coin, WorldBossManager.instance.GetBossById(Boss)!.restChallengeTime);
    }

    /// <summary>The announcement arrives while the change of role is pending.</summary>
    [Fact]
    public void Changing_the_role_cancels_an_announced_map_change()
    {
        NetworkHelper.ChoiceRole(NetworkHelper.State.GamePlay);
        MessageRoutes.All.First(static route => route.Id == gs2c_pre_changemap_at_transport.Id)
            .Handle(new gs2c_pre_changemap_at_transport { ret = 1, map_data_id = Field });
        Until(() => GameStateMachine.instance.In(GameStateEnum.Choice_Role));
        Wait(2);
        Assert.Null(MainCharacter.instance);
        Assert.False(SceneHelper.bIsChangeScene);
    }

    /// <summary>The hero has arrived, all tiles are loaded, and the delayed clean-up has run.</summary>
    bool IsOn(int map)
    {
        if (!HasArrived(map))
            return false;
        Wait(3, frame: 0.1);
        return true;
    }

    static bool HasArrived(int map) =>
        GameGlobalData.instance.mapData.m_mapID == map && !SceneHelper.bIsChangeScene && MapGround.Current is { IsFullyLoaded: true };

    static (int Objects, int Listeners, int Features, int Textures) CountLeftovers()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        var features = typeof(EventDeleManager).GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
        return (LoginHygieneTests.Objects(), LoginHygieneTests.Listeners(),
            features.Sum(static field => (field.GetValue(EventDeleManager.instance) as Delegate)?.GetInvocationList().Length ?? 0), Texture.Count);
    }
}
