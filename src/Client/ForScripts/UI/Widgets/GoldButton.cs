namespace Willowgate;

/// <summary>One button of a group: the chosen one's caption is white, the others' are dim.</summary>
public sealed class GoldButton : Component
{
    static readonly Vector4 s_dim = new(96 / 255f, 110 / 255f, 146 / 255f, 1);

    public Label? m_label;

    /// <summary>The value that identifies this button.</summary>
    public int clickType = 2;

    protected override void OnCreated() => ListenAlways(UIEventEnum.GroupButtonChosen, Reset);

    public void Click() => UIEventManager.instance.OnEvent(UIEventEnum.GroupButtonChosen, clickType);

    void Reset(int chosen)
    {
        if (m_label is { } label)
            label.Color = chosen == clickType ? Vector4.One : s_dim;
    }
}
