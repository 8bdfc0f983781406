using System.Runtime.CompilerServices;

namespace Willowgate;

/// Entering the world and every change of map.
public static class SceneHelper
{
    /// The kind of the change that was begun last.
    public static ChangeMapTypeEnum CurrentMapType { get; private set; }

    /// `CommonEnum.Map_Type` of the map that is shown.
    public static int s_currentMapType { get; private set; }

    /// A change is under way.
    public static bool bIsChangeScene { get; private set; }

    /// Does its part at this point of every change of map. Within a stage the folders take their turns as `Client` lists them.
    public static void At(Stage stage, Action work, [CallerFilePath] string caller = "") { }

    /// What the camera follows; the hero hands himself over in stage `Hero`.
    public static void Follow(SceneObject target) { }

    /// Begins a change, or has it wait for the one that runs.
    public static void Begin(ChangeMapTypeEnum kind, MapTarget target) => CurrentMapType = kind;

    public static void ChangeScene() => Begin(ChangeMapTypeEnum.Enter_Game, new(GameGlobalData.instance.mapData.m_mapID));
}
