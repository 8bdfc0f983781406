namespace Willowgate.Tests.ForScripts;

public sealed class SmallToolTests : ClientTest
{
    [Theory]
    [InlineData(5, "101B 05 0x5")]
    [InlineData(-255, "-11111111B -0377 -0xff")]
    [InlineData(int.MinValue, "-10000000000000000000000000000000B -020000000000 -0x80000000")]
    public void Numbers_are_written_with_sign_and_base(int value, string texts) =>
        Assert.Equal(texts, $"{value.ToString2()} {value.ToString8()} {value.ToString16()}");

    [Theory]
    [InlineData("/abc:d:e", "abc|d:e", "", 0)]
    [InlineData("abc:def", "|abc:def", "", 0)]
    [InlineData("a[[url=3,15]b[/url]]c", "|a[[url=3,15]b[/url]]c", "[[url=3,15]b[/url]]", 15)]
    [InlineData("/[[url=3]b", "|/[[url=3]b", "", 0)]
    public void Commands_and_links_are_found(string text, string parts, string link, long id) =>
        Assert.Equal((parts, link, id), (string.Join('|', Text.Split(text, ':')), Text.SplitUrl(text), Text.SplitID(text)));

    [Theory]
    [InlineData("a[x]b", "a[]b", "ab")]
    [InlineData("abXc", "abc", "abc")]
    [InlineData("a", "abc", "abc")]
    public void An_insertion_is_removed_with_the_token_that_it_completes(string typed, string before, string result) =>
        Assert.Equal(result, Text.TextRegex(typed, before, ["[x]"]));

    [Fact]
    public void A_field_name_cannot_break_out_of_its_multipart_header() => Assert.Equal(
        "--b\r\nContent-Disposition: form-data; name=\"a%22%0D%0A\"\r\n\r\n\r\n--b--\r\n",
        WebRequests.Multipart(new Dictionary<string, string> { ["a\"\r\n"] = "" }, "b"));

    [Fact]
    public void A_named_action_takes_the_new_time_and_keeps_its_first_body()
    {
        string calls = "";
        MutiTask.Execute(() => calls += "first", 1, "x");
        MutiTask.Execute(() => calls += "second", 3, "x");
        MutiTask.Execute(() => calls += "a", 1);
        MutiTask.Execute(() => calls += "b", 1);
        Pass(2);
        Assert.Equal("ba", calls);
        Pass(2);
        Assert.Equal("bafirst", calls);
    }

    [Fact]
    public void A_delayed_object_waits_each_time_that_it_is_shown()
    {
        var shown = new SceneObject("late") { Active = false };
        shown.Add<Delay>().DelayTime = 2;
        for (int round = 0; round < 2; round++)
        {
            shown.Active = true;
            Pass(1.9f);
            Assert.False(shown.Active);
            Pass(0.3f);
            Assert.True(shown.Active);
            shown.Active = false;
        }
    }

    [Fact]
    public void A_countdown_warns_and_then_fires_at_each_step()
    {
        string calls = "";
        using var bomb = new TimeBomb("test", 3500, 2000, () => calls += "B", () => calls += "t");
        for (int i = 0; i < 5; i++)
            bomb.Step();
        Assert.Equal("ttBB", calls);
    }

    [Fact]
    public void The_frame_rate_shows_only_while_it_is_switched_on()
    {
        var root = UIRootInstrance.instance.m_UIRoot;
        Viviri.ShowPfs = true;
        Pass(1.2f);
        Assert.Matches(@"^Viviri [1-9]\d*\.\d\d$", root.Child("FrameRate(Clone)/rate")!.Get<Label>()!.Text);
        Viviri.ShowPfs = false;
        Pass(1);
        Assert.Null(root.Child("FrameRate(Clone)"));
    }

    [Fact]
    public void Combined_meshes_stay_where_their_pieces_were()
    {
        var group = new SceneObject("group") { Position = new(10, 0, 0), Active = false };
        for (int i = 0; i < 3; i++)
            new SceneObject("piece", group) { Position = new(i, 0, 0) }.Add<MeshRenderer>().Mesh = Mesh.Quad;
        group.Add<CombineMesh>().comGo = group;
        group.Active = true;
        var baked = group.Get<MeshRenderer>()!;
        Assert.False(group.Child(0).Active);
        Assert.Equal((6, new Bounds(new(9.5f, -0.5f, 0), new(12.5f, 0.5f, 0))), (baked.Mesh!.Triangles, baked.Bounds));

        var first = baked.Shared[0].Texture;
        EventDeleManager.instance.mapRefreshTexture!();
        App.Step();
        Assert.Equal((6, null), (baked.Mesh!.Triangles, first.Live()));
    }

    [Fact]
    public void Tags_stay_with_the_character_after_them()
    {
        Assert.Equal(["[-][00ff00]a", "[", "b", "[-] "], StringUtil.SplitColorWord("[-][00ff00]a[b[-]"));
        Assert.Equal("a[b ", StringUtil.ClearColor("[-][00ff00]a[b[-]"));
        Assert.Equal("云?...", StringUtil.AlignLength("云?", 7, '.'));
        Assert.Equal("01[d71212]时[-]01[d71212]分[-]01[d71212]秒[-]", TimeUtility.TimeToChineseString(3661));
    }

    [Fact]
    public void The_next_whole_hour_is_at_most_an_hour_away()
    {
        var before = DateTimeOffset.Now;
        var next = DateTimeOffset.FromUnixTimeSeconds(TimeUtility.nextWholeTimestamp()).ToLocalTime();
        Assert.Equal((0, 0), (next.Minute, next.Second));
        Assert.InRange(next, before, DateTimeOffset.Now.AddHours(1));
    }

    static void Pass(double seconds) => App.RunUntil(() => false, seconds);
}
