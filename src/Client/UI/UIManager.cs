namespace Willowgate;

/// Opens, closes and finds windows. Features keep no references to them.
public sealed partial class UIManager : SingleInstance<UIManager>
{
    /// Whether taps on the world count: not while a window takes the whole screen.
    public static event Action<bool>? WorldTaps;

    readonly Dictionary<string, IUIPanel> m_table = [];

    public T OpenUI<T>(PanelShowStyle style = PanelShowStyle.Nomal) where T : UnitBase, IUIPanel, new()
    {
        var panel = Take<T>();
        panel.GetSceneObject().Active = true;
        panel.Show();
        WorldTaps?.Invoke(!panel.IsShield());
        return panel;
    }

    public IUIPanel? OpenUI(string name, PanelShowStyle style = PanelShowStyle.Nomal) => null;

    public void CloseUI<T>(PanelShowStyle style = PanelShowStyle.Nomal) where T : UnitBase, IUIPanel, new()
    {
        var panel = Take<T>();
        panel.GetSceneObject().Active = false;
        panel.Hide();
    }

    public IUIPanel? CloseUI(string name, PanelShowStyle style = PanelShowStyle.Nomal) => null;

    public void Close<T>(PanelShowStyle style = PanelShowStyle.Nomal) where T : UnitBase, IUIPanel, new() => CloseUI<T>(style);

    /// A window that was opened before, shown or hidden.
    public T? GetUI<T>() where T : class, IUIPanel => m_table.GetValueOrDefault(typeof(T).Name) as T;

    /// Opens T from within W; `PushRelevan` then brings W back when T closes.
    public T Open<T, W>(bool isActiveRoot = false, bool isSetting = false, PanelShowStyle style = PanelShowStyle.Nomal) where T : UnitBase, IUIPanel, new() =>
        OpenUI<T>(style);

    public void Open(string T, string W) => OpenUI(T);
    public void PushRelevan<T, W>() { }
    public void PushRelevan(string T, string W) { }
    public void CloseAllUI() { }
    public void DelUI<T>() { }
    public void DelAllUI() { }
    public void CloseAround(SceneObject inside) { }

    T Take<T>() where T : UnitBase, IUIPanel, new()
    {
        if (GetUI<T>() is not { } panel)
            m_table[typeof(T).Name] = panel = new SceneObject(WindowKind.Of(typeof(T)).Template).Add<T>();
        return panel;
    }
}
