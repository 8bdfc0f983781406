namespace Willowgate.Tests.ForScripts;

public class LoaderTotemTests : WithServer
{
    [Fact]
    public void Queued_loads_call_back_in_order_whatever_fails()
    {
        List<Sound?> loaded = [];
        AssetTotem.Instance.Load_Async<Sound>("click", _ => throw new InvalidOperationException("a faulty callback"));
        AssetTotem.Instance.LoadList_Async<Sound>(["click", "nothing", "click"], loaded.AddRange);
        Until(() => loaded.Count > 0);
        Assert.Equal(["click", null, "click"], loaded.Select(sound => sound?.Name));
        Assert.Same(loaded[0], loaded[2]);
        Assert.Equal(2, TakeErrors().Count);

        Assert.Same(loaded[0], AssetTotem.Instance.Load<Sound>("click"));
        Assert.DoesNotContain(Lines, line => line.Contains("load_prefab:"));
        Assert.Null(AssetTotem.Instance.Load<Texture>("click"));
        Assert.Single(Lines, line => line.Contains("found prefab: click"));
    }

    [Fact]
    public void A_scene_counts_to_100_before_it_replaces_the_old_one()
    {
        var old = new SceneObject("old");
        List<(int Percent, long Frame, bool IsOldThere)> reports = [];
        Viviri.Loader.LoadScene("DamageBoard", percent => reports.Add((percent, Clock.Frame, old.IsAlive)));
        Viviri.Loader.LoadScene("another");
        Until(() => !Viviri.IsSceneLoading);
        Assert.Equal(Enumerable.Range(0, 101), reports.Select(report => report.Percent));
        Assert.Distinct(reports.Select(report => report.Frame));
        Assert.All(reports, report => Assert.True(report.IsOldThere));
        Assert.False(old.IsAlive);
        Assert.Contains(Lines, line => line.Contains("repeated loading scene:another"));
    }

    [Fact]
    public void A_missing_scene_ends_the_loading_at_0()
    {
        List<int> reports = [];
        Viviri.Loader.LoadScene("nowhere", reports.Add);
        Until(() => !Viviri.IsSceneLoading);
        Assert.Equal([0], reports);
        Assert.Single(TakeErrors());
    }

    [Fact]
    public void Only_the_latest_music_request_plays()
    {
        var player = Viviri.Sound;
        player.PlayMusic("field");
        player.StopMusic();
        FinishLoads();
        Assert.False(player.AudioSource.Playing);

        player.PlayMusic("field");
        Assert.True(player.AudioSource.Playing);
        // A restart would end the pause.
        player.AudioSource.Pause();
        player.PlayMusic("fire");
        player.PlayMusic("field");
        FinishLoads();
        Assert.Equal(("field", false), (player.AudioSource.Sound?.Name, player.AudioSource.Playing));
    }

    [Fact]
    public void A_slow_sound_lives_until_it_has_ended()
    {
        var clip = Assets.Load<Sound>("level_up")!;
        var source = Viviri.Sound.PlaySound(clip, 0, 0, 0, pitch: 0.5f);
        double start = Clock.Time;
        Until(() => !source.IsAlive, pace: 0.05);
        Assert.Equal(2 * clip.Length, Clock.Time - start, tolerance: 0.11);
    }

    void FinishLoads()
    {
        bool isDone = false;
        Viviri.Loader.Load_Async<Sound>("click", _ => isDone = true);
        Until(() => isDone);
    }
}
