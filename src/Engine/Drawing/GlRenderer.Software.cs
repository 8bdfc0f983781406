using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Without a GPU, figures are rasterised by `FigurePainter`: the world's all at once, composited over the
/// ground; a window's panel by panel.</summary>
sealed unsafe partial class GlRenderer
{
    /// <summary>Names of software OpenGL drivers.</summary>
    static readonly string[] s_softwareDrivers = ["llvmpipe", "softpipe", "SwiftShader", "Software Renderer", "Basic Render Driver"];

    readonly bool _isSoftware;
    readonly FigurePainter _painter = new();
    readonly List<Rect> _stretches = [];
    int _layerColours, _layerDepths, _layerShadows;

    /// <summary>The pass that is being drawn has its figures in the layer.</summary>
    bool _layered;

    /// <summary>Whether the CPU rasterises the figures. On by default where there is no GPU.</summary>
    public bool PaintsFigures { get; set; }

    static bool IsSoftwareDriver(string name) => s_softwareDrivers.Any(word => name.Contains(word, StringComparison.OrdinalIgnoreCase));

    bool WantsLayer(in Pass pass) => PaintsFigures && pass is { Target: 0, Projection.M34: 0 };

    bool IsInLayer(in DrawCall call) =>
        _layered && call is { Material: MaterialKind.Lit or MaterialKind.SeeThrough, Test: true } && Of(call.Mesh).Surfaces != 0;

    /// <summary>Takes the layer's memory at the start, not in the frame of the first figure.</summary>
    void PrepareLayer()
    {
        _painter.Begin(default, _window.Width, _window.Height);
        FitLayer();
    }

    void FitLayer()
    {
        var (figures, shadows) = (_painter.Figures, _painter.Shadows);
        Fit(ref _layerColours, figures.Width, figures.Height, Filter.Point);
        Fit(ref _layerDepths, figures.Width, figures.Height, Filter.Point);
        Fit(ref _layerShadows, shadows.Width, shadows.Height, Filter.Linear);
    }

    /// <summary>Paints and draws the figures that follow each other from that call on, and returns the call after them.</summary>
    int PaintGroup(in Pass pass, ReadOnlySpan<DrawCall> calls, int first)
    {
        int end = first + 1;
        while (end < calls.Length && IsInLayer(calls[end]) && !calls[end].ClearsDepth)
            end++;
        BeginLayer(pass, calls[first..end]);
        DrawLayer(pass, calls[first].Scissor);
        return end;
    }

    void BeginLayer(in Pass pass, ReadOnlySpan<DrawCall> calls)
    {
        var part = PartOf(pass);
        _painter.Begin(pass, (int)part.Width, (int)part.Height);
        // A large figure by itself would keep one thread while the others wait; many small ones share them well.
        bool hasSprites = pass.Ground > 0 && Visuals.IsCrowded;
        for (int i = 0, end; i < calls.Length; i = end)
        {
            end = EndOfKind(calls, i, calls.Length);
            for (var meshPass = pass.Ground > 0 ? MeshPassKind.Shadow : MeshPassKind.Depth; meshPass <= MeshPassKind.Ink; meshPass++)
                foreach (ref readonly var call in calls[i..end])
                    AddMeshPass(meshPass, call, hasSprites);
        }
        _painter.Start();
    }

    void DrawLayer(in Pass pass, Rect scissor)
    {
        _painter.Finish();
        var (part, figures, shadows) = (PartOf(pass), _painter.Figures, _painter.Shadows);
        figures.FindStretches(_stretches);
        FitLayer();
        Send(0, _layerColours, figures.Colours, CollectionsMarshal.AsSpan(_stretches));
        Send(1, _layerDepths, figures.Depths, CollectionsMarshal.AsSpan(_stretches));
        Send(2, _layerShadows, shadows.Colours, [new(0, 0, shadows.Width, shadows.Height)]);

        Use(Shader.Layer, pass);
        ShaderProgram.Set(_program!.Tiling, new((int)part.Width, (int)part.Height,
            (float)(int)part.Width / FigurePainter.ShadowPixel / shadows.Width,
            (float)(int)part.Height / FigurePainter.ShadowPixel / shadows.Height));
        SetDepth(new() { Test = true, Write = true });
        SetBlending(true);
        Gl.BlendFunc(Gl.One, Gl.SecondColor);
        Gl.BindVertexArray(_nothing);
        foreach (var stretch in _stretches)
        {
            var shown = stretch with { X = stretch.X + (int)part.X, Y = stretch.Y + (int)part.Y };
            if (scissor.Width > 0)
                shown = shown.Within(scissor);
            if (shown.Width <= 0 || shown.Height <= 0)
                continue;
            SetScissor(shown);
            Gl.DrawArrays(Gl.Triangles, 0, 3);
        }
        Gl.BlendFunc(Gl.One, Gl.OneMinusSourceAlpha);
    }

    void AddMeshPass(MeshPassKind meshPass, in DrawCall call, bool toSprite)
    {
        var draw = new MeshDraw { Kind = meshPass, Call = call };
        if (meshPass == MeshPassKind.Shadow)
        {
            if (call.Shadow is not { Mesh: not 0 } shadow)
                return;
            (draw.Call.First, draw.Call.Count, draw.Mesh, draw.Palette) = (shadow.First, shadow.Count, MeshOf(shadow.Mesh), PaletteOf(0));
        }
        else if (IsInLayer(call) && (meshPass != MeshPassKind.Depth || call.Material == MaterialKind.SeeThrough))
            (draw.Mesh, draw.Palette) = (MeshOf(call.Mesh), PaletteOf(call.Textures[0]));
        else
            return;
        if (toSprite && call.Figure is { } figure)
            _painter.AddToSprite(draw, figure);
        else
            _painter.Add(draw);
    }

    /// <summary>Meshes and palettes are read back at first use, so that nothing is stored twice where a GPU draws.</summary>
    KeptMesh MeshOf(int mesh)
    {
        ref var known = ref Of(mesh);
        if (known.Kept is not null)
            return known.Kept;
        var vertices = ReadBack<Vertex>(known.Vertices);
        return known.Kept = new(vertices, known.Surfaces == 0 ? new Surface[vertices.Length] : ReadBack<Surface>(known.Surfaces),
            ReadBack<int>(known.Indexes));
    }

    static T[] ReadBack<T>(uint buffer) where T : unmanaged
    {
        int bytes = 0;
        Gl.BindBuffer(Gl.ArrayBuffer, buffer);
        Gl.GetBuffer(Gl.ArrayBuffer, Gl.BufferSize, &bytes);
        var all = new T[bytes / sizeof(T)];
        fixed (T* first = all)
            Gl.GetBufferData(Gl.ArrayBuffer, 0, bytes, first);
        return all;
    }

    KeptPalette PaletteOf(int texture)
    {
        ref var known = ref Of(texture == 0 ? _white : texture);
        if (known.Palette is not null)
            return known.Palette;
        uint[] cells = new uint[known.Width * known.Height];
        Edit(0, known.Texture);
        fixed (uint* first = cells)
            Gl.GetTexImage(Gl.Texture2D, 0, Gl.Rgba, Gl.UnsignedByte, first);
        return known.Palette = new(cells, known.Width, known.Height);
    }

    /// <summary>Uploads parts of a picture of four bytes a pixel, and leaves its texture bound to that unit.</summary>
    void Send<T>(int unit, int texture, T[] pixels, ReadOnlySpan<Rect> parts) where T : unmanaged
    {
        int width = Of(texture).Width;
        Edit(unit, Of(texture).Texture);
        Gl.PixelStore(Gl.UnpackRowLength, width);
        foreach (var part in parts)
            fixed (T* first = &pixels[(int)part.Y * width + (int)part.X])
                Gl.TexSubImage(Gl.Texture2D, 0, (int)part.X, (int)part.Y, (int)part.Width, (int)part.Height, Gl.Rgba, Gl.UnsignedByte,
                    first);
        Gl.PixelStore(Gl.UnpackRowLength, 0);
    }
}
