namespace Willowgate.Tests.Apps;

public sealed class HelpersTests : ClientTest
{
    [Theory]
    [InlineData(3, 1, 5, "[0261FF]剑[极]+5[-]")]
    [InlineData(7, 0, 0, "[FF0202]剑[-]")]
    [InlineData(-1, 0, 0, "[FF0202]剑[-]")]
    public void A_name_has_the_colour_of_its_quality(int quality, int attributes, int strengthened, string shown) =>
        Assert.Equal(shown, Helpers.instance.GetStringByQuality("剑", quality, attributes, strengthened));

    /// <summary>The server is at UTC+8: its day began at 16:00 UTC.</summary>
    [Theory]
    [InlineData("2026-03-01T10:00", "2026-03-01T10:00", 1)]
    [InlineData("2026-03-01T10:00", "2026-03-02T00:01", 2)]
    [InlineData("2026-03-01T23:59", "2026-03-08T12:00", 8)]
    public void Days_are_counted_from_the_day_of_opening(string opened, string now, int days)
    {
        SetClock(now);
        Helpers.instance.openSeverTime = (int)Helpers.SecondsOf(DateTime.Parse(opened));
        Helpers.instance.UpdateServiceOpenDays();
        Assert.Equal(days, Helpers.instance.ServiceOpenDays);
    }

    [Theory]
    [InlineData("2026-03-01T00:00", true)]
    [InlineData("2026-03-03T23:59", true)]
    [InlineData("2026-03-04T00:00", false)]
    public void An_activity_opens_at_the_hours_of_its_row(string now, bool isOpen)
    {
        SetClock(now);
        Helpers.instance.openSeverTime = (int)Helpers.SecondsOf(new(2026, 3, 1, 10, 0, 0));
        Assert.Equal(isOpen, Helpers.instance.IsOpen("1,0,0,3,23,59", out long start, out _));
        Assert.Equal(new(2026, 3, 1), Helpers.DateOf(start));
    }

    [Theory]
    [InlineData(90_000, "2天")]
    [InlineData(3600, "1小时")]
    [InlineData(59, "1分钟")]
    [InlineData(-5, "0分钟")]
    public void The_expiry_text_shows_the_remaining_time(int seconds, string told)
    {
        SetClock("2026-03-01T10:00");
        Assert.Equal(told, Helpers.instance.ExpireTime(Helpers.serverTime + seconds));
    }

    [Fact]
    public void Hashes_match_the_servers_values()
    {
        Assert.Equal(0xCA2E9442u, Helpers.GetHash32("a"));
        Assert.Equal("900150983cd24fb0d6963f7d28e17f72", Helpers.GetMD5("abc"));
        string text = new('x', 33);
        Assert.Equal((ulong)Helpers.GetHash32(text[..32]) << 32 | Helpers.GetHash32("x"), Helpers.GetHash64(text));
        Assert.Equal("a%20%e4%ba%91%0a", Helpers.ToUrlEncode("a 云\n"));
    }

    [Theory]
    [InlineData("1,2,", new[] { 1, 2 })]
    [InlineData("1,,x", new[] { 1, 0, 0 })]
    [InlineData("", new int[0])]
    public void Cells_of_numbers_are_read(string cell, int[] numbers) => Assert.Equal(numbers, Helpers.instance.NormalDecodeToInt(cell));

    [Fact]
    public void An_error_in_a_patchable_method_still_names_its_file_and_line()
    {
        var error = Assert.Throws<FormatException>(() => Helpers.SplitInt("1,x", ","));
        Assert.Matches(@"Helpers\.Cells\.cs:line \d+", error.StackTrace!);
    }

    [Fact]
    public void A_pair_shows_its_fallback_when_the_table_has_no_such_text() => Assert.Equal("fallback", Helpers.Language(["-5", "fallback"]));

    [Fact]
    public void A_countdown_calls_each_second_and_ends_once()
    {
        AllowErrors("it is said once");
        List<int> left = [];
        int ended = 0;
        SmartTimer.instance.Subscribe(3, false, TimeEventType.IngoreTimeScale).SetIntervalTime(1)
            .OnUpdate(one => left.Add(one.surplusTimeRound)).OnComplete(() => ended++).Start();
        SmartTimer.instance.Subscribe(1, false, TimeEventType.Time).OnComplete(() => throw new InvalidOperationException("it is said once"));
        for (int frame = 0; frame < 300; frame++)
            App.Step();

        Assert.Equal([3, 2, 1, 0], left);
        Assert.Equal(1, ended);
    }

    [Fact]
    public void Characters_in_any_order_find_a_name_once()
    {
        var names = new FuzzySearching<int>();
        names.AddNode("青青柳", 1);
        names.AddNode("柳叶刀", 2);
        Assert.Equal([1], names.SearchItem("柳 青")!);
        Assert.Null(names.SearchItem(" "));
        Assert.Null(names.SearchItem("刀剑"));
    }

    static void SetClock(string date) => WinMain.C_LocalTimeMs = Helpers.SecondsOf(DateTime.Parse(date)) * 1000;
}
