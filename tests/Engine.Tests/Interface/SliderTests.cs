namespace Engine.Tests.Interface;

public sealed class SliderTests : Stage
{
    readonly SceneObject _track;
    readonly Slider _slider;

    public SliderTests()
    {
        _track = Tile("track", Root, 0, 0, 220, 20);
        _slider = _track.Add<Slider>();
    }

    [Fact]
    public void The_thumb_keeps_its_grab_offset_and_jumps_to_a_press_beside_it()
    {
        var thumb = new SceneObject("thumb", _track).Add<Image>();
        (thumb.Width, thumb.Height) = (20, 20);
        _slider.Thumb = thumb;
        int ended = 0;
        _slider.DragEnded.Add(() => ended++);
        _slider.Value = 0.5f;
        Assert.Equal(0, thumb.Owner.Position.X, 0.01f);
        Press(8, 0);
        Assert.Equal(0.5f, _slider.Value);
        Move(58, 0);
        Assert.Equal(0.75f, _slider.Value, 0.001f);
        Assert.Equal(50, thumb.Owner.Position.X, 0.01f);
        Release();
        Press(-100, 0);
        Assert.Equal(0, _slider.Value);
        Release();
        Assert.Equal(2, ended);
    }

    [Fact]
    public void It_snaps_to_its_steps_and_reports_each_change_once()
    {
        var values = new List<float>();
        _slider.Changed.Add((_, value) => values.Add(value));
        _slider.Steps = 3;
        foreach (float value in (float[])[0.2f, 0.3f, 0.6f, 2, float.NaN])
            _slider.Value = value;
        Assert.Equal([0.5f, 1, 0], values);
    }

    [Fact]
    public void A_progress_bar_fills_and_ignores_input()
    {
        var bar = new SceneObject("bar", _track).Add<Image>();
        bar.Width = 200;
        _slider.Bar = bar;
        _slider.ReadOnly = true;
        _slider.Value = 0.25f;
        Assert.Equal(50, bar.Width);
        Press(100, 0);
        Release();
        Assert.Equal(0.25f, _slider.Value);
        var copy = _track.Clone(Root).Get<Slider>()!;
        copy.Value = 0.5f;
        Assert.Equal(100, copy.Bar!.Width);
    }

    [Fact]
    public void A_handler_may_correct_the_value_and_later_handlers_get_the_corrected_one()
    {
        float told = 0;
        int times = 0;
        _slider.Changed.Add((_, value) => { times++; _slider.Value = Math.Min(value, 0.5f); });
        _slider.Changed.Add((_, value) => told = value);
        _slider.Value = 0.9f;
        Assert.Equal((0.5f, 0.5f, 1), (_slider.Value, told, times));
    }
}
