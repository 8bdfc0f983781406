namespace Willowgate;

/// Says that the hero walks by himself.
public sealed class FindWaySign : Component
{
    [Field] SceneObject view = null!;

    protected override void OnCreated()
    {
        view.Active = false;
        UIEventManager.instance.Hear<bool>(true, UIEventEnum.FindWayShow, Show);
    }

    protected override void OnDestroyed() => UIEventManager.instance.Hear<bool>(false, UIEventEnum.FindWayShow, Show);

    void Show(bool on) => view.Active = on;
}
