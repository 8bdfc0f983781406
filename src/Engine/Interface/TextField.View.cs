using System.Numerics;

namespace Engine;

/// <summary>Drawing and hit testing of a text field.</summary>
public sealed partial class TextField
{
    static readonly Vector4 s_markColor = new(0.45f, 0.7f, 1, 0.5f);

    readonly TextLayout _layout = new();
    readonly List<Plain> _marks = [];
    Plain? _caret;
    double _caretMoved;

    /// <summary>The scroll position: the first visible character in a single-line field, else the first visible line.</summary>
    int _first;

    /// <summary>The colour of the text; the label's by default.</summary>
    public Vector4? TextColor { get; set; }

    /// <summary>The colour of the hint; that of the text, half transparent, by default.</summary>
    public Vector4? HintColor { get; set; }

    /// <summary>Without one the caret has the colour of the text.</summary>
    public Vector4? CaretColor { get; set; }

    string Shown => Masked ? new string('●', Value.Length) : Value;
    bool IsWrapped => Lines > 1;

    protected override void OnCreated() => Show();

    protected override void OnEnabled()
    {
        if (!Autofocus)
            return;
        // What is typed replaces the name of the last time.
        if (!IsWrapped)
            _edit.SelectAll();
        Focused = true;
    }

    protected override void OnDisabled() => Focused = false;

    private protected override void OnMove()
    {
        if (Focused && _caret.Live() is { } caret)
            caret.Alpha = (Clock.Real - _caretMoved) % 1 < 0.5 ? 1 : 0;
    }

    void Show()
    {
        if (!Created || Label.Live() is not { } label)
            return;
        TextColor ??= label.Color;
        HintColor ??= TextColor.Value with { W = TextColor.Value.W * 0.5f };
        label.Markup = false;
        label.IsSecret = IsSecret;
        string shown = Shown;
        _layout.Read(shown, label.Face, marked: false, symbols: null, Masked);
        _layout.Break(label.Size, 0, IsWrapped ? label.Width : 0, 0);
        int line = LineOf(_edit.Caret);
        if (IsWrapped)
            _first = Math.Clamp(Math.Clamp(_first, line - Lines + 1, line), 0, Math.Max(_layout.Lines.Count - Lines, 0));
        else
            _first = FirstSeen(label.Fit == Fit.Free ? float.MaxValue : label.Width);
        bool hints = shown.Length == 0;
        label.Dots = Masked && !hints;
        label.Color = hints ? HintColor.Value : TextColor.Value;
        label.Text = hints ? Hint : shown[StartOf(IsWrapped ? _first : 0)..EndSeen(label)];
        ShowCaret(label, line);
        ShowMarks(label);
    }

    /// <summary>The first visible character in a single line, so that the caret is in view and no room is wasted.</summary>
    int FirstSeen(float width)
    {
        if (!Focused)
            return 0;
        int first = Math.Min(_first, _edit.Caret);
        float caret = XOf(_edit.Caret, 0), end = XOf(Value.Length, 0);
        while (first < _edit.Caret && caret - XOf(first, 0) > width)
            first++;
        while (first > 0 && end - XOf(first - 1, 0) <= width)
            first--;
        return first > 0 && first < Value.Length && char.IsLowSurrogate(Value[first]) ? first + 1 : first;
    }

    int StartOf(int line) => IsWrapped ? CharacterAt(_layout.Lines[line].First) : _first;

    int EndSeen(Label label)
    {
        if (IsWrapped)
            return CharacterAt(_layout.Lines[Math.Min(_first + Lines, _layout.Lines.Count) - 1].End);
        int end = Value.Length;
        float begin = XOf(_first, 0);
        while (label.Fit != Fit.Free && end > _first && XOf(end, 0) - begin > label.Width + 0.01f)
            end--;
        return end;
    }

    void ShowCaret(Label label, int line)
    {
        if (!Focused)
        {
            if (_caret.Live() is { } hidden)
                hidden.Enabled = false;
            return;
        }
        _caret ??= Rectangle("caret", label.Depth + 1, CaretColor ?? TextColor!.Value);
        _caretMoved = Clock.Real;
        _caret.Alpha = 1;
        _caret.Enabled = true;
        Place(_caret, label, line, XOf(_edit.Caret, line) - 1, 2);
    }

    void ShowMarks(Label label)
    {
        int used = 0;
        if (Focused && _edit.First != _edit.Last)
            for (int line = Math.Max(LineOf(_edit.First), FirstLine), last = LineOf(_edit.Last);
                line <= last && line < FirstLine + Lines; line++)
            {
                float from = line == LineOf(_edit.First) ? XOf(_edit.First, line) : 0;
                float to = line == last ? XOf(_edit.Last, line) : _layout.Lines[line].Width;
                if (!IsWrapped)
                {
                    from = Math.Max(from, XOf(_first, 0));
                    to = label.Fit == Fit.Free ? to : Math.Min(to, XOf(_first, 0) + label.Width);
                }
                if (used == _marks.Count)
                    _marks.Add(Rectangle("mark", label.Depth - 1, s_markColor));
                _marks[used].Enabled = true;
                Place(_marks[used++], label, line, from, Math.Max(to - from, 2));
            }
        for (; used < _marks.Count; used++)
            _marks[used].Enabled = false;
    }

    Plain Rectangle(string name, int depth, Vector4 color)
    {
        var rectangle = new SceneObject(name, Owner).Add<Plain>();
        (rectangle.Pivot, rectangle.Depth, rectangle.Color) = (Pivot.TopLeft, depth, color);
        return rectangle;
    }

    void Place(Plain image, Label label, int line, float x, float width)
    {
        Vector2 corner = Corner(label) + new Vector2(x - (IsWrapped ? 0 : XOf(_first, 0)), -(line - FirstLine) * LineStep(label));
        image.Width = Maths.Round(width);
        image.Height = label.Size;
        Vector3 place = Owner.ToLocal(label.Owner.ToWorld(new(corner, 0)));
        image.Owner.Position = new(MathF.Round(place.X), MathF.Round(place.Y), 0);
    }

    int FirstLine => IsWrapped ? _first : 0;

    static int LineStep(Label label) => label.Size + label.Spacing;

    /// <summary>Upper left corner of the first visible character, relative to the label's object.</summary>
    Vector2 Corner(Label label)
    {
        Rect area = label.Area;
        float text = IsWrapped ? area.Width : Math.Min(XOf(Value.Length, 0) - XOf(_first, 0), area.Width);
        float free = Value.Length == 0 && label.Fit == Fit.Free ? 0 : area.Width - text;
        return new(area.X + free * (int)label.Align / 2, area.Top);
    }

    // Conversion between character indexes and positions

    int PlaceAt(Vector2 screenPoint)
    {
        if (Label.Live() is not { } label)
            return Value.Length;
        Vector3 point = label.Owner.ToLocal(Ui.ToWorld(screenPoint));
        Vector2 corner = Corner(label);
        int line = FirstLine + (int)Math.Clamp((corner.Y - point.Y) / LineStep(label), 0, Lines - 1);
        return CharacterNear(Math.Min(line, _layout.Lines.Count - 1), point.X - corner.X + (IsWrapped ? 0 : XOf(_first, 0)));
    }

    int Above(int lines)
    {
        int line = LineOf(_edit.Caret), wanted = line + lines;
        return wanted < 0 ? 0 : wanted >= _layout.Lines.Count ? Value.Length : CharacterNear(wanted, XOf(_edit.Caret, line));
    }

    int LineStart => CharacterAt(_layout.Lines[LineOf(_edit.Caret)].First);
    int LineEnd => CharacterAt(_layout.Lines[LineOf(_edit.Caret)].End);

    int CharacterAt(int glyph) => glyph < _layout.Glyphs.Length ? _layout.Glyphs[glyph].At : Value.Length;

    int LineOf(int character)
    {
        int line = 0;
        while (line + 1 < _layout.Lines.Count && CharacterAt(_layout.Lines[line + 1].First) <= character)
            line++;
        return line;
    }

    /// <summary>Units from the beginning of its line to a character.</summary>
    float XOf(int character, int line)
    {
        float x = 0;
        for (int i = _layout.Lines[line].First; i < _layout.Glyphs.Length && _layout.Glyphs[i].At < character; i++)
            x += _layout.Glyphs[i].Advance * _layout.Size;
        return x;
    }

    int CharacterNear(int line, float x)
    {
        int at = _layout.Lines[line].First;
        for (float next; at < _layout.Lines[line].End; at++, x -= next)
        {
            next = _layout.Glyphs[at].Advance * _layout.Size;
            if (x < next / 2)
                break;
        }
        return CharacterAt(at);
    }
}
