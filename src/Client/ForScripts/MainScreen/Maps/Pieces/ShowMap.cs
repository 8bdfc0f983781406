namespace Willowgate;

/// <summary>On a map that is made of pieces, which are the children of its first child: chooses those
/// around a piece, and has them loaded.</summary>
public sealed class ShowMap : Component
{
    const int PieceLayer = 14;

    /// <summary>Pieces a row and a column; pixels a piece; pieces beyond the screen.</summary>
    public int rowNum = 40, columnNum = 40, rect = 256, cacheNum = 2;

    (int Across, int Down) _reach;

    public static ShowMap? Instance { get; private set; }

    /// <summary>The sides of the map at which the last occlusion object stood.</summary>
    [Own] public List<EightDirection> Edges { get; private set; } = [];

    /// <summary>How many pieces to look along a row and along a column: a slow device looks less far.</summary>
    public static (int Across, int Down) Reach(int screenWidth, int screenHeight, int piecePixels, int extra, DevicePerformanceLevel level)
    {
        int divisor = level switch { DevicePerformanceLevel.High => 1, DevicePerformanceLevel.Mid => 2, _ => 4 };
        return ((extra + screenWidth / piecePixels) / divisor, (extra + screenHeight / piecePixels) / divisor);
    }

    /// <summary>The indexes within reach of a piece, in order.</summary>
    public static List<int> Choose(int piece, int count, int perRow, (int Across, int Down) reach) =>
    [
        .. from index in Enumerable.Range(0, count)
           where Math.Abs(index % perRow - piece % perRow) <= reach.Across && Math.Abs(index / perRow - piece / perRow) <= reach.Down
           select index,
    ];

    /// <summary>The sides of the map at which an object named like "Occlusion_3x7" stands.</summary>
    public static List<EightDirection> EdgesOf(string name, int columns, int rows)
    {
        if (!name.Contains("Occlusion") || name.Contains("occlusion") || name.Contains("obstacle", StringComparison.OrdinalIgnoreCase)
            || name.Split('_')[^1].Split('x') is not [var first, var second] || !int.TryParse(first, out int a)
            || !int.TryParse(second, out int b))
            return [];
        (bool IsThere, EightDirection Side)[] tests =
            [(a >= columns - 1, EightDirection.Down), (a <= 1, EightDirection.Top), (b <= 1, EightDirection.Left),
                (b >= rows - 3, EightDirection.Right)];
        return [.. tests.Where(static test => test.IsThere).Select(static test => test.Side)];
    }

    protected override void OnStart()
    {
        Instance = this;
        var level = DevicePerformanceUtil.GetDevicePerformanceLevel();
        Logging.Text($"当前手机性能: {level} 跑分: {PerformanceTest.Instance.Live()?.cur_test_score}");
        _reach = Reach(Screen.Width, Screen.Height, rect, cacheNum, level);
        if (Owner.ChildCount > 0)
            MapManager.Instance.Live()?.OnShowMapInit(Owner.Child(0));
        Owner.Position = Owner.Position with { Y = 0.01f };
        // Obstacles reach through all heights of the ground.
        var obstacles = Owner.Child("Obstacle") ?? Owner.Child("Obstacal");
        for (int i = 0; i < obstacles?.ChildCount; i++)
            obstacles.Child(i).Scale = obstacles.Child(i).Scale with { Z = 600 };
    }

    public void ShowGrid(SceneObject piece)
    {
        if (piece is { Layer: PieceLayer, Parent: { } all })
            MapManager.Instance.Live()?.OnInit(
                Choose(piece.SiblingIndex, all.ChildCount, rowNum, _reach).Select(index => all.Child(index).Get<MeshRenderer>())
                .OfType<MeshRenderer>());
    }

    /// <summary>Only notes the sides: the camera takes its limits from the grid.</summary>
    public void OpenthebancCamera(string name) => Edges = EdgesOf(name, columnNum, rowNum);
}
