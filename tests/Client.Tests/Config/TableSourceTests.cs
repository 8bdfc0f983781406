using Willowgate.ContentBuilder.Tables;

namespace Willowgate.Tests.Config;

public sealed class TableSourceTests
{
    [Theory]
    [InlineData("NpcDef", "m_music", "4099", "no MusicDef row 4099")]
    [InlineData("NpcDef", "m_music", "x", "\"x\" is no i32")]
    [InlineData("NpcDef", "m_des", "0,5", "\"0,5\" is not of the form m_map,int,int")]
    [InlineData("NpcDef", "m_des", "9,5,5", "9 differs from m_map")]
    [InlineData("MapFactorDef", "m_cameraAngle", "40", "40 must be 30")]
    [InlineData("MapDef", "m_safearea2", "0,0,5,5,1", "\"0,0,5,5,1\" is no polygon: pairs of column and row, three or more")]
    [InlineData("EquipmentDef", "m_attr", "61,3", "\"61,3\" is not of the form AttributeDef,SkillDef,int")]
    [InlineData("SynthesisDef", "m_material", "8,1;9,1", "no ItemDef row 8")]
    [InlineData("TaskDef", "m_awardItems", "1,2,3,4,5", "\"1,2,3,4,5\" is not of the form ItemDef,int[,int[,int]];…")]
    [InlineData("LanguageDef", "m_chinese", "[FF0000]红", "a tag stays open: [-] is missing")]
    [InlineData("LanguageDef", "m_chinese", "红[-]", "[-] closes nothing")]
    [InlineData("LanguageDef", "m_chinese", "{0", "a placeholder is broken: {0}, {1} and so on are meant")]
    [InlineData("ItemDef", "m_decompose", "1", "no file of content/rules says what this column holds")]
    [InlineData("ItemDef", "m_colour", "1", "no such column")]
    public void A_cell_error_is_reported_with_its_location(string record, string column, string cell, string fault)
    {
        string key = GameTables.Schema.Single(table => table.Record == record).Columns[0].Name;

        Assert.Contains(
            $"content/tables/{record}/Base.tsv:{(fault == "no such column" ? 1 : 3)} {column}: {fault}",
            Faults($"{record}/Base.tsv", $"{key}\t{column}", "5\t", $"6\t{cell}"));
    }

    [Theory]
    [InlineData("GlobalVariableDef/Base.txt:3 m_pk: \"0\" is not of the form int;int;int", "m_id = 1", "m_timeZone = 8", "m_pk = 0")]
    [InlineData("PlayerExpDef/Base.tsv:3 m_id: row 1 is already defined in content/tables/PlayerExpDef/Base.tsv:2", "m_id", "1", "1")]
    [InlineData("PlayerExpDef/Base.tsv:2 m_id: the row has no key", "m_id\tm_exp", "\t5")]
    [InlineData("Unknown/Base.tsv:1 Unknown: no such table", "m_id")]
    public void A_row_error_is_reported_with_its_location(string fault, params string[] lines) =>
        Assert.Contains("content/tables/" + fault, Faults(fault[..fault.IndexOf(':')], lines));

    [Fact]
    public void A_function_may_be_keyed_by_the_checksum_of_its_name()
    {
        var table = new SourceTable(GameTables.Schema.Single(table => table.Record == "UnlockTipsDef"));
        table.Read("UnlockTipsDef.tsv", ["m_id", "crc:123456789"], new());

        Assert.Equal(unchecked((int)0xCBF43926), Table<UnlockTipsDef>.Read(TableFile.Bytes(table))[0].m_id);
    }

    [Theory]
    [InlineData("PlayerExpDef", "tsv", "m_id\n7", "2 m_id: row 7 is already defined in content/tables/PlayerExpDef/Guild.tsv:2")]
    [InlineData("GlobalVariableDef", "txt", "m_timeZone = 8", "1 m_timeZone: already set in content/tables/GlobalVariableDef/Guild.txt:1")]
    public void A_key_in_two_files_names_both(string record, string ending, string text, string fault)
    {
        var faults = new Faults();
        TablesStep.Read([($"{record}/Guild.{ending}", text.Split('\n')), ($"{record}/Items.{ending}", text.Split('\n'))], [], new(""), faults);

        Assert.Contains($"content/tables/{record}/Items.{ending}:{fault}", faults.Errors);
    }

    [Fact]
    public void The_global_row_takes_its_columns_from_all_files()
    {
        var tables = TablesStep.Merge(
            [("GlobalVariableDef/Base.txt", ["m_id = 1", "", "m_timeZone = 8"]), ("GlobalVariableDef/Guild.txt", ["# roles", "m_role_number = 4"])], new());

        var row = Assert.Single(Table<GlobalVariableDef>.Read(TableFile.Bytes(tables["GlobalVariableDef"])));
        Assert.Equal((1, 8, 4), (row.m_id, row.m_timeZone, row.m_role_number));
    }

    static List<string> Faults(string file, params string[] lines)
    {
        var faults = new Faults();
        // Without the rule for one column, whatever rules the features have added.
        var rules = TablesStep.RuleLines(Path.Combine(Repository.Folder, "content"))
            .Where(rule => !rule.Text.StartsWith("ItemDef.m_decompose ", StringComparison.Ordinal));
        TablesStep.Read([(file, lines)], rules, new(""), faults);
        return faults.Errors;
    }
}
