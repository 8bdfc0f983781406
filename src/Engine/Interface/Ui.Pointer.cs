using System.Numerics;

namespace Engine;

public static partial class Ui
{
    /// <summary>For so long after a click, as on most desktops, a press at its place counts only if
    /// the same thing still lies there.</summary>
    public const double DoubleClickSeconds = 0.5;

    /// <summary>For so long after something has appeared by itself, a press there is still meant for what was there before.</summary>
    const double LatePressSeconds = 0.4;

    /// <summary>While set, only the top layer receives pointer input.</summary>
    public static bool OnlyTop { get; set; }

    /// <summary>The topmost object under the pointer, or none.</summary>
    public static SceneObject? Hovered => Pointer.Hovered.Live();

    /// <summary>The object that was pressed last.</summary>
    public static SceneObject? Selected => Pointer.Selected.Live();

    /// <summary>The touch of the event that is being handled.</summary>
    public static Touch Touch => Pointer.Touch;

    /// <summary>What happens now follows at once from a click.</summary>
    public static bool IsClicking => Pointer.IsClicking;

    /// <summary>Whether a press there acts: it is not the second half of a double click whose target has gone or changed.</summary>
    public static bool TakesPress(Vector2 screenPoint) => LastClick.Allows(Top(screenPoint), screenPoint);

    /// <summary>Whether the press that is being handled came too late for what was there until that moment.</summary>
    public static bool IsLatePress(double appearedAt) => Pointer.PressedAt < appearedAt + LatePressSeconds;

    /// <summary>For whatever a double click must not do twice: the object whose click is being handled
    /// takes no other one for a moment.</summary>
    public static void RefuseRepeat() => Pointer.RefuseRepeat();

    /// <summary>The click that is being handled is no first half of a double click: the next press means what then lies there.</summary>
    public static void EndDoubleClick() => LastClick.Forget();

    /// <summary>The object's listener; added if missing.</summary>
    public static Listener Listen(SceneObject o) => o.GetOrAdd<Listener>();

    /// <summary>All boxes at a point of the screen, the topmost first, added to the caller's list. Bit n of the mask = layer n.</summary>
    public static void Hits(Vector2 screenPoint, int mask, List<Box> into)
    {
        Vector3 point = ToWorld(screenPoint);
        var sheets = Panels.Sheets;
        for (int i = sheets.Count - 1; i >= 0 && !(OnlyTop && !sheets[i].IsTop); i--)
            foreach (var box in sheets[i].Panel.Boxes)
                if ((mask & 1 << box.Owner.Layer) != 0 && HitsBox(box, sheets[i], point, 0) && Shows(sheets[i].Panel, screenPoint))
                    into.Add(box);
    }

    /// <summary>The topmost object at a point. The pressed one has a margin, since buttons shrink while pressed.</summary>
    public static SceneObject? Top(Vector2 screenPoint, SceneObject? held = null)
    {
        Vector3 point = ToWorld(screenPoint);
        var sheets = Panels.Sheets;
        for (int i = sheets.Count - 1; i >= 0 && !(OnlyTop && !sheets[i].IsTop); i--)
            foreach (var box in sheets[i].Panel.Boxes)
                if (HitsBox(box, sheets[i], point, box.Owner == held ? 10 : 0))
                {
                    if (Shows(sheets[i].Panel, screenPoint))
                        return box.Owner;
                    break;
                }
        return null;
    }

    static bool HitsBox(Box box, Sheet sheet, Vector3 point, float margin) =>
        box.Owner.Layer == Panels.TopLayer == sheet.IsTop && box.Holds(point, margin);

    static bool Shows(Panel panel, Vector2 screenPoint) => !panel.CutRect(out var cut) || cut.Contains(screenPoint);
}
