using System.Globalization;
using System.Reflection;

namespace Willowgate.PracticeServer;

/// <summary>A typed command cannot be carried out. The message is shown at the terminal.</summary>
public sealed class CommandException(string message) : Exception(message)
{
    public static void ThrowIfOutside(long value, long least, long most)
    {
        if (value < least || value > most)
            throw new CommandException($"{value} is not between {least} and {most}");
    }
}

/// <summary>The server's terminal commands. A handler's parameters give the command's arguments and its usage line.</summary>
sealed class Commands(Func<IReadOnlyList<Session>> playing)
{
    sealed record Command(string Word, string Help, Delegate Handler)
    {
        public bool IsPerSession => Handler.Method.GetParameters() is [var first, ..] && first.ParameterType == typeof(Session);
        public ParameterInfo[] Parameters => Handler.Method.GetParameters()[(IsPerSession ? 1 : 0)..];
        public string Usage => string.Join(' ', Parameters.Select(UsageOf).Prepend(Word));
    }

    readonly SortedDictionary<string, Command> _commands = new(StringComparer.Ordinal);

    public IEnumerable<string> HelpLines => _commands.Values.Select(command => $"  {command.Usage,-28} {command.Help}");

    public void Add(string word, string help, Delegate handler) => _commands.Add(word, new(word, help, handler));

    /// <summary>Throws a `CommandException` for an unknown word or a bad argument.</summary>
    public void Run(string line)
    {
        if (line.Split(' ', StringSplitOptions.RemoveEmptyEntries) is not [var word, .. var words])
            return;
        if (!_commands.TryGetValue(word, out var command))
            throw new CommandException($"there is no command \"{word}\"; \"help\" lists them");
        var arguments = Bind(command, words);
        if (!command.IsPerSession)
        {
            Invoke(command.Handler, arguments);
            return;
        }
        var sessions = playing();
        if (sessions.Count == 0)
            throw new CommandException($"\"{word}\" needs a role in the world");
        foreach (var session in sessions)
            Invoke(command.Handler, [session, .. arguments]);
    }

    static void Invoke(Delegate handler, object?[] arguments) =>
        handler.Method.Invoke(handler.Target, BindingFlags.DoNotWrapExceptions, null, arguments, null);

    static object?[] Bind(Command command, string[] words)
    {
        var parameters = command.Parameters;
        bool takesRest = parameters is [.., var last] && last.ParameterType == typeof(string[]);
        if (words.Length > parameters.Length && !takesRest)
            throw new CommandException($"too many arguments; usage: {command.Usage}");
        var arguments = new object?[parameters.Length];
        for (int i = 0; i < parameters.Length; i++)
        {
            var parameter = parameters[i];
            if (parameter.ParameterType == typeof(string[]))
                arguments[i] = words.Skip(i).ToArray();
            else if (i < words.Length)
                arguments[i] = Parse(words[i], TypeOf(parameter))
                    ?? throw new CommandException($"\"{words[i]}\" is not a valid {NameOf(parameter)}; usage: {command.Usage}");
            else if (parameter.HasDefaultValue)
                arguments[i] = Type.Missing;
            else
                throw new CommandException($"{NameOf(parameter)} is missing; usage: {command.Usage}");
        }
        return arguments;
    }

    /// <summary>Null where the word is not of that type.</summary>
    static object? Parse(string word, Type type)
    {
        var culture = CultureInfo.InvariantCulture;
        if (type == typeof(string))
            return word;
        if (type == typeof(int))
            return int.TryParse(word, culture, out int number) ? number : null;
        if (type == typeof(long))
            return long.TryParse(word, culture, out long number) ? number : null;
        if (type == typeof(double))
            return double.TryParse(word, culture, out double number) && double.IsFinite(number) ? number : null;
        if (type == typeof(bool))
            return word switch { "on" or "yes" => true, "off" or "no" => false, _ => null };
        if (type == typeof(TimeOnly))
            return TimeOnly.TryParseExact(word, ["H:mm", "H:mm:ss"], culture, DateTimeStyles.None, out var time) ? time : null;
        if (type.IsEnum)
            return Enum.TryParse(type, word, ignoreCase: true, out var value) && Enum.IsDefined(type, value) ? value : null;
        throw new NotSupportedException($"A command cannot take a {type.Name}.");
    }

    static Type TypeOf(ParameterInfo parameter) => Nullable.GetUnderlyingType(parameter.ParameterType) ?? parameter.ParameterType;

    static string NameOf(ParameterInfo parameter) => TypeOf(parameter) switch
    {
        { IsEnum: true } type => string.Join('|', Enum.GetNames(type)).ToLowerInvariant(),
        var type when type == typeof(bool) => "on|off",
        var type when type == typeof(TimeOnly) => "HH:MM",
        _ => parameter.Name!.ToUpperInvariant(),
    };

    static string UsageOf(ParameterInfo parameter) => parameter.HasDefaultValue ? $"[{NameOf(parameter)}]" : NameOf(parameter);
}
