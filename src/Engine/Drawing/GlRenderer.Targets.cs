namespace Engine;

/// <summary>Render targets: textures, and a multisampled canvas that is resolved into the window.</summary>
sealed unsafe partial class GlRenderer
{
    /// <summary>Samples a pixel, for anti-aliasing.</summary>
    const int Samples = 4;

    uint _canvas, _canvasColor, _canvasDepth;
    (int Width, int Height) _canvasSize;

    /// <summary>What the canvas holds is not yet in the window; it will not be drawn on any more in this frame.</summary>
    bool _open, _closed;

    /// <summary>How many passes have reached the window in this frame, the last of them with figures,
    /// and that one of the frame before.</summary>
    int _shown, _figures, _figuresBefore;

    /// <summary>Figures need anti-aliasing. Widgets, which come last, do not: they go straight to the window. A flat picture behind figures
    /// is drawn where they are, or it would bar them from the canvas.</summary>
    bool WantsCanvas(in Pass pass, ReadOnlySpan<DrawCall> calls)
    {
        // The software layer is anti-aliased already.
        bool wants = (pass.Ground > 0 && !_layered) || (_open && pass.Clear == Clear.Nothing);
        for (int i = 0; i < calls.Length && !wants && !_layered; i++)
            wants = calls[i].Material is not (MaterialKind.Plain or MaterialKind.Additive);
        _shown++;
        if (wants)
            _figures = _shown;
        if (!_closed && (wants || _shown <= _figuresBefore))
            return _open = true;
        CloseCanvas();
        return false;
    }

    /// <summary>The window's picture as long as figures are drawn.</summary>
    uint Canvas()
    {
        if (_canvas != 0 && _canvasSize == _size)
            return _canvas;
        if (_canvas != 0)
            FreeCanvas();
        _canvasSize = _size;
        uint id;
        Gl.GenFramebuffers(1, &id);
        _canvas = id;
        Gl.BindFramebuffer(Gl.Framebuffer, _canvas);
        _canvasColor = Attach(Gl.ColorAttachment, Gl.Rgba8, Samples, _size.Width, _size.Height);
        _canvasDepth = Attach(Gl.DepthAttachment, Gl.Depth24, Samples, _size.Width, _size.Height);
        return _canvas;
    }

    void FreeCanvas()
    {
        fixed (uint* canvas = &_canvas, color = &_canvasColor, depth = &_canvasDepth)
        {
            Gl.DeleteFramebuffers(1, canvas);
            Gl.DeleteRenderbuffers(1, color);
            Gl.DeleteRenderbuffers(1, depth);
        }
    }

    static uint Attach(uint place, uint form, int samples, int width, int height)
    {
        uint id;
        Gl.GenRenderbuffers(1, &id);
        Gl.BindRenderbuffer(Gl.Renderbuffer, id);
        Gl.RenderbufferStorage(Gl.Renderbuffer, samples, form, width, height);
        Gl.FramebufferRenderbuffer(Gl.Framebuffer, place, Gl.Renderbuffer, id);
        return id;
    }

    public void Finish()
    {
        CloseCanvas();
        _closed = false;
        (_figuresBefore, _figures, _shown) = (_figures, 0, 0);
    }

    void CloseCanvas()
    {
        _closed = true;
        if (!_open)
            return;
        _open = false;
        Gl.BindFramebuffer(Gl.ReadFramebuffer, _canvas);
        Gl.BindFramebuffer(Gl.DrawFramebuffer, 0);
        var (width, height) = _canvasSize;
        Gl.BlitFramebuffer(0, 0, width, height, 0, 0, width, height, Gl.ColorBit, Gl.Nearest);
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
    }

    /// <summary>A framebuffer whose colour attachment is the texture.</summary>
    uint TargetOf(int texture, bool depth = true)
    {
        ref var resource = ref Of(texture);
        if (resource.Target != 0)
            return resource.Target;
        uint id;
        Gl.GenFramebuffers(1, &id);
        resource.Target = id;
        Gl.BindFramebuffer(Gl.Framebuffer, id);
        Gl.FramebufferTexture(Gl.Framebuffer, Gl.ColorAttachment, Gl.Texture2D, resource.Texture, 0);
        if (depth)
            resource.Depth = Attach(Gl.DepthAttachment, Gl.Depth24, 0, resource.Width, resource.Height);
        return resource.Target;
    }
}
