namespace Willowgate;

/// <summary>The data passed to a window; some windows have their own subclass.</summary>
public class UIDataInfoBase : GameUnitBaseInfo;

/// <summary>A window: an object of its own that loads the template of its name when it is first shown. Data given before that are kept by
/// the window until `MeshSetOver`.</summary>
public abstract class UIPanelBase<T, U> : GameUnitBase<T, U>, IUIPanel where T : UIPanelControl, new() where U : UIDataInfoBase, new()
{
    const int UILayer = 5;

    /// <summary>Its controller's `Show` has run since the window was last hidden.</summary>
    protected bool m_isMeshSetOver { get; private set; }
    protected bool m_isShow { get; private set; } = true;

    WindowAttribute Row => WindowKind.Of(GetType()).Row;

    /// <summary>The name of its template.</summary>
    protected virtual string Template => WindowKind.Of(GetType()).Template;

    protected override void OnCreated()
    {
        Owner.Layer = UILayer;
        UIRootInstrance.instance.JoinPanel(Owner, SetAnchor());
        Owner.Position = new(Row.X, Row.Y, 0);
        base.OnCreated();
    }

    /// <summary>A class that overrides it calls this one, which loads the template.</summary>
    protected override void OnStart() => LoadTemplate();

    /// <summary>Main screen, notices and dialogs wait for no worker: they must hear the events of the next frames.</summary>
    void LoadTemplate()
    {
        if (IsShield())
            Screen.HoldUntil(() => m_meshController is not null || !IsAlive || !Owner.ActiveInScene);
        bool mayWait = !Row.Keep && Row.Band <= WindowBand.Window;
        if (!mayWait || !UnitTemplates.IsBeingRead(ResourceType.UIRes, Template, this, () => Owner.Add<OnceActive>().Action = LoadTemplate))
            InitResource(Template, OnTemplate, ResourceType.UIRes);
    }

    /// <summary>Nobody could close a window whose template is broken.</summary>
    void OnTemplate(bool loaded)
    {
        InitOver(loaded);
        if (!loaded)
            UIManager.instance.CloseWindowOf(Owner);
    }

    /// <summary>The template has loaded, or (false) does not exist.</summary>
    protected virtual void InitOver(bool loaded) { }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        m_isMeshSetOver = true;
        m_meshController!.Show();
        Raise(Row.Ready);
    }

    public virtual void Show()
    {
        m_isShow = true;
        if (m_meshController is { } controller && !m_isMeshSetOver)
        {
            m_isMeshSetOver = true;
            controller.Show();
        }
        if (m_setOver)
            Raise(Row.Shown);
    }

    public virtual void Hide()
    {
        m_isShow = m_isMeshSetOver = false;
        m_meshController?.Hide();
        Raise(Row.Hidden);
    }

    public virtual UIAnchorEnum SetAnchor() => Row.Anchor;
    public SceneObject GetSceneObject() => Owner;
    public virtual bool IsShield() => Row.FullScreen;
    public virtual void SetCommand(string Command) { }

    static void Raise(string? eventName)
    {
        if (eventName is not null)
            UIEventManager.instance.OnEvent(UIEvent.Named(eventName));
    }
}

/// <summary>Does something as soon as its object is active: a window may have been closed while its template was read.</summary>
sealed class OnceActive : Component
{
    [Own] public Action? Action { get; set; }

    protected override void OnStart()
    {
        Destroy();
        Action?.Invoke();
    }
}
