namespace Engine;

/// A run of characters of one style, up to the next run.
record struct StyleRun(int At)
{
    /// Red, green, blue in place of the label's; alpha stays the label's.
    public uint? Color;
    public bool Underlined;

    /// The link's target.
    public string? Link;

    /// An inline picture instead of a glyph.
    public Picture? Symbol;
}
