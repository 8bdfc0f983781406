using System.Runtime.CompilerServices;

namespace Willowgate;

public enum ChangeSceneState { ChangeStart, ChangeEnd }

/// <summary>Runs the entry into the world and every map change, one at a time. Of those requested
/// meanwhile, the latest runs next.</summary>
public static class SceneHelper
{
    /// <summary>An announcement that was sent twice comes again within this time.</summary>
    const double RepeatSeconds = 1;

    static readonly List<(Stage Stage, int Folder, Action Action)> s_actions = [];
    static MapChange? s_running;
    static (ChangeMapTypeEnum Kind, MapTarget Target)? s_next;

    /// <summary>The change that was begun last.</summary>
    static (ChangeMapTypeEnum Kind, MapTarget Target) s_last;

    static double s_confirmedAt = double.NegativeInfinity;

    /// <summary>The kind of the change that was begun last.</summary>
    public static ChangeMapTypeEnum CurrentMapType { get; private set; }

    /// <summary>`m_type` of the map that is shown.</summary>
    public static Map_Type s_currentMapType { get; internal set; }

    public static ChangeSceneState changeSceneState { get; internal set; }

    /// <summary>The hero is on a town's map, where no monsters live.</summary>
    public static bool IsInTown => MapDefManager.GetDataByID(GameGlobalData.instance.mapData.m_mapID)?.m_major == 1;

    /// <summary>A change is under way.</summary>
    public static bool bIsChangeScene => s_running is not null;

    /// <summary>The arrival was sent, and the server has not confirmed it yet.</summary>
    internal static bool IsUnconfirmed
    {
        get;
        set
        {
            if (field && !value)
                s_confirmedAt = Clock.Real;
            field = value;
        }
    }

    /// <summary>The connection was lost during a change, so the server may have forgotten it.</summary>
    internal static bool IsInterrupted { get; set; }

    /// <summary>What the camera follows.</summary>
    internal static SceneObject? Followed { get; private set; }

    /// <summary>Registers an action for a stage of every map change; registering it twice has no effect. Within a stage the
    /// actions run in the order of `Folders`.</summary>
    public static void At(Stage stage, Action action, [CallerFilePath] string caller = "")
    {
        if (s_actions.Exists(known => known.Stage == stage && known.Action == action))
            return;
        int folder = Folders.OfFile(caller);
        int after = s_actions.FindLastIndex(known => known.Folder <= folder);
        s_actions.Insert(after + 1, (stage, folder, action));
    }

    /// <summary>Replaces the request that confirms the arrival for this kind of change.</summary>
    public static void ConfirmWith(ChangeMapTypeEnum kind, Func<MapTarget, IMessage> request) =>
        MapChangeKind.All[kind] = MapChangeKind.All[kind] with { Request = request };

    /// <summary>Sets the camera's target; called in stage `Hero`.</summary>
    public static void Follow(SceneObject target) => Followed = target;

    /// <summary>Starts a change, or queues it behind the running one. Entering the game cancels the running one.</summary>
    public static void Begin(ChangeMapTypeEnum kind, MapTarget target)
    {
        if (kind == ChangeMapTypeEnum.Enter_Game)
            End();
        // The server has announced it twice: it awaits one arrival.
        else if (s_next is null && s_last == (kind, target) && (bIsChangeScene || IsUnconfirmed || IsRepeated))
            return;
        if (s_running is null)
            Run(kind, target);
        else
            s_next = (kind, target);
    }

    /// <summary>The hero has only just arrived there, and nobody has asked for the same journey again.</summary>
    static bool IsRepeated => SentRequests.Answered is null && Clock.Real - s_confirmedAt < RepeatSeconds;

    /// <summary>Cancels the running and the queued change.</summary>
    public static void End()
    {
        s_running?.Cancel();
        s_running = null;
        s_next = null;
        s_currentMapType = Map_Type.None;
        IsUnconfirmed = IsInterrupted = false;
        GameGlobalData.instance.mapData.m_isChangingMap = false;
    }

    public static void ChangeScene() => Begin(ChangeMapTypeEnum.Enter_Game, new(GameGlobalData.instance.mapData.m_mapID));
    public static void ChangeSceneByPort(MapTarget target) => Begin(ChangeMapTypeEnum.Port_Map, target);
    public static void ChangeSceneByLine(MapTarget target) => Begin(ChangeMapTypeEnum.Line_Map, target);
    public static void ChangeSceneByEnterCopyMap(MapTarget target) => Begin(ChangeMapTypeEnum.Copy_Map, target);
    public static void ChangeSceneByEnterNpc(MapTarget target) => Begin(ChangeMapTypeEnum.Npc_Map, target);
    public static void ChangeSceneByShoes(MapTarget target) => Begin(ChangeMapTypeEnum.Shoes_Map, target);
    public static void ChangeSceneByReel(MapTarget target) => Begin(ChangeMapTypeEnum.Reel_Map, target);
    public static void ChangeSceneByLeaveCopy(MapTarget target) => Begin(ChangeMapTypeEnum.LeaveCopy_Map, target);
    public static void ChangeSceneByArena(MapTarget target) => Begin(ChangeMapTypeEnum.Arena_Map, target);
    public static void ChangeSceneByEnterActivityMap(MapTarget target) => Begin(ChangeMapTypeEnum.Activity_Map, target);
    public static void ChangeSceneByGuillCopy(MapTarget target) => Begin(ChangeMapTypeEnum.Guild_Copy_Map, target);

    internal static void Do(Stage stage)
    {
        foreach (var (when, _, action) in s_actions.ToArray())
            if (when == stage)
                try
                {
                    action();
                }
                // An exception in one feature must not abort the map change.
                catch (Exception error)
                {
                    Log.Exception(error);
                }
    }

    static async void Run(ChangeMapTypeEnum kind, MapTarget target)
    {
        CurrentMapType = kind;
        s_last = (kind, target);
        var change = s_running = new MapChange(kind, target);
        try
        {
            await change.Run();
        }
        // The old map is partly unloaded and the new one is not loaded: only a new login recovers from that.
        catch (Exception error)
        {
            Log.Exception(error);
            change.Leave("地图加载失败，请重新登录。");
        }
        finally
        {
            if (s_running == change)
                Close();
        }
    }

    static void Close()
    {
        s_running = null;
        GameGlobalData.instance.mapData.m_isChangingMap = false;
        if (s_next is not var (kind, target))
            return;
        s_next = null;
        Run(kind, target);
    }
}
