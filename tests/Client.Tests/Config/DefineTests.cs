namespace Willowgate.Tests.Config;

public sealed class DefineTests : ClientTest
{
    [Fact]
    public void A_map_sets_the_ground_dimensions()
    {
        Assert.Equal(0.5f, Define.MapFactorInit(1001));       // no row of its own: that of row 1
        Assert.Equal(1.74f, Define.MapScaleZ);
        Assert.Equal(0.5568f, Define.MapGridZ, 5);
        Assert.Equal(735, Define.MapBaseGridBevelEdge);
        Assert.Equal(3.328f, Define.MapBlockSizeX, 5);
        Assert.Equal(5.79072f, Define.MapBlockSizeZ, 5);
        Assert.Equal(0, Vector3.Distance(new(4.8f, 0, 11.136f), Define.CellToWorld(new(10, 20))), 5);
    }

    [Fact]
    public void Without_any_factor_row_the_dimensions_stay()
    {
        AllowErrors("no row in MapFactorDef");
        MapFactorDefManager.Load(new MapFactorDef { m_id = 5, m_mapBaseGridZ = 32, m_cameraAngle = 40, m_cameraSizeRatio = 0.7f });
        Define.MapFactorInit(5);
        MapFactorDefManager.Load();

        Assert.Equal(0.7f, Define.MapFactorInit(6));
        Assert.Equal(1.41f, Define.MapScaleZ);
        Define.MapFactorInit(1);
    }

    [Theory]
    [InlineData("Debug\n", "Debug", 1)]
    [InlineData("debug", "Release", 2)]
    public void An_unknown_run_mode_changes_nothing(string text, string mode, int id)
    {
        AllowErrors("Unknown run mode");
        Define.ModeType = "Release";
        Define.ModeType = text;

        Assert.Equal((mode, id), (Define.ModeType, Define.ModeId));
        Define.ModeType = "Release";
    }

    [Theory]
    [InlineData("https://play.example/notice", true)]
    [InlineData("http://127.0.0.1:8000/notice", true)]
    [InlineData("http://play.example/notice", false)]
    [InlineData("notice", false)]
    public void Services_are_reached_by_https_or_on_this_machine(string address, bool taken)
    {
        AllowErrors("not reached by HTTPS");
        Define.NoticeUrl = "";
        Define.NoticeUrl = address;
        Define.serverConfigUrlList = [address];

        Assert.Equal(taken ? address : "", Define.NoticeUrl);
        Assert.Equal(taken ? 1 : 0, Define.serverConfigUrlList.Count);
        Define.NoticeUrl = "";
        Define.serverConfigUrlList = [];
    }
}
