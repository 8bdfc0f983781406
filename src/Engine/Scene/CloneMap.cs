namespace Engine;

/// Maps originals to their copies while a tree is being cloned.
static class CloneMap
{
    /// The copy of a handle inside the tree that is being copied; a handle from outside maps to itself.
    public static T Of<T>(T handle) where T : Handle => handle.CloneCopy as T ?? handle;
}
