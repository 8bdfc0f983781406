using System.Numerics;

namespace Engine;

/// <summary>Takes the quads of widgets in drawing order, each with one of up to eight pictures a batch.</summary>
sealed class Canvas
{
    const int Corners = 4;

    /// <summary>Quads that one draw call can show.</summary>
    internal sealed class Batch
    {
        public readonly Texture?[] Textures = new Texture?[TextureSlots.Count];
        public int First, Pictures;
    }

    readonly List<Batch> _batches = [];
    Vertex[] _corners = new Vertex[16 * Corners];

    /// <summary>Of each upright quad: left, lower edge, right, upper edge in its widget's units.</summary>
    Vector4[] _edges = new Vector4[16];
    int _at, _end, _batch;
    bool _rewrites, _misfit;

    // Of the widget that is being drawn
    Matrix4x4 _place;
    Vector3 _origin;
    Vector2 _scale;
    float _alpha;
    bool _straight, _whole, _upright;
    byte _slot, _grey;

    public int Quads { get; private set; }
    public int Batches { get; private set; }

    public ReadOnlySpan<Vertex> Vertices => _corners.AsSpan(0, Quads * Corners);

    /// <summary>Pixels per panel unit: glyphs are rasterised at this scale, and edges snap to whole pixels.</summary>
    public float Density { get; set; } = 1;

    public ReadOnlySpan<Texture?> TexturesOf(int batch) => _batches[batch].Textures.AsSpan(0, _batches[batch].Pictures);
    public int FirstOf(int batch) => _batches[batch].First;
    public int EndOf(int batch) => batch + 1 < Batches ? _batches[batch + 1].First : Quads;

    public void Clear()
    {
        for (int i = 0; i < Batches; i++)
        {
            Array.Clear(_batches[i].Textures);
            _batches[i].Pictures = 0;
        }
        Quads = Batches = 0;
    }

    /// <summary>Appends a widget and stores its quad range in it.</summary>
    public void Add(Widget widget, in Matrix4x4 place, float alpha)
    {
        (_at, _end, _rewrites) = (Quads, int.MaxValue, false);
        if (Batches == 0)
            Open();
        _batch = Batches - 1;
        Draw(widget, place, alpha);
        (widget.First, widget.Quads, widget.Batch) = (Quads, _at - Quads, _batch);
        Quads = _at;
    }

    /// <summary>Moves an unchanged axis-aligned quad by rewriting only its four vertices.</summary>
    public void Move(int quad, Vector3 origin, Vector3 scale)
    {
        var edges = Placed(_edges[quad], origin, new(scale.X, scale.Y));
        var corners = _corners.AsSpan(quad * Corners, Corners);
        corners[0].Position = new(edges.X, edges.Y, origin.Z);
        corners[1].Position = new(edges.Z, edges.Y, origin.Z);
        corners[2].Position = new(edges.Z, edges.W, origin.Z);
        corners[3].Position = new(edges.X, edges.W, origin.Z);
    }

    /// <summary>Redraws a widget in place. False when its number of quads has changed, or they spread over two draw calls:
    /// everything must be rebuilt then.</summary>
    public bool Rewrite(Widget widget, in Matrix4x4 place, float alpha)
    {
        _at = widget.First;
        _end = widget.First + widget.Quads;
        _batch = widget.Batch;
        _rewrites = true;
        // Its first quads belong to the draw call before, which has other pictures.
        _misfit = widget.First < FirstOf(widget.Batch);
        Draw(widget, place, alpha);
        return !_misfit && _at == _end;
    }

    void Draw(Widget widget, in Matrix4x4 place, float alpha)
    {
        _alpha = alpha;
        _grey = 0;
        _upright = false;
        int first = _at;
        _origin = place.Translation;
        _scale = new(place.M11, place.M22);
        _straight = place is { M12: 0, M13: 0, M21: 0, M23: 0 };
        _whole = _straight && _scale == Vector2.One;
        if (!_straight)
            _place = place;
        widget.Draw(this);
        var owner = widget.Owner;
        owner.Quad = _upright && _at == first + 1 && widget.MovesWithoutRedraw && owner.ChildCount == 0 && owner.Panel is null
            ? first
            : SceneObject.NoQuad;
    }

    void Open()
    {
        if (Batches == _batches.Count)
            _batches.Add(new());
        _batches[Batches++].First = _at;
    }

    /// <summary>The picture of the following quads; none = plain white.</summary>
    public void Use(Texture? texture, bool grey = false)
    {
        _grey = grey ? (byte)1 : (byte)0;
        var batch = _batches[_batch];
        for (int i = 0; i < batch.Pictures; i++)
            if (ReferenceEquals(batch.Textures[i], texture))
            {
                _slot = (byte)i;
                return;
            }
        bool full = batch.Pictures == batch.Textures.Length;
        if (full && _rewrites)
        {
            _misfit = true;
            return;
        }
        if (full)
        {
            Open();
            _batch = Batches - 1;
            batch = _batches[_batch];
        }
        batch.Textures[batch.Pictures] = texture;
        _slot = (byte)batch.Pictures++;
    }

    /// <summary>An axis-aligned rectangle. `part` is the texture region: left, lower edge, right, upper edge.</summary>
    public void Quad(float left, float bottom, float right, float top, Vector4 part, Vector4 color)
    {
        uint packed = Pack(color);
        Quad(left, bottom, right, top, part, packed, packed);
    }

    public void Quad(float left, float bottom, float right, float top, Vector4 part, uint upper, uint lower)
    {
        if (!ReserveQuad())
            return;
        var corners = _corners.AsSpan(_at++ * Corners, Corners);
        if (!_straight)
        {
            corners[0] = new(Place(left, bottom), new(part.X, part.Y), lower, _slot, _grey != 0);
            corners[1] = new(Place(right, bottom), new(part.Z, part.Y), lower, _slot, _grey != 0);
            corners[2] = new(Place(right, top), new(part.Z, part.W), upper, _slot, _grey != 0);
            corners[3] = new(Place(left, top), new(part.X, part.W), upper, _slot, _grey != 0);
            return;
        }
        _upright = true;
        var edges = _edges[_at - 1] = new(left, bottom, right, top);
        edges = Placed(edges, _origin, _scale);
        corners[0] = new(new(edges.X, edges.Y, _origin.Z), new(part.X, part.Y), lower, _slot, _grey != 0);
        corners[1] = new(new(edges.Z, edges.Y, _origin.Z), new(part.Z, part.Y), lower, _slot, _grey != 0);
        corners[2] = new(new(edges.Z, edges.W, _origin.Z), new(part.Z, part.W), upper, _slot, _grey != 0);
        corners[3] = new(new(edges.X, edges.W, _origin.Z), new(part.X, part.W), upper, _slot, _grey != 0);
    }

    /// <summary>The edges of a straight quad, from the widget's units to the panel's.</summary>
    Vector4 Placed(Vector4 edges, Vector3 origin, Vector2 scale)
    {
        edges = edges * new Vector4(scale, scale.X, scale.Y) + new Vector4(origin.X, origin.Y, origin.X, origin.Y);
        return scale == Vector2.One ? Vector4.Round(edges * Density) / Density : edges;
    }

    /// <summary>A triangle; each vertex with its texture coordinates.</summary>
    public void Triangle(Vector2 a, Vector2 b, Vector2 c, Vector2 atA, Vector2 atB, Vector2 atC, Vector4 color)
    {
        if (!ReserveQuad())
            return;
        _upright = false;
        uint packed = Pack(color);
        var corners = _corners.AsSpan(_at++ * Corners, Corners);
        corners[0] = new(Place(a.X, a.Y), atA, packed, _slot, _grey != 0);
        corners[1] = new(Place(b.X, b.Y), atB, packed, _slot, _grey != 0);
        corners[2] = corners[3] = new(Place(c.X, c.Y), atC, packed, _slot, _grey != 0);
    }

    /// <summary>Packs a colour, multiplied by the widget's inherited alpha.</summary>
    public uint Pack(Vector4 color) =>
        color == Vector4.One && _alpha == 1 ? uint.MaxValue : Vertex.Pack(color with { W = color.W * _alpha });

    /// <summary>Pixels per widget unit.</summary>
    public float Unit => Density * (_straight ? Math.Abs(_scale.X) : new Vector3(_place.M11, _place.M12, _place.M13).Length());

    /// <summary>Whether the widget's unit is the panel's and falls on whole pixels; then where its zero point
    /// is, in pixels from the panel's.</summary>
    public bool IsPixelAligned(out Vector2 origin)
    {
        origin = new Vector2(_origin.X, _origin.Y) * Density;
        return _whole;
    }

    Vector3 Place(float x, float y) => _straight
        ? new(x * _scale.X + _origin.X, y * _scale.Y + _origin.Y, _origin.Z)
        : Vector3.Transform(new(x, y, 0), _place);

    bool ReserveQuad()
    {
        if (_at >= _end)
        {
            _misfit = true;
            return false;
        }
        if ((_at + 1) * Corners > _corners.Length)
        {
            Array.Resize(ref _corners, _corners.Length * 2);
            Array.Resize(ref _edges, _edges.Length * 2);
        }
        return true;
    }
}
