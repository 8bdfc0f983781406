using Engine;

namespace Engine.Tests.Text;

/// <summary>Uses the metrics of a machine without fonts: Chinese characters are square, others half as wide.</summary>
public sealed class LabelTests : Headless
{
    readonly SceneObject _root;

    public LabelTests()
    {
        Platform.Glyphs = new PlainGlyphs();
        _root = new("root");
    }

    Label Show(string text, Fit fit = Fit.Free, int width = 0, int height = 0)
    {
        var label = new SceneObject("label", _root).Add<Label>();
        label.Text = text;
        label.Size = 20;
        label.Fit = fit;
        label.Width = width;
        label.Height = height;
        return label;
    }

    [Theory]
    [InlineData("中文", 40, 20)]
    [InlineData("HP 12", 50, 20)]
    [InlineData("中文\nabcdef", 60, 45)]
    [InlineData("[ff0000]中[-]文", 40, 20)]
    [InlineData("[极][12:30]", 110, 20)]
    [InlineData("", 0, 20)]
    public void Size_follows_the_text_at_once(string text, int width, int height)
    {
        var label = Show("before");
        label.Spacing = 5;
        label.Text = text;
        Assert.Equal((width, height), (label.Width, label.Height));
    }

    [Theory]
    [InlineData("中文字，好", 60, "中文|字，好")]          // a closing mark does not begin a line
    [InlineData("中文（好）", 60, "中文|（好）")]
    [InlineData("ab cd ef", 50, "ab cd|ef")]
    [InlineData("abcdefgh", 40, "abcd|efgh")]
    [InlineData("一二\n三", 60, "一二|三")]
    public void Lines_break_where_a_reader_expects_it(string text, int width, string expected)
    {
        var layout = new TextLayout();
        layout.Read(text, Face.Body, marked: true, symbols: null);
        layout.Break(20, 0, width, 0);
        Assert.Equal(expected, LinesOf(layout));
    }

    [Theory]
    [InlineData("确定离开吗？离开后没有经验。", 240, "确定离开吗？离开后|没有经验。")]
    [InlineData("首充双倍", 46, "首充|双倍")]
    public void A_centred_text_leaves_no_two_characters_alone_unless_that_takes_another_line(string text, int width, string expected)
    {
        var label = Show(text, Fit.Wrap, width);
        label.Align = Align.Centre;
        Assert.Equal(expected, LinesOf(Shown(label)));
    }

    static string LinesOf(TextLayout layout) => string.Join('|', layout.Lines.ConvertAll(line =>
        string.Concat(layout.Glyphs[line.First..line.End].ToArray().Select(glyph => layout.Text[glyph.At])).Trim()));

    [Fact]
    public void Each_fit_mode_keeps_its_fixed_dimensions()
    {
        Assert.Equal((60, 60), SizeOf(Show("一二三四五六七", Fit.Wrap, 60, 5)));
        Assert.Equal((60, 30), SizeOf(Show("一二三四五六七", Fit.Cut, 60, 30)));
        Assert.Equal(3, Shown(Show("一二三四五六七", Fit.Cut, 60, 30)).Lines[0].End);
        // Seven characters of 10 units take two lines in this box, of 11 they would take three.
        Assert.Equal(10, Shown(Show("一二三四五六七", Fit.Shrink, 42, 21)).Size);
    }

    static (int, int) SizeOf(Label label) => (label.Width, label.Height);

    static TextLayout Shown(Label label) => label.Lay();

    [Fact]
    public void Measuring_leaves_the_label_as_it_is()
    {
        var label = Show("一");
        Assert.Equal(new Vector2(60, 20), label.Measure("一二三"));
        Assert.Equal(20, label.Width);
    }

    [Fact]
    public void Text_in_a_real_font_fits_a_fixed_box()
    {
        Platform.Glyphs = FontGlyphs.Find();
        var label = Show("等级 Level 12，经验 9999", Fit.Wrap, 100);
        Assert.True(label.Height >= 40 && label.Height % 20 == 0);
        Assert.True(Shown(label).Width <= 100);
    }
}
