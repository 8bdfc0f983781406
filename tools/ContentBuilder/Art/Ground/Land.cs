using SkiaSharp;

namespace Willowgate.ContentBuilder.Art.Ground;

/// The colours of a country, by the words of its text below content/art/lands.
sealed class Land
{
    readonly Recipe _recipe;
    readonly Tokens _tokens;

    public Land(string file, Tokens tokens)
    {
        (_recipe, _tokens) = (new(file), tokens);
        Washes = All("washes");
        Dust = All("dust");
        Pebbles = All("pebbles");
        Slabs = All("slabs");
        Petals = All("petals");
    }

    /// The colours of the sun, of shade and of rims, where it is not day.
    public SKColor[] Light => All("light");

    public SKColor[] Washes { get; }
    public SKColor[] Dust { get; }
    public SKColor[] Pebbles { get; }
    public SKColor[] Slabs { get; }
    public SKColor[] Petals { get; }

    public SKColor this[string word] => _recipe[word] is [var first, ..] ? Colour(first)
        : throw new FormatException($"{_recipe.Files[0]}: '{word}' is missing");

    SKColor[] All(string word) => Array.ConvertAll(_recipe[word], Colour);

    SKColor Colour(string name) => ((SKColor)_tokens.Colour(name)).WithAlpha(255);
}
