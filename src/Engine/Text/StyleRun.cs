namespace Engine;

/// <summary>A run of characters of one style, up to the next run.</summary>
record struct StyleRun(int At)
{
    /// <summary>Red, green, blue in place of the label's; alpha stays the label's.</summary>
    public uint? Color;
    public bool Underlined;

    /// <summary>The link's target.</summary>
    public string? Link;

    /// <summary>An inline picture instead of a glyph.</summary>
    public Picture? Symbol;
}
