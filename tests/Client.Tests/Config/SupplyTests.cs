using Willowgate.ContentBuilder;
using Willowgate.ContentBuilder.Tables;

namespace Willowgate.Tests.Config;

public sealed class SupplyTests
{
    [Fact]
    public void Every_cost_of_the_game_has_a_supply() => Assert.Empty(Unsupplied(static _ => true));

    [Fact]
    public void An_item_that_is_no_longer_sold_is_named_with_the_row_that_costs_it() => Assert.Contains(
        Unsupplied(static file => !file.StartsWith("ShopDef/", StringComparison.Ordinal)),
        line => line.StartsWith("content/tables/", StringComparison.Ordinal) && line.Contains("nothing supplies item", StringComparison.Ordinal));

    static List<string> Unsupplied(Func<string, bool> isRead)
    {
        string content = Path.GetFullPath(Path.Combine(PracticeServer.FileHost.Content, "..", "..", "content"));
        var tables = TablesStep.Merge(TablesStep.Files(Path.Combine(content, "tables")).Where(file => isRead(file.Name)), new());
        return SupplyCheck.Unsupplied(SupplyCheck.Lines(content), tables.Values);
    }
}
