namespace Willowgate;

/// <summary>Shortcuts for tweens and for converting between screen and interface positions.</summary>
public static class UICommonMethod
{
    public static Tween TweenPositionBegin(SceneObject go, float duration, Vector3 target, Repeat state) =>
        Begin(go, TweenOf.Position, target, duration, state);
    public static Tween TweenRotationBegin(SceneObject go, float duration, Vector3 target, Repeat state) =>
        Begin(go, TweenOf.Angles, target, duration, state);
    public static Tween TweenScaleBegin(SceneObject go, float duration, Vector3 target, Repeat state) =>
        Begin(go, TweenOf.Scale, target, duration, state);

    static Tween Begin(SceneObject go, TweenOf of, Vector3 target, float duration, Repeat state)
    {
        var tween = Tween.Begin(go, of, target, duration);
        tween.Repeat = state;
        return tween;
    }

    /// <summary>Fades every active widget on an object and below it to the same alpha.</summary>
    public static Tween? TweenAlphaBegin(SceneObject go, float duration, float a)
    {
        var widgets = new List<Widget>();
        go.AllBelow(widgets, inactive: false);
        Tween? first = null;
        foreach (var widget in widgets)
        {
            var tween = Tween.Begin(widget.Owner, TweenOf.Alpha, a, duration);
            first ??= tween;
        }
        return first;
    }

    public static Tween TweenAlphaBegin(SceneObject obj, float duration, float alpha, Repeat state)
    {
        var tween = Tween.Begin(obj, TweenOf.Alpha, alpha, duration);
        tween.Repeat = state;
        return tween;
    }

    public static void TweenColorBegin(SceneObject go, float duration, float a) => TweenAlphaBegin(go, duration, a);

    public static Vector3 GetWorldPos(Vector2 screenPos) => Ui.ToWorld(screenPos);
    public static Vector3 GetScreenPos(Vector3 pos) => new(Ui.ToScreen(pos), 0);
    public static void SetLayer(SceneObject sender, int layer) => sender.SetLayer(layer);
}
