using System.Xml.Linq;

namespace Willowgate.ContentBuilder.Templates;

/// <summary>The pictures of all atlases, to find those that templates name but that do not exist.</summary>
sealed class PictureNames(IEnumerable<string> atlases)
{
    // Attributes of a button that may name a picture of another object's atlas.
    static readonly string[] s_looks = ["normal", "hovered", "pressed", "disabled"];

    readonly Dictionary<string, HashSet<string>> _atlases = atlases.ToDictionary(file => Path.GetFileNameWithoutExtension(file),
        file => XDocument.Load(file).Descendants("picture").Select(picture => (string)picture.Attribute("name")!).ToHashSet());

    public IEnumerable<string> Missing(XDocument template)
    {
        foreach (var component in template.Descendants())
        {
            string? atlas = (string?)component.Attribute("atlas");
            if ((string?)component.Attribute("picture") is { Length: > 0 } picture && !Has(atlas, picture))
                yield return atlas is null ? picture : $"{atlas}/{picture}";
            if (component.Name == "Button")
                foreach (string look in s_looks)
                    if ((string?)component.Attribute(look) is { Length: > 0 } other && !Has(null, other))
                        yield return other;
        }
    }

    // An atlas that is an alias of another has no pictures of its own.
    bool Has(string? atlas, string picture) => atlas is null || (_atlases.TryGetValue(atlas, out var own) && own.Count == 0)
        ? _atlases.Values.Any(pictures => pictures.Contains(picture))
        : own is not null && own.Contains(picture);
}
