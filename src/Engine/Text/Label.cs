using System.Numerics;

namespace Engine;

public enum Align { Left, Centre, Right }

/// `Free`: the size follows the text. `Wrap`: the width is fixed. `Shrink`: smaller letters if the box is too small. `Cut`: what does not fit is left out.
public enum Fit { Free, Wrap, Shrink, Cut }

/// `Title` is the face of headings.
public enum Face { Body, Title }

/// Shows text. `Width` and `Height` are right at once after any change.
public sealed class Label : Widget
{
    public string Text { get; set; } = "";

    /// Height of a line in units.
    public int Size { get; set; } = 24;

    public Face Face { get; set; }

    /// Colour with alpha; 0 = none.
    public Vector4 Outline { get; set; }
    public float OutlineWidth { get; set; } = 2;

    /// Goes from `TopColor` to `BottomColor` in each line.
    public bool Gradient { get; set; }
    public Vector4 TopColor { get; set; } = Vector4.One;
    public Vector4 BottomColor { get; set; } = Vector4.One;

    public Align Align { get; set; }
    public Fit Fit { get; set; }

    /// Units between lines.
    public int Spacing { get; set; }

    /// Units before the first line.
    public int Indent { get; set; }

    /// Whether colours, lines under text and links are read from the text.
    public bool Markup { get; set; } = true;

    /// Pictures that stand for their names in the text.
    public Atlas? Symbols { get; set; }

    /// 0 = any number.
    public int MaxLines { get; set; }

    /// What the link at this point of the screen says, or null.
    public string? LinkAt(Vector2 screenPoint) => null;

    /// Width and height of a text in this label's manner, without showing it.
    public Vector2 Measure(string text) => default;
}
