using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Draws with OpenGL 3.3. This part keeps textures and meshes, the others draw passes.</summary>
sealed unsafe partial class GlRenderer : IRenderer
{
    readonly IWindow _window;
    readonly List<Resource> _resources = [new()];
    readonly Stack<int> _free = new();
    readonly List<int> _needsSmaller = [];
    readonly uint _quads;
    int _quadCount, _versions;

    const int IndexesOfQuad = 6;

    /// <summary>A mesh (vertex array, vertex, index and surface buffers) or a texture.</summary>
    struct Resource
    {
        public uint Texture, Array, Vertices, Indexes, Surfaces, Target, Depth;
        public int Width, Height;

        /// <summary>Another number for each content that a texture has had.</summary>
        public int Version;
        public bool Smooth, NeedsMipmaps;

        /// <summary>Fully opaque, so it is drawn without blending.</summary>
        public bool Opaque;

        /// <summary>Of a mesh of quads: where another texture begins.</summary>
        public List<QuadRun>? Runs;

        /// <summary>A copy for the software rasteriser.</summary>
        public KeptMesh? Kept;

        /// <summary>A copy for the software rasteriser.</summary>
        public KeptPalette? Palette;
    }

    readonly record struct QuadRun(int First, byte Slot, bool Grey, bool Opaque);

    public GlRenderer(IWindow window)
    {
        _window = window;
        Gl.Load();
        ReportGpu();
        PaintsFigures = _isSoftware = IsSoftwareDriver(Device.Graphics);
        Gl.PixelStore(Gl.PackAlignment, 1);
        Gl.PixelStore(Gl.UnpackAlignment, 1);
        _quads = NewBuffer();
        StartDrawing();
        if (!_isSoftware)
            return;
        DriverHeap.Start();
        PrepareLayer();
    }

    /// <summary>Reports the GPU to `Device`.</summary>
    static void ReportGpu()
    {
        // Only some drivers know the memory; for the others the number stays 0.
        int kilobytes = 0;
        Gl.GetNumber(Gl.CardMemory, &kilobytes);
        Device.SetGraphics(new((sbyte*)Gl.GetText(Gl.Vendor)), new((sbyte*)Gl.GetText(Gl.CardName)), kilobytes / 1024);
    }

    ref Resource Of(int id) => ref CollectionsMarshal.AsSpan(_resources)[id];

    int Keep(in Resource resource)
    {
        if (!_free.TryPop(out int id))
        {
            id = _resources.Count;
            _resources.Add(default);
        }
        Of(id) = resource;
        return id;
    }

    // Textures

    public int Texture(int width, int height, ReadOnlySpan<byte> rgba, Wrap wrap, Filter filter)
    {
        uint texture;
        Gl.GenTextures(1, &texture);
        Edit(0, texture);
        uint edge = wrap == Wrap.Repeat ? Gl.Repeat : Gl.ClampToEdge;
        Gl.TexParameter(Gl.Texture2D, Gl.WrapS, (int)edge);
        Gl.TexParameter(Gl.Texture2D, Gl.WrapT, (int)edge);
        uint near = filter == Filter.Point ? Gl.Nearest : Gl.Linear;
        Gl.TexParameter(Gl.Texture2D, Gl.MagFilter, (int)near);
        Gl.TexParameter(Gl.Texture2D, Gl.MinFilter, (int)(filter == Filter.Smooth ? Gl.LinearMipmapNearest : near));
        // Pictures are painted twice as large as they are shown; a slightly larger copy than asked for keeps them crisp.
        Gl.TexParameterFloat(Gl.Texture2D, Gl.LodBias, -0.4f);
        int size = width * height * 4;
        bool smooth = filter == Filter.Smooth;
        if (rgba.IsEmpty)
            UploadTransparent(width, height);
        else
            Upload(width, height, smooth ? rgba : rgba[..size]);
        int id = Keep(new()
        {
            Texture = texture, Width = width, Height = height, Version = ++_versions, Smooth = smooth,
            Opaque = !rgba.IsEmpty && IsOpaque(rgba[..size])
        });
        if (rgba.Length <= size)
            InvalidateMipmaps(id);
        return id;
    }

    /// <summary>Fills the bound texture with as many levels as there are pixels for.</summary>
    static void Upload(int width, int height, ReadOnlySpan<byte> levels)
    {
        for (int level = 0; !levels.IsEmpty; level++)
        {
            fixed (byte* first = levels)
                Gl.TexImage(Gl.Texture2D, level, (int)Gl.Rgba8, width, height, 0, Gl.Rgba, Gl.UnsignedByte, first);
            levels = levels[(width * height * 4)..];
            (width, height) = (Math.Max(width / 2, 1), Math.Max(height / 2, 1));
        }
    }

    static void UploadTransparent(int width, int height)
    {
        void* zeros = NativeMemory.AllocZeroed((nuint)(width * height * 4));
        Upload(width, height, new(zeros, width * height * 4));
        NativeMemory.Free(zeros);
    }

    public void Update(int texture, int x, int y, int width, int height, ReadOnlySpan<byte> rgba)
    {
        Edit(0, Of(texture).Texture);
        fixed (byte* first = rgba)
            Gl.TexSubImage(Gl.Texture2D, 0, x, y, width, height, Gl.Rgba, Gl.UnsignedByte, first);
        ref var known = ref Of(texture);
        bool whole = width == known.Width && height == known.Height;
        known.Opaque = (whole || known.Opaque) && IsOpaque(rgba);
        known.Palette = null;
        known.Version = ++_versions;
        InvalidateMipmaps(texture);
    }

    /// <summary>Binds a texture to a unit and makes that unit the active one.</summary>
    void Edit(int unit, uint name)
    {
        _bound[unit] = name;
        Gl.ActiveTexture(Gl.Texture0 + (uint)unit);
        Gl.BindTexture(Gl.Texture2D, name);
    }

    /// <summary>Makes sure that one of the renderer's own textures exists and has that size.</summary>
    void Fit(ref int texture, int width, int height, Filter filter)
    {
        if (texture != 0 && (Of(texture).Width, Of(texture).Height) == (width, height))
            return;
        if (texture != 0)
            Free(texture);
        Array.Clear(_bound);
        texture = Texture(width, height, default, Wrap.Clamp, filter);
    }

    static bool IsOpaque(ReadOnlySpan<byte> rgba)
    {
        const uint OpaqueBlack = 0xFF000000;
        return !MemoryMarshal.Cast<byte, uint>(rgba).ContainsAnyInRange(0u, OpaqueBlack - 1);
    }

    void InvalidateMipmaps(int id)
    {
        ref var texture = ref Of(id);
        if (!texture.Smooth || texture.NeedsMipmaps)
            return;
        texture.NeedsMipmaps = true;
        _needsSmaller.Add(id);
    }

    /// <summary>Mipmaps are generated once, however many parts of a texture have changed.</summary>
    void GenerateMipmaps()
    {
        foreach (int id in _needsSmaller)
        {
            ref var texture = ref Of(id);
            if (!texture.NeedsMipmaps)
                continue;
            texture.NeedsMipmaps = false;
            Edit(0, texture.Texture);
            Gl.GenerateMipmap(Gl.Texture2D);
        }
        _needsSmaller.Clear();
    }

    // Meshes

    public int Mesh(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<int> indexes, ReadOnlySpan<Surface> surfaces = default)
    {
        uint array;
        Gl.GenVertexArrays(1, &array);
        Gl.BindVertexArray(array);
        var mesh = new Resource { Array = array, Vertices = NewBuffer(), Indexes = indexes.IsEmpty ? 0 : NewBuffer() };
        Fill(Gl.ArrayBuffer, mesh.Vertices, vertices, indexes.IsEmpty ? Gl.StreamDraw : Gl.StaticDraw);
        int size = Unsafe.SizeOf<Vertex>();
        Attribute(0, 3, Gl.Float, size, 0);
        Attribute(1, 2, Gl.Float, size, 12);
        Attribute(2, 4, Gl.UnsignedByte, size, 20, share: true);
        Attribute(3, 2, Gl.UnsignedByte, size, 24, whole: true);
        if (!surfaces.IsEmpty)
        {
            mesh.Surfaces = NewBuffer();
            Fill(Gl.ArrayBuffer, mesh.Surfaces, surfaces, Gl.StaticDraw);
            size = Unsafe.SizeOf<Surface>();
            Attribute(4, 3, Gl.Float, size, 0);
            Attribute(5, 3, Gl.Float, size, 12);
            Attribute(6, 4, Gl.UnsignedByte, size, 24, whole: true);
            Attribute(7, 4, Gl.UnsignedByte, size, 28, share: true);
        }
        if (indexes.IsEmpty)
        {
            Gl.BindBuffer(Gl.ElementArrayBuffer, _quads);
            GrowQuads(vertices.Length / 4);
            FindRuns(mesh.Runs = [], vertices);
        }
        else
        {
            Fill(Gl.ElementArrayBuffer, mesh.Indexes, indexes, Gl.StaticDraw);
            mesh.Opaque = true;
            foreach (ref readonly var vertex in vertices)
                mesh.Opaque &= vertex.Color >> 24 == 255;
        }
        Gl.BindVertexArray(0);
        return Keep(mesh);
    }

    public void Update(int mesh, ReadOnlySpan<Vertex> vertices)
    {
        ref var resource = ref Of(mesh);
        Fill(Gl.ArrayBuffer, resource.Vertices, vertices, Gl.StreamDraw);
        resource.Kept = null;
        if (resource.Runs is not { } runs)
            return;
        GrowQuads(vertices.Length / 4);
        FindRuns(runs, vertices);
        if (_isSoftware)
            KeepFirst(mesh, vertices);
    }

    static void FindRuns(List<QuadRun> runs, ReadOnlySpan<Vertex> vertices)
    {
        runs.Clear();
        int kind = -1;
        uint colors = uint.MaxValue;
        for (int i = 0; i + 3 < vertices.Length; i += 4)
        {
            ref readonly var corner = ref vertices[i];
            int next = corner.Slot << 8 | corner.Grey;
            if (next != kind)
            {
                Close(runs, colors);
                (kind, colors) = (next, uint.MaxValue);
                runs.Add(new(i / 4, corner.Slot, corner.Grey != 0, false));
            }
            colors &= corner.Color & vertices[i + 1].Color & vertices[i + 2].Color & vertices[i + 3].Color;
        }
        Close(runs, colors);
    }

    static void Close(List<QuadRun> runs, uint colors)
    {
        if (runs.Count > 0 && colors >> 24 == 255)
            runs[^1] = runs[^1] with { Opaque = true };
    }

    static void Attribute(uint place, int parts, uint kind, int size, nint offset, bool share = false, bool whole = false)
    {
        Gl.EnableAttribute(place);
        if (whole)
            Gl.IntegerAttribute(place, parts, kind, size, offset);
        else
            Gl.Attribute(place, parts, kind, share ? (byte)1 : (byte)0, size, offset);
    }

    static uint NewBuffer()
    {
        uint buffer;
        Gl.GenBuffers(1, &buffer);
        return buffer;
    }

    static void Fill<T>(uint kind, uint buffer, ReadOnlySpan<T> with, uint use) where T : unmanaged
    {
        Gl.BindBuffer(kind, buffer);
        fixed (T* first = with)
            Gl.BufferData(kind, (nint)with.Length * sizeof(T), first, use);
    }

    /// <summary>All quad meshes share one index buffer.</summary>
    void GrowQuads(int count)
    {
        if (count <= _quadCount)
            return;
        _quadCount = Math.Max(count, _quadCount * 2);
        int[] indexes = new int[_quadCount * 6];
        for (int i = 0, corner = 0; i < indexes.Length; i += 6, corner += 4)
        {
            indexes[i] = corner;
            indexes[i + 1] = corner + 1;
            indexes[i + 2] = corner + 2;
            indexes[i + 3] = corner;
            indexes[i + 4] = corner + 2;
            indexes[i + 5] = corner + 3;
        }
        Gl.BindVertexArray(0);
        Fill<int>(Gl.ArrayBuffer, _quads, indexes, Gl.StaticDraw);
    }

    public void Free(int id)
    {
        var resource = Of(id);
        Gl.DeleteTextures(1, &resource.Texture);
        Gl.DeleteVertexArrays(1, &resource.Array);
        Gl.DeleteBuffers(1, &resource.Vertices);
        Gl.DeleteBuffers(1, &resource.Indexes);
        Gl.DeleteBuffers(1, &resource.Surfaces);
        Gl.DeleteFramebuffers(1, &resource.Target);
        Gl.DeleteRenderbuffers(1, &resource.Depth);
        Of(id) = default;
        _free.Push(id);
    }

    public void Read(Span<byte> rgba, int target = 0)
    {
        if (target != 0)
        {
            // Render textures are stored upside down.
            Gl.BindFramebuffer(Gl.Framebuffer, TargetOf(target));
            fixed (byte* first = rgba)
                Gl.ReadPixels(0, 0, Of(target).Width, Of(target).Height, Gl.Rgba, Gl.UnsignedByte, first);
            return;
        }
        int width = _window.Width, height = _window.Height, row = width * 4;
        byte[] turned = new byte[row * height];
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
        fixed (byte* first = turned)
            Gl.ReadPixels(0, 0, width, height, Gl.Rgba, Gl.UnsignedByte, first);
        for (int y = 0; y < height; y++)
            turned.AsSpan((height - 1 - y) * row, row).CopyTo(rgba[(y * row)..]);
    }
}
