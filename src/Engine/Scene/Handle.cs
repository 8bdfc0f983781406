namespace Engine;

/// <summary>Base of everything that can be destroyed while others still refer to it: objects, components, assets.</summary>
public abstract class Handle
{
    static int s_last;

    /// <summary>Unique in a run.</summary>
    public int Id { get; } = Interlocked.Increment(ref s_last);

    /// <summary>False from the moment of destruction on.</summary>
    public bool IsAlive { get; internal set; } = true;

    internal Handle? CloneCopy;
}

public static class HandleExtensions
{
    /// <summary>The handle itself, or null when it is none or destroyed.</summary>
    public static T? Live<T>(this T? handle) where T : Handle => handle is { IsAlive: true } ? handle : null;
}
