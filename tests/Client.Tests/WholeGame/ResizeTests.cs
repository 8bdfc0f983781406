namespace Willowgate.Tests.WholeGame;

/// <summary>The window changes its size while the player looks at a page. Then all lies where it would lie had the game started at that size.</summary>
public sealed class ResizeTests
{
    const int UsualWidth = 1280, UsualHeight = 720;

    [Theory]
    [InlineData(640, 1400)]
    [InlineData(2600, 500)]
    public void An_open_page_fits_the_new_size(int width, int height)
    {
        List<HashSet<(string, string)>> first = [], before = [], resized = [];
        VisitPages(width, height, game =>
        {
            first.Add(Places());
            game.Wait(0.5);
            before.Add(Places());
        });
        VisitPages(UsualWidth, UsualHeight, game =>
        {
            game.Resize(width, height);
            resized.Add(Places());
            game.Resize(UsualWidth, UsualHeight);
        });
        var differences = first.Zip(before, resized).SelectMany(static page => Sight.Differences(page.First, page.Second, page.Third));
        Assert.Equal("", string.Join('\n', differences.Distinct().Take(30)));
        Assert.True(resized.Count > 20);
    }

    static void VisitPages(int width, int height, Action<Driver> look)
    {
        using var game = new Driver(ClientHost.Headless with { Width = width, Height = height });
        game.Enter();
        Pages.Visit(game, () => look(game));
    }

    /// <summary>Where each visible widget lies, in whole pixels. The players on the minimap walk.</summary>
    static HashSet<(string Path, string Place)> Places() =>
    [
        .. from o in UiQuery.Visible(Ui.Root!.Owner)
           where o.Get<Widget>() is not null && o.Parent?.Name != "players"
           let centre = UiQuery.CentreOf(o)
           select (UiQuery.PathOf(o, Ui.Root!.Owner), $"{centre.X:F0} {centre.Y:F0}"),
    ];
}
