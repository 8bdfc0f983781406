/*
 * Loads real maps and looks at them through the game's own camera. Enter does the common work: it
 * loads the scene and the map, and returns a bare object that the camera follows, so moving that
 * object moves the view. The scenes then take pictures and search them for gaps, colour cells
 * through Paint, set ground effects, or let a Glider walk a path. They are async void: the caller
 * gets control back at the first wait, while the scene goes on building itself over later frames.
 */
using Willowgate.Tables;

namespace Willowgate.Gallery;

/// <summary>Maps as the game shows them.</summary>
static class MapScenes
{
    const int Town = 1001;
    /// <summary>
    /// Magenta, which Holes looks for in the pictures. Whoever changes one must change the other.
    /// </summary>
    static readonly Vector4 s_background = new(1, 0, 1, 1);

    /// <summary>Corners and middle of the town, far and near, in three aspect ratios: nowhere may the background show through.</summary>
    [Scene("map-rims", World = true, Seconds = 14)]
    static async void Rims(SceneObject _)
    {
        var hero = await Enter(new(0, 0));
        var camera = Camera.Main!;
        var ground = SceneObject.Find("Map")!.Get<MapGround>()!;
        // The pictures hang below the interface camera, so they remain visible when the main
        // camera's mask is cleared at the end.
        var sheet = new SceneObject("sheet", UIRootInstrance.instance.UICamera!.Owner) { Layer = 5 };
        sheet.Add<Panel>();
        int place = 0;
        foreach (var (x, z) in new[] { (0, 0), (99, 0), (50, 50), (0, 99), (99, 99) })
        {
            hero.Position = Define.CellToWorld(new(x, z));
            int row = 0;
            foreach (var (wide, high) in new[] { (4, 3), (16, 9), (21, 9) })
                foreach (float zoom in new[] { Define.minSize, Define.maxSize })
                {
                    // This is half the height shown. The width follows from the viewport: in a
                    // 16:9 window, 4:3 needs 4 / 3 * 9 / 16 = 0.75 of the window's width.
                    camera.Size = zoom;
                    // The camera takes its aspect ratio from the part of the window that it fills.
                    camera.Viewport = new(0, 0, (float)wide / high * Screen.Height / Screen.Width, 1);
                    // At least four frames pass even if the ground still reports itself loaded,
                    // which may be true of the previous place. After that the wait ends only when
                    // loading does.
                    for (int frame = 0; frame < 4 || !ground.IsFullyLoaded; frame++)
                        await Task.Yield();
                    // The picture keeps the aspect ratio under test: 4:3 gives 240 by 180, 16:9
                    // gives 960 by 540.
                    var picture = camera.Picture(wide * 60, high * 60);
                    int holes = Holes(picture.Pixels());
                    if (holes > 0)
                        Log.Error($"{holes} pixels of background at cell {x}, {z} in {wide}:{high}, half height {zoom}");
                    // One column for each place, 370 apart, and six rows for three ratios at two
                    // zooms, from 420 down to -405. The widest picture is 21 * 150 / 9 = 350, so
                    // columns do not touch.
                    var shown = new SceneObject("view", sheet) { Position = new(place * 370 - 740, 420 - row++ * 165, 0) }.Add<Image>();
                    (shown.Texture, shown.Width, shown.Height) = (picture, wide * 150 / high, 150);
                }
            place++;
        }
        (camera.Viewport, camera.Mask, camera.Colour) = (new(0, 0, 1, 1), 0, Maths.Color("#26304A"));
    }

    /// <summary>Blocked cells are red, those behind something tall blue.</summary>
    [Scene("map-cells", World = true, Seconds = 5)]
    static async void Cells(SceneObject _)
    {
        await Enter(new(62, 63));
        Camera.Main!.Size = Define.maxSize;
        // Blocking is tested first, so a blocked cell behind something tall is red, not blue.
        Paint(static (x, z) => !MapControl.Instance.IsWalkOrRun(x, z) ? [200, 20, 20, 130] : MapControl.Instance.IsLucency(x, z) ? [20, 60, 160, 130] : []);
    }

    /// <summary>A click sets a destination: the path is shown, and the view follows it.</summary>
    [Scene("map-route", World = true, Seconds = 6)]
    static async void Route(SceneObject _)
    {
        var hero = await Enter(new(50, 50));
        hero.Add<Glider>().Go(new(20, 38));
    }

    /// <summary>Ground effects: the border of a safe area, a door, a wall of fire.</summary>
    [Scene("map-lights", World = true, Seconds = 8)]
    static async void Lights(SceneObject _)
    {
        var hero = await Enter(new(41, 43));
        SafeBorder.Show(Town);
        IUnitEffects.Current.On(UnitRoot.instance.Owner, "chuansong_men", new(Define.CellToWorld(new(37, 45)), default), once: false);
        for (int i = 0; i < 3; i++)
            TrapManager.instance.Add(new() { id = i, x = 4300000 + i * 100000, y = 4400000, dx = 120601 });
        // The guest has no figure: it is an empty object that gives the effect a place.
        IUnitEffects.Current.On(new SceneObject("guest") { Position = Define.CellToWorld(new(45, 41)) }, "chuansong_buff", EffectPlace.Plain, once: false);
        Put.Figure(hero, "people/warrior_man_1", 0, 0, animator: "people/blade");
    }

    /// <summary>Shows a map before the game's camera, which follows the returned object.</summary>
    internal static async Task<SceneObject> Enter(Cell at, int mapId = Town)
    {
        // The camera and the "Map" object are looked up only after the scene has loaded, one check
        // a frame.
        for (var scene = Scenes.Load("map2D_7"); !scene.Done;)
            await Task.Yield();
        Define.MapFactorInit(mapId);
        Camera.Main!.Colour = s_background;
        var hero = new SceneObject("hero") { Position = Define.CellToWorld(at) };
        var map = MapControl.Instance;
        // The ground is filled only if the map loads. Otherwise the hero is still returned and
        // followed, without ground.
        if (await map.Enter(MapDefManager.GetDataByID(mapId)!.m_map_resources))
            await SceneObject.Find("Map")!.Get<MapGround>()!.Enter(map.Source!, map.GetWidth, map.GetHeight, hero.Position);
        Camera.Main!.Owner.Get<CameraAngleFollowMgr>()!.SetTag(hero);
        return hero;
    }

    /// <summary>
    /// Counts magenta pixels, four bytes each. The limits leave room for small shifts in colour:
    /// 255, 0, 255 counts, and so does 210, 50, 210.
    /// </summary>
    static int Holes(byte[] pixels)
    {
        int holes = 0;
        for (int at = 0; at < pixels.Length; at += 4)
            if (pixels[at] > 200 && pixels[at + 1] < 60 && pixels[at + 2] > 200)
                holes++;
        return holes;
    }

    /// <summary>Lays a colour over each cell, red green blue alpha; none leaves it as it is.</summary>
    static void Paint(Func<int, int, byte[]> colour)
    {
        var map = MapControl.Instance;
        // One pixel for each cell; point filtering keeps the borders between cells sharp.
        var texture = new Texture(map.GetWidth, map.GetHeight) { Filter = Filter.Point };
        byte[] pixels = new byte[map.GetWidth * map.GetHeight * 4];
        // The function must give four bytes or none, since a longer array would run into the next
        // cell. In a map 100 wide, cell (3, 2) starts at byte (2 * 100 + 3) * 4 = 812. Untouched
        // bytes stay 0, which is transparent.
        for (int z = 0; z < map.GetHeight; z++)
            for (int x = 0; x < map.GetWidth; x++)
                colour(x, z).CopyTo(pixels, (z * map.GetWidth + x) * 4);
        texture.SetPixels(pixels);
        var parent = SceneObject.Find("Map")!;
        // An existing sheet is used again, so a new route replaces the colours of the old one and
        // no second sheet is laid over it.
        var sheet = parent.Child("colours")?.Get<MeshRenderer>()
            ?? new SceneObject("colours", parent) { Angles = new(0, 180, 180), Layer = 10 }.Add<MeshRenderer>();
        var size = new Vector2(map.GetWidth * Define.MapGridX, map.GetHeight * Define.MapGridZ);
        // Cell 0 has its centre at 0, not its edge, so the sheet's middle is half a cell short of
        // half its size: 100 cells of size 1 give 49.5.
        sheet.Owner.Position = new((size.X - Define.MapGridX) / 2, (size.Y - Define.MapGridZ) / 2, 0);
        sheet.Owner.Scale = new(size, 1);
        (sheet.Mesh, sheet.Shared) = (Mesh.Quad, [new Material(MaterialKind.Plain) { Texture = texture, Queue = 1400 }]);
    }

    /// <summary>
    /// Walks its owner along a path, one cell after another, and looks for a new path at each click
    /// on the ground.
    /// </summary>
    sealed class Glider : Component
    {
        const float Speed = 4;

        /// <summary>
        /// The next cell is at the end and the destination at the start, so each cell reached is
        /// taken off the end.
        /// </summary>
        readonly List<Cell> _route = [];

        public void Go(Cell to)
        {
            // Without a path the colours painted before stay.
            if (!AStarAlgorithm._instance.FindPath2(At, to, _route))
                return;
            // Paint asks about every cell of the map, so a set answers faster than a search
            // through the list.
            HashSet<Cell> way = [.. _route];
            Paint((x, z) => way.Contains(new(x, z)) ? [255, 220, 90, 150] : []);
        }

        /// <summary>
        /// The nearest cell, as centres lie on multiples of the grid: 2.6 grid steps give cell 3. A
        /// click in mid-step thus starts the new path from there.
        /// </summary>
        Cell At => new((int)MathF.Round(Owner.Position.X / Define.MapGridX), (int)MathF.Round(Owner.Position.Z / Define.MapGridZ));

        protected override void OnFrame()
        {
            if (Input.WentDown(Mouse.Left) && Rays.Ground(Camera.Main!.Ray(Input.Pointer), out var point))
                Go(new((int)MathF.Round(point.X / Define.MapGridX), (int)MathF.Round(point.Z / Define.MapGridZ)));
            if (_route.Count == 0)
                return;
            var next = Define.CellToWorld(_route[^1]);
            Owner.Position = Maths.Towards(Owner.Position, next, Speed * Clock.Delta);
            // The exact comparison relies on Towards stopping on the target and not going past it.
            // At most one cell is taken off in a frame.
            if (Owner.Position == next)
                _route.RemoveAt(_route.Count - 1);
        }
    }
}
