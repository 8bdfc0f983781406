namespace Willowgate.Gallery;

/// The place on which a scene is built.
static class Stage
{
    /// An empty one: in the interface, or on the ground before a camera like the game's.
    public static SceneObject Build(bool world)
    {
        var root = new SceneObject("UI Root") { Layer = 5 };
        root.Add<UiRoot>();
        var camera = new SceneObject("Camera", root) { Layer = 5 }.Add<Camera>();
        (camera.Orthographic, camera.Size, camera.Near, camera.Far, camera.Clear) = (true, 1, -10, 10, Clear.Colour);
        return new("stage", root) { Layer = 5 };
    }
}
