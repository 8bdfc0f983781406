namespace Willowgate.Tests.ForScripts;

public sealed class NavigationTests : ClientTest
{
    static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            App.Step();
    }

    [Fact]
    public void An_actor_walks_around_a_wall_and_gives_up_where_no_way_leads()
    {
        MapControl.Instance.Use(MapGrid.Of(".#.#.", ".#.#.", "...#."));
        var actor = new SceneObject("actor") { Angles = new(0, 90, 0) };
        Assert.True(actor.Add<ObstacleDetection>().DirectionForward(Define.MapGridX));

        int calls = 0;
        NavMeshHelper.MoveTo(actor, Define.CellToWorld(new(2, 0)), () => calls++);
        for (int frame = 0; frame < 90; frame++)
        {
            Frames(1);
            Assert.False(Define.WorldToCell(actor.Position) is { X: 1, Z: 0 });
        }
        Assert.Equal((1, new Cell(2, 0)), (calls, Define.WorldToCell(actor.Position)));

        NavMeshHelper.MoveTo(actor, Define.CellToWorld(new(4, 0)), () => calls++);
        Frames(21);
        Assert.Equal((2, new Cell(2, 0)), (calls, Define.WorldToCell(actor.Position)));
    }

    [Fact]
    public void Scene_tools_chase_a_target_collect_paths_and_lay_out_the_overlay()
    {
        var path = new SceneObject("road") { Tag = "path" };
        var goal = new SceneObject("node", path) { Position = new(1, 0, 0) };
        var tools = new SceneObject("tools");
        Assert.Equal("road_Node0", Assert.Single(tools.Add<PathfindingCrossed>().PathNodes[path]).Name);

        tools.Add<Tool_NavMesh_Move>().target = goal;
        Frames(30);
        Assert.True(NavMeshHelper.IsSamePosition(tools.Position, goal.Position));

        var overlay = new SceneObject("overlay").Add<MapGridOverlay>();
        (overlay.mapw, overlay.maph) = (3, 2);
        overlay.OnInit();
        Assert.Equal((6, "grid1-1"), (overlay.Owner.ChildCount, overlay.Owner.Child(3).Name));
    }

    [Fact]
    public void A_building_stays_faded_until_the_last_figure_has_left()
    {
        var wall = new SceneObject("wall");
        var own = new Material();
        var renderer = wall.Add<MeshRenderer>();
        renderer.Shared = [own];
        var volume = wall.Add<Box>();
        volume.Size = new(4);
        var building = wall.Add<BuildTransparency>();
        (building.m_collider, building.m_go) = ([volume], [wall]);
        Capsule first = new SceneObject("first").Add<Capsule>(), second = new SceneObject("second").Add<Capsule>();
        Frames(70);
        first.Owner.Position = new(50);
        Frames(70);
        Assert.Equal(0.3f, renderer.Shared[0].Alpha);
        second.Owner.Position = new(50);
        Frames(70);
        Assert.Same(own, renderer.Shared[0]);
    }

    [Fact]
    public void Areas_and_pieces_around_a_cell()
    {
        var areas = new Sudoku(new(0, 0, 100, 50), 30, 30);
        Assert.Equal([5, 4, 5, 6, 8, 9, 10, 0, 1, 2], areas.GetAroundGrids(5));
        Assert.Equal([6, 8, 9, 10, 2], areas.GetNewGrids(0, 5));

        Assert.Equal((4, 3), ShowMap.Reach(1920, 1080, 256, 2, DevicePerformanceLevel.Mid));
        Assert.Equal([2, 3, 6, 7], ShowMap.Choose(3, 16, 4, (1, 1)));
        var map = new SceneObject("map").Add<ShowMap>();
        map.OpenthebancCamera("Map_Occlusion_1x38");
        Assert.Equal([EightDirection.Top, EightDirection.Right], map.Edges);
    }

    [Fact]
    public void Input_adapters_report_a_held_key_and_a_drag_and_the_draw_test_ends()
    {
        var device = new SceneObject("device");
        List<string> heard = [];
        device.Add<KeyboardControl>().AddKeyboardEventListen(Key.A, () => heard.Add("key"), () => heard.Add("released"));
        var mouse = device.Add<MouseControl>();
        (mouse.m_mouseLeftDown, mouse.m_mouseLeftDrag, mouse.m_mouseLeftUp) = (_ => heard.Add("down"), _ => heard.Add("drag"), _ => heard.Add("up"));
        var test = device.Add<PerformanceTest>();

        Fake.Hold(Key.A, true);
        Frames(5);
        Fake.Hold(Key.A, false);
        Frames(5);
        Fake.Press(new(10, 10));
        Frames(5);
        Fake.Release();
        Frames(25);
        Assert.Equal(["key", "released", "down", "drag", "up"], heard.Distinct());
        Assert.True(test is { Enabled: false, cur_test_score: > 0 });

        device.Add<TapControl>().m_tapDown = point => ClipboardManager.CopyToClipboard($"{point.X}");
        Fake.Finger(0, new(30, 40));
        Frames(5);
        Fake.Finger(0, null);
        Assert.Equal("30", Device.Clipboard);
    }
}
