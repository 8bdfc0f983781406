namespace Willowgate.Gallery;

/// The place on which a scene is built.
static class Stage
{
    /// An empty one: in the interface, or on the ground before a camera like the game's.
    public static SceneObject Build(bool world) => new("stage");
}
