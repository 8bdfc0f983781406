using System.Numerics;

namespace Engine;

/// <summary>An object in space that is drawn part by part: a mesh, a particle system.</summary>
public abstract class Visual : Component, IPoseWatcher
{
    Vector3 _centre;
    float _radius;
    bool _moved = true, _inView;

    /// <summary>In world space.</summary>
    [Own] public abstract Bounds Bounds { get; }

    /// <summary>Some camera saw it when the last frame was drawn.</summary>
    [Own] public bool InView => _inView;

    /// <summary>It has come into view (true) or left it.</summary>
    public Signal<bool> InViewChanged { get; } = new();

    /// <summary>It is under an interface root and is drawn with its panel.</summary>
    internal bool IsInterface { get; private set; }

    /// <summary>Looks up its parents again.</summary>
    internal virtual void FindPlace() => IsInterface = Owner.Above<UiRoot>() is not null;

    /// <summary>The frame in which it was last seen.</summary>
    internal long SeenIn;

    internal abstract int PartCount { get; }
    internal abstract int QueueOf(int part);
    internal abstract void Draw(DrawList into, int part, in Frustum frustum);

    protected override void OnEnabled()
    {
        Visuals.Add(this);
        Panels.Invalidate(Panels.Around(Owner));
    }

    protected override void OnDisabled()
    {
        Visuals.Remove(this);
        Panels.Invalidate(Panels.Around(Owner));
        SetInView(false);
    }

    void IPoseWatcher.PoseChanged() => _moved = true;

    /// <summary>Its bounds have changed.</summary>
    private protected void Resized() => _moved = true;

    internal Vector3 Centre
    {
        get
        {
            if (_moved)
                Measure();
            return _centre;
        }
    }

    internal bool IsSeen(in Frustum frustum) => frustum.Intersects(Centre, _radius);

    void Measure()
    {
        // Reading the matrix also subscribes to the next move.
        _ = Owner.Matrix;
        _moved = false;
        var bounds = Bounds;
        _centre = bounds.Centre;
        _radius = bounds.Min.X > bounds.Max.X ? 0 : bounds.Size.Length() / 2;
    }

    internal void SetInView(bool value)
    {
        if (_inView == value)
            return;
        _inView = value;
        InViewChanged.Raise(Owner, value);
    }
}
