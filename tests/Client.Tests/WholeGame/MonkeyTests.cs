using Willowgate.PracticeServer;
using Xunit.Abstractions;

namespace Willowgate.Tests.WholeGame;

public sealed class MonkeyTests(ITestOutputHelper output) : InGame
{
    const int Rounds = 10, ActionsInRound = 50;

    [Theory]
    [InlineData(SampleRole.New)]
    [InlineData(SampleRole.Warrior)]
    [InlineData(SampleRole.Mage)]
    [InlineData(SampleRole.Taoist)]
    public void Nothing_that_a_player_presses_breaks_the_game(SampleRole role)
    {
        var monkey = new Monkey(this, LongRun.Seed * 10 + (int)role);
        var faults = new Faults();
        Enter(role);
        for (int round = 0; round < Rounds * LongRun.Times; round++)
        {
            for (int action = 0; action < ActionsInRound; action++)
            {
                monkey.Act();
                faults.Add([.. TakeErrorsWithStacks(), .. Server.Record.Errors.Select(error => $"{error}")], () => monkey.LastSteps);
            }
            if (monkey.ReturnToMainScreen())
                continue;
            faults.Add([$"No way back to the main screen from {string.Join(", ", OpenWindows)}"], () => monkey.LastSteps);
            Enter(role);
        }
        output.WriteLine($"Opened: {string.Join(' ', monkey.SeenWindows)}");
        faults.AssertNone();
    }
}
