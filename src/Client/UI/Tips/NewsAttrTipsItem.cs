namespace Willowgate;

/// <summary>A floating gain text: it rises, pauses, and drifts to the right while it shrinks.</summary>
public sealed class NewsAttrTipsItem : RisingLine
{
    public const string LossColour = "ff0000";

    public float upTimer = 0.7f, stopTimer = 0.7f, rightTimer = 0.8f;
    public float upSpeed1 = 150, upSpeed2 = 100, rightSpeed = 300;

    /// <summary>Alpha and scale decrease by a tenth of these per 1/60 s.</summary>
    public float m_alphaRatio = 0.2f, m_ScaleRatio = 0.1f;

    /// <summary>An arrow beside a loss.</summary>
    [Field] SceneObject? loss = null;

    public void SetText(string text, bool plain)
    {
        Begin(text, plain ? Vector4.One : s_gold, upTimer + stopTimer + rightTimer);
        loss?.Active = text.Contains($"[{LossColour}]", StringComparison.Ordinal);
    }

    protected override Motion Now(float left) =>
        left < rightTimer ? new(rightSpeed, upSpeed2, m_alphaRatio * 0.1f, m_ScaleRatio * 0.1f)
        : left >= rightTimer + stopTimer ? new(0, upSpeed1)
        : default;
}
