using System.Numerics;

namespace Engine;

/// <summary>The calls of one pass, in their order. Kept and filled again each frame.</summary>
sealed class DrawList
{
    const int Corners = 4, Indexes = 6;

    DrawCall[] _calls = new DrawCall[256];
    Vertex[] _loose = new Vertex[1024 * Corners];
    int _looseCount, _looseMesh, _apart;

    public int Count { get; private set; }
    public ReadOnlySpan<DrawCall> Calls => _calls.AsSpan(0, Count);

    public ref DrawCall this[int index] => ref _calls[index];

    /// <summary>Adds a call with default values. The reference is valid until the next one is added.</summary>
    public ref DrawCall Add()
    {
        if (Count == _calls.Length)
            Array.Resize(ref _calls, Count * 2);
        ref var call = ref _calls[Count++];
        call = default;
        call.Matrix = Matrix4x4.Identity;
        call.Color = Vector4.One;
        call.Tiling = new(1, 1, 0, 0);
        return ref call;
    }

    /// <summary>Ends the current batch.</summary>
    public void Part() => _apart = Count;

    /// <summary>Reserves world-space quads for this frame only: particles, signs. They are batched with the last call when it is of the
    /// same kind and has free texture slots; `slots` returns the slots used.</summary>
    public Span<Vertex> Quads(int count, MaterialKind kind, bool test, ReadOnlySpan<int> textures, Span<byte> slots)
    {
        if (Count == _apart || !Joins(ref _calls[Count - 1], kind, test, textures, slots))
        {
            ref var call = ref Add();
            if (_looseMesh == 0)
                _looseMesh = Platform.Renderer.Mesh(_loose.AsSpan(0, Corners), default);
            call.Mesh = _looseMesh;
            call.First = _looseCount / Corners * Indexes;
            call.Material = kind;
            call.Test = test;
            Joins(ref call, kind, test, textures, slots);
        }
        _calls[Count - 1].Count += count * Indexes;
        int begin = _looseCount;
        _looseCount += count * Corners;
        if (_looseCount > _loose.Length)
            Array.Resize(ref _loose, _looseCount * 2);
        return _loose.AsSpan(begin, count * Corners);
    }

    bool Joins(ref DrawCall call, MaterialKind kind, bool test, ReadOnlySpan<int> textures, Span<byte> slots)
    {
        if (call.Mesh != _looseMesh || call.Material != kind || call.Test != test)
            return false;
        var filled = call.Textures;
        for (int i = 0; i < textures.Length; i++)
        {
            int slot = 0;
            while (slot < TextureSlots.Count && filled[slot] != 0 && filled[slot] != textures[i])
                slot++;
            if (slot == TextureSlots.Count)
                return false;
            filled[slot] = textures[i];
            slots[i] = (byte)slot;
        }
        call.Textures = filled;
        return true;
    }

    /// <summary>Uploads the shared vertices once all calls are added.</summary>
    public void Finish()
    {
        if (_looseCount > 0)
            Platform.Renderer.Update(_looseMesh, _loose.AsSpan(0, _looseCount));
    }

    public void Clear() => Count = _looseCount = _apart = 0;
}
