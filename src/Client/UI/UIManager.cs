namespace Willowgate;

/// <summary>Opens, closes and finds windows. Features keep no references to them. A window is known by the short name of its class, or by
/// its template's when a script implements it.</summary>
[Scripted]
public sealed partial class UIManager : SingleInstance<UIManager>
{
    const string MainScreen = "UIMain";
    const string NotAvailableText = "功能暂未开放,敬请期待...";

    readonly Dictionary<string, WindowEntry> m_table = [];
    readonly WindowOrder _order = new();

    /// <summary>The full-screen window that was opened last, and when.</summary>
    (string Key, double OpenedAt) _lastCover = ("", double.NegativeInfinity);

    /// <summary>Whether taps on the world count: not while a window takes the whole screen.</summary>
    public static event Action<bool>? WorldInputChanged;

    /// <summary>The window is returned even when it cannot be shown, so that callers need not test.</summary>
    public T OpenUI<T>(PanelShowStyle style = PanelShowStyle.Nomal) where T : UnitBase, IUIPanel, new()
    {
        var window = Take<T>();
        Open(window);
        return (T)window.Panel;
    }

    /// <summary>Null for an unknown name; the player gets a tip.</summary>
    public IUIPanel? OpenUI(string name, PanelShowStyle style = PanelShowStyle.Nomal)
    {
        if (Take(name) is not { } window)
        {
            UIMessageNew.AddString(NotAvailableText);
            return null;
        }
        return Open(window) ? window.Panel : null;
    }

    /// <summary>Whether the message that is being handled may open this window: not when the player has opened another full-screen window
    /// since he asked for it, and without a question only while nothing is open over the main screen.</summary>
    public bool MayOpenAnswer(string window) => IsShown(window) || (SentRequests.Answered is null
        ? Room == NoticeRoom.Free
        : _lastCover.Key == window || _lastCover.OpenedAt <= SentRequests.AnsweredSentAt);

    public void CloseUI<T>(PanelShowStyle style = PanelShowStyle.Nomal) where T : UnitBase, IUIPanel, new() => Close(Take<T>());

    public IUIPanel? CloseUI(string name, PanelShowStyle style = PanelShowStyle.Nomal)
    {
        if (Take(name) is not { } window)
            return null;
        Close(window);
        return window.Panel;
    }

    public void Close<T>(PanelShowStyle style = PanelShowStyle.Nomal) where T : UnitBase, IUIPanel, new() => CloseUI<T>(style);

    /// <summary>Closes the window to which an object belongs.</summary>
    public void CloseWindowOf(SceneObject inside)
    {
        if (inside.Above<IUIPanel>() is { } panel && m_table.Values.FirstOrDefault(window => window.Panel == panel) is { } window)
            Close(window);
    }

    /// <summary>The window of this name has a template, and so can be opened.</summary>
    public static bool Exists(string name) => Assets.Has<Template>("UI/" + (WindowKind.Named(name)?.Template ?? name));

    /// <summary>A dialog that is part of the main screen, open or not.</summary>
    internal SceneObject? MainScreenDialog { get; set; }

    /// <summary>What is open over the main screen. A lesson needs as much room as a window.</summary>
    internal NoticeRoom Room
    {
        get
        {
            var room = MainScreenDialog is { IsAlive: true, ActiveInScene: true } ? NoticeRoom.Dialog : NoticeRoom.Free;
            foreach (var window in m_table.Values)
                if (window.Row.Band is WindowBand.Guide or WindowBand.Window or WindowBand.Dialog
                    && window.Object is { IsAlive: true, ActiveInScene: true })
                {
                    if (window.Row.HasFooter)
                        return NoticeRoom.AboveFooter;
                    room = window.Row.IsDialog && room != NoticeRoom.Window ? NoticeRoom.Dialog : NoticeRoom.Window;
                }
            return room;
        }
    }

    internal bool ShowsMainScreen => IsShown(MainScreen);

    internal bool IsShown(string name) => Find(name) is { Object.ActiveInScene: true };

    /// <summary>The object of a visible window.</summary>
    internal SceneObject? ShownObject(string name) => IsShown(name) ? Find(name)!.Object : null;

    /// <summary>A window that was opened before, shown or hidden.</summary>
    public T? GetUI<T>() where T : class, IUIPanel => Find(typeof(T).Name)?.Panel as T;

    /// <summary>Closes all windows except those with `Keep`, such as the main screen, the tips and the guide.</summary>
    public void CloseAllUI()
    {
        HideAll();
        UpdateCover();
    }

    public void DelUI<T>() where T : class, IUIPanel
    {
        if (Find(typeof(T).Name) is not { } window)
            return;
        m_table.Remove(window.Key);
        window.Object.Destroy();
        UpdateCover();
        Assets.ReleaseUnused();
    }

    /// <summary>The player keeps seeing them until the next window opens, instead of a deserted
    /// world. Only the debug overlay stays.</summary>
    public void DelAllUI()
    {
        Screen.HoldUntil(() => m_table.Values.Any(static window => window.IsOpen && window.Panel is not UIDebugView));
        foreach (var window in m_table.Values.Where(static window => window.Panel is not UIDebugView).ToArray())
        {
            m_table.Remove(window.Key);
            window.Object.Destroy();
        }
        UpdateCover();
    }

    bool Open(WindowEntry window)
    {
        if (!window.HasTemplate)
        {
            window.Object.Active = false;
            UIMessageNew.AddString(NotAvailableText);
            return false;
        }
        if (window.Panel.IsShield())
        {
            UIEventManager.instance.OnEvent(UIEventEnum.FullScreenOpens);
            HideAll();
            _lastCover = (window.Key, Clock.Real);
        }
        // The main screen waits until nothing covers it.
        if (window.Key == MainScreen && UIRootInstrance.instance.IsCovered)
            window.Object.Active = false;
        else
            Show(window);
        UpdateCover();
        return true;
    }

    void Show(WindowEntry window)
    {
        _order.Raise(window, m_table.Values);
        window.Object.Active = true;
        window.Panel.Show();
    }

    void Close(WindowEntry window)
    {
        Hide(window);
        BringBack(window.Panel);
        UpdateCover();
    }

    static void Hide(WindowEntry window)
    {
        window.Object.Active = false;
        window.Panel.Hide();
    }

    void HideAll()
    {
        // A window may remove itself, or others, when it is hidden.
        foreach (var window in m_table.Values.ToArray())
            if (!window.Row.Keep && window.IsOpen)
                Hide(window);
        _back.Clear();
    }

    /// <summary>After every change: if a window takes the whole screen, hides the main screen, shows the
    /// backdrop and blocks taps on the world.</summary>
    void UpdateCover()
    {
        var root = UIRootInstrance.instance;
        bool covered = false;
        foreach (var window in m_table.Values)
            covered |= window.CoversAll;
        if (covered == root.IsCovered)
            return;
        root.Cover(covered);
        if (Find(MainScreen) is { } main)
        {
            if (covered)
                Hide(main);
            else
                Show(main);
        }
        WorldInputChanged?.Invoke(!covered);
    }

    /// <summary>A window that was destroyed with its parent window is dropped here.</summary>
    WindowEntry? Find(string key)
    {
        if (!m_table.TryGetValue(key, out var window))
            return null;
        if (window.IsAlive)
            return window;
        m_table.Remove(key);
        return null;
    }

    WindowEntry Take<T>() where T : UnitBase, IUIPanel, new()
    {
        var kind = WindowKind.Of(typeof(T));
        return Find(kind.Name) ?? Keep(kind.Name, kind.Row, new SceneObject(kind.Template).Add<T>());
    }

    /// <summary>Names come from tables, buttons and scripts: only window classes may be created by name.</summary>
    WindowEntry? Take(string name)
    {
        if (Find(name) is { } known)
            return known;
        if (WindowKind.Named(name) is { } kind)
            return Keep(name, kind.Row, (IUIPanel)new SceneObject(kind.Template).Add(kind.Type.FullName!)!);
        return CreateScriptWindow(name) is { } window ? Keep(name, LuaUIPanel.Row, window) : null;
    }

    internal static LuaUIPanel? CreateScriptWindow(string name) => IsWindowTemplate(name) ? new SceneObject(name).Add<LuaUIPanel>() : null;

    /// <summary>The bundle table knows monsters and effects by their short names too.</summary>
    static bool IsWindowTemplate(string name)
    {
        string path = HotPatchManager.instance.GetFullPathByResourceType(ResourceType.UIRes, name);
        if (path.StartsWith(Define.AssetRootPath + "UI/", StringComparison.Ordinal))
            return UnitTemplates.Exists(ResourceType.UIRes, name);
        Log.Error($"\"{name}\" is no window");
        return false;
    }

    WindowEntry Keep(string key, WindowAttribute row, IUIPanel panel) => m_table[key] = new(key, row, panel);
}
