namespace Engine;

/// <summary>Maps originals to their copies while a tree is being cloned.</summary>
static class CloneMap
{
    /// <summary>The copy of a handle inside the tree that is being copied; a handle from outside maps to itself.</summary>
    public static T Of<T>(T handle) where T : Handle => handle.CloneCopy as T ?? handle;
}
