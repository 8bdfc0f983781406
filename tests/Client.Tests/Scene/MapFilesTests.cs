using Willowgate.PracticeServer;

namespace Willowgate.Tests.Scene;

public sealed class MapFilesTests : WithServer
{
    const int Town = 1001;

    readonly FakeStage _stage = new();

    string CacheFolder => Path.Combine(Files.Data, $"{Town}");

    public MapFilesTests()
    {
        IStage.Current = _stage;
        Define.MapDataUrl = Server.Address + "/";
        Define.NeedHotFix = true;
    }

    [Theory]
    [InlineData("spoil 1001.bytes")]
    [InlineData("cut 1001.bytes 500")]
    [InlineData("lose 1001.bytes")]
    public void A_damaged_map_is_downloaded_again_until_it_is_valid(string drill)
    {
        AllowErrors("1001.bytes cannot be read");
        Server.Command(drill);
        _stage.Answer = () =>
        {
            Assert.False(File.Exists(Path.Combine(CacheFolder, $"{Town}.bytes")));
            if (_stage.Asked.Count == 2)
                Server.Command("clear");
            return true;
        };
        Assert.True(Result(MapControl.Instance.Enter(Town)));
        Assert.Equal(["地图资源下载失败,是否重新下载 取消 确定", "地图资源下载失败,是否重新下载 取消 确定"], _stage.Asked);
        Assert.Equal(100, MapControl.Instance.GetWidth);
        Until(() => File.Exists(Path.Combine(CacheFolder, $"{Town}.bytes")));
        Server.Command("spoil 1001.bytes");
        _stage.Answer = static () => false;
        Directory.Delete(CacheFolder, recursive: true);
        Assert.False(Result(MapControl.Instance.Enter(Town)));
        Assert.False(MapControl.Instance.IsWalkOrRun(50, 50));
    }

    [Fact]
    public void Cached_files_are_used_until_the_map_has_changed()
    {
        string source = Path.Combine(FileHost.Content, "Maps2D", "MapObstruct", $"{Town}.bytes"),
            kept = Path.Combine(CacheFolder, $"{Town}.bytes"), tile = Path.Combine(CacheFolder, "3.jpg");
        var changed = File.GetLastWriteTimeUtc(source);
        Enter();
        Until(() => File.Exists(kept) && File.Exists(tile));
        Enter();
        Assert.Equal(1, Given("3.jpg"));
        Assert.Equal(1, Given("1001.bytes"));
        try
        {
            File.SetLastWriteTimeUtc(source, DateTime.UtcNow.AddMinutes(1));
            Enter();
            Until(() => Given("3.jpg") == 2);
            Assert.Equal(2, Given("1001.bytes"));
        }
        finally
        {
            File.SetLastWriteTimeUtc(source, changed);
        }
    }

    [Fact]
    public void A_downloaded_grid_drops_the_cached_tiles_also_when_nothing_is_cached_any_more()
    {
        string tile = Path.Combine(CacheFolder, "3.jpg");
        Directory.CreateDirectory(CacheFolder);
        File.WriteAllText(tile, "of an older map");
        Define.NeedHotFix = false;
        Assert.True(Result(MapControl.Instance.Enter(Town)));
        Assert.Empty(Directory.GetFiles(CacheFolder));
    }

    [Fact]
    public void A_stalling_server_delays_a_cached_map_by_seconds_only()
    {
        Enter();
        string cached = Path.Combine(CacheFolder, $"{Town}.bytes");
        Until(() => File.Exists(cached));
        // The drill does not affect a file of which the client has the newest version.
        File.SetLastWriteTimeUtc(cached, DateTime.UnixEpoch);
        Server.Command("stall 1001.bytes");
        Server.Command("stall 0.jpg");
        var watch = System.Diagnostics.Stopwatch.StartNew();
        var control = MapControl.Instance;
        Assert.True(Result(control.Enter(Town)));
        var ground = new SceneObject("Map").Add<MapGround>();
        var entering = ground.Enter(control.Source!, control.GetWidth, control.GetHeight, default);
        Until(() => entering.IsCompleted, pace: 0.01);
        Assert.InRange(watch.Elapsed.TotalSeconds, 1, 20);
        control.Source!.Cancel();
    }

    void Enter()
    {
        Assert.True(Result(MapControl.Instance.Enter(Town)));
        Assert.NotNull(Result(MapControl.Instance.Source!.Tile(3)));
    }

    int Given(string name)
    {
        int count = 0;
        Server.Invoke(() => count = Server.Shared<FileHost>().Given.Count(given => given == name));
        return count;
    }

    /// <summary>Records the questions and answers them.</summary>
    sealed class FakeStage : IStage
    {
        public List<string> Asked { get; } = [];
        public Func<bool> Answer { get; set; } = static () => true;

        public Task<bool> Ask(string text, string left, string? right = null)
        {
            Asked.Add($"{text} {left} {right}");
            return Task.FromResult(Answer());
        }

        public void CloseWindows(bool delete) { }
        public void Open(string window) { }
        public void Close(string window) { }
        public void Music(int row, bool restart) { }
    }
}
