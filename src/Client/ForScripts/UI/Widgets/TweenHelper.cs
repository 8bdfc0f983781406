namespace Willowgate;

/// <summary>Tweens an object's position, rotation or scale, then calls back. The "By" forms have
/// the same target, but take a speed.</summary>
public static class TweenHelper
{
    public static void MoveTo(SceneObject obj, float x, float y, float z, float time, bool isLocal, float delay, Action? done) =>
        Begin(obj, isLocal ? TweenOf.Position : TweenOf.World, new(x, y, z), time, delay, done);

    public static void RotateTo(SceneObject obj, float x, float y, float z, float time, float delay, Action? done) =>
        Begin(obj, TweenOf.Angles, new(x, y, z), time, delay, done);

    public static void ScaleTo(SceneObject obj, float x, float y, float z, float time, float delay, Action? done) =>
        Begin(obj, TweenOf.Scale, new(x, y, z), time, delay, done);

    public static void LookTo(SceneObject obj, float x, float y, float z, float time, float delay, Action? done) =>
        Begin(obj, TweenOf.Look, new(x, y, z), time, delay, done);

    public static void MoveBy(SceneObject obj, float x, float y, float z, float speed, bool isLocal, float delay, Action? done) =>
        MoveTo(obj, x, y, z, Tween.Seconds(isLocal ? obj.Position : obj.WorldPosition, new(x, y, z), speed), isLocal, delay, done);

    public static void RotateBy(SceneObject obj, float x, float y, float z, float speed, float delay, Action? done) =>
        RotateTo(obj, x, y, z, Tween.Seconds(obj.Angles, new(x, y, z), speed), delay, done);

    public static void ScaleBy(SceneObject obj, float x, float y, float z, float speed, float delay, Action? done) =>
        ScaleTo(obj, x, y, z, Tween.Seconds(obj.Scale, new(x, y, z), speed), delay, done);

    /// <summary>The speed is in degrees a second.</summary>
    public static void LookBy(SceneObject obj, float x, float y, float z, float speed, float delay, Action? done)
    {
        var way = new Vector3(x, y, z) - obj.WorldPosition;
        float degrees = float.RadiansToDegrees(MathF.Atan2(Vector3.Cross(obj.Forward, way).Length(), Vector3.Dot(obj.Forward, way)));
        LookTo(obj, x, y, z, speed > 0 ? degrees / speed : 0, delay, done);
    }

    /// <summary>Amounts that are not local are in world units.</summary>
    public static void ShakePosition(SceneObject obj, float x, float y, float z, float time, bool isLocal, float delay, Action? done) =>
        BeginShake(obj, TweenOf.ShakePosition, InParent(obj, new(x, y, z), isLocal), time, delay, done);

    public static void ShakeRotation(SceneObject obj, float x, float y, float z, float time, float delay, Action? done) =>
        BeginShake(obj, TweenOf.ShakeAngles, new(x, y, z), time, delay, done);

    public static void ShakeScale(SceneObject obj, float x, float y, float z, float time, float delay, Action? done) =>
        BeginShake(obj, TweenOf.ShakeScale, new(x, y, z), time, delay, done);

    /// <summary>All three at once. The callback comes after `time` real seconds, whatever the delay.</summary>
    public static void Shake(SceneObject obj, Vector3 position, Vector3 rotation, Vector3 scale, float time, bool isLocal, float delay,
        Action? done)
    {
        BeginShake(obj, TweenOf.ShakePosition, InParent(obj, position, isLocal), time, delay, null);
        BeginShake(obj, TweenOf.ShakeAngles, rotation, time, delay, null);
        BeginShake(obj, TweenOf.ShakeScale, scale, time, delay, null);
        DelayHelper.DelayDo(obj, time, done);
    }

    static Vector3 InParent(SceneObject obj, Vector3 amounts, bool isLocal) =>
        !isLocal && obj.Parent is { } parent ? parent.ToLocal(parent.WorldPosition + amounts) : amounts;

    static void BeginShake(SceneObject obj, TweenOf of, Vector3 amounts, float time, float delay, Action? done)
    {
        if (amounts == Vector3.Zero)
            DelayHelper.DelayDo(obj, time, done);
        else
            Begin(obj, of, amounts, time, delay, done);
    }

    static void Begin(SceneObject obj, TweenOf of, Vector3 to, float time, float delay, Action? done)
    {
        var tween = Tween.Begin(obj, of, to, time);
        tween.Delay = delay;
        tween.Ended.Clear();
        if (done is not null)
            tween.Ended.Add(done);
    }
}
