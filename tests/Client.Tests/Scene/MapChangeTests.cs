using System.Collections;
using System.Reflection;
using Willowgate.Tests.World;

namespace Willowgate.Tests.Scene;

public sealed class MapChangeTests : InWorld
{
    const int Town = 1001, Field = 1002;

    SceneObject? _hero;

    public MapChangeTests()
    {
        SceneHelper.At(Stage.Hero, MakeHero);
        DebugHelper.m_debug = DebugHelper.m_showInWindow = true;
        GameGlobalData.instance.mapData.m_mapID = Town;
    }

    void MakeHero()
    {
        _hero?.Destroy();
        var place = Helpers.playerData.m_info.m_pos;
        _hero = new SceneObject("hero") { Persistent = true, Position = Define.CellToWorld(new((int)place.X, (int)place.Z)) };
        SceneHelper.Follow(_hero);
    }

    [Fact]
    public void A_change_announced_during_another_runs_after_it()
    {
        Enter();
        int before = Confirmed().Count;
        Announce(Field, 30, 60);
        Announce(Town, 60, 55);
        Assert.True(SceneHelper.bIsChangeScene);
        Settle();
        Assert.Equal([Field, Town], Confirmed().Skip(before));
        Assert.Equal(Town, GameGlobalData.instance.mapData.m_mapID);
        Assert.Equal((100, 100), (MapControl.Instance.GetWidth, MapControl.Instance.GetHeight));
        Assert.Equal(new Vector2(60, 55), new Vector2(_hero!.Position.X / Define.MapGridX, _hero.Position.Z / Define.MapGridZ), Nearly);
        Assert.True(MapControl.Instance.IsWalkOrRun(60, 55));
    }

    [Fact]
    public void A_change_announced_twice_is_confirmed_once()
    {
        Enter();
        int before = Confirmed().Count;
        Announce(Field, 30, 60);
        Announce(Field, 30, 60);
        Settle();
        Announce(Field, 30, 60);
        Settle();
        Assert.Equal([Field], Confirmed().Skip(before));
    }

    [Fact]
    public void Map_changes_leak_no_objects_tiles_or_handlers()
    {
        Enter();
        List<string> known = [];
        for (int change = 0; change < 50; change++)
        {
            Announce(change % 2 == 0 ? Field : Town, 50, 60);
            Settle();
            if (change == 1)
                known = Inventory();
        }
        Assert.Equal(known, Inventory());
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    [InlineData(8)]
    public void A_new_login_cancels_the_running_change(int frames)
    {
        Enter();
        Announce(Field, 30, 60);
        for (int i = 0; i < frames; i++)
            App.Step();
        int confirmed = Confirmed().Count;
        SceneHelper.End();
        GameGlobalData.instance.mapData.m_mapID = Town;
        SceneHelper.ChangeScene();
        Settle();
        Run(0.5);
        Assert.False(SceneHelper.bIsChangeScene || GameGlobalData.instance.mapData.m_isChangingMap);
        Assert.DoesNotContain(Field, Confirmed().Skip(confirmed));
        Assert.Equal(Town, GameGlobalData.instance.mapData.m_mapID);
        Assert.Equal(100, MapControl.Instance.GetWidth);
    }

    static void Enter()
    {
        Helpers.playerData.m_info.m_pos = new(50, 0, 50);
        SceneHelper.ChangeScene();
        Settle();
    }

    static void Announce(int map, int x, int z) =>
        Tell(new gs2c_pre_changemap_at_transport { ret = 1, map_data_id = map, x = Wire(x), y = Wire(z) });

    static void Settle() =>
        Assert.True(App.RunUntil(() => !SceneHelper.bIsChangeScene && Ground is { IsFullyLoaded: true }, 600), "The change does not come to its end");

    static MapGround? Ground => SceneObject.Find("Map")?.Get<MapGround>();

    /// <summary>The maps of which the server was told, in order.</summary>
    static List<int> Confirmed() => [.. from note in DebugHelper.Notes(DebugTypeEnum.RunningLog)
        where note.Text.Contains("changemap_at_transport", StringComparison.Ordinal)
        select int.Parse(System.Text.RegularExpressions.Regex.Match(note.Text, @"\d{4,}(?=\D*$)").Value)];

    /// <summary>Names of all objects, and how many handlers and tiles there are.</summary>
    static List<string> Inventory()
    {
        // Waits until floating tips have gone and incrementally created objects exist.
        Run(5);
        var all = new List<SceneObject>();
        SceneObject.FindAll(all, null, null);
        return [.. all.Select(one => one.Name).Order(StringComparer.Ordinal), $"{Ground!.Count} tiles in {Ground.Owner.ChildCount} places",
            $"{Handlers(SceneEventManager.instance)} and {Handlers(UIEventManager.instance.ByNumber)} handlers"];
    }

    static int Handlers(object bus)
    {
        var type = bus.GetType();
        while (type.GetField("_lines", BindingFlags.NonPublic | BindingFlags.Instance) is null)
            type = type.BaseType!;
        var lines = (IDictionary)type.GetField("_lines", BindingFlags.NonPublic | BindingFlags.Instance)!.GetValue(bus)!;
        return lines.Values.Cast<object>().Sum(line => ((Delegate[])line.GetType().GetField("Handlers")!.GetValue(line)!).Length);
    }

    static bool Nearly(Vector2 a, Vector2 b) => Vector2.Distance(a, b) < 0.01f;
}
