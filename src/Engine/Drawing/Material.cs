using System.Numerics;
using System.Xml.Linq;

namespace Engine;

/// <summary>How the surface of a mesh looks.</summary>
public sealed class Material(MaterialKind kind) : Asset
{
    int? _queue;

    public Material() : this(MaterialKind.Plain) { }

    public MaterialKind Kind { get; set; } = kind;
    public Texture? Texture { get; set; }

    /// <summary>Multiplies the picture, or is the colour itself.</summary>
    public Vector4 Color { get; set; } = Vector4.One;
    public float Alpha { get; set; } = 1;

    /// <summary>How far the surface of a figure is extruded from its mesh, in mesh units: a glow around a weapon.</summary>
    public float Grow { get; set; }

    public Vector2 TextureScale { get; set; } = Vector2.One;
    public Vector2 TextureOffset { get; set; }

    /// <summary>Lower ones are drawn first: 1000 ground, 1500 decals, 2000 opaque, 3000 and more
    /// transparent, 4000 in front of all.</summary>
    public int Queue
    {
        get => _queue ?? Kind switch
        {
            MaterialKind.Plain => 1000,
            MaterialKind.Lit or MaterialKind.Flat => 2000,
            MaterialKind.Outline => 4000,
            _ => 3000,
        };
        set => _queue = value;
    }

    /// <summary>Reads a material from an XML element.</summary>
    internal static Material Read(AssetFile file)
    {
        var material = new Material();
        var members = Member.Of(typeof(Material));
        foreach (var attribute in XElement.Parse(file.Text).Attributes())
        {
            if (Array.Find(members, member => member.IsCalled(attribute.Name.LocalName)) is { } member)
                member.Set(material, TemplateValues.Read(member.Type, attribute.Value, file.Store));
            else
                Log.Error($"{file.Path}: a material has no \"{attribute.Name}\".");
        }
        return material;
    }

    public Material Copy() => new(Kind)
    {
        Name = Name,
        Texture = Texture,
        Color = Color,
        Alpha = Alpha,
        Grow = Grow,
        TextureScale = TextureScale,
        TextureOffset = TextureOffset,
        _queue = _queue,
    };
}
