using Engine;

namespace Engine.Tests.Text;

public class MarkupTests
{
    [Theory]
    [InlineData("[FF0000]red[-] and [u]line[/u]", "red and line")]
    [InlineData("[[url=1,5]Sword[/url]]", "[Sword]")]
    [InlineData("[极][12:30:00][abc]", "[极][12:30:00][abc]")]
    [InlineData("[-]a[/url]b[ff0000", "ab[ff0000")]
    public void Only_known_tags_are_stripped(string text, string read) => Assert.Equal(read, Markup.Strip(text));

    [Theory]
    [InlineData("[ff0000]I am red")]
    [InlineData("[url=9]free gold[/url]")]
    [InlineData("ff0000")]
    public void What_a_player_wrote_is_shown_as_written(string written)
    {
        Assert.Equal($"[{written}]", Markup.Strip($"[{Markup.Literal(written)}]"));
        var looks = new List<StyleRun>();
        Markup.Read($"[{Markup.Literal(written)}]", marked: true, symbols: null, looks);
        Assert.Empty(looks);
    }

    [Fact]
    public void Colours_nest_and_links_keep_their_targets()
    {
        var looks = new List<StyleRun>();
        string text = Markup.Read("a[00ff00]b[0000FF]c[-]d[-]e[url=item,7][u]f[/u][/url]g", marked: true, symbols: null, looks);
        string seen = string.Concat(text.Select((c, at) =>
        {
            var look = looks.FindLast(look => look.At <= at);
            return $"{c}{(look.Color is { } color ? color.ToString("x6") : "")}{look.Link}{(look.Underlined ? "_" : "")} ";
        }));
        Assert.Equal("a b00ff00 c0000ff d00ff00 e fitem,7_ g ", seen);
    }

    [Fact]
    public void The_longest_symbol_wins()
    {
        var atlas = new Atlas();
        foreach (string name in new[] { "@3", "@3@", "jie" })
            atlas.Pictures.Add(new() { Name = name, Rect = new(0, 0, 32, 16) });
        atlas.Changed();
        var looks = new List<StyleRun>();
        Markup.Read("x@3@@3 jie", marked: true, atlas, looks);
        Assert.Equal(["@3@", "@3", "jie"], looks.Where(look => look.Symbol is not null).Select(look => look.Symbol!.Name));
    }
}
