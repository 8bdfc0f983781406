using System.Runtime.CompilerServices;

namespace Willowgate;

/// Entering the world and every change of map. One runs at a time; the latest that is asked for meanwhile comes next.
public static class SceneHelper
{
    static readonly List<(Stage Stage, int Folder, Action Work)> s_works = [];
    static MapChange? s_running;
    static (ChangeMapTypeEnum Kind, MapTarget Target)? s_next;

    /// The kind of the change that was begun last.
    public static ChangeMapTypeEnum CurrentMapType { get; private set; }

    /// `m_type` of the map that is shown.
    public static int s_currentMapType { get; internal set; }

    /// A change is under way.
    public static bool bIsChangeScene => s_running is not null;

    /// The server was told that the player is on the new map, and has not yet said so itself.
    internal static bool IsUnconfirmed { get; set; }

    /// What the camera follows.
    internal static SceneObject? Followed { get; private set; }

    /// Does its part at this point of every change of map; the same work counts once. Within a stage the folders take
    /// their turns in the order of `Folders`.
    public static void At(Stage stage, Action work, [CallerFilePath] string caller = "")
    {
        if (s_works.Exists(known => known.Stage == stage && known.Work == work))
            return;
        int folder = Folders.OfFile(caller);
        int after = s_works.FindLastIndex(known => known.Folder <= folder);
        s_works.Insert(after + 1, (stage, folder, work));
    }

    /// What the server is told at the end of this kind of change, where a later folder knows more of it.
    public static void ConfirmWith(ChangeMapTypeEnum kind, Func<MapTarget, IMessage> request) =>
        MapChangeKind.All[kind] = MapChangeKind.All[kind] with { Request = request };

    /// The hero hands himself over in stage `Hero`: the camera goes with him.
    public static void Follow(SceneObject target) => Followed = target;

    /// Begins a change, or has it wait for the one that runs. Who enters the game waits for nobody.
    public static void Begin(ChangeMapTypeEnum kind, MapTarget target)
    {
        if (kind == ChangeMapTypeEnum.Enter_Game)
            End();
        if (s_running is null)
            Run(kind, target);
        else
            s_next = (kind, target);
    }

    /// Whatever runs or waits is over: the role has left the world.
    public static void End()
    {
        s_running?.End();
        (s_running, s_next, s_currentMapType, IsUnconfirmed) = (null, null, 0, false);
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
        foreach (var (when, _, work) in s_works.ToArray())
            if (when == stage)
                try
                {
                    work();
                }
                // One feature's mistake must not keep the player between two maps.
                catch (Exception error)
                {
                    Log.Exception(error);
                }
    }

    static async void Run(ChangeMapTypeEnum kind, MapTarget target)
    {
        CurrentMapType = kind;
        var change = s_running = new MapChange(kind, target);
        try
        {
            await change.Run();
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
