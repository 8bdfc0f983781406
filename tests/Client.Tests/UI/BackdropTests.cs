namespace Willowgate.Tests.UI;

public sealed class BackdropTests() : WindowWorld(2560, 1080)
{
    /// <summary>Nothing is drawn behind them, so they must cover the screen.</summary>
    [Theory]
    [InlineData("UI/UISplash")]
    [InlineData("UI/UIHotFix")]
    [InlineData("Login/Stage")]
    [InlineData("Login/RoleScene")]
    public void Backdrops_fill_a_wide_screen(string template)
    {
        var shown = Assets.Load<Template>(template)!.Clone(UIRootInstrance.instance[UIAnchorEnum.Center]);
        App.Step();
        var back = shown.Child("back")!;
        var half = new Vector3(back.Get<Image>()!.Width, back.Get<Image>()!.Height, 0) / 2;
        Vector2 low = Ui.ToScreen(back.ToWorld(-half)), high = Ui.ToScreen(back.ToWorld(half));
        Assert.True(low is { X: < 1, Y: < 1 } && high.X > Screen.Width - 1 && high.Y > Screen.Height - 1, $"{low} to {high}");
    }
}
