using System.Numerics;
using Willowgate.PracticeServer;
using Willowgate.Tests.Config;

namespace Willowgate.Tests.Hero;

/// The hero travels from the town to the field, with all features of the practice server.
public sealed class HeroJourneyTests : WithServer
{
    const int Town = 1001, Field = 1002, Courier = 3004, Horse = 201;
    const double Frame = 1 / 60.0;
    const long Role = 7;

    static readonly Cell s_start = new(70, 50);

    static MainCharacterController Hero => MainCharacter.instance!.controller;

    public HeroJourneyTests()
    {
        ContentTables.Load();
        GameGlobalData.instance.Destroy();
        HeroStages.Register();
        Assert.True(Result(Road.Reach(1)));
        Play(s_start);
        var record = Helpers.playerData.m_info;
        (record.m_ID, record.m_HP, record.m_speed) = (Role, 100, 4);
        SceneHelper.Begin(ChangeMapTypeEnum.Enter_Game, new(Town, 0, s_start));
        Until(() => !SceneHelper.bIsChangeScene, Frame);
    }

    /// The latest connection is the role's.
    void Play(Cell at) => Server.Invoke(() =>
    {
        var session = Server.Sessions.Last(static session => session.IsGame);
        session.Role = Role;
        session.Of<RoleLocation>().Arrive(Town, at);
    });

    public override void Dispose()
    {
        SceneHelper.End();
        CharacterManager.instance.Clear();
        AutoRealize.instance.CloseReset();
        AutoRealize.instance.Destroy();
        HeroProbe.Reset();
        base.Dispose();
    }

    [Fact]
    public void A_cross_map_route_leads_to_the_transport_NPC_and_continues_on_the_next_map()
    {
        var goal = new Cell(40, 58);
        var courier = NpcDefManager.GetNpcInfo(Town)[Courier];
        AutoRealize.instance.WalkTo(new(Field, goal));
        Until(() => Hero.Next is null && Math.Max(Math.Abs(Hero.At.X - courier.X), Math.Abs(Hero.At.Z - courier.Z)) == 1, Frame);
        GatewayClient.Inst.Send(new c2gs_pre_transport_by_npc { npc_data_id = Courier });
        Until(() => GameGlobalData.instance.mapData.m_mapID == Field && !SceneHelper.bIsChangeScene, Frame);
        Assert.NotEqual(goal, Hero.At);
        Until(() => Hero.At == goal && !AutoRealize.instance.AutoMoveState, Frame);
        Assert.Equal(0, Server.Record.Count(gs2c_player_sync_pos.Id));
    }

    [Fact]
    public void The_hero_mounts_after_a_while_and_a_hit_dismounts_him()
    {
        Helpers.playerData.m_info.m_mount = Horse;
        Hero.MoveState(MoveOrWalkState.Run);
        Hero.Move(-Vector3.UnitX);
        Until(() => Hero.IsMount() && Hero.Next is { } next && Hero.At.X - next.X == 2, Frame);
        Hero.OnHit(0);
        Until(() => !Hero.IsMount(), Frame);
        var at = Hero.At;
        Until(() => Hero.At.X < at.X - 4, Frame);
        Assert.Equal(0, Server.Record.Count(gs2c_player_sync_pos.Id));
    }

    [Fact]
    public void Walking_by_a_press_on_the_ground_mounts_him_too()
    {
        Helpers.playerData.m_info.m_mount = Horse;
        Hero.Press(-Vector3.UnitX);
        Until(() => Hero.IsMount() || Hero.At.X < s_start.X - 16, Frame);
        Assert.True(Hero.IsMount());
    }

    [Fact]
    public void The_hero_makes_no_steps_until_the_server_answers_after_a_reconnect()
    {
        Hero.Move(-Vector3.UnitX);
        Until(() => Hero.At.X < s_start.X - 2, Frame);
        Server.Command("drop 0");
        Until(() => Road.Losses == 1 && Road.IsThere && Hero.Next is null, Frame);
        int steps = Server.Record.Count(c2gs_player_move.Id);
        var at = Hero.At;
        Play(at);
        for (int i = 0; i < 60; i++)
        {
            Hero.Move(-Vector3.UnitX);
            App.Step(Frame);
        }
        Assert.Equal(at, Hero.At);
        HeroProbe.SendStopMessage(Hero);
        Until(() => !HeroProbe.IsAwaitingServer, Frame);
        Hero.Move(-Vector3.UnitX);
        Until(() => Hero.At.X < at.X - 2, Frame);
        Assert.True(Server.Record.Count(c2gs_player_move.Id) > steps);
        Assert.Equal(0, Server.Record.Count(gs2c_player_sync_pos.Id));
    }
}
