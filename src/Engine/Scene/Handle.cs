namespace Engine;

/// Base of everything that can be destroyed while others still refer to it: objects, components, assets.
public abstract class Handle
{
    static int s_last;

    /// Unique in a run.
    public int Id { get; } = Interlocked.Increment(ref s_last);

    /// False from the moment of destruction on.
    public bool IsAlive { get; internal set; } = true;

    internal Handle? CloneCopy;
}

public static class HandleExtensions
{
    /// The handle itself, or null when it is none or destroyed.
    public static T? Live<T>(this T? handle) where T : Handle => handle is { IsAlive: true } ? handle : null;
}
