using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Without a GPU, filtering the ground's pictures takes long. While the camera stands still, the ground is copied, pixel by pixel,
/// from a texture that it was drawn into once.</summary>
sealed unsafe partial class GlRenderer
{
    const int MostGroundQuads = 64;

    /// <summary>Drawing into the texture delays a frame, so the camera must have stood still for so many. A shaken camera comes back to its
    /// place and finds the texture as it was.</summary>
    const int StillFrames = 10;

    readonly Vertex[] _firstVertices = new Vertex[MostGroundQuads * 4];
    int _firstMesh, _firstCount, _groundTexture;

    /// <summary>All that the ground's picture depends on, in this frame and in the one before.</summary>
    List<byte> _ground = [], _groundBefore = [];

    /// <summary>What the ground's picture depended on when the texture was drawn.</summary>
    readonly List<byte> _groundKept = [];

    int _stillFor;

    /// <summary>The ground's quads come first in the mesh that is updated just before they are drawn.</summary>
    void KeepFirst(int mesh, ReadOnlySpan<Vertex> vertices)
    {
        (_firstMesh, _firstCount) = (mesh, Math.Min(vertices.Length, _firstVertices.Length));
        vertices[.._firstCount].CopyTo(_firstVertices);
    }

    /// <summary>Draws the leading calls that are opaque, if the texture shows them, and returns their number.</summary>
    int CopyGround(in Pass pass, ReadOnlySpan<DrawCall> calls)
    {
        (_ground, _groundBefore) = (_groundBefore, _ground);
        _ground.Clear();
        int count = 0;
        while (count < calls.Length && IsOpaqueGround(calls[count]))
            Describe(calls[count++]);
        if (count == 0 || pass.Viewport is not { X: 0, Y: 0, Width: 1, Height: 1 })
            return 0;
        Describe((_world, _size, pass.Colour, pass.Saturation, pass.Gain));
        _stillFor = AreEqual(_ground, _groundBefore) ? _stillFor + 1 : 0;
        if (!AreEqual(_ground, _groundKept))
        {
            if (_stillFor < StillFrames)
                return 0;
            KeepGround(pass, calls[..count]);
        }
        Use(Shader.Copy, pass);
        Bind(0, _groundTexture);
        SetDepth(default);
        SetScissor(default);
        SetBlending(false);
        Gl.BindVertexArray(_nothing);
        Gl.DrawArrays(Gl.Triangles, 0, 3);
        return count;
    }

    static bool AreEqual(List<byte> one, List<byte> other) =>
        CollectionsMarshal.AsSpan(one).SequenceEqual(CollectionsMarshal.AsSpan(other));

    bool IsOpaqueGround(in DrawCall call)
    {
        if (call is not { Material: MaterialKind.Plain, Test: false, Write: false, Color.W: >= 1, Scissor.Width: 0 }
            || call.Mesh != _firstMesh || EndOf(call) > _firstCount)
            return false;
        foreach (int texture in call.Textures)
            if (texture != 0 && !Of(texture).Opaque)
                return false;
        foreach (ref readonly var vertex in VerticesOf(call))
            if (vertex.Color >> 24 != 255)
                return false;
        return true;
    }

    void Describe(in DrawCall call)
    {
        Describe((call.Matrix, call.Color, call.Tiling));
        foreach (int texture in call.Textures)
            Describe(texture == 0 ? 0 : Of(texture).Version);
        _ground.AddRange(MemoryMarshal.AsBytes(VerticesOf(call)));
    }

    void Describe<T>(T value) where T : unmanaged => _ground.AddRange(MemoryMarshal.AsBytes(new ReadOnlySpan<T>(in value)));

    static int EndOf(in DrawCall call) => (call.First + call.Count) / IndexesOfQuad * 4;

    ReadOnlySpan<Vertex> VerticesOf(in DrawCall call) => _firstVertices.AsSpan()[(call.First / IndexesOfQuad * 4)..EndOf(call)];

    void KeepGround(in Pass pass, ReadOnlySpan<DrawCall> calls)
    {
        Fit(ref _groundTexture, _size.Width, _size.Height, Filter.Point);
        Gl.BindFramebuffer(Gl.Framebuffer, TargetOf(_groundTexture, depth: false));
        Gl.Viewport(0, 0, _size.Width, _size.Height);
        Gl.Clear(Gl.ColorBit);
        Run(pass, calls, 0, calls.Length);
        BindTarget(pass);
        _groundKept.Clear();
        _groundKept.AddRange(CollectionsMarshal.AsSpan(_ground));
    }
}
