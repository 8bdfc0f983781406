namespace Willowgate.PracticeServer;

/// What can be typed while the server runs.
sealed class Commands(Action<string> print)
{
    readonly SortedDictionary<string, (string Help, Action<string[]> Run)> _commands = new(StringComparer.Ordinal);

    public void Add(string word, string help, Action<string[]> run) => _commands.Add(word, (help, run));

    public bool Run(string line)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0)
            return true;
        if (!_commands.TryGetValue(words[0], out var command))
        {
            print("There is:");
            foreach (var (word, (help, _)) in _commands)
                print($"  {word} {help}");
            return false;
        }
        try
        {
            command.Run(words[1..]);
        }
        catch (Exception e) when (e is FormatException or IndexOutOfRangeException)
        {
            print($"{words[0]} {command.Help}");
        }
        return true;
    }
}
