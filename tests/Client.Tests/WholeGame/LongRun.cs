namespace Willowgate.Tests.WholeGame;

/// <summary>The random tests take a sample in CI. By hand, `TIMES=50 SEED=7 ./test Monkey` runs longer and on another seed.</summary>
static class LongRun
{
    public static int Times { get; } = Read("TIMES") ?? 1;
    public static int Seed { get; } = Read("SEED") ?? 1;

    /// <summary>After so many actions, on average, the random player compares a page with a fresh one.</summary>
    public static int ActionsPerPage { get; } = Read("PAGES") ?? 50;

    /// <summary>With RACES=1 the player acts while files load and messages are under way. A seed then no longer repeats a run.</summary>
    public static void Prepare(Driver game)
    {
        if (Read("RACES") != 1)
            game.MakeRepeatable();
    }

    static int? Read(string name) => int.TryParse(Environment.GetEnvironmentVariable(name), out int value) ? value : null;
}
