namespace Willowgate;

/// The names by which scripts know the task under way.
public sealed partial class GameTask
{
    public static GameTask? g_data => TaskUnderWay.instance.Task;

    /// The hero has been interrupted, and goes on as soon as he is free.
    public static bool startUseFlyshoes => TaskUnderWay.instance.IsDue;

    public static void Keep() => TaskUnderWay.instance.GoOn();
}
