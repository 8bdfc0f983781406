namespace Engine;

/// <summary>Objects of the interface that have moved since the last layout: what they show must be redrawn. Those whose widget is a single
/// quad are not among them: `Sheet.Move` updates its vertices at once.</summary>
static class Moves
{
    static readonly List<SceneObject> s_moved = [];

    public static void Add(SceneObject at)
    {
        if (at.HasMoved)
            return;
        at.HasMoved = true;
        s_moved.Add(at);
    }

    public static void Settle()
    {
        foreach (var at in s_moved)
        {
            at.HasMoved = false;
            // A panel moves as a whole.
            if (at.Panel is null)
                Panels.Redraw(at);
        }
        s_moved.Clear();
    }

    public static void Reset()
    {
        foreach (var at in s_moved)
            at.HasMoved = false;
        s_moved.Clear();
    }
}
