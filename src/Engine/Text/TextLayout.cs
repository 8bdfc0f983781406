namespace Engine;

/// <summary>A line's glyph range, and its width in units.</summary>
readonly record struct TextLine(int First, int End, float Width);

/// <summary>A text shaped into glyphs and broken into lines.</summary>
sealed class TextLayout
{
    // Password dots, as fractions of the font size: their size, their pitch, and the height of their centre.
    const float DotSize = 0.54f, DotPitch = 0.81f, DotHeight = 0.34f;

    readonly List<Glyph> _glyphs = [];
    readonly List<StyleRun> _runs = [];
    readonly List<TextLine> _lines = [];
    bool _dots;

    public string Text { get; private set; } = "";
    public ReadOnlySpan<Glyph> Glyphs => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_glyphs);
    public List<TextLine> Lines => _lines;
    public List<StyleRun> Runs => _runs;

    /// <summary>The font size, in units.</summary>
    public float Size { get; private set; }

    /// <summary>The size at which glyphs are drawn: password dots are smaller than their advance.</summary>
    public float DrawnSize => _dots ? Size * DotSize : Size;

    /// <summary>Of the widest line.</summary>
    public float Width { get; private set; }

    /// <summary>Whether the text was truncated.</summary>
    public bool IsCut { get; private set; }

    /// <summary>Shapes the text. Glyph metrics do not depend on the size, so the lines can be broken again at any time.</summary>
    public void Read(string text, Face face, bool marked, Atlas? symbols, bool dots = false)
    {
        _dots = dots;
        Text = Markup.Read(text, marked, symbols, _runs);
        _glyphs.Clear();
        Platform.Glyphs.Shape(Text, face, _glyphs);
        int run = 0;
        for (int i = 0; i < _glyphs.Count; i++)
        {
            var glyph = _glyphs[i];
            char c = Text[glyph.At];
            if (dots)
                _glyphs[i] =
                    glyph with { Advance = DotPitch, X = (DotPitch / DotSize - glyph.Advance) / 2, Y = DotHeight / DotSize - DotHeight };
            else if (c is '\n' or '\r' or CharacterRules.ZeroWidth)
                _glyphs[i] = glyph with { Advance = 0 };
            else if (c == Markup.Picture && LookAt(glyph.At, ref run).Symbol is { } symbol)
                _glyphs[i] = glyph with { Advance = symbol.Rect.Width / Math.Max(symbol.Rect.Height, 1) };
        }
    }

    /// <summary>The character's style; the run's index is kept between calls with ascending indexes.</summary>
    public StyleRun LookAt(int at, ref int run)
    {
        while (run + 1 < _runs.Count && _runs[run + 1].At <= at)
            run++;
        return run < _runs.Count && _runs[run].At <= at ? _runs[run] : default;
    }

    /// <summary>Makes lines no wider than `width` and no more than `most` (0 = no limit).</summary>
    public void Break(float size, float indent, float width, int most)
    {
        Size = size;
        Width = 0;
        IsCut = false;
        _lines.Clear();
        int first = 0, place = 0;          // `place`: the last possible line break, if any
        float x = indent, atPlace = 0, ink = indent;
        for (int i = 0; i < _glyphs.Count; i++)
        {
            char c = Text[_glyphs[i].At];
            if (c == '\n')
            {
                if (!End(i, ink, most))
                    return;
                first = i + 1;
                place = 0;
                x = 0;
                ink = 0;
                continue;
            }
            bool last = _lines.Count + 1 == most;
            if (i > first && CharacterRules.CanBreak(Text[_glyphs[i - 1].At], c))
                (place, atPlace) = (i, ink);
            float next = x + _glyphs[i].Advance * size;
            if (width > 0 && next > width + 0.01f && i > first && !CharacterRules.IsBlank(c))
            {
                // The last line that fits takes as many glyphs as it can.
                if (place == 0 || last)
                    (place, atPlace) = (i, ink);
                if (!End(place, atPlace, most))
                    return;
                i = place - 1;
                first = i + 1;
                place = 0;
                x = 0;
                ink = 0;
                continue;
            }
            x = next;
            if (!CharacterRules.IsBlank(c) || width == 0)
                ink = x;
        }
        End(_glyphs.Count, ink, most);

        bool End(int end, float inkWidth, int most)
        {
            _lines.Add(new(first, end, inkWidth));
            Width = Math.Max(Width, inkWidth);
            IsCut = _lines.Count == most && end < _glyphs.Count;
            return !IsCut;
        }
    }
}
