namespace Willowgate;

/// <summary>The helpers of an object; a component among them is added when it is missing.</summary>
public static partial class SceneObjectExtension
{
    public static DataHelper GetDataExt(this SceneObject go) => go.GetOrAdd<DataHelper>();
    public static EventPumpHelper GetEventExt(this SceneObject go) => go.GetOrAdd<EventPumpHelper>();
    public static HookHelper GetHookExt(this SceneObject go) => go.GetOrAdd<HookHelper>();
    public static NavMeshHelper GetNavmeshExt(this SceneObject go) => go.GetOrAdd<NavMeshHelper>();
    public static PhysicHelper GetPhysicExt(this SceneObject go) => go.GetOrAdd<PhysicHelper>();
    public static ObjectDelays GetDelayExt(this SceneObject go) => new(go);
    public static ObjectTweens GetTweenExt(this SceneObject go) => new(go);
    public static ObjectAnimator GetAnimatorExt(this SceneObject go) => new(go);

    public static DataHelper GetDataExt(this Component component) => component.Owner.GetDataExt();
    public static EventPumpHelper GetEventExt(this Component component) => component.Owner.GetEventExt();
    public static HookHelper GetHookExt(this Component component) => component.Owner.GetHookExt();
    public static NavMeshHelper GetNavmeshExt(this Component component) => component.Owner.GetNavmeshExt();
    public static PhysicHelper GetPhysicExt(this Component component) => component.Owner.GetPhysicExt();
    public static ObjectDelays GetDelayExt(this Component component) => component.Owner.GetDelayExt();
    public static ObjectTweens GetTweenExt(this Component component) => component.Owner.GetTweenExt();
    public static ObjectAnimator GetAnimatorExt(this Component component) => component.Owner.GetAnimatorExt();
}

/// <summary>`DelayHelper`, `TweenHelper` and `AnimatorHelper`, bound to one object.</summary>
public readonly record struct ObjectDelays(SceneObject Owner)
{
    public void DelayDo(float seconds, Action action) => DelayHelper.DelayDo(Owner, seconds, action);
    public void DelayMsDo(float milliseconds, Action action) => DelayHelper.DelayMsDo(Owner, milliseconds, action);
    public void NextFrameDo(Action action) => DelayHelper.NextFrameDo(Owner, action);
    public void AfterFrameDo(int frames, Action action) => DelayHelper.AfterFrameDo(Owner, frames, action);
}

public readonly record struct ObjectTweens(SceneObject Owner)
{
    public void MoveTo(Vector3 to, float time, bool isLocal = true, Action? done = null) =>
        TweenHelper.MoveTo(Owner, to.X, to.Y, to.Z, time, isLocal, 0, done);
    public void RotateTo(Vector3 to, float time, Action? done = null) => TweenHelper.RotateTo(Owner, to.X, to.Y, to.Z, time, 0, done);
    public void ScaleTo(Vector3 to, float time, Action? done = null) => TweenHelper.ScaleTo(Owner, to.X, to.Y, to.Z, time, 0, done);
    public void LookTo(Vector3 at, float time, Action? done = null) => TweenHelper.LookTo(Owner, at.X, at.Y, at.Z, time, 0, done);
    public void MoveBy(Vector3 way, float speed, bool isLocal = true, Action? done = null) =>
        TweenHelper.MoveBy(Owner, way.X, way.Y, way.Z, speed, isLocal, 0, done);
    public void RotateBy(Vector3 way, float speed, Action? done = null) => TweenHelper.RotateBy(Owner, way.X, way.Y, way.Z, speed, 0, done);
    public void ScaleBy(Vector3 way, float speed, Action? done = null) => TweenHelper.ScaleBy(Owner, way.X, way.Y, way.Z, speed, 0, done);
    public void LookBy(Vector3 way, float speed, Action? done = null) => TweenHelper.LookBy(Owner, way.X, way.Y, way.Z, speed, 0, done);
    public void ShakePosition(Vector3 by, float time, bool isLocal = true, Action? done = null) =>
        TweenHelper.ShakePosition(Owner, by.X, by.Y, by.Z, time, isLocal, 0, done);
    public void ShakeRotation(Vector3 by, float time, Action? done = null) =>
        TweenHelper.ShakeRotation(Owner, by.X, by.Y, by.Z, time, 0, done);
    public void ShakeScale(Vector3 by, float time, Action? done = null) => TweenHelper.ShakeScale(Owner, by.X, by.Y, by.Z, time, 0, done);
}

public readonly record struct ObjectAnimator(SceneObject Owner)
{
    public void Play(string state, Action? ended = null) => AnimatorHelper.Play(Owner, state, ended: ended);
}

/// <summary>A base for components that use the helpers of their own object.</summary>
public class ViviriBehaviour : Component
{
    public ObjectDelays delay => Owner.GetDelayExt();
    public DataHelper data => Owner.GetDataExt();
    public EventPumpHelper eventPump => Owner.GetEventExt();
    public HookHelper hook => Owner.GetHookExt();
    public NavMeshHelper navmesh => Owner.GetNavmeshExt();
    public ObjectTweens tween => Owner.GetTweenExt();
    public ObjectAnimator animator => Owner.GetAnimatorExt();
}
