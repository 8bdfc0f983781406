using System.Globalization;

namespace Engine;

/// <summary>The editing model of a text field: text, caret and selection. It knows nothing of glyph widths or keys.</summary>
sealed class TextEdit
{
    public string Text { get; private set; } = "";

    /// <summary>A position between characters. What lies between it and the anchor is selected.</summary>
    public int Caret { get; private set; }

    /// <summary>The other end of the selection.</summary>
    public int Anchor { get; private set; }

    public int First => Math.Min(Caret, Anchor);
    public int Last => Math.Max(Caret, Anchor);
    public string Selected => Text[First..Last];

    /// <summary>Replaces the whole text and puts the caret at its end.</summary>
    public void Set(string text)
    {
        Text = text;
        Caret = Anchor = text.Length;
    }

    /// <summary>Replaces the selection with a text, truncated to the limit (UTF-16 units, 0 = none).</summary>
    public bool Insert(string text, int limit)
    {
        int room = limit == 0 ? int.MaxValue : limit - (Text.Length - (Last - First));
        text = text[..Whole(text, room)];
        if (text.Length == 0 && First == Last)
            return false;
        Replace(text);
        return true;
    }

    /// <summary>Deletes the selection, else a character or word before or after the caret.</summary>
    public bool Delete(int direction, bool word)
    {
        if (First == Last)
            Anchor = Next(Caret, direction, word);
        if (First == Last)
            return false;
        Replace("");
        return true;
    }

    /// <summary>Moves the caret; `select` leaves the anchor where it is.</summary>
    public void MoveTo(int place, bool select)
    {
        Caret = Math.Clamp(place, 0, Text.Length);
        if (!select)
            Anchor = Caret;
    }

    public void Move(int direction, bool word, bool select)
    {
        // An arrow key without shift moves to that end of the selection.
        if (!select && First != Last)
            MoveTo(direction < 0 ? First : Last, select: false);
        else
            MoveTo(Next(Caret, direction, word), select);
    }

    public void SelectAll() => (Anchor, Caret) = (0, Text.Length);

    public void SelectWord()
    {
        Anchor = Over(Caret, -1, blanks: false);
        Caret = Over(Caret, 1, blanks: false);
    }

    void Replace(string text)
    {
        int first = First;
        Text = string.Concat(Text.AsSpan(0, first), text, Text.AsSpan(Last));
        Caret = Anchor = first + text.Length;
    }

    int Next(int from, int direction, bool word) =>
        !word ? Step(from, direction)
        : direction < 0 ? Over(Over(from, direction, blanks: true), direction, blanks: false)
        : Over(Over(from, direction, blanks: false), direction, blanks: true);

    /// <summary>The end of the run of spaces, or of the word, that begins at an index.</summary>
    int Over(int at, int direction, bool blanks)
    {
        while (direction < 0 ? at > 0 : at < Text.Length)
        {
            if (char.IsWhiteSpace(Text[direction < 0 ? at - 1 : at]) != blanks)
                break;
            at = Step(at, direction);
        }
        return at;
    }

    /// <summary>Steps over one grapheme: combining accents and surrogate pairs stay together.</summary>
    int Step(int from, int direction)
    {
        if (direction > 0)
            return from >= Text.Length ? from : from + StringInfo.GetNextTextElementLength(Text, from);
        int at = 0;
        for (int next = 0; next < from; next += StringInfo.GetNextTextElementLength(Text, next))
            at = next;
        return at;
    }

    /// <summary>How much of a text fits into so many units without cutting a character in half.</summary>
    static int Whole(string text, int room)
    {
        if (text.Length <= room)
            return text.Length;
        int length = 0;
        while (length < text.Length)
        {
            int next = length + StringInfo.GetNextTextElementLength(text, length);
            if (next > room)
                break;
            length = next;
        }
        return length;
    }
}
