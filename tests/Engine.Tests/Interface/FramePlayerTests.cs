namespace Engine.Tests.Interface;

public sealed class FramePlayerTests : Headless
{
    readonly Sprite _sprite;
    readonly FramePlayer _player;

    public FramePlayerTests()
    {
        _sprite = new SceneObject("glint").Add<Sprite>();
        _player = _sprite.Owner.Add<FramePlayer>();
        _player.Interval = 0.1f;
    }

    string Seen(double seconds)
    {
        Steps(seconds);
        return _sprite.Picture;
    }

    [Fact]
    public void Frames_play_in_order_and_loop()
    {
        _player.Frames = "a/b/c";
        Assert.Equal("a", _sprite.Picture);
        Assert.Equal("b", Seen(0.15));
        Assert.Equal("c", Seen(0.1));
        Assert.Equal("a", Seen(0.1));
        _player.Stop();
        _sprite.Picture = "by hand";
        Assert.Equal("by hand", Seen(0.5));
    }

    [Fact]
    public void Without_loop_the_last_frame_stays_and_Ended_is_raised()
    {
        int ended = 0;
        _player.Loop = false;
        _player.Ended.Add(() => ended++);
        _player.Frames = "a/b";
        Assert.Equal("b", Seen(0.5));
        Assert.Equal(1, ended);
        _player.Reverse();
        Assert.Equal("b", _sprite.Picture);
        Assert.Equal("a", Seen(0.5));
        Assert.Equal(2, ended);
    }

    [Fact]
    public void Showing_it_again_restarts_it()
    {
        _player.Frames = "a/b/c";
        Seen(0.15);
        _sprite.Owner.Active = false;
        _sprite.Owner.Active = true;
        Assert.Equal("a", _sprite.Picture);
    }
}
