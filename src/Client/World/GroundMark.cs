namespace Willowgate;

/// <summary>A picture flat on the ground; its upper edge points up the screen.</summary>
public sealed class GroundMark : Component
{
    /// <summary>The render queue: after the ground, before figures.</summary>
    const int Flat = 1500;

    public Atlas? Atlas { get; set; }
    public string Picture { get; set; } = "";
    public Vector4 Color { get; set; } = Vector4.One;

    /// <summary>Width in local units.</summary>
    public float Size { get; set; } = 1;

    protected override void OnCreated()
    {
        if (Atlas?.Texture is not { } texture || Atlas.Find(Picture) is not { } picture)
            return;
        var ground = new SceneObject("ground", Owner) { Angles = new(90, 0, 0), Layer = Owner.Layer };
        var mark = new SceneObject("mark", ground)
        {
            Angles = new(0, 180, 180), Scale = new(Size, Size, 1),
            Layer = Owner.Layer
        }.Add<MeshRenderer>();
        var material = MaterialOf(texture, picture.Rect, MaterialKind.Plain);
        (material.Color, material.Queue) = (Color, Flat);
        mark.Mesh = Mesh.Quad;
        mark.Shared = [material];
    }

    /// <summary>Shows that part of an atlas on a whole quad.</summary>
    internal static Material MaterialOf(Texture texture, Rect part, MaterialKind kind) => new(kind)
    {
        Texture = texture,
        TextureScale = new(part.Width / texture.Width, part.Height / texture.Height),
        TextureOffset = new(part.X / texture.Width, 1 - (part.Y + part.Height) / texture.Height),
    };
}
