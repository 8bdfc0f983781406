namespace Willowgate.Tests.Scene;

public sealed class SafeBorderTests
{
    [Theory]
    [InlineData("0,0 3.5,0", "1,0 2,0 3,0 2.5,0 1.5,0 0.5,0")]   // there and back
    [InlineData("5,5 5.5,5 5.5,5.5", "")]                      // no edge is as long as a cell
    [InlineData("0,0 2,0 2,2 0,2", "1,0 2,0 2,1 2,2 1,2 0,2 0,1 0,0")]
    public void A_light_is_placed_at_each_step_along_the_border(string corners, string lights) => Assert.Equal(lights,
        string.Join(' ', SafeBorder.Along([.. corners.Split(' ').Select(CornerOf)]).Select(place => FormattableString.Invariant($"{place.X},{place.Y}"))));

    static System.Numerics.Vector2 CornerOf(string text) => new(Number(text.Split(',')[0]), Number(text.Split(',')[1]));

    static float Number(string text) => float.Parse(text, System.Globalization.CultureInfo.InvariantCulture);
}
