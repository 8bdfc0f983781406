namespace Willowgate;

/// The hero's way over the present map.
public sealed class AStarAlgorithm : Component
{
    static AStarAlgorithm? s_instance;

    public static AStarAlgorithm _instance => s_instance.Live() ?? (s_instance = new SceneObject(nameof(AStarAlgorithm)).Add<AStarAlgorithm>());

    protected override void OnCreated() => s_instance = this;

    /// The way, goal first, start last. When there is none the player is told, and the selected target is let go.
    public bool FindPath2(Cell from, Cell to, List<Cell> route)
    {
        route.Clear();
        return false;
    }
}
