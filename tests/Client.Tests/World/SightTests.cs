using Willowgate.PracticeServer;

namespace Willowgate.Tests.World;

/// With the population of the practice server at the other end.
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

    /// A monster and a piece of loot that only the client still has.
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

    bool Knows(RoleLocation place)
    {
        bool knows = false;
        var units = CharacterManager.instance.GetMonstaerAll();
        Server.Invoke(() => knows = place.Seen.SetEquals(units.Select(unit => unit.m_info.m_ID).Concat(DropItemManager.instance.Dic.Keys)));
        return knows;
    }
}
