namespace Willowgate;

/// <summary>A Lua pattern, such as "(%a+)=(%d*)", being matched against one string. Each step counts against the scripts' time limit, since
/// backtracking can take exponential time.</summary>
sealed class ScriptPattern(ScriptEnvironment environment, string text, string pattern)
{
    const char Escape = '%';
    const int MaxCaptures = 32, MaxDepth = 200;

    /// <summary>Special capture lengths: the capture is still open, or it is a position capture.</summary>
    const int Open = -1, Place = -2;

    readonly (int Start, int Length)[] _captures = new (int, int)[MaxCaptures];
    int _depth;

    public int Captures { get; private set; }

    /// <summary>The end of the match that starts there; -1 without a match. The pattern is read from index `from`.</summary>
    public int Match(int at, int from)
    {
        (Captures, _depth) = (0, 0);
        return Try(at, from);
    }

    /// <summary>A capture's position (1-based), or its text.</summary>
    public (int Place, string Text) Capture(int index) => _captures[index] switch
    {
        { Length: Place } capture => (capture.Start + 1, ""),
        { Length: Open } => throw new ScriptException("unfinished capture"),
        var (start, length) => (0, text.Substring(start, length)),
    };

    int Try(int at, int p)
    {
        if (++_depth > MaxDepth)
            throw new ScriptException("pattern too complex");
        int end = Follow(at, p);
        _depth--;
        return end;
    }

    int Follow(int at, int p)
    {
        while (p < pattern.Length)
        {
            char kind = pattern[p], next = Letter(p + 1);
            if (kind == '(')
                return next == ')' ? Begin(at, p + 2, Place) : Begin(at, p + 1, Open);
            if (kind == ')')
                return End(at, p + 1);
            if (kind == '$' && p + 1 == pattern.Length)
                return at == text.Length ? at : -1;
            if (kind == Escape && (next is 'b' or 'f' || char.IsAsciiDigit(next)))
            {
                (at, p) = next switch
                {
                    'b' => (Balanced(at, p + 2), p + 4),
                    'f' => Frontier(at, p + 2),
                    _ => (BackReference(at, next - '1'), p + 2),
                };
                if (at < 0)
                    return -1;
                continue;
            }
            int after = After(p);
            environment.Spend(after - p);
            switch (Letter(after))
            {
                case '*':
                    return MatchGreedy(at, p, after);
                case '+':
                    return Fits(at, p, after) ? MatchGreedy(at + 1, p, after) : -1;
                case '-':
                    return MatchLazy(at, p, after);
                case '?':
                    if (Fits(at, p, after) && Try(at + 1, after + 1) is >= 0 and var end)
                        return end;
                    p = after + 1;
                    break;
                default:
                    if (!Fits(at, p, after))
                        return -1;
                    at++;
                    p = after;
                    break;
            }
        }
        return at;
    }

    /// <summary>Greedy match: as many repetitions as possible, then fewer until the rest matches.</summary>
    int MatchGreedy(int at, int p, int after)
    {
        int most = at;
        while (Fits(most, p, after))
            most++;
        for (; most >= at; most--)
            if (Try(most, after + 1) is >= 0 and var end)
                return end;
        return -1;
    }

    int MatchLazy(int at, int p, int after)
    {
        while (true)
        {
            if (Try(at, after + 1) is >= 0 and var end)
                return end;
            if (!Fits(at, p, after))
                return -1;
            at++;
        }
    }

    int Begin(int at, int p, int length)
    {
        if (Captures == MaxCaptures)
            throw new ScriptException("too many captures");
        _captures[Captures++] = (at, length);
        int end = Try(at, p);
        if (end < 0)
            Captures--;
        return end;
    }

    int End(int at, int p)
    {
        int index = Captures - 1;
        while (index >= 0 && _captures[index].Length != Open)
            index--;
        if (index < 0)
            throw new ScriptException("invalid pattern capture");
        _captures[index].Length = at - _captures[index].Start;
        int end = Try(at, p);
        if (end < 0)
            _captures[index].Length = Open;
        return end;
    }

    /// <summary>"%b()": from an opening character to its matching closing one.</summary>
    int Balanced(int at, int p)
    {
        if (p + 1 >= pattern.Length)
            throw new ScriptException("missing arguments to '%b'");
        if (at >= text.Length || text[at] != pattern[p])
            return -1;
        int open = 1;
        for (int end = at + 1; end < text.Length; end++)
        {
            environment.Spend(1);
            if (text[end] == pattern[p + 1])
            {
                if (--open == 0)
                    return end + 1;
            }
            else if (text[end] == pattern[p])
                open++;
        }
        return -1;
    }

    /// <summary>"%f[%a]": between a character outside a set and one inside.</summary>
    (int At, int P) Frontier(int at, int p)
    {
        if (Letter(p) != '[')
            throw new ScriptException("missing '[' after '%f' in pattern");
        int after = After(p);
        environment.Spend(after - p);
        bool isThere = !IsInSet(at > 0 ? text[at - 1] : '\0', p, after) && IsInSet(at < text.Length ? text[at] : '\0', p, after);
        return (isThere ? at : -1, after);
    }

    /// <summary>"%1": a back-reference to a capture.</summary>
    int BackReference(int at, int index)
    {
        if (index < 0 || index >= Captures || _captures[index].Length < 0)
            throw new ScriptException("invalid capture index");
        var (start, length) = _captures[index];
        environment.Spend(length);
        return string.CompareOrdinal(text, at, text, start, length) == 0 && at + length <= text.Length ? at + length : -1;
    }

    /// <summary>The index after the character, class or set that begins there.</summary>
    int After(int p)
    {
        char kind = pattern[p++];
        if (kind == Escape)
            return p < pattern.Length ? p + 1 : throw new ScriptException("malformed pattern (ends with '%')");
        if (kind != '[')
            return p;
        if (Letter(p) == '^')
            p++;
        // A bracket that comes first belongs to the set.
        do
            p += Letter(p) == Escape ? 2 : 1;
        while (p < pattern.Length && pattern[p] != ']');
        return p < pattern.Length ? p + 1 : throw new ScriptException("malformed pattern (missing ']')");
    }

    bool Fits(int at, int p, int after)
    {
        if (at >= text.Length)
            return false;
        environment.Spend(after - p);
        return pattern[p] switch
        {
            '.' => true,
            Escape => IsInClass(text[at], pattern[p + 1]),
            '[' => IsInSet(text[at], p, after),
            var letter => letter == text[at],
        };
    }

    bool IsInSet(char letter, int p, int after)
    {
        int end = after - 1;
        bool isInside = pattern[++p] != '^';
        if (!isInside)
            p++;
        while (p < end)
        {
            if (pattern[p] == Escape)
            {
                if (IsInClass(letter, pattern[p + 1]))
                    return isInside;
                p += 2;
            }
            else if (p + 2 < end && pattern[p + 1] == '-')
            {
                if (letter >= pattern[p] && letter <= pattern[p + 2])
                    return isInside;
                p += 3;
            }
            else if (pattern[p++] == letter)
                return isInside;
        }
        return !isInside;
    }

    /// <summary>A capital letter negates the class. Classes cover ASCII only.</summary>
    static bool IsInClass(char letter, char kind)
    {
        bool isLatin = char.IsAscii(letter);
        bool? isInside = char.ToLowerInvariant(kind) switch
        {
            'a' => char.IsAsciiLetter(letter),
            'c' => isLatin && char.IsControl(letter),
            'd' => char.IsAsciiDigit(letter),
            'g' => letter is > ' ' and <= '~',
            'l' => char.IsAsciiLetterLower(letter),
            'p' => isLatin && (char.IsPunctuation(letter) || char.IsSymbol(letter)),
            's' => letter is ' ' or (>= '\t' and <= '\r'),
            'u' => char.IsAsciiLetterUpper(letter),
            'w' => char.IsAsciiLetterOrDigit(letter),
            'x' => char.IsAsciiHexDigit(letter),
            _ => null,
        };
        return isInside is { } known ? known == char.IsAsciiLetterLower(kind) : letter == kind;
    }

    char Letter(int p) => p < pattern.Length ? pattern[p] : '\0';
}
