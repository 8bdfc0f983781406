namespace Willowgate;

/// <summary>Offsets the depths of a window's panels. `WindowOrder` orders whole windows.</summary>
public sealed class UIDepthControl : SingleInstance<UIDepthControl>
{
    public const int INIT_DEPTH = 1;

    public int CURRENT_MAX_DEPTH = INIT_DEPTH;

    public void ClearDepth() => CURRENT_MAX_DEPTH = INIT_DEPTH;
    public int checkDepth(SceneObject go) => CURRENT_MAX_DEPTH;

    /// <summary>Returns the greatest depth afterwards, at least 0.</summary>
    public int offsetDepth(UIPanelControl go, int depth)
    {
        int greatest = 0;
        foreach (var panel in go.GetUIPanels())
        {
            panel.Depth += depth;
            greatest = Math.Max(greatest, panel.Depth);
        }
        return greatest;
    }

    public void recaverDepth(UIPanelControl go, int depth) => offsetDepth(go, -depth);
}
