using System.Runtime.InteropServices;

namespace Engine;

/// Objects of the interface that have moved since the last layout: their widgets must be drawn elsewhere.
sealed class Moves : ICrowdWork
{
    /// So many are worth the help of other threads, each of which takes some at a time.
    const int Many = 2000, PartSize = 500;

    static readonly Moves s_work = new();
    static readonly List<SceneObject> s_moved = [];
    [ThreadStatic] static Canvas? s_hand;

    public static void Add(SceneObject at)
    {
        Panels.Resized();
        if (at.HasMoved)
            return;
        at.HasMoved = true;
        s_moved.Add(at);
    }

    public static void Settle()
    {
        if (s_moved.Count >= Many)
            Crowd.Run(s_work, (s_moved.Count + PartSize - 1) / PartSize);
        foreach (var at in s_moved)
            if (at.HasMoved)
            {
                at.HasMoved = false;
                // A panel moves as a whole.
                if (at.Panel is null)
                    Panels.Redraw(at);
            }
        s_moved.Clear();
    }

    /// Widgets that stand alone are drawn at once; the others are left.
    void ICrowdWork.Do(int part)
    {
        var hand = s_hand ??= new();
        int from = part * PartSize;
        foreach (var at in CollectionsMarshal.AsSpan(s_moved).Slice(from, Math.Min(PartSize, s_moved.Count - from)))
            if (at.ChildCount == 0 && at.Panel is null && at.Widget is { Sheet: { } sheet } widget && sheet.Move(hand, widget))
                at.HasMoved = false;
    }

    public static void Reset()
    {
        foreach (var at in s_moved)
            at.HasMoved = false;
        s_moved.Clear();
    }
}
