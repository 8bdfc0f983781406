namespace Engine;

/// <summary>Glyph metrics for a machine without fonts: a Chinese character is square, any other half as wide. Nothing is drawn.</summary>
sealed class PlainGlyphs : IGlyphs
{
    public float Baseline(Face face) => 0.88f;

    public void Shape(ReadOnlySpan<char> text, Face face, List<Glyph> into)
    {
        for (int i = 0; i < text.Length; i++)
            if (!char.IsLowSurrogate(text[i]))
                into.Add(new(0, 0, i, CharacterRules.IsWide(text[i]) ? 1 : 0.5f, 0, 0));
    }

    public GlyphBox Draw(GlyphForm form, ref byte[] cover) => default;
}
