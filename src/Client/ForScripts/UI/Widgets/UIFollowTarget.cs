namespace Willowgate;

/// <summary>Keeps a widget over a world object, and hides it while that object is out of view.</summary>
public class UIFollowTarget : Component
{
    public SceneObject? target;
    public bool disableIfInvisible = true;

    bool _visible = true;

    protected virtual void OnUpdate(bool visible) { }

    protected override void OnLate()
    {
        if (target.Live() is not { } followed || Camera.For(followed) is not { } camera)
            return;
        var place = camera.WorldToView(followed.WorldPosition);
        bool inside = place is { X: > 0 and < 1, Y: > 0 and < 1 };
        SetVisible((camera.Orthographic || place.Z > 0) && (inside || !disableIfInvisible));
        if (_visible)
        {
            Owner.WorldPosition = Ui.ToWorld(new(place.X * Screen.Width, place.Y * Screen.Height));
            Owner.Position = Owner.Position with { Z = 0 };
        }
        OnUpdate(_visible);
    }

    void SetVisible(bool visible)
    {
        if (_visible == visible)
            return;
        _visible = visible;
        for (int i = 0; i < Owner.ChildCount; i++)
            Owner.Child(i).Active = visible;
    }
}

/// <summary>Lays a grid out again once its children are in place.</summary>
public sealed class UIGridRef : Component
{
    public Grid? m_grid;

    protected override void OnStart() => Ref(0);

    public void Ref(int _) => m_grid?.Request();
}
