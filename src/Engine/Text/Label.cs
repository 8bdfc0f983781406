using System.Numerics;

namespace Engine;

public enum Align { Left, Centre, Right }

/// <summary>`Free`: the size follows the text. `Wrap`: the width is fixed. `Shrink`: a smaller font size if the box is too small.
/// `Cut`: what does not fit is left out.</summary>
public enum Fit { Free, Wrap, Shrink, Cut }

/// <summary>`Title` is the typeface of headings.</summary>
public enum Face { Body, Title }

/// <summary>Shows text. `Width` and `Height` are right at once after any change.</summary>
public sealed partial class Label : Widget
{
    const int SmallestSize = 6;

    /// <summary>Red, green and blue of a light colour are more than this together.</summary>
    const float LightSum = 1.8f;

    static readonly TextLayout s_measured = new();

    readonly TextLayout _layout = new();
    string _text = "";
    int _size = 24, _spacing, _indent, _maxLines;
    Face _face;
    Vector4 _outline, _topColor = Vector4.One, _bottomColor = Vector4.One;
    float _outlineWidth = 2;
    bool _gradient, _markup = true, _dots;
    Align _align;
    Fit _fit;
    Atlas? _symbols;

    /// <summary>The text must be shaped, or broken into lines, again.</summary>
    bool _unread = true, _unbroken = true;

    public string Text
    {
        get => _text;
        set { if (_text != value) { _text = value ?? ""; Reread(); } }
    }

    /// <summary>Height of a line in units.</summary>
    public int Size
    {
        get => _size;
        set { if (_size != value) { _size = Math.Max(value, 1); Rebreak(); } }
    }

    public Face Face
    {
        get => _face;
        set { if (_face != value) { _face = value; Reread(); } }
    }

    /// <summary>Colour with alpha; 0 = none.</summary>
    public Vector4 Outline
    {
        get => _outline;
        set { if (_outline != value) { _outline = value; Redraw(); } }
    }

    public float OutlineWidth
    {
        get => _outlineWidth;
        set { if (_outlineWidth != value) { _outlineWidth = value; Redraw(); } }
    }

    /// <summary>Light or outlined text stands on a dark background, so colours in its markup take their shades for that.</summary>
    internal bool IsOnDark => _outline.W > 0 || Color.X + Color.Y + Color.Z > LightSum;

    /// <summary>A vertical gradient from `TopColor` to `BottomColor` in each line.</summary>
    public bool Gradient
    {
        get => _gradient;
        set { if (_gradient != value) { _gradient = value; Redraw(); } }
    }

    public Vector4 TopColor
    {
        get => _topColor;
        set { if (_topColor != value) { _topColor = value; Redraw(); } }
    }

    public Vector4 BottomColor
    {
        get => _bottomColor;
        set { if (_bottomColor != value) { _bottomColor = value; Redraw(); } }
    }

    public Align Align
    {
        get => _align;
        set { if (_align != value) { _align = value; Rebreak(); } }
    }

    public Fit Fit
    {
        get => _fit;
        set { if (_fit != value) { _fit = value; Rebreak(); } }
    }

    /// <summary>Units between lines.</summary>
    public int Spacing
    {
        get => _spacing;
        set { if (_spacing != value) { _spacing = value; Rebreak(); } }
    }

    /// <summary>Units before the first line.</summary>
    public int Indent
    {
        get => _indent;
        set { if (_indent != value) { _indent = value; Rebreak(); } }
    }

    /// <summary>Whether tags for colours, underlines and links are parsed.</summary>
    public bool Markup
    {
        get => _markup;
        set { if (_markup != value) { _markup = value; Reread(); } }
    }

    /// <summary>It shows a password, or its dots. Once set, it stays.</summary>
    public bool IsSecret { get; set => field |= value; }

    /// <summary>The text is the dots of a password, which are small and widely spaced.</summary>
    internal bool Dots
    {
        set { if (_dots != value) { _dots = value; Reread(); } }
    }

    /// <summary>Inline pictures that replace their names in the text.</summary>
    public Atlas? Symbols
    {
        get => _symbols;
        set { if (_symbols != value) { _symbols = value; Reread(); } }
    }

    /// <summary>0 = unlimited.</summary>
    public int MaxLines
    {
        get => _maxLines;
        set { if (_maxLines != value) { _maxLines = value; Rebreak(); } }
    }

    /// <summary>Set by hand where `Fit` does not let the text decide.</summary>
    public override int Width
    {
        get => _fit == Fit.Free ? WidthOf(Lay()) : base.Width;
        set
        {
            if (base.Width == value)
                return;
            base.Width = value;
            if (_fit != Fit.Free)
                Rebreak();
        }
    }

    public override int Height
    {
        get => _fit is Fit.Free or Fit.Wrap ? HeightOf(Lay()) : base.Height;
        set
        {
            if (base.Height == value)
                return;
            base.Height = value;
            if (_fit is Fit.Shrink or Fit.Cut)
                Rebreak();
        }
    }

    /// <summary>Width and height of a text in this label's style, without showing it.</summary>
    public Vector2 Measure(string text)
    {
        s_measured.Read(text, _face, _markup, _symbols, _dots);
        Break(s_measured);
        return new(WidthOf(s_measured), HeightOf(s_measured));
    }

    void Reread()
    {
        _unread = true;
        Rebreak();
    }

    void Rebreak()
    {
        _unbroken = true;
        Resized();
    }

    /// <summary>The text in lines as they are shown.</summary>
    internal TextLayout Lay()
    {
        if (_unread)
            _layout.Read(_text, _face, _markup, _symbols, _dots);
        if (_unbroken)
            Break(_layout);
        _unread = _unbroken = false;
        return _layout;
    }

    void Break(TextLayout layout)
    {
        switch (_fit)
        {
            case Fit.Free:
                layout.Break(_size, _indent, 0, _maxLines);
                break;
            case Fit.Wrap:
                layout.Break(_size, _indent, base.Width, _maxLines);
                break;
            case Fit.Cut:
                layout.Break(_size, _indent, base.Width, LinesThatFit(_size));
                break;
            case Fit.Shrink:
                for (int size = _size; ; size--)
                {
                    layout.Break(size, _indent, base.Width, LinesThatFit(size));
                    if (!layout.IsCut || size <= SmallestSize)
                        break;
                }
                break;
        }
        if (_align == Align.Centre && _fit is Fit.Wrap or Fit.Shrink && !layout.IsCut)
            GatherStrays(layout);
    }

    /// <summary>A last line of up to three characters looks lost in the middle: with shorter lines above it holds
    /// more, if they need no further one.</summary>
    void GatherStrays(TextLayout layout)
    {
        const float LeastCharacters = 3.5f, Shorter = 0.8f;
        int lines = layout.Lines.Count;
        if (lines == 1 || layout.Lines[^1].Width >= LeastCharacters * layout.Size)
            return;
        layout.Break(layout.Size, _indent, base.Width * Shorter, 0);
        if (layout.Lines.Count > lines)
            layout.Break(layout.Size, _indent, base.Width, 0);
    }

    int LinesThatFit(float size)
    {
        int lines = Math.Max((int)((base.Height + _spacing) / (size + _spacing)), 1);
        return _maxLines > 0 ? Math.Min(lines, _maxLines) : lines;
    }

    static int WidthOf(TextLayout layout) => (int)MathF.Ceiling(layout.Width - 0.001f);

    int HeightOf(TextLayout layout) => (int)MathF.Ceiling(TextHeight(layout));

    float TextHeight(TextLayout layout) => layout.Lines.Count * (layout.Size + _spacing) - _spacing;
}
