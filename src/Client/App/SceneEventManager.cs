namespace Willowgate;

public enum SceneEventEnum
{
    SceneChange,
    SceneChangeStart,

    /// The new map is loaded and the hero is on it.
    SceneChangeOver,

    LoadMapOver,
    SceneChoiceRole_Animation_Start,
    SceneChoiceRole_Animation_Over,

    /// int, int
    Camera_Shake,

    /// float
    Camera_Zoom,

    /// int map
    ShowMap,

    showMiniMap,

    /// bool
    Camera_Gray,

    /// bool
    ShowPlayerMesh,

    ShowPlayerTypeChange,
    StopJoyControl,
    StartJoyControl,
    StartSkillControl,
    StopSkillControl,
    CloseClickScreen,

    /// bool
    PosionControl,

    SkillLock,
}

/// The event bus for scenes and maps.
[Scripted]
public sealed class SceneEventManager : EventControler<SceneEventEnum>
{
    public static SceneEventManager instance => SingleInstance<SceneEventManager>.instance;
}
