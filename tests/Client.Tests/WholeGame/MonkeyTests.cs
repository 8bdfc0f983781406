using Xunit.Abstractions;

namespace Willowgate.Tests.WholeGame;

/// <summary>A run is a row of visits, each with a new client and server: one as each sample role, and one that begins on the login screens.</summary>
public sealed class MonkeyTests(ITestOutputHelper output) : IDisposable
{
    const int Visits = 5, Rounds = 10, ActionsInRound = 50;

    /// <summary>From this length on, a run must have opened every window.</summary>
    const int TimesForAllWindows = 12;

    /// <summary>The windows that no press and no event of the practice server opens.</summary>
    static readonly string[] s_outOfReach =
    [
        // Only outside the run mode "Release".
        nameof(UIDebugView), nameof(DebugWindows), nameof(UIGMPanel),
        // Only an installed game that finds an update.
        nameof(UIHotFix),
        // Only scripts, by their names.
        nameof(BiddingPanel), nameof(ShangjiaPanel), nameof(UIHorn), nameof(UITaskOpen), nameof(VIPService),
    ];

    readonly MonkeyMemory _memory = new();
    readonly Faults _faults = new();
    int _actions, _pages;

    [Fact]
    public void Nothing_that_a_player_presses_breaks_the_game()
    {
        for (int visit = 0; visit < Visits * LongRun.Times; visit++)
            Visit(visit);

        string[] unseen = [.. _memory.Windows.Unseen.Except(s_outOfReach)];
        output.WriteLine($"{_actions} actions on {_memory.PressedTargets} targets, {_pages} pages compared. Not opened: {string.Join(' ', unseen)}");
        _faults.AssertNone();
        if (LongRun.Times >= TimesForAllWindows)
            Assert.Empty(unseen);
    }

    public void Dispose() => _faults.Dispose();

    void Visit(int visit)
    {
        using var game = new Driver(ClientHost.Headless);
        var monkey = new Monkey(game, LongRun.Seed * 100_000 + visit, _memory) { ActionsPerPage = LongRun.ActionsPerPage };
        LongRun.Prepare(game);
        // As on the real clock. `Visits` is odd, so a long run makes each kind of visit both ways.
        Assets.ReadsAhead = visit % 2 == 0;
        game.Stepped += _memory.Windows.NoteOpenWindows;
        try
        {
            if (visit % Visits < Visits - 1)
                game.Enter((SampleRole)(visit % Visits));
            else
                monkey.VisitLoginScreens(Round);
            for (int round = 0; round < Rounds; round++)
            {
                Round();
                if (!monkey.ReturnToMainScreen())
                    throw new DriverException($"No way back to the main screen from {string.Join(", ", Driver.OpenWindows)}");
            }
        }
        catch (DriverException e)
        {
            _faults.Add([e.Message.ReplaceLineEndings(" ")], Steps);
        }
        CollectFaults();
        _pages += monkey.ComparedPages;
        if (LongRun.Times > 1)
            Console.Error.WriteLine($"SEED={LongRun.Seed}: {_actions} actions, {_pages} pages compared");
        game.AllowErrors(game.Server.Record.Errors);

        void Round()
        {
            for (int action = 0; action < ActionsInRound; action++, _actions++)
            {
                monkey.MaybeInterrupt();
                monkey.Act();
                CollectFaults();
            }
        }

        void CollectFaults() => _faults.Add(
            [.. monkey.TakeFindings(), .. game.TakeErrorsWithStacks(), .. game.Server.Record.Errors.Select(error => $"Server: {error.Trim()}")], Steps);

        string Steps() => $"Visit {visit}, action {_actions}. {monkey.LastSteps}";
    }
}
