namespace Willowgate;

/// <summary>Back navigation: returning from a window to the one that opened it.</summary>
public sealed partial class UIManager
{
    const float GrowSeconds = 0.3f;

    /// <summary>The window to reopen when a window closes.</summary>
    readonly Dictionary<IUIPanel, WindowEntry> _back = [];

    /// <summary>While a window shows again because the one that was opened from it has closed: it keeps its tab.</summary>
    internal bool IsReturning { get; private set; }

    /// <summary>Opens T from within W; `PushRelevan` then brings W back when T closes.</summary>
    public T Open<T, W>(bool isActiveRoot = false, bool isSetting = false, PanelShowStyle style = PanelShowStyle.Nomal)
        where T : UnitBase, IUIPanel, new() => OpenUI<T>(style);

    public void Open(string T, string W) => OpenUI(T);

    public void PushRelevan<T, W>() where T : class, IUIPanel where W : class, IUIPanel => PushRelevan(typeof(T).Name, typeof(W).Name);

    /// <summary>The first record counts until its window closes.</summary>
    public void PushRelevan(string T, string W)
    {
        if (Find(T) is { } opened && Find(W) is { } from)
            _back.TryAdd(opened.Panel, from);
    }

    /// <summary>Closing the page that `open` opens leads back to the one that is shown now, and from
    /// there to where that was opened.</summary>
    internal void OpenFromHere(Action open)
    {
        string? here = ShownPage();
        KeyValuePair<IUIPanel, WindowEntry>[] way = [.. _back];
        open();
        if (here is null || ShownPage() is not { } opened)
            return;
        if (opened != here)
            PushRelevan(opened, here);
        // A page that was on the way becomes its end, so that nobody goes in a circle.
        foreach (var (window, from) in way)
            if (from.Key != opened)
                _back.TryAdd(window, from);

        string? ShownPage() => m_table.Values.FirstOrDefault(static window => window.CoversAll)?.Key;
    }

    public void OpenFromHere(string window) => OpenFromHere(() => OpenUI(window));

    /// <summary>A window that is implemented by a script.</summary>
    public LuaUIPanel? GetUI(string T) => Find(T)?.Panel as LuaUIPanel;

    void BringBack(IUIPanel closed)
    {
        if (!_back.Remove(closed, out var from) || !from.IsAlive)
            return;
        IsReturning = true;
        try
        {
            Show(from);
        }
        finally
        {
            IsReturning = false;
        }
        if (from.Row.ScaleBack)
            Grow(from.Object, isOpening: true);
    }

    /// <summary>From nothing to its full size, or back.</summary>
    static Tween Grow(SceneObject window, bool isOpening)
    {
        window.Scale = isOpening ? Vector3.Zero : Vector3.One;
        var tween = Tween.Begin(window, TweenOf.Scale, Vector3.One - window.Scale, GrowSeconds);
        tween.Ease = Ease.InOut;
        tween.Ended.Clear();
        return tween;
    }
}
