using SkiaSharp;
using Willowgate.ContentBuilder.Art;
using Willowgate.ContentBuilder.Art.Ground;
using Willowgate.ContentBuilder.Art.Props;

namespace Willowgate.Tests.Art;

public sealed class GroundTests
{
    const float Scale = 100, Flat = .575f;

    static GroundPainter Painter(Func<int, int, Soil> soil, Standing[] things, Place? laid = null)
    {
        string art = Path.Combine(FigureTests.Repository(), "content", "art"), words = Path.Combine(art, "tokens.txt");
        return new(new Land(Path.Combine(art, "lands", "meadow.txt"), Tokens.Read(words)), new PropShelf(Path.Combine(art, "props"), words, Scale),
            7, soil, things, new(.48f, .5568f), Scale, Flat, laid);
    }

    static Place Read(string text)
    {
        string file = Path.GetTempFileName();
        try
        {
            File.WriteAllText(file, text);
            return new(file);
        }
        finally
        {
            File.Delete(file);
        }
    }

    [Fact]
    public void What_is_laid_by_hand_lies_where_its_text_says()
    {
        using var ground = Painter((_, _) => Soil.Meadow, [], Read("path M 1 0 V 4\nflowers 3 3,2")).Paint(new(0, 0, 400, 200));

        SKColor path = ground.GetPixel(100, 100), meadow = ground.GetPixel(220, 100), petal = ground.GetPixel(303, 114);
        Assert.True(path.Red > path.Green && meadow.Green > meadow.Red && petal.Blue > petal.Green, $"{path} {meadow} {petal}");
    }

    [Theory]
    [InlineData("flower 1 3,2")]
    [InlineData("stands gate 3")]
    [InlineData("pebbles 1,2,big")]
    public void A_slip_of_the_pen_is_named(string line) => Assert.Contains(line, Assert.Throws<FormatException>(() => Read(line)).Message);

    /// A map is cut into tiles that are painted one by one: a player must not see where they meet.
    [Fact]
    public void Tiles_join_without_a_seam()
    {
        var painter = Painter((x, z) => (x + z) % 11 < 3 ? Soil.Earth : x > 7 ? Soil.Water : x < 3 ? Soil.Paving : Soil.Meadow,
            [new("bush", 1.5f, 1.8f), new("rocks", 3.1f, 2), new("court", 5, 4.5f)]);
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
