using System.Globalization;

namespace Willowgate.PracticeServer;

/// The requests of the client that no feature handles yet, from `UnansweredRequests.txt`. Any other unanswered request is an error.
public static class UnansweredRequests
{
    public static IReadOnlySet<int> Known { get; } = Read();

    static HashSet<int> Read()
    {
        using var reader = new StreamReader(typeof(UnansweredRequests).Assembly.GetManifestResourceStream("UnansweredRequests.txt")!);
        var lines = reader.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        return [.. lines.Where(line => line[0] != '#').Select(line => int.Parse(line.Split(' ')[0], CultureInfo.InvariantCulture))];
    }
}
