namespace Willowgate;

/// <summary>The component on the root of a window's template. A window's own controller derives from it; a
/// plain one is added if there is none.</summary>
public class UIPanelControl : MeshControllerBase
{
    readonly List<Panel> _panels = [];

    [Own] public Panel? m_panel => Owner.Get<Panel>();

    public Panel? GetUIPanel() => m_panel;

    /// <summary>All panels of the window, those of hidden parts too.</summary>
    public IReadOnlyList<Panel> GetUIPanels()
    {
        _panels.Clear();
        Owner.AllBelow(_panels);
        return _panels;
    }

    /// <summary>Called each time the window opens, once the template has loaded.</summary>
    public virtual void Show() { }

    public virtual void Hide() { }

    /// <summary>For close buttons of templates: closes the window that contains them.</summary>
    public void CloseUI() => UIManager.instance.CloseWindowOf(Owner);
}
