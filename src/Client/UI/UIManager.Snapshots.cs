namespace Willowgate;

/// <summary>Snapshots of which windows are shown, to be restored later.</summary>
public sealed partial class UIManager
{
    readonly Stack<(Dictionary<string, bool> Windows, Dictionary<SceneObject, bool> Anchors)> _snapshots = new();

    public int GetStateLength() => _snapshots.Count;
    public void ClearState() => _snapshots.Clear();

    public void PushState() =>
        _snapshots.Push((m_table.Values.Where(static window => window.IsAlive)
            .ToDictionary(static window => window.Key, static window => window.IsOpen),
            UIRootInstrance.instance.GetState()));

    /// <summary>Shows and hides the windows without calling `Show` or `Hide`.</summary>
    public void RevertState()
    {
        if (!_snapshots.TryPop(out var before))
            return;
        foreach (var (key, open) in before.Windows)
            if (Find(key) is { } window)
                window.Object.Active = open;
        UIRootInstrance.instance.SetState(before.Anchors);
        UpdateCover();
    }

    public T OpenUIPushState<T>(PanelShowStyle style = PanelShowStyle.Nomal) where T : UnitBase, IUIPanel, new()
    {
        PushState();
        return OpenUI<T>(style);
    }

    public void CloseUIPopState<T>(PanelShowStyle style = PanelShowStyle.Nomal) where T : UnitBase, IUIPanel, new()
    {
        CloseUI<T>(style);
        RevertState();
    }

    public void DelAllUIExcept<T>() where T : class, IUIPanel
    {
        var kept = Find(typeof(T).Name);
        if (kept is not null)
            m_table.Remove(kept.Key);
        DelAllUI();
        if (kept is not null)
            m_table.Add(kept.Key, kept);
        UpdateCover();
        Assets.ReleaseUnused();
    }
}
