using SkiaSharp;
using Willowgate.ContentBuilder.Art;
using Willowgate.ContentBuilder.Art.Ground;
using Willowgate.ContentBuilder.Art.Props;

namespace Willowgate.Tests.Art;

public sealed class GroundTests
{
    static readonly string s_art = Path.Combine(Repository.Folder, "content", "art"), s_tokens = Path.Combine(s_art, "tokens.txt");
    static readonly PropLibrary s_props = new(Path.Combine(s_art, "props"), s_tokens, scale: 100);

    static GroundPainter Painter(string land, Func<int, int, Soil> soil, params string[] lines) =>
        new(new(Path.Combine(s_art, "lands", land + ".txt"), Tokens.Read(s_tokens)), new(7, soil, new(.48f, .558f), Read(lines)), s_props);

    static Layout Read(params string[] lines)
    {
        var layout = new Layout(s_props, Path.Combine(s_art, "places"));
        layout.Read("some.txt", lines.Select((line, index) => (index + 1, line)), point => point);
        return layout;
    }

    [Fact]
    public void A_path_is_painted_where_its_line_says()
    {
        using var ground = Painter("meadow", (_, _) => Soil.Natural, "path 1.4 1,0 1,4").Paint(new(0, 0, 400, 200));

        SKColor path = ground.GetPixel(100, 100), meadow = ground.GetPixel(220, 100);
        Assert.True(path.Red > path.Green && meadow.Green > meadow.Red, $"{path} {meadow}");
    }

    [Theory]
    [InlineData("porp gate 3,2", "is no layout line")]
    [InlineData("prop gate 3", "'3' is no position")]
    [InlineData("prop gate 3,2 left", "'left' is no number")]
    [InlineData("line hedge 0,0 4,0", "no prop is called 'hedge'")]
    [InlineData("include palace 0,0", "no place is called 'palace'")]
    public void A_wrong_line_is_reported_with_its_number(string line, string message)
    {
        string error = Assert.Throws<FormatException>(() => Read("# a comment", line)).Message;
        Assert.StartsWith("some.txt(2): ", error);
        Assert.EndsWith(message, error);
    }

    /// <summary>A map is cut into tiles that are painted one by one: a player must not see where they meet.</summary>
    [Theory]
    [InlineData("meadow")]
    [InlineData("cave")]
    [InlineData("sand")]
    public void Tiles_join_without_a_seam(string land)
    {
        var painter = Painter(land, (x, z) => (x + z) % 11 < 3 ? Soil.Earth : x > 7 ? Soil.Water : x < 2 ? Soil.Rock : Soil.Natural,
            "prop bush 1.5,1.8", "prop torch 3.1,2", "court 5,4.5 2", "yard 1,2 2.5,3.5", "path 1 0,0 2,1 4,0");
        using var whole = painter.Paint(new(0, 0, 480, 300));
        foreach (var (left, top) in ((int, int)[])[(0, 0), (160, 0), (320, 0), (0, 150), (160, 150), (320, 150)])
        {
            using var tile = painter.Paint(SKRectI.Create(left, top, 160, 150));
            int differ = 0;
            for (int y = 0; y < 150; y++)
                for (int x = 0; x < 160; x++)
                    if (Distance(tile.GetPixel(x, y), whole.GetPixel(left + x, top + y)) > 12)
                        differ++;
            Assert.True(differ < 12, $"{differ} pixels of the tile at {left}, {top} differ from the whole picture");
        }

        static int Distance(SKColor a, SKColor b) =>
            Math.Max(Math.Abs(a.Red - b.Red), Math.Max(Math.Abs(a.Green - b.Green), Math.Abs(a.Blue - b.Blue)));
    }
}
