using System.Collections.Concurrent;
using SkiaSharp;

namespace Willowgate.ContentBuilder.Art.Ground;

/// <summary>The colours and ground cover of a landscape, from its file in content/art/lands.</summary>
sealed class Land
{
    readonly Recipe _recipe;
    readonly Tokens _tokens;
    readonly ConcurrentDictionary<string, SKColor[]> _colours = [];

    public Land(string file, Tokens tokens)
    {
        (_recipe, _tokens) = (FeatureFiles.At(file, () => new Recipe(file)), tokens);
        Washes = All("washes");
        Dust = All("dust");
        Pebbles = All("pebbles");
        Slabs = All("slabs");
        Petals = All("petals");
    }

    /// <summary>Its own file and those that it inherits from.</summary>
    public IEnumerable<string> Files => _recipe.Files;

    /// <summary>The colours of the sun, of shade and of rims, where it is not day.</summary>
    public SKColor[] Light => All("light");

    public SKColor[] Washes { get; }
    public SKColor[] Dust { get; }
    public SKColor[] Pebbles { get; }
    public SKColor[] Slabs { get; }
    public SKColor[] Petals { get; }

    /// <summary>How much of the ground has this kind of cover, from 0 to 1.</summary>
    public float Density(string cover) => FeatureFiles.At(_recipe.Files[0], () => _recipe.Number("cover." + cover, 0));

    public SKColor this[string word] => All(word) is [var first, ..] ? first
        : throw new FormatException($"{_recipe.Files[0]}: '{word}' is missing");

    SKColor[] All(string word) =>
        _colours.GetOrAdd(word, static (word, land) => FeatureFiles.At(land._recipe.Files[0], () => Array.ConvertAll(land._recipe[word], land.Colour)), this);

    SKColor Colour(string name) => ((SKColor)_tokens.Colour(name)).WithAlpha(255);
}
