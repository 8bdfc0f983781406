/*
 * Shows places of the game's maps as a contact sheet of small pictures. Each scene method hands
 * its cells, with one map or several, to `Show`, which enters the first place and then goes
 * through the views in order: it moves the followed object, changes the map if needed, waits for
 * the ground and takes a picture with the main camera. The pictures hang on a sheet in the
 * interface. At the end the camera's mask becomes 0, so the world no longer shows behind them.
 */
using Willowgate.Tables;

namespace Willowgate.Gallery;

/// <summary>Six views of each map, from along its roads.</summary>
static class PlaceScenes
{
    /// <summary>
    /// With gaps of 8, three columns and two rows take 3 * 632 + 2 * 8 = 1912 by 2 * 356 + 8 = 720
    /// units.
    /// </summary>
    const int ViewWidth = 632, ViewHeight = 356;

    static readonly Cell s_caveDoor = new(30, 54);

    [Scene("place-town", World = true, Seconds = 3)]
    static void Town(SceneObject _) => Show(1001, new(50, 50), new(50, 20), new(42, 69), new(72, 58), new(22, 62), new(60, 87));

    [Scene("place-field", World = true, Seconds = 3)]
    static void Field(SceneObject _) => Show(1002, new(20, 55), new(62, 37), new(101, 23), new(119, 62), new(86, 97), new(146, 72));

    [Scene("place-cave", World = true, Seconds = 3)]
    static void Cave(SceneObject _) => Show(1003, new(32, 52), new(30, 36), new(15, 42), new(16, 20), new(32, 19), new(45, 17));

    [Scene("place-ring", World = true, Seconds = 3)]
    static void Ring(SceneObject _) => Show(1004, new(25, 42), new(25, 25), new(25, 14), new(15, 20), new(35, 20), new(14, 38));

    [Scene("place-wastes", World = true, Seconds = 3)]
    static void Wastes(SceneObject _) => Show(30001, new(50, 14), new(50, 36), new(50, 52), new(23, 54), new(78, 54), new(50, 82));

    [Scene("place-arena", World = true, Seconds = 3)]
    static void Arena(SceneObject _) => Show(1006, new(22, 22), new(22, 13), new(13, 17), new(31, 17), new(14, 29), new(30, 30));

    [Scene("place-banquet", World = true, Seconds = 3)]
    static void Banquet(SceneObject _) => Show(1007, new(25, 30), new(25, 17), new(13, 23), new(37, 23), new(16, 35), new(34, 35));

    /// <summary>Maps with the same cells must not look alike: the first view of each.</summary>
    [Scene("place-caves", World = true, Seconds = 3)]
    static void Caves(SceneObject _) => Show([.. ((int[])[80003, 80063, 80064, 80001, 80068, 80074]).Select(static map => (map, s_caveDoor))]);

    /// <summary>
    /// Three views fill the upper row only; the lower one stays empty.
    /// </summary>
    [Scene("place-guild-caves", World = true, Seconds = 3)]
    static void GuildCaves(SceneObject _) => Show((30002, s_caveDoor), (70001, s_caveDoor), (1003, s_caveDoor));

    /// <summary>
    /// Pairs each cell with the same map, so the other overload never has to change maps between
    /// views.
    /// </summary>
    static void Show(int map, params Cell[] cells) => Show([.. cells.Select(cell => (map, cell))]);

    /// <summary>
    /// Needs at least one view. Nobody can await it: the scene method returns while the views are
    /// still being made, so they must all be done within the scene's `Seconds`.
    /// </summary>
    static async void Show(params (int Map, Cell Cell)[] views)
    {
        var followed = await MapScenes.Enter(views[0].Cell, views[0].Map);
        var camera = Camera.Main!;
        var ground = SceneObject.Find("Map")!.Get<MapGround>()!;
        int shown = views[0].Map;
        var sheet = new SceneObject("sheet", UIRootInstrance.instance.UICamera!.Owner) { Layer = 5 };
        sheet.Add<Panel>();
        foreach (var (index, (map, cell)) in views.Index())
        {
            followed.Position = Define.CellToWorld(cell);
            // `shown` is set inside the condition, so views that follow on the same map skip the
            // loading. The object has moved already, because the ground is entered around its
            // position.
            if (map != shown && await MapControl.Instance.Enter(MapDefManager.GetDataByID(shown = map)!.m_map_resources))
                await ground.Enter(MapControl.Instance.Source!, MapControl.Instance.GetWidth, MapControl.Instance.GetHeight, followed.Position);
            // Waits four frames even if the ground is loaded at once, and longer until it is.
            for (int frame = 0; frame < 4 || !ground.IsFullyLoaded; frame++)
                await Task.Yield();
            // View 0 lands at (-640, 182) and view 5 at (640, -182). `index / 3` is a whole
            // division, which gives the row.
            var position = new Vector3((index % 3 - 1) * (ViewWidth + 8), (.5f - index / 3) * (ViewHeight + 8), 0);
            var view = new SceneObject("view", sheet) { Position = position }.Add<Image>();
            (view.Texture, view.Width, view.Height) = (camera.Picture(ViewWidth, ViewHeight), ViewWidth, ViewHeight);
        }
        (camera.Mask, camera.Colour) = (0, Maths.Color("#26304A"));
    }
}
