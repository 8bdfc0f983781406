using Willowgate.PracticeServer;
using Willowgate.Tests.Config;

namespace Willowgate.Tests.World;

/// With the population of the practice server at the other end.
public sealed class SightTests : WithServer
{
    readonly IScenes _scenes = IScenes.Current;

    public SightTests()
    {
        ContentTables.Load();
        MapScenes.Begin();
    }

    public override void Dispose()
    {
        SceneHelper.End();
        CharacterManager.instance.Clear();
        (IScenes.Current, IMapRules.Current) = (_scenes, new PlainMap());
        base.Dispose();
    }

    [Fact]
    public void Client_and_server_agree_on_the_units_in_sight_after_moves_and_map_changes()
    {
        Assert.True(Result(Road.Reach(1)));
        var place = Arrive(1001, new(50, 50));
        var random = new Random(9);
        for (int round = 0; round < 40; round++)
        {
            int x = random.Next(20, 90), z = random.Next(30, 80), map = 1001 + round / 2 % 2;
            if (round % 2 == 0)
                Server.Invoke(() => place.At = new(x, z));
            else
            {
                Server.Command($"map {map} {x} {z}");
                Until(() => place.Map == map && place.IsOnMap && !SceneHelper.bIsChangeScene, 1 / 60.0);
            }
            // The server updates sight a few times a second.
            Server.Advance(0.3);
            Until(() => Knows(place), 1 / 60.0);
        }
    }

    bool Knows(RoleLocation place)
    {
        bool knows = false;
        Server.Invoke(() => knows = place.Seen.SetEquals(CharacterManager.instance.GetMonstaerAll().Select(unit => unit.m_info.m_ID)));
        return knows;
    }
}
