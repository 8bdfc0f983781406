namespace Engine.Tests.Interface;

public sealed class ScrollViewTests : Stage
{
    readonly SceneObject _list;
    readonly Panel _panel;
    readonly ScrollView _view;
    readonly List<SceneObject> _rows = [];
    int _stopped, _moved;

    /// <summary>A column of 20 rows of 50 units, of which 4 are visible: the scroll range is 800.</summary>
    public ScrollViewTests()
    {
        _list = new SceneObject("list", Root) { Position = new(10, 20, 0) };
        _panel = _list.Add<Panel>();
        (_panel.Clip, _panel.ClipRect) = (Clip.Cut, new(0, 0, 300, 200));
        _view = _list.Add<ScrollView>();
        for (int i = 0; i < 20; i++)
            _rows.Add(Tile("row" + i, _list, 0, 75 - 50 * i, 300, 50));
        _view.Stopped.Add(() => _stopped++);
        _view.Moved.Add(() => _moved++);
        App.Step();
    }

    void Drag(float from, float to, int frames = 4)
    {
        Press(10, from);
        for (int i = 1; i <= frames; i++)
            Move(10, from + (to - from) * i / frames);
        Release();
    }

    void AssertAt(float offset)
    {
        Assert.Equal(offset, _view.Offset.Y, 0.01f);
        Assert.Equal(20 + offset, _list.Position.Y, 0.01f);
        Assert.Equal(-offset, _panel.ClipOffset.Y, 0.01f);
    }

    [Fact]
    public void Dragging_a_row_moves_panel_and_clip_rectangle_in_opposite_directions()
    {
        var clicked = false;
        Ui.Listen(_rows[1]).Click.Add(() => clicked = true);
        _view.Momentum = 0;
        Drag(20, 90);
        AssertAt(70);
        Assert.False(clicked);
        Steps(0.5);
        Assert.Equal((1, 4), (_stopped, _moved));
        Click(_rows[2]);
        Steps(0.5);
        AssertAt(70);
        Assert.Equal(1, _stopped);
    }

    [Fact]
    public void A_flung_list_keeps_moving_and_stops_once()
    {
        Drag(-50, 50);
        float released = _view.Offset.Y;
        Assert.Equal(0, _stopped);
        Steps(3);
        Assert.InRange(_view.Offset.Y, released + 100, 790);
        Assert.Equal(1, _stopped);
    }

    [Fact]
    public void A_list_that_is_destroyed_while_it_moves_reports_nothing()
    {
        Drag(-50, 50);
        App.Step();
        _list.DestroyNow();
        Assert.Equal(0, _stopped);
    }

    [Theory]
    [InlineData(60, -60, 0)]      // past the start
    [InlineData(-60, 60, 800)]    // past the end
    public void Overscroll_is_damped_and_springs_back(float from, float to, float rests)
    {
        _view.ScrollTo(0, rests / 800);
        _view.Momentum = 0;
        Drag(from, to);
        Assert.InRange(Math.Abs(_view.Offset.Y - rests), 20, 70);
        Assert.Equal(0, _stopped);
        Steps(2);
        AssertAt(rests);
        Assert.Equal(1, _stopped);
    }

    [Fact]
    public void Without_elastic_the_ends_are_hard()
    {
        _view.Elastic = false;
        Drag(60, -60);
        AssertAt(0);
        Steps(1);
        Assert.Equal(1, _stopped);
    }

    [Fact]
    public void The_wheel_goes_by_its_step_and_no_further_than_the_end()
    {
        Move(10, 20);
        Fake.Wheel(-1);
        App.Step();
        Fake.Wheel(-1);
        Steps(2);
        AssertAt(2 * _view.WheelStep);
        Assert.Equal(1, _stopped);
        Fake.Wheel(-50);
        Steps(2);
        AssertAt(800);
        Assert.Equal(2, _stopped);
    }

    [Fact]
    public void A_position_set_by_code_holds_until_the_next_drag()
    {
        Drag(-50, 50, frames: 2);
        _list.Position = new(10, 20 + 900, 0);
        _panel.ClipOffset = new(0, -900);
        Steps(1);
        AssertAt(900);
        Assert.Equal(1, _stopped);
        _view.ToStart();
        AssertAt(0);
    }

    [Fact]
    public void Hiding_it_during_a_drag_stops_it_at_once()
    {
        Press(10, 50);
        Move(10, -60);
        _list.Active = false;
        Release();
        AssertAt(0);
        Assert.Equal(1, _stopped);
        _list.Active = true;
        Steps(0.5);
        Assert.Equal(1, _stopped);
    }

    [Fact]
    public void A_list_that_fits_stays_and_its_rows_are_clicked()
    {
        int clicks = 0;
        for (int i = 3; i < 20; i++)
            _rows[i].Active = false;
        App.Step();
        Ui.Listen(_rows[0]).Click.Add(() => clicks++);
        Press(10, 85);
        Move(10, 100);
        Release();
        AssertAt(0);
        Assert.Equal(1, clicks);
        Assert.Equal(1, _stopped);
    }

    [Theory]
    [InlineData(0, 100, 50, 0)]        // in view
    [InlineData(0, -150, -200, 100)]   // below
    [InlineData(200, 50, 0, -150)]     // above
    [InlineData(0, 500, -500, 0)]      // larger than the view, and fills it
    public void OffsetToShow_brings_an_area_into_view(float offset, float top, float bottom, float way)
    {
        _view.MoveBy(new(0, offset));
        Assert.Equal(new(0, way), _view.OffsetToShow(new(-10, bottom), new(10, top)));
    }

    [Fact]
    public void The_scroll_bar_shows_and_sets_the_position()
    {
        var bar = Tile("bar", Root, 300, 0, 20, 200);
        var slider = bar.Add<Slider>();
        slider.Vertical = true;
        var thumb = new SceneObject("thumb", bar).Add<Image>();
        thumb.Width = 20;
        slider.Thumb = thumb;
        _view.BarY = slider;
        _view.ScrollTo(0, 0.5f);
        App.Step();
        Assert.Equal(0.5f, slider.Value, 0.001f);
        Assert.Equal(40, thumb.Height);
        Press(300, 0);
        Move(300, -40);
        AssertAt(600);
        Release();
        foreach (var row in _rows.Skip(2))
            row.Active = false;
        App.Step();
        Assert.False(bar.Active);
    }

    /// <summary>As in the lists of the game, whose area reaches below most of the bar.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void A_bar_that_lies_over_the_edge_of_the_contents_can_be_held_anywhere(int depth)
    {
        _panel.Depth = depth;
        _list.Add<Box>();
        _rows[0].Get<Image>()!.Width = 400;
        var bar = Tile("bar", Root, 154, 20, 16, 200);
        var slider = bar.Add<Slider>();
        slider.Vertical = true;
        var thumb = new SceneObject("thumb", bar).Add<Image>();
        thumb.Width = 16;
        slider.Thumb = thumb;
        _view.BarY = slider;
        App.Step();
        foreach (float x in (float[])[147, 154, 161])
        {
            Press(x, 105);
            Move(x, 25);
            Release();
            AssertAt(400);
            _view.ToStart();
            App.Step();
        }
        Fake.Wheel(-1);
        Steps(2);
        AssertAt(_view.WheelStep);
    }

    [Fact]
    public void The_free_space_of_a_list_scrolls_it_wherever_it_stands()
    {
        _list.Add<Box>();
        _view.ScrollTo(0, 1);
        App.Step();
        _rows[^1].Active = false;
        Assert.Equal(_list, Ui.Top(At(10, -60)));
        Assert.Null(Ui.Top(At(10, -90)));
    }

    /// <summary>The list may then settle on whole rows.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(50)]
    public void The_press_that_stops_a_flung_list_means_no_row_and_the_next_one_does(float settles)
    {
        int clicks = 0;
        _view.Stopped.Add(() => _view.Offset += new Vector2(0, settles));
        foreach (var row in _rows)
            Ui.Listen(row).Click.Add(() => clicks++);
        Drag(-50, 50);
        Steps(0.1);
        for (int i = 0; i < 2; i++)
        {
            Press(10, 0);
            Release();
            Assert.Equal(i, clicks);
        }
    }
}
