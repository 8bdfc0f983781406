using Willowgate.PracticeServer;

namespace Willowgate.Tests;

public sealed class MapFilesTests : WithServer
{
    const int Town = 1001;

    readonly Person _person = new();

    string Kept => Path.Combine(Files.Data, $"{Town}");

    public MapFilesTests()
    {
        IStage.Current = _person;
        Define.MapDataUrl = Server.Address + "/";
        Define.NeedHotFix = true;
    }

    [Theory]
    [InlineData("spoil 1001.bytes")]
    [InlineData("cut 1001.bytes 500")]
    [InlineData("lose 1001.bytes")]
    public void A_damaged_map_is_asked_for_again_until_it_is_whole(string drill)
    {
        AllowErrors("1001.bytes cannot be read");
        Server.Command(drill);
        _person.Answer = () =>
        {
            Assert.False(File.Exists(Path.Combine(Kept, $"{Town}.bytes")));
            if (_person.Asked.Count == 2)
                Server.Command("clear");
            return true;
        };
        Assert.True(Result(MapControl.Instance.Enter(Town)));
        Assert.Equal(["地图资源下载失败,是否重新下载 取消 确定", "地图资源下载失败,是否重新下载 取消 确定"], _person.Asked);
        Assert.Equal(100, MapControl.Instance.GetWidth);
        Until(() => File.Exists(Path.Combine(Kept, $"{Town}.bytes")));
        Server.Command("spoil 1001.bytes");
        _person.Answer = static () => false;
        Directory.Delete(Kept, recursive: true);
        Assert.False(Result(MapControl.Instance.Enter(Town)));
        Assert.False(MapControl.Instance.IsWalkOrRun(50, 50));
    }

    [Fact]
    public void What_is_known_is_not_fetched_again_until_the_map_has_changed()
    {
        string source = Path.Combine(FileHost.Content, "Maps2D", "MapObstruct", $"{Town}.bytes"),
            kept = Path.Combine(Kept, $"{Town}.bytes"), tile = Path.Combine(Kept, "3.jpg");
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

    /// Reads what is asked, and presses a button.
    sealed class Person : IStage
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
