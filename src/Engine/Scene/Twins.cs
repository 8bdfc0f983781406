namespace Engine;

/// While a tree is being copied, each original knows its copy.
static class Twins
{
    /// The copy of a handle inside the tree that is being copied; a handle from outside is its own.
    public static T Of<T>(T handle) where T : Handle => handle.Twin as T ?? handle;
}
