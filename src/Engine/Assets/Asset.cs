namespace Engine;

/// A loaded, shareable resource. It lives as long as it is referenced.
public abstract class Asset : Handle
{
    /// Path below the kind's folder, without extension.
    [Own] public string Name { get; internal set; } = "";

    /// Frees it at once; anything that still uses it draws nothing.
    public void Destroy()
    {
        if (!IsAlive)
            return;
        IsAlive = false;
        Free();
    }

    /// Frees unmanaged memory. May be called from the finalizer thread.
    private protected virtual void Free() { }

    public override string ToString() => $"{GetType().Name} {Name}";
}
