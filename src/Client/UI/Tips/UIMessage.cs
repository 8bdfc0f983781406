namespace Willowgate;

/// <summary>The older list of messages: each line rises by itself from below the middle.</summary>
public sealed class UIMessageControl : UIPanelControl
{
    const float Seconds = 4, Low = -150;

    /// <summary>The line from which the others are copied.</summary>
    public NewsTipsItem line = null!;

    public void AddNode(string name)
    {
        var node = MessAgePool.Instance.GetObject(line.Owner);
        node.SetParent(Owner);
        node.ResetPose();
        node.Position = new(0, Low, 0);
        node.Get<NewsTipsItem>()!.SetText("[09E127]" + name, Seconds);
    }
}

/// <summary>Forwards side tips to the side list.</summary>
[Window(Band = WindowBand.Tips, Keep = true)]
public sealed class UIMessage : UIPanelBase<UIMessageControl, UIDataInfoBase>
{
    protected override void OnCreated()
    {
        base.OnCreated();
        ListenAlways(UIEventEnum.SideTip, AddRightString);
    }

    static void AddRightString(string text) => UIEventManager.instance.OnEvent(UIEventEnum.SideTipShown, text);
}
