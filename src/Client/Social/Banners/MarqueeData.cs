namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The queue of that banner has something to show.</summary>
    public static readonly UIEvent MarqueeQueued = new(30001), NoticeQueued = new(30002), HornQueued = new(30003);
}

[Window(Band = WindowBand.Banner, Keep = true, Ready = nameof(UIEventEnum.MarqueeQueued))]
public sealed class UIMarquee : UIPanelBase<UIPanelControl, UIDataInfoBase>;

[Window(Band = WindowBand.Banner, Keep = true, Ready = nameof(UIEventEnum.NoticeQueued))]
public sealed class UIMarqueeOther : UIPanelBase<UIPanelControl, UIDataInfoBase>;

[Window(Band = WindowBand.Banner, Keep = true, Ready = nameof(UIEventEnum.HornQueued))]
public sealed class UIMarqueeHorn : UIPanelBase<UIPanelControl, UIDataInfoBase>;

[Window(Band = WindowBand.Banner, Ready = nameof(UIEventEnum.HornQueued))]
public sealed class UIHorn : UIPanelBase<UIPanelControl, UIDataInfoBase>;

/// <summary>What waits for the three banners. Pushing an entry opens its banner.</summary>
public sealed class MarqueeData : RoleStore<MarqueeData>
{
    readonly Queue<string> m_data = [], m_otherData = [];
    readonly Queue<SMSData> m_hornData = [];

    /// <summary>Broadcasts that wait.</summary>
    public int Count => m_data.Count;

    /// <summary>Notices that wait.</summary>
    public int OtherCount => m_otherData.Count;

    public int HornCount => m_hornData.Count;

    public void Push(string text) => Enqueue<UIMarquee, string>(m_data, text, UIEventEnum.MarqueeQueued);
    public void PushOther(string text) => Enqueue<UIMarqueeOther, string>(m_otherData, text, UIEventEnum.NoticeQueued);
    public void PushHorn(SMSData message) => Enqueue<UIMarqueeHorn, SMSData>(m_hornData, message, UIEventEnum.HornQueued);

    /// <summary>The oldest broadcast; null when there is none.</summary>
    public string? Pop() => m_data.TryDequeue(out string? text) ? text : null;

    /// <summary>The oldest notice; null when there is none.</summary>
    public string? PopOtherData() => m_otherData.TryDequeue(out string? text) ? text : null;

    /// <summary>The oldest horn; null when there is none.</summary>
    public SMSData? PopHornData() => m_hornData.TryDequeue(out var message) ? message : null;

    public void Clear() => m_data.Clear();
    public void ClearOtherData() => m_otherData.Clear();
    public void ClearHornData() => m_hornData.Clear();

    static void Enqueue<TWindow, TEntry>(Queue<TEntry> queue, TEntry entry, UIEvent start) where TWindow : UnitBase, IUIPanel, new()
    {
        queue.EnqueueBounded(entry);
        if (!UIManager.instance.IsShown(typeof(TWindow).Name))
            UIManager.instance.OpenUI<TWindow>();
        UIEventManager.instance.OnEvent(start);
    }
}

/// <summary>What waits for the banner of horns with voice.</summary>
public sealed class HornData : RoleStore<HornData>
{
    readonly Queue<SMSData> m_data = [];

    public int Count => m_data.Count;

    public void Push(SMSData message) => m_data.EnqueueBounded(message);
    public SMSData? Pop() => m_data.TryDequeue(out var message) ? message : null;
    public void Clear() => m_data.Clear();
}
