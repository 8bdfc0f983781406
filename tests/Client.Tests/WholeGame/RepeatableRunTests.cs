namespace Willowgate.Tests.WholeGame;

/// <summary>What a test sees must depend neither on the machine's speed nor on the tests before it.</summary>
public sealed class RepeatableRunTests
{
    sealed class Run : InGame;

    [Fact]
    public void The_same_steps_give_the_same_run() => Assert.Equal(Play(), Play());

    /// <summary>The hero drinks by a timer that starts during the login, and the monsters roam at random.</summary>
    static List<string> Play()
    {
        using var game = new Run();
        game.Enter();
        game.Command("health 20%");
        List<string> course = [];
        game.Stepped += () => course.Add($"{Clock.Real:0.00} {Helpers.PlayerInfo.m_HP}");
        game.Wait(2);
        game.Command("map 1002");
        game.Wait(2);
        return [.. course.Distinct(), $"{Maths.Random(0, int.MaxValue)}"];
    }
}
