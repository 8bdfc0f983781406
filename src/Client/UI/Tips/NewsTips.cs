namespace Willowgate;

/// <summary>The side list of the main screen: one line for each text, from the pool.</summary>
public sealed class NewsTips : Component
{
    const int MaxLines = 10;
    const float Seconds = 1.5f, Low = -50;

    /// <summary>The first one is the line that the others are copied from.</summary>
    public List<NewsTipsItem> m_tips = [];

    /// <summary>Handed to each line.</summary>
    public float m_scaleRatio = 0.1f, m_scaleSize = 2;

    protected override void OnCreated() => ListenAlways(UIEventEnum.SideTipShown, RefreshNewsTips);

    void RefreshNewsTips(string text)
    {
        // Under a full window no time passes here: what nobody sees would all appear at once when that closes.
        if (!Owner.ActiveInScene || m_tips is not [{ } template, ..] || template.Owner.Parent is not { } list
            || list.ChildCount >= MaxLines)
            return;
        var line = MessAgePool.Instance.GetObject(template.Owner);
        line.SetParent(list);
        line.ResetPose();
        line.Position = new(0, Low, 0);
        var item = line.Get<NewsTipsItem>()!;
        item.m_scaleRatio = m_scaleRatio;
        item.m_scaleSize = m_scaleSize;
        item.SetText(text, Seconds);
    }
}
