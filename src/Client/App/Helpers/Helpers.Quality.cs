namespace Willowgate;

/// <summary>Item quality and its colours.</summary>
public partial class Helpers
{
    static readonly string[] s_tags = ["[FF0202]", "[E2E2E2]", "[03FF21]", "[0261FF]", "[EA01FF]", "[FF8B02]", "[F6FF02]"];
    static readonly string[] s_names =
        ["[F4A460]错误色[-]", "[e2e2e2]白色[-]", "[09e127]绿色[-]", "[0f89e8]蓝色[-]", "[b845e3]紫色[-]", "[E8DB0F]金色[-]"];

    /// <summary>An item's name in the colour of its quality, marked when it has random attributes or was strengthened.</summary>
    public string GetStringByQuality(string name, int quality, int randomAttributes, int strengthened)
    {
        string mark = randomAttributes >= 1 ? "[极]" : "", level = strengthened >= 1 ? $"+{strengthened}" : "";
        return $"{(s_tags.ElementAtOrDefault(quality) ?? s_tags[0])}{name}{mark}{level}[-]";
    }

    public string GetStringByQuality(int quality) => s_names.ElementAtOrDefault(quality) ?? s_names[0];
}
