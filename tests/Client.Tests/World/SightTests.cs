using Willowgate.PracticeServer;
using Willowgate.Tests.Config;

namespace Willowgate.Tests.World;

/// With the population of the practice server at the other end.
public sealed class SightTests : WithServer
{
    public SightTests() => ContentTables.Load();

    public override void Dispose()
    {
        CharacterManager.instance.Clear();
        base.Dispose();
    }

    [Fact]
    public void After_each_way_over_the_border_of_sight_both_sides_know_the_same_units()
    {
        Assert.True(Result(Road.Reach(1)));
        Whereabouts place = null!;
        Server.Invoke(() => place = Server.Sessions.Single(session => session.IsGame).Of<Whereabouts>());
        var random = new Random(9);
        for (int round = 0; round < 20; round++)
        {
            // Every fourth time over another map, as the change of map does it: the client forgets all.
            if (round % 4 == 0)
            {
                Server.Invoke(place.Leave);
                Until(() => !IsTalking());
                CharacterManager.instance.Clear();
                Server.Invoke(() => place.Arrive(1001 + round / 4 % 2, new(50, 50)));
            }
            else
                Server.Invoke(() => place.At = new(random.Next(20, 90), random.Next(30, 80)));
            Until(() => Knows(place), 1 / 60.0);
        }
    }

    int _heard;

    /// Messages are still on their way.
    bool IsTalking()
    {
        int heard = Server.Record.Entries.Length;
        bool isTalking = heard != _heard;
        _heard = heard;
        return isTalking;
    }

    bool Knows(Whereabouts place)
    {
        bool knows = false;
        Server.Invoke(() => knows = place.Seen.Count > 0 && place.Seen.SetEquals(CharacterManager.instance.GetMonstaerAll().Select(unit => unit.m_info.m_ID)));
        return knows;
    }
}
