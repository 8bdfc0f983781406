using System.Numerics;

namespace Engine;

/// An object in space that is drawn part by part: a mesh, a particle system.
public abstract class Visual : Component, IPoseWatcher
{
    Vector3 _centre;
    float _radius;
    bool _moved = true, _inView;

    /// In world space.
    [Own] public abstract Bounds Bounds { get; }

    /// Some camera saw it when the last frame was drawn.
    [Own] public bool InView => _inView;

    /// It has come into view (true) or left it.
    public Signal<bool> InViewChanged { get; } = new();

    /// It is under an interface root and is drawn with its panel.
    internal bool IsInterface { get; private set; }

    /// Looks up its parents again.
    internal virtual void FindPlace() => IsInterface = Owner.Above<UiRoot>() is not null;

    /// The frame in which it was last seen.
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

    /// Its bounds have changed.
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
