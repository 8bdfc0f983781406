using System.Numerics;

namespace Engine;

/// <summary>Draws a mesh where its object is. A mesh with joints follows the nearest `Skeleton` above.</summary>
public sealed class MeshRenderer : Visual
{
    Mesh? _mesh;
    List<Material> _shared = [];
    List<Material>? _own;
    Skeleton? _skeleton;
    SceneObject? _figure;

    public Mesh? Mesh
    {
        get => _mesh;
        set { if (_mesh != value) { _mesh = value; Resized(); } }
    }

    /// <summary>One material for each part of the mesh; the last one serves for the rest. Assign another list to change the
    /// look, and the old one to restore it.</summary>
    public List<Material> Shared
    {
        get => _shared;
        set { _shared = value; _own = null; }
    }

    /// <summary>Per-instance copies, created on first use.</summary>
    [Own]
    public List<Material> Own
    {
        get
        {
            if (_own is null)
            {
                _own = [];
                foreach (var material in _shared)
                    _own.Add(material.Copy());
            }
            return _own;
        }
    }

    /// <summary>Casts a shadow on the ground.</summary>
    public bool CastShadow { get; set; }

    public override Bounds Bounds => _mesh is { } mesh ? mesh.Bounds.Moved(Owner.Matrix) : new(Owner.WorldPosition, Owner.WorldPosition);

    internal override void FindPlace()
    {
        base.FindPlace();
        _skeleton = Owner.Above<Skeleton>();
        _figure = Owner;
        for (var skeleton = _skeleton; skeleton is not null; skeleton = skeleton.Owner.Parent?.Above<Skeleton>())
            _figure = skeleton.Owner;
    }

    List<Material> Materials => _own ?? _shared;

    internal override int PartCount => _mesh.Live() is { } mesh && Materials.Count > 0 ? mesh.Parts.Length : 0;

    internal override int QueueOf(int part) => Materials[Math.Min(part, Materials.Count - 1)].Queue;

    internal override void Draw(DrawList into, int part, in Frustum frustum)
    {
        var material = Materials[Math.Min(part, Materials.Count - 1)];
        if (!material.IsAlive)
            return;
        int texture = Textures.Of(material.Texture);
        // Its texture is still loading: an opaque mesh would be black.
        if (material.Texture is { Gpu: 0 })
            return;
        bool solid = material.Queue >= 2000, figure = material.Kind is not (MaterialKind.Plain or MaterialKind.Additive);
        var color = material.Color with { W = material.Color.W * material.Alpha };
        if (_mesh == Mesh.Quad && !solid && !figure)
        {
            Join(into, material, texture, Vertex.Pack(color));
            return;
        }
        ref var call = ref into.Add();
        var light = _mesh!.Crowd ?? _mesh;
        var mesh = IsInterface ? _mesh.Portrait ?? _mesh : Visuals.IsCrowded ? light : _mesh;
        call.Mesh = mesh.Gpu;
        (call.First, call.Count) = mesh.Parts[part];
        call.Matrix = Owner.Matrix;
        call.Figure = _figure;
        if (mesh.IsSkinned && _skeleton is { } skeleton)
        {
            Visuals.Figures++;
            skeleton.SeenIn = Clock.Frame;
            call.Joints = skeleton.Rows;
        }
        call.Textures[0] = texture;
        call.Material = material.Kind;
        call.Grow = material.Grow;
        call.Color = color;
        call.Tiling = new(material.TextureScale, material.TextureOffset.X, material.TextureOffset.Y);
        call.Test = solid;
        call.Write = solid && (figure || material.Queue < 3000);
        // The shadow is soft, so the coarser mesh is enough.
        if (CastShadow && Space.Quality > 0)
            call.Shadow = (light.Gpu, light.Parts[part].First, light.Parts[part].Count);
    }

    /// <summary>Ground decals are many and small, so they are batched.</summary>
    void Join(DrawList into, Material material, int texture, uint color)
    {
        Span<byte> slot = [0];
        var corners = into.Quads(1, material.Kind, test: false, [texture], slot);
        var matrix = Owner.Matrix;
        for (int i = 0; i < corners.Length; i++)
        {
            var corner = Mesh.Quad.Corner(i);
            corners[i] =
                new(Vector3.Transform(corner.Position, matrix), corner.At * material.TextureScale + material.TextureOffset, color, slot[0]);
        }
    }
}
