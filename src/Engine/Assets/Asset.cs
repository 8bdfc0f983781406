namespace Engine;

/// <summary>A loaded, shareable resource. It lives as long as it is referenced.</summary>
public abstract class Asset : Handle
{
    /// <summary>Path below the kind's folder, without extension.</summary>
    [Own] public string Name { get; internal set; } = "";

    /// <summary>Frees it at once; anything that still uses it draws nothing.</summary>
    public void Destroy()
    {
        if (!IsAlive)
            return;
        IsAlive = false;
        Free();
    }

    /// <summary>Frees unmanaged memory. May be called from the finalizer thread.</summary>
    private protected virtual void Free() { }

    public override string ToString() => $"{GetType().Name} {Name}";
}
