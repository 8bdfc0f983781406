using Willowgate.PracticeServer;

namespace Willowgate.Tests.World;

/// <summary>With the population of the practice server at the other end.</summary>
public sealed class SightTests : InGame
{
    [Fact]
    public void Client_and_server_agree_on_the_units_in_sight_after_moves_and_map_changes()
    {
        Enter();
        var place = OnServer(session => session.Of<RoleLocation>());
        var random = new Random(9);
        for (int round = 0; round < 40; round++)
        {
            int x = random.Next(20, 90), z = random.Next(30, 80), map = 1001 + round / 2 % 2;
            if (round % 2 == 0)
                Server.Command($"place {x} {z}");
            else
            {
                Server.Command($"map {map} {x} {z}");
                Until(() => place.Map == map && place.IsOnMap && !SceneHelper.bIsChangeScene);
            }
            // The server updates sight a few times a second.
            Wait(0.3);
            Until(() => Knows(place));
        }
    }

    /// <summary>A monster and a piece of loot that only the client still has.</summary>
    [Fact]
    public void What_has_gone_while_the_line_was_lost_is_not_seen_afterwards()
    {
        const long Monster = 5, Piece = 6L << 47 | 5;
        Enter();
        int x = Ground.Wire(Hero.At.X + 9), z = Ground.Wire(Hero.At.Z);
        Push(new gs2c_look_info_monster { id = Monster, monster_data_id = 2003, hp = 9, hpmax = 9, x = x, y = z },
            new gs2c_look_info_item { id = Piece, item_data_id = 20001, x = x, y = z });
        Until(() => DropItemManager.instance.Dic.ContainsKey(Piece));
        OnServer(static session => session.Drop());
        Until(static () => ClientSession.IsRestoring);
        Until(static () => !ClientSession.IsRestoring);
        var place = OnServer(static session => session.Of<RoleLocation>());
        Until(() => Knows(place));
    }

    [Fact]
    public void A_selected_player_who_changes_his_clothes_stays_selected()
    {
        Enter();
        Command("stranger");
        long id = OnServer(static session => session.Server.Shared<Population>().Entities.OfType<Stranger>().Single().Id);
        Until(() => PlayerManager.instance.Find(id) is { mBind: not null });
        Wait(0.5);
        var stranger = GameGlobalData.instance.mSeleteCharacter = PlayerManager.instance.Find(id);
        Command("dress");
        Wait(0.5);
        Assert.Equal(stranger, GameGlobalData.instance.seleteCharacter);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(1000, 1.35)]
    public void A_press_on_a_players_face_selects_him_also_when_he_rides(int mount, float height)
    {
        const int EmptyMap = 1006;
        Enter();
        Command($"map {EmptyMap}");
        Until(static () => GameGlobalData.instance.mapData.m_mapID == EmptyMap && !SceneHelper.bIsChangeScene);
        Push(new gs2c_look_info_player
        {
            id = 7, name = "行者", leaguename = "", x = Ground.Wire(Hero.At.X + 4), y = Ground.Wire(Hero.At.Z), hp = 9, hpmax = 9, coat = 10111,
        });
        Until(static () => PlayerManager.instance.Find(7) is { mBind: not null });
        Push(new gs2c_player_single_property_sync { player_id = 7, type = (int)Property_Type.Mount, value = mount });
        Wait(0.5);
        var player = PlayerManager.instance.Find(7)!;
        PressWorld(Space.Raise(player.Owner.Position, height));
        Assert.Equal(player, GameGlobalData.instance.seleteCharacter);
    }

    bool Knows(RoleLocation place)
    {
        bool knows = false;
        var units = CharacterManager.instance.GetMonstaerAll();
        Server.Invoke(() => knows = place.Seen.SetEquals(units.Select(unit => unit.m_info.m_ID).Concat(DropItemManager.instance.Dic.Keys)));
        return knows;
    }

    [Fact]
    public void A_player_who_is_not_drawn_takes_no_presses_when_he_mounts()
    {
        Enter();
        GameGlobalData.instance.m_isShowPlayerMesh = false;
        Push(new gs2c_look_info_player
        {
            id = 7, name = "行者", leaguename = "", x = Ground.Wire(Hero.At.X + 4), y = Ground.Wire(Hero.At.Z), hp = 9, hpmax = 9, coat = 10111,
        });
        Wait(0.5);
        Push(new gs2c_player_single_property_sync { player_id = 7, type = (int)Property_Type.Mount, value = 1000 });
        Wait(0.5);
        PressWorld(Space.Raise(PlayerManager.instance.Find(7)!.Owner.Position, 0.6f));
        Assert.Null(GameGlobalData.instance.seleteCharacter);
    }

    /// <summary>He lies there for as long as nobody revives him.</summary>
    [Theory]
    [InlineData(false, 8, 8)]
    [InlineData(true, 7, 0)]
    public void A_fallen_player_takes_no_presses_on_what_is_seen_behind_him(bool falls, long unit, long ground)
    {
        const int EmptyMap = 1006;
        Enter();
        Command($"map {EmptyMap}");
        Until(static () => GameGlobalData.instance.mapData.m_mapID == EmptyMap && !SceneHelper.bIsChangeScene);
        int x = Hero.At.X + 4, z = Hero.At.Z;
        Push(Look(7, x, z), Look(8, x, z + 1));
        Until(static () => PlayerManager.instance is var all && all.Find(7) is { mBind: not null } && all.Find(8) is { mBind: not null });
        Wait(0.5);
        var (back, front) = (PlayerManager.instance.Find(7)!, PlayerManager.instance.Find(8)!);
        // Across the view.
        front.Owner.Angles = new(0, 90, 0);
        if (falls)
            front.OnDead(0);
        Wait(2);
        Assert.Equal(unit, Pressed(Space.Raise(back.Owner.Position, 0.6f)));
        Push(new gs2c_actor_disapearlist { id_list = { 7 } });
        Wait(0.5);
        Assert.Equal(ground, Pressed(front.Owner.Position - new Vector3(0, 0, 2 * Define.MapGridZ)));
        // His belt, lying or standing.
        Assert.Equal(8, Pressed(Space.Raise(front.Owner.Position, falls ? 0.2f : 0.6f)));
        front.ResetAlive();
        Wait(0.5);
        Assert.Equal(8, Pressed(Space.Raise(front.Owner.Position, 1)));

        static gs2c_look_info_player Look(long id, int x, int z) =>
            new() { id = id, name = $"行者{id}", leaguename = "", x = Ground.Wire(x), y = Ground.Wire(z), hp = 9, hpmax = 9, coat = 10111 };

        long Pressed(Vector3 place)
        {
            GameGlobalData.instance.mSeleteCharacter = null;
            PressWorld(place);
            return GameGlobalData.instance.seleteCharacter?.m_info.m_ID ?? 0;
        }
    }
}
