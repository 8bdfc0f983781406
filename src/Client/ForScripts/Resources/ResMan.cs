namespace Willowgate;

public static class ResMan
{
    /// The loaders log each synchronous load.
    public static bool IOLog { get; set; } = true;

    /// No scene object is loaded by path: a story's actors must already be in the scene.
    public static SceneObject? LoadSceneObject(string path) => null;
}
