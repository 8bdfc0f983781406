namespace Willowgate;

/// <summary>A centre tip line: it rises all the time and fades at the end.</summary>
public sealed class NewsTipsItem : RisingLine
{
    const float Speed = 150, FadeSeconds = 0.8f;

    /// <summary>The server names some gains by numeric id.</summary>
    static readonly Dictionary<string, string> s_gains = new()
    {
        ["[f9e617]5"] = "[f9e617]物理防御",
        ["[f9e617]6"] = "[f9e617]魔法防御",
        ["[f9e617]20"] = "[f9e617]物理伤害",
        ["[f9e617]21"] = "[f9e617]魔法伤害",
        ["[f9e617]22"] = "[f9e617]道术伤害",
    };

    /// <summary>Alpha decreases by a tenth of this per 1/60 s.</summary>
    public float m_scaleRatio = 0.1f;

    public void SetText(string text, float seconds) =>
        Begin(Named(text), text.Contains("[71F336]获得：", StringComparison.Ordinal) ? Vector4.One : s_gold, seconds);

    static string Named(string text) =>
        text.Contains("增加", StringComparison.Ordinal) && s_gains.TryGetValue(text[..text.IndexOf('增')], out string? name)
            ? name + text[(text.LastIndexOf('增') + 1)..]
            : text;

    protected override Motion Now(float left) => new(0, Speed, left < FadeSeconds ? m_scaleRatio * 0.1f : 0);
}
