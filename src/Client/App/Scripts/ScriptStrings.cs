using System.Text;
using Lua;
using Lua.Standard;

namespace Willowgate;

/// <summary>The scripts' string functions, with limits on result length and running time.</summary>
sealed class ScriptStrings
{
    const int MaxLength = 8 << 20, LongestDate = 100;

    readonly ScriptEnvironment _environment;

    ScriptStrings(ScriptEnvironment environment) => _environment = environment;

    public static void Open(ScriptEnvironment environment)
    {
        var own = new ScriptStrings(environment);
        var global = environment.Global;
        var strings = global["string"].Read<LuaTable>();
        strings["dump"] = LuaValue.Nil;
        strings["rep"] = ScriptLibrary.Own(environment, "rep", Repeat);
        strings["find"] = ScriptLibrary.Own(environment, "find", arguments => own.Find(arguments, withPlace: true));
        strings["match"] = ScriptLibrary.Own(environment, "match", arguments => own.Find(arguments, withPlace: false));
        strings["gmatch"] = ScriptLibrary.Own(environment, "gmatch", own.FindAll);
        strings["gsub"] = ScriptLibrary.Own(environment, "gsub", own.Replace);
        strings["format"] = ScriptLibrary.Guarded(environment, "format", StringLibrary.Instance.Format, MaxLength);
        global["table"].Read<LuaTable>()["concat"] = ScriptLibrary.Own(environment, "concat", Join);
        global["os"].Read<LuaTable>()["date"] =
            ScriptLibrary.Guarded(environment, "date", OperatingSystemLibrary.Instance.Date, LongestDate);
    }

    static LuaValue[] Repeat(ReadOnlySpan<LuaValue> arguments)
    {
        string text = Text(arguments, 0), between = arguments.Length > 2 ? Text(arguments, 2) : "";
        double count = Number(arguments, 1, 0);
        if (count < 1 || text.Length + between.Length == 0)
            return [""];
        if ((text.Length + between.Length) * count > MaxLength)
            throw TooLong("string.rep");
        var made = new StringBuilder(text);
        return [made.Insert(made.Length, between + text, (int)count - 1).ToString()];
    }

    /// <summary>Position and captures of the first match; when no position is asked for and there
    /// are no captures, the whole match.</summary>
    LuaValue[] Find(ReadOnlySpan<LuaValue> arguments, bool withPlace)
    {
        string text = Text(arguments, 0), pattern = Text(arguments, 1);
        double first = Number(arguments, 2, 1);
        int at = (int)Math.Clamp(first < 0 ? text.Length + first : first - 1, 0, text.Length + 1);
        if (at > text.Length)
            return [LuaValue.Nil];
        if (withPlace && arguments.Length > 3 && arguments[3].ToBoolean())
            return FindPlain(text, pattern, at);
        var search = new ScriptPattern(_environment, text, pattern);
        int from = pattern.StartsWith('^') ? 1 : 0;
        do
            if (search.Match(at, from) is >= 0 and var end)
                return withPlace ? [at + 1, end, .. Captures(search)] : Captures(search, text[at..end]);
        while (at++ < text.Length && from == 0);
        return [LuaValue.Nil];
    }

    LuaValue[] FindPlain(string text, string sought, int at)
    {
        for (; at + sought.Length <= text.Length; at++)
        {
            int ahead = sought.Length == 0 ? 0 : text.AsSpan(at).IndexOf(sought[0]);
            if (ahead < 0)
                break;
            at += ahead;
            _environment.Spend(ahead + sought.Length);
            if (text.AsSpan(at).StartsWith(sought))
                return [at + 1, at + sought.Length];
        }
        return [LuaValue.Nil];
    }

    /// <summary>An iterator function that returns the next match.</summary>
    LuaValue[] FindAll(ReadOnlySpan<LuaValue> arguments)
    {
        string text = Text(arguments, 0);
        var search = new ScriptPattern(_environment, text, Text(arguments, 1));
        int at = 0;
        return [ScriptLibrary.Own(_environment, "next", _ =>
        {
            for (; at <= text.Length; at++)
                if (search.Match(at, 0) is >= 0 and var end)
                {
                    string whole = text[at..end];
                    at = end > at ? end : at + 1;
                    return Captures(search, whole);
                }
            return [LuaValue.Nil];
        })];
    }

    LuaValue[] Replace(ReadOnlySpan<LuaValue> arguments)
    {
        string text = Text(arguments, 0), pattern = Text(arguments, 1);
        var by = arguments.Length > 2 ? arguments[2] : LuaValue.Nil;
        double most = Number(arguments, 3, double.MaxValue);
        var search = new ScriptPattern(_environment, text, pattern);
        int from = pattern.StartsWith('^') ? 1 : 0, at = 0, count = 0;
        var made = new StringBuilder();
        while (count < most)
        {
            int end = search.Match(at, from);
            if (end >= 0)
            {
                count++;
                Put(made, by, search, text[at..end]);
            }
            if (end > at)
                at = end;
            else if (at < text.Length)
                made.Append(text[at++]);
            else
                break;
            if (from > 0)
                break;
        }
        return [made.Append(text, at, text.Length - at).ToString(), count];
    }

    /// <summary>The replacement for a match: a string with "%1", a table's entry or a function's
    /// result; without one the match is kept.</summary>
    void Put(StringBuilder made, LuaValue by, ScriptPattern search, string whole)
    {
        LuaValue value;
        if (by.TryRead<LuaTable>(out var table))
            value = table[Captures(search, whole)[0]];
        else if (by.TryRead<LuaFunction>(out var function))
            value = _environment.Call(function, Captures(search, whole));
        else
        {
            Fill(made, Text([by], 0), search, whole);
            return;
        }
        Append(made, value.ToBoolean() ? Text([value], 0) : whole);
    }

    static void Fill(StringBuilder made, string form, ScriptPattern search, string whole)
    {
        LuaValue[]? captures = null;
        for (int at = 0; at < form.Length; at++)
        {
            int mark = form.IndexOf('%', at);
            Append(made, form.AsSpan(at, (mark < 0 ? form.Length : mark) - at));
            if (mark < 0)
                return;
            at = mark + 1;
            char kind = at < form.Length ? form[at] : throw new ScriptException("invalid use of '%' in replacement string");
            if (!char.IsAsciiDigit(kind))
                made.Append(kind);
            else if (kind == '0')
                Append(made, whole);
            else
                Append(made, (captures ??= Captures(search, whole)).Length >= kind - '0' ? captures[kind - '1'].ToString()
                    : throw new ScriptException("invalid capture index"));
        }
    }

    static void Append(StringBuilder made, ReadOnlySpan<char> text)
    {
        if (made.Append(text).Length > MaxLength)
            throw TooLong("string.gsub");
    }

    static LuaValue[] Captures(ScriptPattern search, string? whole = null)
    {
        if (search.Captures == 0)
            return whole is null ? [] : [whole];
        var captures = new LuaValue[search.Captures];
        for (int index = 0; index < captures.Length; index++)
            captures[index] = search.Capture(index) is { Place: > 0 and var place } ? place : search.Capture(index).Text;
        return captures;
    }

    static LuaValue[] Join(ReadOnlySpan<LuaValue> arguments)
    {
        if (arguments.Length == 0 || !arguments[0].TryRead<LuaTable>(out var table))
            throw new ScriptException("table.concat takes a table");
        string between = arguments.Length > 1 && arguments[1].Type != LuaValueType.Nil ? Text(arguments, 1) : "";
        double first = Number(arguments, 2, 1), last = Number(arguments, 3, table.ArrayLength);
        var made = new StringBuilder();
        for (double index = first; index <= last; index++)
        {
            if (table[index] is not { Type: LuaValueType.String or LuaValueType.Number } value)
                throw new ScriptException($"invalid value (at index {index}) in table for 'concat'");
            made.Append(index > first ? between : "").Append(value.ToString());
            if (made.Length > MaxLength)
                throw TooLong("table.concat");
        }
        return [made.ToString()];
    }

    static string Text(ReadOnlySpan<LuaValue> arguments, int index) =>
        index < arguments.Length && arguments[index] is { Type: LuaValueType.String or LuaValueType.Number } value
            ? value.ToString()
            : throw new ScriptException($"bad argument #{index + 1} (string expected)");

    static double Number(ReadOnlySpan<LuaValue> arguments, int index, double otherwise) =>
        index >= arguments.Length || arguments[index].Type == LuaValueType.Nil ? otherwise
        : arguments[index].TryRead<double>(out double number) ? number
        : throw new ScriptException($"bad argument #{index + 1} (number expected)");

    static ScriptException TooLong(string function) => new($"{function} makes at most {MaxLength} characters");
}
