namespace Willowgate.Tests.UI;

public sealed class TipTests : WindowWorld
{
    static readonly string[] s_many = [.. Enumerable.Range(0, 14).Select(i => $"tip {i}")];

    static int TipLines => Windows.GetUI<UIMessageNew>()!.MeshController!.centerTips.Owner.ChildCount;

    public TipTests()
    {
        Windows.OpenUI<UIMessageNew>();
        Windows.OpenUI<UIMessage>();
        App.Step();
    }

    static void Raise(string text) => UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, text);

    [Fact]
    public void The_same_text_rises_again_only_after_half_a_second()
    {
        Raise("choose a target");
        Pass(0.3);
        Raise("choose a target");
        Assert.Equal(1, TipLines);
        Pass(0.3);
        Raise("choose a target");
        Assert.Equal(2, TipLines);
        Pass(2);
        Assert.Equal(0, TipLines);
    }

    /// <summary>A line that has risen and faded is fully reset for reuse.</summary>
    [Fact]
    public void At_most_ten_lines_show_and_each_reused_line_is_reset()
    {
        for (int round = 0; round < 3; round++)
        {
            foreach (string text in s_many)
                Raise(text);
            Assert.Equal(10, TipLines);
            var line = Windows.GetUI<UIMessageNew>()!.MeshController!.centerTips.Owner.Child(0).Get<NewsTipsItem>()!;
            Assert.Equal((1f, 0f), (line.m_newsTips.Alpha, line.m_newsTips.Owner.Position.Y));
            Pass(1);
            Assert.True(line.m_newsTips.Alpha < 1 && line.m_newsTips.Owner.Position.Y > 100);
            Pass(1);
        }
    }
}
