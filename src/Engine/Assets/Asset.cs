namespace Engine;

/// Something loaded that many may share. It lives as long as somebody refers to it.
public abstract class Asset : Handle
{
    /// Path below the kind's folder, without ending.
    [Own] public string Name { get; internal set; } = "";

    /// Frees it at once; what still shows it draws nothing.
    public void Destroy()
    {
        if (!IsAlive)
            return;
        IsAlive = false;
        Free();
    }

    /// Gives back what the garbage collector does not know of. May come from its thread.
    private protected virtual void Free() { }

    public override string ToString() => $"{GetType().Name} {Name}";
}
