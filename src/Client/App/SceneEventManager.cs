namespace Willowgate;

public enum SceneEventEnum
{
    SceneChange,
    SceneChangeStart,

    /// <summary>The new map is loaded and the hero is on it.</summary>
    SceneChangeOver,

    LoadMapOver,
    SceneChoiceRole_Animation_Start,
    SceneChoiceRole_Animation_Over,

    /// <summary>int, int</summary>
    Camera_Shake,

    /// <summary>float</summary>
    Camera_Zoom,

    /// <summary>int map</summary>
    ShowMap,

    showMiniMap,

    /// <summary>bool</summary>
    Camera_Gray,

    /// <summary>bool</summary>
    ShowPlayerMesh,

    ShowPlayerTypeChange,
    StopJoyControl,
    StartJoyControl,
    StartSkillControl,
    StopSkillControl,
    CloseClickScreen,

    /// <summary>bool</summary>
    PosionControl,

    SkillLock,
}

/// <summary>The event bus for scenes and maps.</summary>
[Scripted]
public sealed class SceneEventManager : EventControler<SceneEventEnum>
{
    public static SceneEventManager instance => SingleInstance<SceneEventManager>.instance;
}
