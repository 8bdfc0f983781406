namespace Engine.Tests.Interface;

public sealed class TweenTests : Stage
{
    readonly SceneObject _thing;
    readonly List<bool> _ended = [];

    public TweenTests() => _thing = new SceneObject("thing", Root);

    Tween Go(float to, float seconds)
    {
        var tween = Tween.Begin(_thing, TweenOf.Position, new Vector3(to, 0, 0), seconds);
        tween.Ended.Set((_, forward) => _ended.Add(forward));
        return tween;
    }

    [Fact]
    public void A_tween_ends_after_delay_and_duration()
    {
        var tween = Go(100, 0.5f);
        tween.Delay = 0.25f;
        Steps(0.25);
        Assert.Equal(0, _thing.Position.X);
        Steps(0.25);
        Assert.Equal(50, _thing.Position.X, 0.1f);
        Assert.Empty(_ended);
        Steps(0.25);
        Assert.Equal(100, _thing.Position.X);
        Assert.Equal([true], _ended);
        Assert.False(tween.Enabled);
    }

    [Fact]
    public void A_prepared_tween_starts_when_it_is_shown()
    {
        _thing.Active = false;
        var tween = _thing.Add<Tween>();
        (tween.From, tween.To) = (new(20, 0, 0, 0), new(40, 0, 0, 0));
        Steps(1);
        Assert.Equal(0, _thing.Position.X);
        _thing.Active = true;
        Steps(0.5);
        Assert.Equal(30, _thing.Position.X, 0.5f);
    }

    [Fact]
    public void A_tween_reverses_from_its_current_value()
    {
        var tween = Go(100, 1);
        Steps(0.6);
        tween.Play(forward: false);
        Steps(0.3);
        Assert.Equal(30, _thing.Position.X, 0.1f);
        Steps(0.3);
        Assert.Equal(0, _thing.Position.X);
        Assert.Equal([false], _ended);
    }

    [Theory]
    [InlineData(Repeat.Once, 100, 1)]
    [InlineData(Repeat.Loop, 50, 0)]
    [InlineData(Repeat.PingPong, 50, 0)]
    public void Repeating_tweens_never_end(Repeat repeat, float after, int ends)
    {
        Go(100, 0.5f).Repeat = repeat;
        Steps(1.75);
        Assert.Equal(after, _thing.Position.X, 0.1f);
        Assert.Equal(ends, _ended.Count);
    }

    [Fact]
    public void A_new_tween_starts_from_the_current_position()
    {
        var first = Go(100, 1);
        Steps(0.5);
        Assert.Same(first, Go(0, 1));
        Steps(0.5);
        Assert.Equal(25, _thing.Position.X, 0.1f);
    }

    [Fact]
    public void A_tween_pauses_with_game_time_unless_it_uses_real_time()
    {
        Go(100, 1);
        var other = Tween.Begin(_thing, TweenOf.Scale, new Vector3(3), 1);
        other.Real = true;
        Clock.Scale = 0;
        Steps(0.5);
        Assert.Equal(0, _thing.Position.X);
        Assert.Equal(2, _thing.Scale.X, 0.01f);
    }

    [Fact]
    public void A_shake_leaves_its_object_where_it_was()
    {
        _thing.Position = new(7, 8, 9);
        Tween.Begin(_thing, TweenOf.ShakePosition, new Vector3(20), 1);
        Steps(0.3);
        Assert.NotEqual(new(7, 8, 9), _thing.Position);
        Tween.Begin(_thing, TweenOf.ShakePosition, new Vector3(20), 0.5f);
        Steps(0.6);
        Assert.Equal(new(7, 8, 9), _thing.Position);
    }

    [Fact]
    public void A_widget_changes_colour_alpha_and_size()
    {
        var image = _thing.Add<Image>();
        Tween.Begin(_thing, TweenOf.Size, new Vector3(300, 50, 0), 0.5f);
        Tween.Begin(_thing, TweenOf.Alpha, 0, 1);
        Steps(0.5);
        Assert.Equal((300, 50), (image.Width, image.Height));
        Assert.Equal(0.5f, image.Alpha, 0.01f);
    }
}
