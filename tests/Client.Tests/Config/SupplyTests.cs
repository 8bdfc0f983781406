using Willowgate.ContentBuilder;
using Willowgate.ContentBuilder.Tables;

namespace Willowgate.Tests.Config;

public sealed class SupplyTests
{
    [Fact]
    public void Every_cost_of_the_game_has_a_supply() => Assert.Empty(Faults(static _ => true));

    [Theory]
    [InlineData("ShopDef.m_itemId", "content/tables/", "nothing supplies item")]
    [InlineData("ChibangDef.m_cost_item", "content/supply", "ChibangDef.m_cost_item holds items")]
    public void Without_a_line_of_the_list_the_check_names_what_is_missing(string removed, string place, string words) => Assert.Contains(
        Faults(line => !line.Text.Contains(removed, StringComparison.Ordinal)),
        fault => fault.StartsWith(place, StringComparison.Ordinal) && fault.Contains(words, StringComparison.Ordinal));

    static List<string> Faults(Func<SourceLine, bool> isListed)
    {
        string content = Path.GetFullPath(Path.Combine(PracticeServer.FileHost.Content, "..", "..", "content"));
        var tables = TablesStep.Merge(TablesStep.Files(Path.Combine(content, "tables")), new());
        return new SupplyCheck(TablesStep.RuleLines(content), tables.Values).Faults(SupplyCheck.Lines(content).Where(isListed));
    }
}
