using System.Xml.Linq;
using Willowgate.ContentBuilder.Art;

namespace Willowgate.Tests.Art;

/// <summary>Edits to the lists of content/art show in the pictures.</summary>
public sealed class PaintingTests : IDisposable
{
    static readonly string s_art = Path.Combine(Path.GetDirectoryName(Files.Content)!, "..", "content", "art");

    readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void A_new_line_is_a_new_icon()
    {
        // The feature's file comes before the one whose shapes it uses.
        var icons = IconsWith("icon sword.burning: sword red steel=orange + flame fire");

        Assert.NotEqual(Painted("sword"), Painted("sword.burning"));

        byte[] Painted(string name)
        {
            var sheet = new Sheet("test");
            sheet.Paint(name, 96, 96, (canvas, box) => icons.Paint(canvas, name, box));
            return Pixels(sheet.Pictures[0]);
        }
    }

    [Fact]
    public void An_icon_in_two_files_names_both()
    {
        string message = Assert.Throws<FormatException>(() => IconsWith("icon sword.3: sword red")).Message;

        Assert.Matches(@"Base\.txt\(\d+\): icon 'sword.3' is already defined in .*Feature\.txt\(1\)", message);
    }

    Icons IconsWith(string line)
    {
        string list = Path.Combine(_folder, "Feature.txt");
        File.WriteAllText(list, line);
        return new([list, Path.Combine(s_art, "icons", "Base.txt")], Tokens.Read(Path.Combine(s_art, "tokens.txt")));
    }

    [Fact]
    public void A_changed_colour_changes_only_the_pictures_that_use_it()
    {
        var before = Sprites(Path.Combine(s_art, "tokens.txt"));
        var after = Sprites(Changed("tokens.txt", "jade #8A3FC0"));

        Assert.Equal(["primary", "primary.pressed", "tick"], after.Keys.Where(name => !after[name].SequenceEqual(before[name])).Order());
    }

    [Fact]
    public void Identical_pictures_share_a_rectangle_and_the_atlas_is_deterministic()
    {
        string[] made = [Atlas("first"), Atlas("second")];

        Assert.Equal(made[0], made[1]);
        string[] places = [.. made[0].Split('\n').Where(line => line.Contains("dot")).Select(line => line[line.IndexOf("rect")..])];
        Assert.Equal(places[0], places[1]);

        string Atlas(string name)
        {
            var build = new ContentBuilder.Build(s_art, Path.Combine(_folder, name));
            var sheet = new Sheet("Test");
            WidgetSprites.Paint(sheet, Tokens.Read(Path.Combine(s_art, "tokens.txt")));
            sheet.Pictures.Add(sheet.Pictures.Single(picture => picture.Name == "dot") with { Name = "another.dot" });
            ContentBuilder.Art.Atlas.Write(build, sheet);
            string made = Path.Combine(_folder, name, "atlases", "Test");
            return Convert.ToHexString(File.ReadAllBytes(made + ".png")) + "\n" + File.ReadAllText(made + ".xml");
        }
    }

    /// <summary>Words were blank for good where the first build had found no font.</summary>
    [Fact]
    public void No_built_picture_is_blank()
    {
        var pictures = XDocument.Load(Path.Combine(Files.Content, "atlases", "Common.xml")).Root!.Elements("picture").ToList();

        Assert.NotEmpty(pictures);
        Assert.Empty(pictures.Where(picture => ((string)picture.Attribute("rect")!).EndsWith(",1,1", StringComparison.Ordinal))
            .Select(picture => (string)picture.Attribute("name")!));
    }

    static Dictionary<string, byte[]> Sprites(string words)
    {
        var sheet = new Sheet("test");
        var tokens = Tokens.Read(words);
        ButtonSprites.Paint(sheet, tokens);
        WidgetSprites.Paint(sheet, tokens);
        return sheet.Pictures.ToDictionary(picture => picture.Name, Pixels);
    }

    static byte[] Pixels(ContentBuilder.Art.Picture picture)
    {
        using var pixels = picture.Image.PeekPixels();
        return pixels.GetPixelSpan().ToArray();
    }

    /// <summary>A copy of a list with one more line, or with an existing token's line replaced.</summary>
    string Changed(string list, string line)
    {
        string file = Path.Combine(_folder, list);
        string[] lines = File.ReadAllLines(Path.Combine(s_art, list));
        int at = Array.FindIndex(lines, old => list == "tokens.txt" && old.StartsWith(line[..(line.IndexOf(' ') + 1)], StringComparison.Ordinal));
        File.WriteAllLines(file, at < 0 ? [.. lines, line] : [.. lines[..at], line, .. lines[(at + 1)..]]);
        return file;
    }
}
