namespace Willowgate.Tests.WholeGame;

/// The random tests take a sample in CI. By hand, `TIMES=50 SEED=7 ./test Monkey` runs longer and on another seed.
static class LongRun
{
    public static int Times { get; } = Read("TIMES") ?? 1;
    public static int Seed { get; } = Read("SEED") ?? 1;

    static int? Read(string name) => int.TryParse(Environment.GetEnvironmentVariable(name), out int value) ? value : null;
}

/// The distinct faults of one long run, each with the steps before its first time.
sealed class Faults
{
    readonly Dictionary<string, string> _reports = [];

    public void Add(IEnumerable<string> errors, Func<string> steps)
    {
        foreach (string error in errors)
        {
            string[] lines = error.Split('\n');
            string key = string.Concat((lines.FirstOrDefault(line => line.Contains(":line ")) ?? lines[0]).Where(c => !char.IsAsciiDigit(c)));
            _reports.TryAdd(key, $"{string.Join('\n', lines.Where((line, index) => index == 0 || line.Contains(":line ")).Take(5))}\n{steps()}");
        }
    }

    public void AssertNone() => Assert.True(_reports.Count == 0, string.Join("\n\n", _reports.Values));
}
