namespace Willowgate;

/// Hears of tips that features raise as events and hands them to the lists.
[Window(Band = WindowBand.Tips, Keep = true)]
public sealed class UIMessage : UIPanelBase<UIPanelControl, UIDataInfoBase>
{
    protected override void OnCreated()
    {
        base.OnCreated();
        UIEventManager.instance.AddEvent<string>(UIEventEnum.NewMessage, UIMessageNew.AddString);
        UIEventManager.instance.AddEvent<string>(UIEventEnum.SideTip, AddRightString);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        UIEventManager.instance.RemoveEvent<string>(UIEventEnum.NewMessage, UIMessageNew.AddString);
        UIEventManager.instance.RemoveEvent<string>(UIEventEnum.SideTip, AddRightString);
    }

    static void AddRightString(string text) => UIEventManager.instance.OnEvent(UIEventEnum.SideTipShown, text);
}
