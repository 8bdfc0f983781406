namespace Willowgate.Tests;

public sealed class DriverTests : InGame
{
    [Theory]
    [InlineData(SampleRole.New, 1)]
    [InlineData(SampleRole.Mage, 95)]
    [InlineData(SampleRole.Taoist, 95)]
    public void A_second_role_enters_after_the_first_and_walks(SampleRole role, int level)
    {
        Enter();
        Enter(role);
        Assert.Equal(level, Helpers.playerData.m_info.m_level);
        var start = Hero.At;
        PressKey(Key.Left, 1);
        Assert.NotEqual(start, Hero.At);
        Assert.Equal(Hero.At, OnServer(session => session.Of<PracticeServer.RoleLocation>().At));
    }
}
