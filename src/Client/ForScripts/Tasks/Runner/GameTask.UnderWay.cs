namespace Willowgate;

/// <summary>The names by which scripts know the task under way.</summary>
public sealed partial class GameTask
{
    public static GameTask? g_data => TaskUnderWay.instance.Task;

    /// <summary>The hero has been interrupted, and goes on as soon as he is free.</summary>
    public static bool startUseFlyshoes => TaskUnderWay.instance.IsDue;

    public static void Keep() => TaskUnderWay.instance.GoOn();
}
