namespace Willowgate;

/// Moves, turns and sizes an object for a time, then calls back.
public static class TweenHelper
{
    public static void MoveTo(SceneObject obj, float x, float y, float z, float time, bool isLocal, float delay, Action? done) =>
        Begin(obj, isLocal ? TweenOf.Position : TweenOf.World, new(x, y, z), time, delay, done);

    public static void RotateTo(SceneObject obj, float x, float y, float z, float time, float delay, Action? done) =>
        Begin(obj, TweenOf.Angles, new(x, y, z), time, delay, done);

    public static void ScaleTo(SceneObject obj, float x, float y, float z, float time, float delay, Action? done) =>
        Begin(obj, TweenOf.Scale, new(x, y, z), time, delay, done);

    static void Begin(SceneObject obj, TweenOf of, Vector3 to, float time, float delay, Action? done)
    {
        var tween = Tween.Begin(obj, of, to, time);
        tween.Delay = delay;
        tween.Ended.Clear();
        if (done is not null)
            tween.Ended.Add(done);
    }
}
