namespace Willowgate;

/// The component on the root of a window's template. A window's own controller derives from it; a plain one is added if there is none.
public class UIPanelControl : MeshControllerBase
{
    readonly List<Panel> _panels = [];

    [Own] public Panel? m_panel => Owner.Get<Panel>();

    public Panel? GetUIPanel() => m_panel;

    /// All panels of the window, those of hidden parts too.
    public IReadOnlyList<Panel> GetUIPanels()
    {
        _panels.Clear();
        Owner.AllBelow(_panels);
        return _panels;
    }

    /// Called each time the window opens, once the template has loaded.
    public virtual void Show() { }

    public virtual void Hide() { }

    /// For close buttons of templates: closes the window that contains them.
    public void CloseUI() => UIManager.instance.CloseWindowOf(Owner);
}
