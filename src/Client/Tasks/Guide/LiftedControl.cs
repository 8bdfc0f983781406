namespace Willowgate;

/// <summary>An object that is drawn above the guide's mask and can be pressed there. `Restore` undoes exactly what lifting did.</summary>
sealed class LiftedControl
{
    public const int GuideLayer = 11;

    readonly int _layer;
    readonly Panel? _addedPanel;

    public LiftedControl(SceneObject target)
    {
        Target = target;
        _layer = target.Layer;
        // A panel of its own takes it out of its list's clipping, and out of the order of its window.
        if (target.Get<Panel>() is null && target.Get<IUIPanel>() is null)
            _addedPanel = target.Add<Panel>();
        target.SetLayer(GuideLayer);
    }

    public SceneObject Target { get; }

    public void Restore()
    {
        _addedPanel.Live()?.DestroyNow();
        Target.Live()?.SetLayer(_layer);
    }
}
