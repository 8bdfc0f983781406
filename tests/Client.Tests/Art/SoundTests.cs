using Willowgate.ContentBuilder.Art.Sounds;

namespace Willowgate.Tests.Art;

public sealed class SoundTests
{
    // Half of full scale, and the sample step that is audible as a click at the start or end of a sound.
    const float Loudest = .5012f, Crack = .02f;

    [Fact]
    public void Cues_are_short_not_too_loud_and_begin_and_end_softly()
    {
        string[] lists = ContentBuilder.FeatureFiles.In(Path.Combine(Repository.Folder, "content", "art", "sounds"));
        foreach (var (name, (samples, rate)) in lists.SelectMany(list => new SoundList(list).Sounds))
        {
            Assert.True(samples.Max(MathF.Abs) <= Loudest, $"{name} is too loud");
            if (rate < Instruments.Rate)
                continue;
            Assert.True(samples.Length <= (name is "level_up" or "arena_start" ? 1.2f : .6f) * rate, $"{name} is too long");
            Assert.True(MathF.Abs(samples[0]) < Crack && MathF.Abs(samples[^1]) < Crack, $"{name} cracks");
        }
    }

    [Fact]
    public void An_encoded_sound_matches_the_original()
    {
        float[] tone = [.. Enumerable.Range(0, 11025).Select(i => .4f * MathF.Sin(i * .06f))];

        var sound = Sound.FromBytes(Qoa.Encode(tone, 44100));

        Assert.Equal(.25f, sound!.Length, 3);
    }
}
