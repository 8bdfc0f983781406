using Willowgate.PracticeServer;

namespace Willowgate.Tests.Scene;

/// <summary>From the request at a door to the arrival, with the practice server.</summary>
public sealed class JourneyTests : InGame
{
    [Theory]
    [InlineData(1001, 92, 50, 1002, 6, 60)]     // the town's east gate
    [InlineData(1002, 152, 61, 1004, 25, 45)]
    [InlineData(1001, 50, 50, 1001, 50, 50)]    // far from any door
    [InlineData(1001, 92, 50, 1001, 92, 50, 1002)]      // at a door, but he has asked on another map, which he has left since
    public void A_door_leads_to_its_target_door(int map, int x, int z, int to, int doorX, int doorZ, int? askedOn = null)
    {
        Enter();
        Command($"map {map}");
        // On the server alone: a hero on the door would send the request automatically.
        var place = OnServer(session => session.Of<RoleLocation>());
        Server.Invoke(() => place.At = new(x, z));
        int heard = Server.Record.Entries.Length;
        GatewayClient.Inst.Send(new c2gs_pre_changemap_at_transport { map_data_id = askedOn ?? map });
        if (to == map)
            Until(() => Server.Record.Entries.Skip(heard).Any(entry => entry.Id == gs2c_pre_changemap_at_transport.Id));
        else
            Until(() => place.Map == to && !SceneHelper.bIsChangeScene);
        Assert.False(SceneHelper.bIsChangeScene);
        int steps = Math.Max(Math.Abs(place.At.X - doorX), Math.Abs(place.At.Z - doorZ));
        Assert.InRange(steps, to == map ? 0 : 2, 4);
        if (to != map)
            Assert.True(MapControl.Instance.IsWalkOrRun(place.At.X, place.At.Z));
    }

    /// <summary>Nothing happens there for him, and his tasks do not show.</summary>
    [Fact]
    public void No_door_leads_to_an_activitys_place_before_the_activity_admits_the_player()
    {
        var places = TransdoorsDefManager.data.Values.Select(static door => MapDefManager.GetDataByID(door.m_desMapId)!)
            .Where(static map => map.Kind is not (Map_Type.World_Map or Map_Type.Copy_Map)).ToArray();
        Assert.NotEmpty(places);
        Assert.All(places, static map => Assert.True(
            map.m_minLevel >= ActivityDefManager.data.Values.Where(row => row.m_mapId == map.m_id).Min(static row => row.m_level), map.m_name));
    }
}
