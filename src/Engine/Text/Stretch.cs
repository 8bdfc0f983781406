namespace Engine;

/// Characters that look alike, up to the next stretch.
record struct Stretch(int At)
{
    /// Red, green, blue in place of the label's; alpha stays the label's.
    public uint? Color;
    public bool Underlined;

    /// What a link says when it is asked.
    public string? Link;

    /// A picture in place of the letter.
    public Picture? Symbol;
}
