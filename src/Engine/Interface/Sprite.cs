using System.Numerics;

namespace Engine;

/// `Sliced` keeps the corners' size by the atlas border, `Tiled` repeats the picture.
public enum SpriteForm { Simple, Sliced, Tiled }

/// Where filling begins; `Clock` goes clockwise from 12.
public enum FillFrom { Left, Right, Bottom, Top, Clock }

public enum Flip { None, Across, Over, Both }

/// Shows a picture of an atlas.
public sealed class Sprite : Widget
{
    public Atlas? Atlas { get; set; }

    /// Name in the atlas; empty = nothing is drawn.
    public string Picture { get; set; } = "";

    public SpriteForm Form { get; set; }
    public float Fill { get; set; } = 1;
    public FillFrom FillFrom { get; set; }
    public Flip Flip { get; set; }

    /// Coloured exactly black it is drawn in greys: locked, cooling.
    public bool BlackIsGrey { get; set; } = true;

    /// Takes the size at which the picture was drawn.
    public void UseOwnSize() { }
}

/// Shows a texture or a part of it.
public sealed class Image : Widget
{
    public Texture? Texture { get; set; }

    /// Left, lower edge, width and height of what is shown, as shares of the whole.
    public Vector4 Part { get; set; } = new(0, 0, 1, 1);

    public bool BlackIsGrey { get; set; } = true;

    public void UseOwnSize() { }
}
