namespace Willowgate.Tests.Config;

public sealed class ConfigureTests : ClientTest
{
    [Fact]
    public void A_text_is_found_or_logged_as_missing_once()
    {
        Assert.Equal("确定", LanguageManager.instance.GetValueById(70001));
        Assert.Equal("", LanguageManager.instance.GetValueById(5));
        Assert.Equal("", LanguageManager.instance.GetValueById(5));
        Assert.Single(TakeErrors(), "Text 5 is missing");
    }

    [Fact]
    public void A_missing_table_is_logged_once_and_its_rows_come_with_the_next_load()
    {
        Assert.NotNull(MapDefManager.GetDataByID(1001));
        byte[]? levels = null;
        Configure.Read = file => file == "PlayerExpDef.bytes" ? levels : [];
        Configure.LoadConfigure();
        Configure.LoadConfigure();
        levels = new byte[16];
        Configure.LoadConfigure();

        Assert.Single(TakeErrors(), "PlayerExpDef.bytes is missing");
        Assert.Equal(0, Assert.Single(PlayerExpDefManager.data).Key);
    }
}
