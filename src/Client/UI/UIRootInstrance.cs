namespace Willowgate;

/// <summary>The parent of all windows, with the nine anchors to which they are attached.</summary>
public sealed class UIRootInstrance : MonoSingleInstanceDontDestroy<UIRootInstrance>
{
    const string AnchorPath = "Camera/Anchor/Panel";

    /// <summary>The border anchors that are shown with the main screen. The upper right corner is not among them.</summary>
    static readonly UIAnchorEnum[] s_sides =
        [UIAnchorEnum.BottomRight, UIAnchorEnum.BottomLeft, UIAnchorEnum.Top, UIAnchorEnum.TopLeft, UIAnchorEnum.Right, UIAnchorEnum.Left];

    /// <summary>The anchors that are hidden while the lower menu is open.</summary>
    static readonly UIAnchorEnum[] s_lower = [UIAnchorEnum.Bottom, UIAnchorEnum.BottomRight, UIAnchorEnum.BottomLeft, UIAnchorEnum.Right];

    readonly SceneObject?[] _anchors = new SceneObject?[9];
    SceneObject? m_backbg, m_mouse;

    public SceneObject m_UIRoot { get; private set; } = null!;
    public Camera? UICamera { get; private set; }

    /// <summary>The lower menu is open: the lower anchors stay hidden when the others are shown again.</summary>
    public bool bIsBottomFlag { get; set; }

    /// <summary>A window takes the whole screen.</summary>
    internal bool IsCovered { get; private set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        TextColours.Set();
        m_UIRoot = SceneObject.Find("UI Root") ?? Assets.Load<Template>("UI/UIRoot")?.Clone() ?? new SceneObject("UI Root");
        m_UIRoot.Name = "UI Root";
        m_UIRoot.Persistent = true;
        UICamera = m_UIRoot.Child("Camera")?.Get<Camera>();
        foreach (var anchor in Enum.GetValues<UIAnchorEnum>())
            _anchors[(int)anchor] = m_UIRoot.Child($"{AnchorPath}/Anchor({anchor})");
    }

    public SceneObject? this[UIAnchorEnum anchor] => _anchors[(int)anchor].Live();

    SceneObject? MainScreen => this[UIAnchorEnum.Center]?.Child("UIMain/UIMain(Clone)");

    /// <summary>Attaches it directly to the root.</summary>
    public void JoinPanel(SceneObject go)
    {
        go.SetParent(m_UIRoot);
        go.Scale = Vector3.One;
    }

    /// <summary>A border anchor takes one child of each name; a second one is not attached.</summary>
    public void JoinPanel(SceneObject go, UIAnchorEnum _anchor)
    {
        if (this[_anchor] is not { } anchor)
        {
            JoinPanel(go);
            return;
        }
        if (_anchor != UIAnchorEnum.Center && anchor.Child(go.Name) is not null)
            return;
        go.SetParent(anchor);
        go.Scale = Vector3.One;
    }

    /// <summary>The dim backdrop behind windows that take the whole screen.</summary>
    public void ShowBg(bool isopen)
    {
        if (!isopen)
        {
            m_backbg?.DestroyNow();
            m_backbg = null;
        }
        else if (m_backbg.Live() is null && Assets.Load<Template>("UI/ShowBg")?.Clone(this[UIAnchorEnum.Center] ?? m_UIRoot) is { } back)
        {
            back.ResetPose();
            back.GetOrAdd<PanelGroup>().Order = (int)WindowBand.Backdrop;
            m_backbg = back;
        }
    }

    /// <summary>Shows or hides the border controls of the main screen.</summary>
    public void ShieldAllUI(bool b)
    {
        if (!bIsBottomFlag)
            Turn(UIAnchorEnum.Bottom, b);
        foreach (var side in s_sides)
            Turn(side, b);
        if (MainScreen?.Child("bottom") is { } bottom)
            bottom.Active = b;
        if (!bIsBottomFlag)
            return;
        if (b)
            UIEventManager.instance.OnEvent(UIEventEnum.MainScreenBack);
        ShieldUIByBottomBtns(false);
    }

    public void ShieldUIByBottomBtns(bool b)
    {
        foreach (var side in s_lower)
            Turn(side, b);
    }

    void Turn(UIAnchorEnum side, bool on)
    {
        if (this[side] is { } anchor)
            anchor.Active = on;
    }

    internal void Cover(bool covered)
    {
        Screen.IsWorldCovered = IsCovered = covered;
        ShieldAllUI(!covered);
        ShowBg(covered);
    }

    public Dictionary<SceneObject, bool> GetState() =>
        _anchors.OfType<SceneObject>().ToDictionary(static anchor => anchor, static anchor => anchor.Active);

    public void SetState(Dictionary<SceneObject, bool> state)
    {
        foreach (var (anchor, active) in state)
            anchor.Active = active;
    }

    /// <summary>Finds a control by its path below the anchors, below the main screen, or from the top level on.</summary>
    public bool CheakPos(string pos, out SceneObject? trans)
    {
        trans = pos.Length == 0 ? null : m_UIRoot.Child($"{AnchorPath}/{pos}") ?? MainScreen?.Child(pos) ?? SceneObject.Find(pos);
        return trans is not null;
    }

    /// <summary>While a guide points at a control, only that can be touched.</summary>
    public void CheakGuideCamera(bool b) => Ui.OnlyTop = b;

    /// <summary>There is one interface system: nothing else to show.</summary>
    public void ShowAndHideUICanvasRoot(bool is_show) { }

    /// <summary>Shows the control that turns a figure.</summary>
    public void UseMouse(Vector3 _pos, SceneObject _target)
    {
        m_mouse = m_mouse.Live() ?? Assets.Load<Template>("UI/SpinMouse")?.Clone(this[UIAnchorEnum.Center] ?? m_UIRoot);
        if (m_mouse?.Below<SpinWithMouse>() is not { } spin)
            return;
        spin.target = _target;
        m_mouse.Position = _pos;
        m_mouse.Active = true;
    }

    public void UnUseMouse()
    {
        if (m_mouse.Live() is { } mouse)
            mouse.Active = false;
    }
}
