namespace Willowgate.Tests.ForScripts;

public class CsvTests : ClientTest
{
    [Fact]
    public void A_sheet_answers_queries_and_prints_what_it_read()
    {
        var sheet = CsvSheet.LoadString("id,type,level,odds\r\n1,3, 5 ,0.5|2\r\n\r\n2,3,10,1\r\n3,4,10,1", "ID");
        Assert.Equal([0.5f, 2], sheet["1"].GetFloatArray("Odds", '|'));
        Assert.Equal([sheet["1"]], sheet.Query_Sync("type", 3, "level", 5, "unpaired"));
        sheet.AddIndex("kind", "type", "level");
        Assert.Same(sheet["2"], sheet.QueryOneByIndex("KIND", 3, 10));
        Assert.Null(sheet.QueryByIndex("kind", 4, 5));

        Assert.Equal("id,type,level,odds\r\n1,3, 5 ,0.5|2\r\n2,3,10,1\r\n3,4,10,1\r\n", $"{CsvSheet.LoadString($"{sheet}", "id")}");
        Assert.Equal((false, true), (sheet.RenameKey("1", "2"), sheet.RenameKey("1", "9")));
        Assert.Equal(["9", "2", "3"], sheet.Keys);
    }

    [Theory]
    [InlineData("id,name\r\n1,a\r\n1,b\r\n", "主键重复", "a")]
    [InlineData("id,name\r\n1\r\n2\r\n", "缺少单元格", ",")]
    [InlineData("id,name,NAME\r\n1,a,b\r\n", "字段重复", "a")]
    [InlineData("id,name\n1,a\n", "缺少表头", "")]
    public void A_faulty_text_gets_one_line_in_the_log(string text, string error, string names)
    {
        Assert.Equal(names, string.Join(',', CsvSheet.LoadString(text, "id").Values.Select(row => row.Get("name"))));
        Assert.Contains(error, Assert.Single(Lines, line => line.Contains("[CSV]")));
    }

    [Fact]
    public void A_missing_file_is_an_empty_sheet()
    {
        Assert.Empty(CsvSheet.LoadCsv("nothing.csv", "id"));
        Assert.Contains("File not found: nothing.csv", Assert.Single(Lines, line => line.Contains("[CSV]")));
    }
}
