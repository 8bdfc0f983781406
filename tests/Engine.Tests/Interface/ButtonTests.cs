namespace Engine.Tests.Interface;

public sealed class ButtonTests : Stage
{
    readonly SceneObject _tile;
    readonly Button _button;
    readonly Image _image;
    int _clicks;

    public ButtonTests()
    {
        _tile = Tile("button", Root, 0, 0);
        _image = _tile.Get<Image>()!;
        _button = _tile.Add<Button>();
        _button.Clicked.Add(() => _clicks++);
    }

    [Theory]
    [InlineData(true, true, 1)]
    [InlineData(false, true, 0)]
    [InlineData(true, false, 0)]
    public void Only_a_usable_button_is_clicked(bool enabled, bool usable, int clicks)
    {
        (_button.Enabled, _button.Usable) = (enabled, usable);
        Click(_tile);
        Assert.Equal(clicks, _clicks);
    }

    [Fact]
    public void While_one_click_is_handled_no_other_runs()
    {
        var other = Tile("other", Root, 200, 0);
        var second = other.Add<Button>();
        int nested = 0;
        second.Clicked.Add(() => nested++);
        _button.Clicked.Add(() =>
        {
            Assert.Same(_button, Button.Current);
            ((IPointer)second).OnPointer(new(PointerKind.Click, other));
        });
        Click(_tile);
        Assert.Equal((1, 0), (_clicks, nested));
        Assert.Null(Button.Current);
        Click(other);
        Assert.Equal(1, nested);
    }

    [Fact]
    public void Pressed_at_its_very_edge_it_shrinks_and_is_still_clicked()
    {
        _button.PressScale = 0.9f;
        Press(49, 0);
        Assert.Equal(0.9f, _tile.Scale.X);
        Release();
        Assert.Equal(1, _tile.Scale.X);
        Assert.Equal(1, _clicks);
    }

    [Fact]
    public void A_button_is_released_when_the_pointer_slides_off_and_pressed_when_it_returns()
    {
        var states = new List<ButtonState>();
        _button.StateChanged.Add((_, state) => states.Add(state));
        Press(0, 0);
        Move(80, 0);
        Move(10, 0);
        Release();
        Assert.Equal([ButtonState.Hovered, ButtonState.Pressed, ButtonState.Normal, ButtonState.Pressed, ButtonState.Hovered], states);
        Assert.Equal(1, _clicks);
    }

    [Fact]
    public void Disabled_it_is_grey_and_gets_its_colour_back()
    {
        var red = new Vector4(1, 0, 0, 1);
        _image.Color = red;
        _button.Target = _image;
        _button.Usable = false;
        Assert.Equal(new(0, 0, 0, 1), _image.Color);
        var copy = _tile.Clone(Root);
        copy.Get<Button>()!.Usable = true;
        _button.Usable = true;
        Assert.Equal(red, _image.Color);
        Assert.Equal(red, copy.Get<Image>()!.Color);
    }
}
