using System.Numerics;

namespace Engine;

/// <summary>The second half of a double click acts on what was clicked, or on nothing: a list may have closed up since,
/// a window may have opened or closed, a button may have changed its caption. A press for a window that has just closed
/// by itself acts on nothing, too.</summary>
static class LastClick
{
    /// <summary>Interface units by which the second half may miss the first.</summary>
    const float Reach = 30;

    /// <summary>After a click that has sent something, the same object takes no other one for so long. It is shorter than a slow double
    /// click, so that whoever wants a deed ten times can press on.</summary>
    const double PauseSeconds = 0.35;

    /// <summary>For so long after a window has closed by itself, whoever presses where it had a button was about to press that. And whoever
    /// has closed it by a click, and presses there again, does not mean what has appeared below it since; after a press on its exit, he
    /// means nothing below it but another exit.</summary>
    const double ClosedSeconds = 1;

    /// <summary>The buttons of the windows that have closed by themselves, when, and until when a press there means them.</summary>
    static readonly List<(Box Box, double At, double Until)> s_closed = [];

    /// <summary>When the last click has closed the window that it was in, and that window's order.</summary>
    static (double At, int Order) s_closedByClick = (double.NegativeInfinity, 0);

    static readonly List<object> s_shown = [];
    static SceneObject? s_target;
    static string? s_caption;
    static Vector2 s_at;
    static double s_time = double.NegativeInfinity;

    /// <summary>It has sent something.</summary>
    public static bool IsFinal { get; set; }

    static bool IsWithin(double seconds) => Clock.Real < s_time + seconds;

    /// <summary>`target` is null for a click on the world.</summary>
    public static void Remember(SceneObject? target, Vector2 at)
    {
        (s_target, s_at, s_time, IsFinal) = (target, at, Clock.Real, false);
        s_closedByClick.At = double.NegativeInfinity;
        s_caption = CaptionOf(target);
        s_shown.Clear();
        for (var place = target; place is not null; place = place.Parent)
            if (place.Subject is { } shown)
                s_shown.Add(shown);
    }

    public static void OnClosed(SceneObject window)
    {
        bool hasClicked = IsWithin(ClosedSeconds);
        if (hasClicked && s_target?.Above<PanelGroup>()?.Owner == window)
            s_closedByClick = (Clock.Real, OrderOf(window));
        bool isPlayersDeed = hasClicked || Input.TouchCount > 0 || Input.State.WentDown.Contains(true);
        if (isPlayersDeed)
            return;
        s_closed.RemoveAll(static button => Clock.Real >= button.Until);
        List<Box> boxes = [];
        foreach (var child in window.Children)
            child.AllBelow(boxes, inactive: false);
        foreach (var box in boxes)
            if (box.Owner.Get<Button>() is not null && !CoversScreen(box))
                s_closed.Add((box, Clock.Real, Clock.Real + ClosedSeconds));
    }

    static bool IsRecent(double closedAt) => Clock.Real < closedAt + ClosedSeconds;

    /// <summary>Nobody aims at a mask: he presses what shows now that it is gone.</summary>
    static bool CoversScreen(Box box) => Reaches(box, Vector2.Zero) && Reaches(box, new(Screen.Width, Screen.Height));

    /// <summary>One that ends exactly at the border counts, too.</summary>
    static bool Reaches(Box box, Vector2 corner) => box.Holds(Ui.ToWorld(corner), margin: 1);

    /// <summary>Whether a press there acts: there was no click just now, or the same thing is still there; and
    /// no button has just gone above it.</summary>
    public static bool Allows(SceneObject? target, Vector2 at) => !HadButtonBefore(target, at)
        && (!IsTooSoon(target) || (at - s_at).Length() * (Ui.Root?.UnitsPerPixel ?? 1) > Reach
            || target == s_target && ShowsTheSame(target));

    /// <summary>Whoever presses twice means with the second press what he meant with the first, which came too late. If he
    /// goes on, he means what he sees.</summary>
    public static void Refuse(Vector2 at)
    {
        for (int i = 0; i < s_closed.Count; i++)
            if (s_closed[i] is var (box, closedAt, until) && IsRecent(closedAt) && box.Contains(at))
                s_closed[i] = (box, closedAt, Math.Max(until, Clock.Real + Ui.DoubleClickSeconds));
    }

    /// <summary>What has opened over the closed window is not meant: the player sees it.</summary>
    static bool HadButtonBefore(SceneObject? target, Vector2 at) => s_closed.Exists(button => Clock.Real < button.Until
        && !button.Box.Owner.ActiveInScene && button.Box.Contains(at) && OrderOf(button.Box.Owner) >= OrderOf(target));

    static bool IsTooSoon(SceneObject? target) => IsWithin(Ui.DoubleClickSeconds) || (IsRecent(s_closedByClick.At)
        && target?.Above<PanelGroup>() is { } group && group.Order < s_closedByClick.Order
        && (IsExit(s_target) ? !IsExit(target) : group.ShownAt >= s_closedByClick.At));

    static bool IsExit(SceneObject? target) => target?.Get<Button>() is { IsExit: true };

    static int OrderOf(SceneObject? o) => o?.Above<PanelGroup>()?.Order ?? int.MinValue;

    public static bool IsRepeated(SceneObject target) => IsFinal && target == s_target && IsWithin(PauseSeconds);

    static bool ShowsTheSame(SceneObject? target)
    {
        int count = 0;
        for (var place = target; place is not null; place = place.Parent)
            if (place.Subject is { } shown && (count == s_shown.Count || !s_shown[count++].Equals(shown)))
                return false;
        return count == s_shown.Count && s_caption == CaptionOf(target);
    }

    static string? CaptionOf(SceneObject? target) => target?.Get<Button>()?.Caption.Live()?.Text;

    public static void Forget()
    {
        s_target = null;
        s_time = s_closedByClick.At = double.NegativeInfinity;
        s_shown.Clear();
        s_closed.Clear();
    }
}
