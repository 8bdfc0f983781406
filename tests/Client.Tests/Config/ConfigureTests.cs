namespace Willowgate.Tests.Config;

public sealed class ConfigureTests : IDisposable
{
    readonly List<string> _log = [];

    public ConfigureTests()
    {
        App.Start(new() { Headless = true });
        Log.Written += Write;
    }

    public void Dispose()
    {
        Log.Written -= Write;
        ContentTables.Load();
        App.Reset();
    }

    [Fact]
    public void A_text_is_found_or_missed_once()
    {
        ContentTables.Load();

        Assert.Equal("确定", LanguageManager.instance.GetValueById(70001));
        Assert.Equal("", LanguageManager.instance.GetValueById(5));
        Assert.Equal("", LanguageManager.instance.GetValueById(5));
        Assert.Single(_log, "Text 5 is missing");
    }

    [Fact]
    public void A_missing_table_is_named_once_and_its_rows_come_with_the_next_load()
    {
        ContentTables.Load();
        Assert.NotNull(MapDefManager.GetDataByID(1001));
        byte[]? levels = null;
        Configure.Read = file => file == "PlayerExpDef.bytes" ? levels : [];
        Configure.LoadConfigure();
        Configure.LoadConfigure();
        levels = new byte[16];
        Configure.LoadConfigure();
        Configure.Read = Configure.ReadBuiltIn;

        Assert.Single(_log, "PlayerExpDef.bytes is missing");
        Assert.Equal(0, Assert.Single(PlayerExpDefManager.data).Key);
    }

    void Write(LogKind kind, string text, string stack) => _log.Add(text);
}
