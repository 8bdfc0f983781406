namespace Willowgate;

public static partial class UIEventEnum
{
    /// The queue of that banner has something to show.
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

/// What waits for the three banners. Pushing an entry opens its banner.
public sealed class MarqueeData : RoleStore<MarqueeData>
{
    public Queue<string> Broadcasts { get; } = [];
    public Queue<string> Notices { get; } = [];
    public Queue<SMSData> Horns { get; } = [];

    public void Push(string text) => Enqueue<UIMarquee, string>(Broadcasts, text, UIEventEnum.MarqueeQueued);
    public void PushOther(string text) => Enqueue<UIMarqueeOther, string>(Notices, text, UIEventEnum.NoticeQueued);
    public void PushHorn(SMSData message) => Enqueue<UIMarqueeHorn, SMSData>(Horns, message, UIEventEnum.HornQueued);

    static void Enqueue<TWindow, TEntry>(Queue<TEntry> queue, TEntry entry, UIEvent start) where TWindow : UnitBase, IUIPanel, new()
    {
        queue.Enqueue(entry);
        if (!UIManager.instance.IsShown(typeof(TWindow).Name))
            UIManager.instance.OpenUI<TWindow>();
        UIEventManager.instance.OnEvent(start);
    }
}

/// What waits for the banner of horns with voice.
public sealed class HornData : RoleStore<HornData>
{
    public Queue<SMSData> Messages { get; } = [];

    public void Push(SMSData message) => Messages.Enqueue(message);
}
