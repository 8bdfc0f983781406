namespace Willowgate.Tests.Resources;

/// <summary>Files that come one by one while the game runs.</summary>
public sealed class FetchedFilesTests : WithBundles
{
    [Fact]
    public void A_resumed_download_that_is_complete_already_is_answered_with_416()
    {
        File.WriteAllBytes(Path.Combine(Published, "whole"), new byte[181]);
        using var http = new HttpClient(new HttpClientHandler { UseProxy = false }) { DefaultRequestHeaders = { Range = new(181, null) } };
        var response = Result(http.GetAsync(Define.AssetBundleUrl + "whole"));
        Assert.Equal((416, 181), ((int)response.StatusCode, response.Content.Headers.ContentRange?.Length));
    }

    /// <summary>Without a server the old one plays; a sound changed on the server is downloaded again after the next update.</summary>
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

    /// <summary>As on the next map with the same music.</summary>
    [Fact]
    public void Music_that_did_not_come_is_fetched_when_it_is_asked_for_again()
    {
        File.WriteAllBytes(Path.Combine(Source, "sounds", "note.qoa"), ContentBuilder.Art.Sounds.Qoa.Encode(new float[22050], 22050));
        Publish();
        Update();
        Assert.True(Result(ResourceSystem.Init()));
        Define.AssetBundleUrl = "http://127.0.0.1:9/";
        AudioPlayHelper.PlayMusic("note");
        Until(() => TakeErrors().Count > 0, pace: 0.02);
        Define.AssetBundleUrl = Define.VersionFileUrl;
        AudioPlayHelper.PlayMusic("note");
        Until(() => SceneObject.Find("AudioManager/AudioPlayer")?.Get<SoundSource>() is { Playing: true }, pace: 0.02);
    }
}
