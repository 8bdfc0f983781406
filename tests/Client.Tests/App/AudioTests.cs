namespace Willowgate.Tests.StartUp;

public sealed class AudioTests : ClientTest
{
    static SoundSource[] Playing()
    {
        var all = new List<SoundSource>();
        AudioManager.instance.Owner.AllBelow(all);
        return [.. all.Where(source => source.Playing)];
    }

    [Fact]
    public void One_music_track_plays_alongside_many_sounds()
    {
        AudioPlayHelper.PlayAudio(1000, restart: false);
        AudioPlayHelper.PlayAudio(1006, restart: false);
        Assert.True(App.RunUntil(() => Playing().Length == 1, 600));
        AudioPlayHelper.PlaySFX(4008);
        AudioPlayHelper.PlaySFX(4008);
        AudioPlayHelper.PlaySFX(5);
        Assert.True(App.RunUntil(() => Playing().Length == 3, 600));

        Assert.Equal("login", Assert.Single(Playing(), source => source.Loop).Sound!.Name);
        AudioPlayHelper.SetMusicVol(0.3f);
        Assert.Equal(0.3f, Playing().Single(source => source.Loop).Volume);
        AudioPlayHelper.Clear();
        Assert.Empty(Playing());
    }
}
