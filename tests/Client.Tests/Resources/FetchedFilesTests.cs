namespace Willowgate.Tests.Resources;

/// Files that come one by one while the game runs.
public sealed class FetchedFilesTests : WithBundles
{
    [Theory]
    [InlineData("", "tile.png@3000")]
    [InlineData("norange", "tile.png")]
    public void A_map_picture_download_resumes_where_it_was_interrupted(string drill, string given)
    {
        byte[] noise = new byte[64 * 64 * 4];
        new Random(1).NextBytes(noise);
        var pixels = new Texture(64, 64);
        pixels.SetPixels(noise);
        byte[] picture = pixels.ToPng();
        Assert.True(picture.Length > 3000);
        File.WriteAllBytes(Path.Combine(Published, "tile.png"), picture);
        string url = Define.AssetBundleUrl + "tile.png", file = Path.Combine(Files.Data, "1001", "tile.png");

        Server.Command("cut tile.png 3000");
        Load(_ => Assert.Fail("Half a picture is none."));
        Until(() => Lines.Exists(static line => line.Contains("tile.png: Offline")));
        Server.Command("clear");
        Server.Command(drill);
        string arrived = "";
        // A request during the first try shares its failure; one after the second starts a third.
        Until(() =>
        {
            if (!File.Exists(file))
                Load(path => arrived = path);
            return arrived.Length > 0;
        });
        Assert.Equal(file, arrived);
        Assert.Equal(picture, File.ReadAllBytes(file));
        Assert.Equal(given, FileServer.Given[0]);

        void Load(Action<string> got) => MapDownLoadManager.instance.LoadSprite(url, "1001", "tile.png", (_, _, path, _) => got(path));
    }

    [Fact]
    public void A_resumed_download_that_is_complete_already_is_answered_with_416()
    {
        File.WriteAllBytes(Path.Combine(Published, "whole"), new byte[181]);
        using var http = new HttpClient { DefaultRequestHeaders = { Range = new(181, null) } };
        var response = Result(http.GetAsync(Define.AssetBundleUrl + "whole"));
        Assert.Equal((416, 181), ((int)response.StatusCode, response.Content.Headers.ContentRange?.Length));
    }

    [Fact]
    public void Two_maps_may_ask_for_one_picture_at_a_time()
    {
        File.WriteAllBytes(Path.Combine(Published, "tile.png"), new Texture(2, 2).ToPng());
        var got = new List<string>();
        foreach (string map in (string[])["1001", "1002"])
            MapDownLoadManager.instance.LoadSprite(Define.AssetBundleUrl + "tile.png", map, "tile.png", (_, name, _, _) => got.Add(name));
        Until(() => got.Count == 2);
        Assert.Equal(["1001", "1002"], got.Order());
    }

    /// Without a server the old one plays; a sound changed on the server is downloaded again after the next update.
    [Fact]
    public void A_sound_is_downloaded_when_it_is_first_played()
    {
        Sound(0.2f);
        Assert.Equal(0.2f, Heard(), 0.01);
        Assert.Equal(0.2f, Heard(), 0.01);
        Assert.Equal(1, Fetched());
        Define.AssetBundleUrl = "http://127.0.0.1:9/";
        Assert.Equal(0.2f, Heard(), 0.01);
        Define.AssetBundleUrl = Define.VersionFileUrl;
        Sound(0.3f);
        Assert.Equal(0.3f, Heard(), 0.01);
        Assert.Equal(2, Fetched());

        int Fetched() => FileServer.Given.Count(static name => name == "note.mp3");

        void Sound(float seconds)
        {
            File.WriteAllBytes(Path.Combine(Source, "sounds", "note.qoa"), ContentBuilder.Art.Sounds.Qoa.Encode(new float[(int)(seconds * 22050)], 22050));
            Publish();
            // The list of sounds is read again, as after a new start.
            AssetBundleManager.instance.UnLoadAssetBundle("ref_resourcepathlist");
            Update();
            Assert.True(Result(ResourceSystem.Init()));
        }

        float Heard()
        {
            AudioPlayHelper.ClearMusic();
            AudioPlayHelper.PlayMusic("note");
            var source = SceneObject.Find("AudioManager/AudioPlayer")!.Get<SoundSource>()!;
            Until(() => source.Playing, pace: 0.02);
            return source.Sound!.Length;
        }
    }
}
