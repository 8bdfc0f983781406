namespace Willowgate.Tests.Apps;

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
        AudioPlayHelper.PlaySFX(4009);
        AudioPlayHelper.PlaySFX(5);
        Assert.True(App.RunUntil(() => Playing().Length == 3, 600));

        Assert.Equal("login", Assert.Single(Playing(), source => source.Loop).Sound!.Name);
        AudioPlayHelper.SetMusicVol(0.3f);
        Assert.Equal(0.3f, Playing().Single(source => source.Loop).Volume);
        AudioPlayHelper.Clear();
        Assert.Empty(Playing());
    }

    /// <summary>Twelve monsters of a kind cry in one frame.</summary>
    [Fact]
    public void Equal_sounds_of_one_moment_play_once_as_loud_as_the_nearest()
    {
        const int Growl = 2022;
        foreach (float distance in (float[])[6, 1, 100, 4])
            AudioPlayHelper.PlayUnitSFX(Growl, distance);
        Assert.True(App.RunUntil(() => Playing().Length > 0, 600));
        Assert.Equal(LocallySaveFile.instance.SfxVolume, Assert.Single(Playing()).Volume);
        App.RunUntil(static () => false, 0.1);
        AudioPlayHelper.PlayUnitSFX(Growl, 6);
        Assert.True(App.RunUntil(() => Playing().Length == 2, 600));
        Assert.InRange(Playing()[1].Volume, 0.1f, 0.6f);
    }
}
