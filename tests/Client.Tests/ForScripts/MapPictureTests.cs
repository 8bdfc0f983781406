using Willowgate.Tests.Resources;

namespace Willowgate.Tests.ForScripts;

public sealed class MapPictureTests : WithBundles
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
    public void Two_maps_may_ask_for_one_picture_at_a_time()
    {
        File.WriteAllBytes(Path.Combine(Published, "tile.png"), new Texture(2, 2).ToPng());
        var got = new List<string>();
        foreach (string map in (string[])["1001", "1002"])
            MapDownLoadManager.instance.LoadSprite(Define.AssetBundleUrl + "tile.png", map, "tile.png", (_, name, _, _) => got.Add(name));
        Until(() => got.Count == 2);
        Assert.Equal(["1001", "1002"], got.Order());
    }
}
