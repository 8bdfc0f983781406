namespace Willowgate;

public static class ResMan
{
    /// <summary>The loaders log each synchronous load.</summary>
    public static bool IOLog { get; set; } = true;

    /// <summary>No scene object is loaded by path: a story's actors must already be in the scene.</summary>
    public static SceneObject? LoadSceneObject(string path) => null;
}
