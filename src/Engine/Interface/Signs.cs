namespace Engine;

/// Panels in the world: names and bars over heads.
static class Signs
{
    /// How many pixels of the screen a unit of a sign takes, more or less.
    public static float PixelsPerUnit(SceneObject at) => 1;
}
