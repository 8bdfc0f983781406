namespace Willowgate;

/// Says that the hero walks by himself.
public sealed class FindWaySign : Component
{
    [Field] SceneObject view = null!;

    protected override void OnCreated()
    {
        view.Active = false;
        ListenAlways(UIEventEnum.FindWayShow, Show);
    }

    void Show(bool on) => view.Active = on;
}
