namespace Willowgate;

/// <summary>Shows the ground when the player is on a map, and hides it when this object is hidden.</summary>
public sealed class MapShowAndHide : Component
{
    public SceneObject? map;

    protected override void OnCreated()
    {
        map ??= SceneObject.Find("Map");
        ListenAlways(SceneEventManager.instance, SceneEventEnum.ShowMap, Show);
    }

    protected override void OnDisabled() => SetShown(false);

    void Show(int _) => SetShown(true);

    void SetShown(bool on)
    {
        if (map.Live() is { } ground)
            ground.Active = on;
    }
}
