namespace Willowgate;

/// <summary>A window that the manager knows, shown or hidden.</summary>
sealed class WindowEntry(string key, WindowAttribute row, IUIPanel panel)
{
    bool _hasTemplate;

    public string Key => key;
    public WindowAttribute Row => row;
    public IUIPanel Panel => panel;

    public SceneObject Object { get; } = panel.GetSceneObject();
    public PanelGroup Group { get; } = Gather(panel.GetSceneObject());

    public bool IsAlive => Object.IsAlive;
    public bool IsOpen => Object.IsAlive && Object.Active;
    public bool CoversAll => Object.ActiveInScene && panel.IsShield();

    /// <summary>A window that could never be drawn must not be shown, since nobody could close it.</summary>
    public bool HasTemplate => _hasTemplate = _hasTemplate || UnitTemplates.Exists(ResourceType.UIRes, row.Template ?? key);

    /// <summary>Widgets outside the template's panels get a panel, so that they do not join one that windows share.</summary>
    static PanelGroup Gather(SceneObject window)
    {
        window.GetOrAdd<Panel>();
        return window.GetOrAdd<PanelGroup>();
    }
}
