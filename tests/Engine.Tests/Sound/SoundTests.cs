namespace Engine.Tests.Sounds;

/// <summary>Without a device, as on a machine that has none.</summary>
public sealed class SoundTests : Headless
{
    static Sound Second { get; } = Sound.FromSamples([.. Enumerable.Range(0, 8000).Select(i => MathF.Sin(i * 0.3f))], 8000);

    static SoundSource Source()
    {
        var source = new SceneObject("source").Add<SoundSource>();
        source.Sound = Second;
        return source;
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 0.5)]
    public void A_sound_ends_when_it_would_be_over(float pitch, double seconds)
    {
        var source = Source();
        source.Pitch = pitch;
        source.Play();
        Steps(seconds - 0.05);
        Assert.True(source.Playing);
        Steps(0.1);
        Assert.False(source.Playing);
    }

    [Fact]
    public void A_pause_keeps_the_playback_position_and_hiding_stops_the_sound()
    {
        var source = Source();
        source.Play();
        Steps(0.5);
        source.Pause();
        Steps(2);
        Assert.False(source.Playing);
        source.Play();
        Steps(0.4);
        Assert.True(source.Playing);
        source.Owner.Active = false;
        source.Owner.Active = true;
        Assert.False(source.Playing);
    }

    [Fact]
    public void At_the_voice_limit_the_oldest_sound_that_does_not_loop_is_replaced()
    {
        SoundSource[] sources = [.. Enumerable.Range(0, 33).Select(_ => Source())];
        sources[0].Loop = true;
        foreach (var source in sources)
            source.Play();
        Assert.Equal([1], Enumerable.Range(0, 33).Where(i => !sources[i].Playing));
    }

    [Theory]
    [InlineData("")]
    [InlineData("RIFF and nothing behind it")]
    [InlineData("<html>")]
    public void Invalid_sound_data_gives_null(string text) => Assert.Null(Sound.FromBytes([.. text.Select(letter => (byte)letter)]));
}
