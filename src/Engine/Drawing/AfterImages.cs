using System.Numerics;

namespace Engine;

/// <summary>Leaves up to five fading copies of earlier poses of the child meshes.</summary>
public sealed class AfterImages : Visual
{
    const int MaxImages = 5;

    static readonly DrawList s_drawn = new();

    readonly Image[] _images = new Image[MaxImages];
    readonly List<MeshRenderer> _meshes = [];
    float _due;
    int _next;

    /// <summary>A snapshot of a mesh's pose.</summary>
    struct Image
    {
        public double Taken;
        public List<DrawCall>? Calls;
    }

    /// <summary>Seconds between images.</summary>
    public float Interval { get; set; } = 0.1f;

    /// <summary>Seconds that each image lasts.</summary>
    public float Life { get; set; } = 0.4f;

    /// <summary>The alpha of the newest image.</summary>
    public float Alpha { get; set; } = 0.5f;

    public override Bounds Bounds
    {
        get
        {
            // They lie where the object was a moment ago.
            var at = Owner.WorldPosition;
            return new(at - new Vector3(4), at + new Vector3(4));
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Array.Clear(_images);
        _due = 0;
    }

    private protected override void OnMove()
    {
        _due -= Clock.Delta;
        if (_due > 0)
            return;
        _due = Interval;
        _next = (_next + 1) % MaxImages;
        _images[_next] = new() { Taken = Clock.Time };
    }

    internal override int PartCount => MaxImages;
    internal override int QueueOf(int part) => 3000;

    internal override void Draw(DrawList into, int part, in Frustum frustum)
    {
        ref var image = ref _images[part];
        float left = 1 - (float)(Clock.Time - image.Taken) / Math.Max(Life, 0.01f);
        if (image.Taken == 0 || left <= 0)
            return;
        image.Calls ??= Take(frustum);
        foreach (var taken in image.Calls)
        {
            ref var call = ref into.Add();
            call = taken;
            call.Color.W *= left * Alpha;
        }
    }

    /// <summary>Records the draw calls of the meshes, with a copy of their pose.</summary>
    List<DrawCall> Take(in Frustum frustum)
    {
        s_drawn.Clear();
        _meshes.Clear();
        Owner.AllBelow(_meshes, inactive: false);
        foreach (var mesh in _meshes)
            for (int part = 0; part < mesh.PartCount; part++)
                mesh.Draw(s_drawn, part, frustum);
        var calls = new List<DrawCall>(s_drawn.Count);
        foreach (var call in s_drawn.Calls)
            calls.Add(call with
            {
                Joints = (Vector4[]?)call.Joints?.Clone(),
                Material = MaterialKind.SeeThrough,
                Shadow = default,
                Figure = null
            });
        return calls;
    }
}
