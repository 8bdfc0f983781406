using System.Numerics;
using Willowgate.PracticeServer;

namespace Willowgate.Tests.Hero;

/// <summary>The hero travels from the town to the field, with all features of the practice server.</summary>
public sealed class HeroJourneyTests : InGame
{
    const int Town = 1001, Field = 1002, Wastes = 30001, Courier = 3004, Horse = 1000;

    static readonly Cell s_start = new(70, 50);

    readonly int _corrections;

    public HeroJourneyTests()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command($"place {s_start.X} {s_start.Z}");
        _corrections = Server.Record.Count(gs2c_player_sync_pos.Id);
    }

    static int ChargeSlot => MainCharacterSkills.instance.AllShowSlot.ToList().FindIndex(static id => id / 100 == SkillFamily.Charge);

    /// <summary>On a slow line, one in fifty may be refused.</summary>
    void AssertStepsWereAccepted(int late)
    {
        int refused = Server.Record.Count(gs2c_player_sync_pos.Id) - _corrections, steps = Server.Record.Count(c2gs_player_move.Id);
        Assert.True(refused <= (late == 0 ? 0 : steps / 50), $"{refused} of {steps} steps were refused.");
    }

    [Theory]
    [InlineData(0)]
    [InlineData(250)]
    public void A_cross_map_route_leads_to_the_transport_NPC_and_continues_on_the_next_map(int late)
    {
        Command($"late 0 {late}");
        var goal = new Cell(40, 58);
        var courier = NpcDefManager.GetNpcInfo(Town)[Courier];
        AutoRealize.instance.WalkTo(new(Field, goal));
        Until(() => Hero.Next is null && Math.Max(Math.Abs(Hero.At.X - courier.X), Math.Abs(Hero.At.Z - courier.Z)) == 1);
        GatewayClient.Inst.Send(new c2gs_pre_transport_by_npc { npc_data_id = Courier });
        Until(() => GameGlobalData.instance.mapData.m_mapID == Field && !SceneHelper.bIsChangeScene);
        Assert.NotEqual(goal, Hero.At);
        Until(() => Hero.At == goal && !AutoRealize.instance.AutoMoveState);
        AssertStepsWereAccepted(late);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(250)]
    public void Whoever_is_pushed_or_charges_in_a_fight_goes_on_from_where_that_has_led(int late)
    {
        const int Rounds = 30;
        Enter(SampleRole.Warrior);
        Command($"map {Wastes}");
        Command($"late 0 {late}");
        for (int round = 0; round < Rounds; round++)
        {
            // He runs as often as he fights.
            var way = Direction.All[round % 8];
            if (round % 2 == 0)
                Hero.Move(way.Vector);
            else
                AutoRealize.instance.Start();
            Wait(0.5);
            if (round % 5 == 0)
                HeroCasts.instance.Press(ChargeSlot);
            else
                OnServer(session => Fights.PushRole(session, 0, 0, new(way.Z, way.X)));
            Wait(1);
            Server.Invoke(() => Server.Playing.Single().SendServerTime());
        }
        Hero.Stop(-1, -1);
        AutoRealize.instance.CloseAutoFight();
        Wait(2);
        Assert.Equal(OnServer(session => session.Of<RoleLocation>().At), Hero.At);
        AssertStepsWereAccepted(late);
    }

    [Fact]
    public void On_a_slow_line_the_server_hears_of_a_step_late_too()
    {
        Command("late 0 1000");
        Hero.Press(-Vector3.UnitX);
        Until(() => Sent<c2gs_player_move>().Count > 0);
        Wait(0.1);
        Assert.Equal(s_start, OnServer(session => session.Of<RoleLocation>().At));
        Hero.Stop(-1, -1);
        Wait(1);
        Assert.Equal(Hero.At, OnServer(session => session.Of<RoleLocation>().At));
    }

    /// <summary>The news that he was put somewhere may reach him just after a step from there.</summary>
    [Fact]
    public void A_step_may_begin_anew_from_where_he_was_put()
    {
        Command($"place {s_start.X} {s_start.Z}");
        int corrections = Server.Record.Count(gs2c_player_sync_pos.Id);
        foreach (long begun in (long[])[1000, 1010])
            GatewayClient.Inst.Send(new c2gs_player_move
            {
                map_data_id = Town, pos_x = Ground.Wire(s_start.X), pos_y = Ground.Wire(s_start.Z), time = begun,
                pos_infos = new() { x = Ground.Wire(s_start.X + 1), y = Ground.Wire(s_start.Z), time = begun + 1000 },
            });
        Wait(0.3);
        Assert.Equal(new Cell(s_start.X + 1, s_start.Z), OnServer(session => session.Of<RoleLocation>().At));
        Assert.Equal(corrections, Server.Record.Count(gs2c_player_sync_pos.Id));
    }

    /// <summary>Otherwise he would run off from where it has begun, and be pulled to where it has ended.</summary>
    [Theory]
    [InlineData(1000, 1)]
    [InlineData(9000, 1.3)]
    public void After_a_charge_he_makes_no_step_until_he_knows_where_it_has_led_but_waits_no_longer_than_a_moment(int late, double seconds)
    {
        Enter(SampleRole.Warrior);
        Command($"map {Wastes}");
        Command($"late {gs2c_skill_push_role_list.Id} {late}");
        ClearSent();
        HeroCasts.instance.Press(ChargeSlot);
        Until(() => Sent<c2gs_use_skill>().Count == 1);
        double begun = Clock.Time;
        Fake.Hold(Key.Left, true);
        Until(() => Sent<c2gs_player_move>().Count > 0, 3);
        Assert.InRange(Clock.Time - begun, seconds - 0.15, seconds + 0.15);
    }

    [Fact]
    public void The_hero_mounts_after_a_while_and_a_hit_dismounts_him()
    {
        Command($"mount {Horse}");
        Hero.MoveState(MoveOrWalkState.Run);
        Hero.Move(-Vector3.UnitX);
        Until(() => Hero.IsMount() && Hero.Next is { } next && Hero.At.X - next.X == 2);
        Hero.OnHit(0);
        Until(() => !Hero.IsMount());
        var at = Hero.At;
        Until(() => Hero.At.X < at.X - 4);
        Assert.Equal(_corrections, Server.Record.Count(gs2c_player_sync_pos.Id));
    }

    [Fact]
    public void Walking_by_a_press_on_the_ground_mounts_him_too()
    {
        Command($"mount {Horse}");
        Hero.Press(-Vector3.UnitX);
        Until(() => Hero.IsMount() || Hero.At.X < s_start.X - 16);
        Assert.True(Hero.IsMount());
    }

    [Fact]
    public void With_the_button_held_he_follows_the_pointer()
    {
        Vector2 hero = PointOf(Hero);
        Fake.Press(hero + new Vector2(200, 0));
        Until(() => Hero.Next is { } next && next.X > Hero.At.X);
        Fake.Move(hero - new Vector2(0, 150));
        Until(() => Hero.Next is { } next && next.X == Hero.At.X && next.Z > Hero.At.Z);
        Fake.Release();
        Until(() => Hero.Next is null);
        Assert.True(Hero.FsmMachine.IsOrWillBe(CharacterStateType.IDLE_STATE));
    }

    [Fact]
    public void A_hero_who_was_stopped_walks_on_though_the_pointer_never_rests()
    {
        Vector2 place = PointOf(Hero) - new Vector2(200, 0);
        Fake.Press(place);
        Until(() => Hero.Next is not null);
        Hero.Stop(-1, -1);
        for (int frame = 0; frame < 30; frame++)
        {
            Fake.Move(place + new Vector2(0, frame % 2));
            Step();
        }
        Assert.NotNull(Hero.Next);
    }

    [Fact]
    public void A_held_press_counts_again_after_a_condition()
    {
        const int Stun = 27;
        Vector2 hero = PointOf(Hero);
        Fake.Press(hero - new Vector2(200, 0));
        Until(() => Hero.Next is not null);
        Command($"condition {Stun}");
        Assert.Null(Hero.Next);
        Fake.Move(hero - new Vector2(0, 150));
        Command("condition");
        Until(() => Hero.Next is { } next && next.X == Hero.At.X && next.Z > Hero.At.Z, 2);
        Fake.Release();
        Until(() => Hero.FsmMachine.IsOrWillBe(CharacterStateType.IDLE_STATE), 2);
    }

    [Fact]
    public void The_shortest_click_on_the_ground_makes_a_step()
    {
        PressWorld(Define.CellToWorld(new(s_start.X - 3, s_start.Z)));
        Until(() => Hero.Next is null);
        Assert.Equal(new(s_start.X - 1, s_start.Z), Hero.At);
    }

    [Fact]
    public void A_second_click_during_a_step_makes_another_one()
    {
        Vector2 hero = PointOf(Hero);
        foreach (var way in (Vector2[])[new(-200, 0), new(0, 200)])
        {
            Fake.Press(hero + way);
            Step();
            Fake.Release();
            Until(() => Hero.Next is not null);
        }
        Until(() => Hero.FsmMachine.Is(CharacterStateType.IDLE_STATE));
        Assert.Equal(new(s_start.X - 1, s_start.Z - 1), Hero.At);
    }

    static Vector2 PointOf(MainCharacterController hero)
    {
        var point = Camera.Main!.WorldToScreen(hero.Owner.WorldPosition);
        return new(point.X, point.Y);
    }

    [Fact]
    public void The_hero_makes_no_steps_until_the_server_answers_after_a_reconnect()
    {
        Hero.Move(-Vector3.UnitX);
        Until(() => Hero.At.X < s_start.X - 2);
        Server.Command($"silent {c2gs_reconnect.Id}");
        Server.Command("drop 0");
        Until(() => ClientSession.IsRestoring && Hero.Next is null);
        int steps = Server.Record.Count(c2gs_player_move.Id);
        var at = Hero.At;
        for (int i = 0; i < 60; i++)
        {
            Hero.Move(-Vector3.UnitX);
            Step();
        }
        Assert.Equal(at, Hero.At);
        Server.Command("clear");
        Server.Command("drop 0");
        Until(() => !ClientSession.IsRestoring && !SceneHelper.bIsChangeScene && MainCharacter.instance is not null, 60);
        Settle();
        Hero.Move(-Vector3.UnitX);
        Until(() => Hero.At.X < at.X - 2);
        Assert.True(Server.Record.Count(c2gs_player_move.Id) > steps);
        Assert.Equal(_corrections, Server.Record.Count(gs2c_player_sync_pos.Id));
    }

    /// <summary>He has made the step of which the server has not heard.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(250)]
    public void A_route_goes_on_after_a_step_that_was_lost_with_the_connection(int late)
    {
        Command($"late 0 {late}");
        var goal = s_start with { X = s_start.X - 20 };
        AutoRealize.instance.WalkTo(new(Town, goal));
        Until(() => Hero.At.X < s_start.X - 3);
        Server.Command($"drop {c2gs_player_move.Id}");
        Until(() => Server.Record.Count(c2gs_reconnect.Id) > 0);
        Server.Command("clear");
        Until(() => Hero.At == goal, 20);
        Assert.Equal(_corrections, Server.Record.Count(gs2c_player_sync_pos.Id));
    }

    [Fact]
    public void A_connection_lost_again_before_the_hero_has_his_answer_is_restored_too()
    {
        int entries = Server.Record.Count(c2gs_enter_game.Id);
        long key = ChoiceRoleData.instance.useKey;
        Server.Command($"silent {c2gs_player_stop_move.Id}");
        Server.Command("drop 0");
        Until(() => ChoiceRoleData.instance.useKey != key && ChoiceRoleData.instance.useKey != ChoiceRoleData.NoKey);
        // The question is lost for good; only the lookups fail from here on.
        Server.Command("clear");
        Server.Command("drop node");
        Server.Command("drop 0");
        Wait(8);
        Server.Command("clear");
        Until(() => Server.Record.Count(c2gs_reconnect.Id) == 2 && !ClientSession.IsRestoring, 40);
        Settle();
        Assert.Equal((entries, false), (Server.Record.Count(c2gs_enter_game.Id), IsOpen<UIHoldOn>()));
    }

    /// <summary>A server may put him there at once, without a change of map.</summary>
    [Fact]
    public void A_flight_within_the_map_ends_with_his_teleport()
    {
        Cell goal = new(s_start.X - 10, s_start.Z);
        Command($"late {c2gs_pre_transfer_shoes.Id} 60000");
        Assert.True(Travel.Fly(Town, goal.X, goal.Z, Travel.ToCell));
        Command($"teleport {goal.X} {goal.Z}");
        Hero.Press(-Vector3.UnitX);
        Wait(1);
        Assert.InRange(Hero.At.X, goal.X - 9, goal.X - 1);
    }

    /// <summary>The hat, shoes and sleeve of the mayor, a leaf of the herbs, and the ground beside and above them, in pixels from the cell.</summary>
    [Theory]
    [InlineData(50001, 2, 101, true)]
    [InlineData(50001, 2, -7, true)]
    [InlineData(50001, 26, 41, true)]
    [InlineData(50001, 45, 50, false)]
    [InlineData(3002, -26, 9, true)]
    [InlineData(3002, 2, 85, false)]
    public void A_press_on_any_part_of_a_figure_is_not_for_the_ground(int row, float right, float up, bool isHit)
    {
        const long Id = 7_900_000;
        var unit = NpcManager.instance.Create(Id, new() { id = Id, npc_data_id = row, x = (s_start.X + 2) * 100000, y = s_start.Z * 100000 })!;
        Until(() => unit.resObj is not null);
        var cell = Camera.Main!.WorldToScreen(unit.Owner.Position);
        Fake.Press(new(cell.X + right, cell.Y + up));
        Step();
        Assert.Equal(isHit, ClickCheck.instance.HeldPlace is null);
        Fake.Release();
    }
}
