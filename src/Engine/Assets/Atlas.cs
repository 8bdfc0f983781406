using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Xml.Linq;

namespace Engine;

/// <summary>A sprite of an atlas: its rectangle (pixels from the top left) and its nine-slice border (interface units; x
/// left, y top, z right, w bottom).</summary>
public sealed class Picture
{
    public string Name { get; set; } = "";
    public Rect Rect { get; set; }
    public Vector4 Border { get; set; }
    public Vector4 Padding { get; set; }
}

/// <summary>Many pictures in one texture.</summary>
public sealed class Atlas : Asset
{
    readonly Dictionary<string, Picture> _byName = new(StringComparer.Ordinal);
    string? _of;

    Dictionary<char, List<Picture>>? _byFirst;

    public List<Picture> Pictures { get; } = [];
    public Texture? Texture { get; set; }

    /// <summary>Pixels per interface unit.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Incremented by each edit, so that widgets look their pictures up again.</summary>
    internal int Version { get; private set; }

    public Picture? Find(string name) => _byName.GetValueOrDefault(name);

    /// <summary>The picture whose name is a prefix of the text; the longest name, if there are several.</summary>
    internal Picture? Starting(ReadOnlySpan<char> text)
    {
        if (_byFirst is null)
        {
            _byFirst = [];
            foreach (var picture in _byName.Values.OrderByDescending(picture => picture.Name.Length))
                if (picture.Name.Length > 0)
                    (CollectionsMarshal.GetValueRefOrAddDefault(_byFirst, picture.Name[0], out _) ??= []).Add(picture);
        }
        if (_byFirst.TryGetValue(text[0], out var pictures))
            foreach (var picture in pictures)
                if (text.StartsWith(picture.Name, StringComparison.Ordinal))
                    return picture;
        return null;
    }

    /// <summary>To be called after an edit of `Pictures` or `Texture`.</summary>
    public void Changed()
    {
        List();
        Version++;
        Panels.Refill();
    }

    void List()
    {
        _byName.Clear();
        _byFirst = null;
        foreach (var picture in Pictures)
            _byName.TryAdd(picture.Name, picture);
    }

    /// <summary>Any thread may call. The texture is loaded only if the list defines pictures of its own.</summary>
    internal static Atlas Read(string xml, Func<Texture?> texture)
    {
        var root = XElement.Parse(xml);
        if ((string?)root.Attribute("of") is { } other)
            return new Atlas { _of = other };
        var atlas = new Atlas { Texture = texture() };
        if (root.Attribute("scale") is { } scale)
            atlas.Scale = float.Parse(scale.Value, CultureInfo.InvariantCulture);
        foreach (var element in root.Elements("picture"))
        {
            var rect = ParseVector4(element, "rect");
            atlas.Pictures.Add(new()
            {
                Name = (string)element.Attribute("name")!,
                Rect = new(rect.X, rect.Y, rect.Z, rect.W),
                Border = ParseVector4(element, "border"),
                Padding = ParseVector4(element, "padding"),
            });
        }
        atlas.List();
        return atlas;
    }

    /// <summary>An atlas may be an alias of another.</summary>
    internal static Atlas Share(AssetFile file, Atlas read)
    {
        if (read._of is not { } name || Assets.Load(typeof(Atlas), name, file.Store) is not Atlas other)
            return read;
        (read.Texture, read.Scale) = (other.Texture, other.Scale);
        read.Pictures.AddRange(other.Pictures);
        read.Changed();
        return read;
    }

    static Vector4 ParseVector4(XElement element, string name)
    {
        if ((string?)element.Attribute(name) is not { } text)
            return default;
        float[] n = [.. text.Split(',').Select(part => float.Parse(part, CultureInfo.InvariantCulture))];
        return new(n[0], n[1], n[2], n[3]);
    }
}
