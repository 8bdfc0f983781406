namespace Willowgate;

/// The view of the map. It goes with the hero and stops at the map's rim.
public sealed class CameraAngleFollowMgr : Component
{
    public void SetTag(SceneObject target) { }
    public void ShakeStart(int ms, int range) { }
}
