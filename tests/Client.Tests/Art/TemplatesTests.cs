using System.Reflection;
using Willowgate.ContentBuilder.Templates;

namespace Willowgate.Tests.Art;

public sealed class TemplatesTests : ClientTest
{
    /// <summary>Wrong names of classes, fields, pictures and methods are reported when a template is read.</summary>
    [Fact]
    public void Every_template_can_be_read()
    {
        string folder = Path.Combine(Files.Content, "templates");
        string[] templates = Files.List(folder, whole: true);

        Assert.True(templates.Length > 0, "The content is not built: dotnet build tools/ContentBuilder");
        foreach (string file in templates)
            Assets.Load<Template>(Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/'));

        Assert.Empty(Errors);
    }

    /// <summary>A bar that a template has not placed is seen as soon as its list is longer than usual.</summary>
    [Fact]
    public void Every_scroll_bar_stands_at_the_edge_of_its_list()
    {
        const float Tolerance = 40;
        string folder = Path.Combine(Files.Content, "templates");
        List<string> wrong = [];
        foreach (string file in Files.List(folder, whole: true))
        {
            string name = Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/');
            List<ScrollView> views = [];
            var made = Assets.Load<Template>(name)!.Clone(new SceneObject("off") { Active = false });
            made.AllBelow(views, inactive: true);
            foreach (var view in views)
                if (view.BarY is { } bar && view.Owner.Get<Panel>() is { } panel)
                {
                    float x = view.Owner.ToLocal(bar.Owner.ToWorld(default)).X, edge = panel.ClipRect.X + panel.ClipRect.Z / 2;
                    if (MathF.Abs(x - edge) > Tolerance)
                        wrong.Add($"{name}: {view.Owner.Parent?.Name} {x}, not {edge}");
                }
        }
        Assert.Empty(wrong);
    }

    [Fact]
    public void An_atlas_alias_shows_the_same_pictures()
    {
        Atlas named = Assets.Load<Atlas>("QuvenaAtlas")!, common = Assets.Load<Atlas>("Common")!;

        Assert.Same(common.Find("lock"), named.Find("lock"));
        Assert.Same(common.Texture, named.Texture);
    }

    [Theory]
    [InlineData("color=\"$jade\"", "color=\"#3c9f85\"")]
    [InlineData("color=\"$jade@40\"", "color=\"#3c9f8566\"")]
    [InlineData("size=\"$line\"", "size=\"2.5\"")]
    [InlineData("text=\"[$jade]5[-] for $5\"", "text=\"[3c9f85]5[-] for $5\"")]
    public void Colour_and_size_tokens_are_replaced_by_their_values(string written, string read)
    {
        string list = Path.GetTempFileName();
        File.WriteAllLines(list, ["# a list", "jade #3C9F85", "line 2.5"]);

        Assert.Equal(read, TemplatesStep.Fill(written, ContentBuilder.Art.Tokens.Read(list)));

        File.Delete(list);
    }
}
