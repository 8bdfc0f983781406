using System.Numerics;

namespace Engine;

sealed unsafe partial class GlRenderer
{
    /// <summary>Maps the engine's depth range 0..1 to OpenGL's -1..1.</summary>
    static readonly Matrix4x4 s_depth = new(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 2, 0, 0, 0, -1, 1);

    /// <summary>Up to so many texture runs are drawn one by one; with more, one shader selects the texture. A software driver would sample
    /// all of that shader's textures for each pixel, so it gets every run by itself.</summary>
    const int MaxRuns = 16;

    /// <summary>The part of the depth range for what nothing hides.</summary>
    const double NearestDepths = 0.01;

    readonly ShaderProgram?[] _programs = new ShaderProgram[Enum.GetValues<Shader>().Length * 2];
    int _white;
    uint _target, _nothing, _poseBuffer, _poseTexture;
    Vector4[] _poses = new Vector4[4096];
    int[] _poseOf = new int[256];

    int _maskTexture;
    (int Width, int Height) _size;
    readonly uint[] _bound = new uint[TextureSlots.Count];
    ShaderProgram? _program;
    Matrix4x4 _world;
    int _passes;
    bool _tuned, _flipped, _clips, _tests, _writes, _blends, _depthIsOld;

    void StartDrawing()
    {
        _white = Texture(1, 1, [255, 255, 255, 255], Wrap.Clamp, Filter.Point);
        uint id;
        Gl.GenVertexArrays(1, &id);
        _nothing = id;
        _poseBuffer = NewBuffer();
        Fill<Vector4>(Gl.TextureBuffer, _poseBuffer, _poses, Gl.StreamDraw);
        Gl.GenTextures(1, &id);
        _poseTexture = id;
    }

    public void Draw(in Pass pass, ReadOnlySpan<DrawCall> calls)
    {
        GenerateMipmaps();
        _layered = WantsLayer(pass);
        Begin(pass, pass.Target == 0 && WantsCanvas(pass, calls));
        ClearFor(pass, calls);
        SendPoses(calls);
        bool masked = !_layered && pass.Ground > 0 && DrawMask(pass, calls);
        bool layerOnGround = _layered && pass.Ground > 0;
        if (layerOnGround)
            BeginLayer(pass, calls[pass.Ground..]);
        Run(pass, calls, layerOnGround ? CopyGround(pass, calls[..pass.Ground]) : 0, pass.Ground);
        if (masked)
            DarkenGround(pass);
        if (layerOnGround)
            DrawLayer(pass, scissor: default);
        Run(pass, calls, pass.Ground, calls.Length);
        SetScissor(default);
        Gl.BindVertexArray(0);
        // A software driver draws only when it is told to. From here on it does so while the main thread prepares the next pass.
        if (_isSoftware)
            Gl.Flush();
    }

    void Begin(in Pass pass, bool smooth)
    {
        Array.Clear(_bound);
        _program = null;
        _passes++;
        _tuned = pass is not { Saturation: 1, Gain: 1 };
        _flipped = pass.Target != 0;
        _world = pass.View * pass.Projection * s_depth;
        if (_flipped)
            _world *= Matrix4x4.CreateScale(1, -1, 1);
        _size = pass.Target == 0 ? (_window.Width, _window.Height) : (Of(pass.Target).Width, Of(pass.Target).Height);
        Gl.Enable(Gl.DepthTest);
        Gl.DepthFunc(Gl.LessOrEqual);
        Gl.Enable(Gl.Blend);
        Gl.Disable(Gl.CullFace);
        Gl.DepthMask(1);
        _tests = _writes = _blends = true;
        _target = smooth ? Canvas() : pass.Target == 0 ? 0 : TargetOf(pass.Target);
        BindTarget(pass);
    }

    void ClearFor(in Pass pass, ReadOnlySpan<DrawCall> calls)
    {
        _depthIsOld |= pass.Clear != Clear.Nothing;
        uint what = pass.Clear is Clear.Sky or Clear.Colour ? Gl.ColorBit : 0;
        // World panels and widgets use no depth: it is cleared for the first pass that does.
        for (int i = 0; i < calls.Length && _depthIsOld; i++)
            if (calls[i].Test)
                (what, _depthIsOld) = (what | Gl.DepthBits, false);
        Gl.ClearColor(pass.Colour.X, pass.Colour.Y, pass.Colour.Z, pass.Colour.W);
        SetScissor(pass.Viewport is { X: 0, Y: 0, Width: 1, Height: 1 } ? default : PartOf(pass));
        Gl.Clear(what);
        SetScissor(default);
    }

    void BindTarget(in Pass pass)
    {
        Gl.BindFramebuffer(Gl.Framebuffer, _target);
        var part = PartOf(pass);
        Gl.Viewport((int)part.X, (int)part.Y, (int)part.Width, (int)part.Height);
    }

    Rect PartOf(in Pass pass) => new(pass.Viewport.X * _size.Width, pass.Viewport.Y * _size.Height,
        pass.Viewport.Width * _size.Width, pass.Viewport.Height * _size.Height);

    /// <summary>Limits drawing to a part of the target; an empty one = no limit.</summary>
    void SetScissor(Rect part)
    {
        if (part.Width > 0)
        {
            int x = (int)MathF.Round(part.X), y = (int)MathF.Round(part.Y);
            Gl.Scissor(x, y, (int)MathF.Round(part.Right) - x, (int)MathF.Round(part.Top) - y);
        }
        Switch(ref _clips, part.Width > 0, Gl.ScissorTest);
    }

    /// <summary>All poses of the pass are uploaded at once; each call then gives its offset.</summary>
    void SendPoses(ReadOnlySpan<DrawCall> calls)
    {
        if (_poseOf.Length < calls.Length)
            _poseOf = new int[calls.Length * 2];
        int end = 0;
        for (int i = 0; i < calls.Length; i++)
        {
            if (calls[i].Joints is not { } joints || IsInLayer(calls[i]))
            {
                _poseOf[i] = -1;
                continue;
            }
            // The parts of a figure follow each other and share one pose.
            if (i > 0 && calls[i - 1].Joints == joints && _poseOf[i - 1] >= 0)
            {
                _poseOf[i] = _poseOf[i - 1];
                continue;
            }
            if (end + joints.Length > _poses.Length)
                Array.Resize(ref _poses, (end + joints.Length) * 2);
            joints.CopyTo(_poses, end);
            _poseOf[i] = end;
            end += joints.Length;
        }
        if (end > 0)
            Fill<Vector4>(Gl.TextureBuffer, _poseBuffer, _poses.AsSpan(0, end), Gl.StreamDraw);
        Gl.ActiveTexture(Gl.Texture0 + ShaderProgram.JointUnit);
        Gl.BindTexture(Gl.TextureBuffer, _poseTexture);
        Gl.TexBuffer(Gl.TextureBuffer, Gl.Rgba32F, _poseBuffer);
    }

    void Run(in Pass pass, ReadOnlySpan<DrawCall> calls, int from, int to)
    {
        for (int i = from, end; i < to; i = end)
        {
            end = i + 1;
            if (calls[i].ClearsDepth)
                ForgetDepth();
            if (IsInLayer(calls[i]))
            {
                if (pass.Ground == 0)
                    end = PaintGroup(pass, calls, i);
                continue;
            }
            if (calls[i].Material is MaterialKind.Plain or MaterialKind.Additive)
            {
                DrawPlain(pass, calls[i], _poseOf[i]);
                continue;
            }
            end = EndOfKind(calls, i, to);
            DrawFigures(pass, calls, i, end);
        }
    }

    /// <summary>Neighbours of one kind go together: all bodies, then all outlines.</summary>
    int EndOfKind(ReadOnlySpan<DrawCall> calls, int first, int to)
    {
        int end = first + 1;
        while (end < to && calls[end].Material == calls[first].Material && !calls[end].ClearsDepth
            && IsInLayer(calls[end]) == IsInLayer(calls[first]))
            end++;
        return end;
    }

    void ForgetDepth()
    {
        SetScissor(default);
        if (!_writes)
            Gl.DepthMask(1);
        _writes = true;
        Gl.Clear(Gl.DepthBits);
    }

    void DrawPlain(in Pass pass, in DrawCall call, int pose)
    {
        bool solid = call.Material == MaterialKind.Plain && call.Color.W >= 1;
        Gl.BlendFunc(Gl.One, call.Material == MaterialKind.Additive ? Gl.One : Gl.OneMinusSourceAlpha);
        SetDepth(call);
        SetScissor(call.Scissor);
        if (pose < 0 && Of(call.Mesh).Runs is { } runs)
        {
            int first = call.First / IndexesOfQuad, end = first + call.Count / IndexesOfQuad, from = runs.Count;
            while (from > 0 && runs[from - 1].First > first)
                from--;
            from = Math.Max(from - 1, 0);
            int to = from;
            while (to < runs.Count && runs[to].First < end)
                to++;
            if (to - from <= MaxRuns || _isSoftware)
            {
                for (int i = from; i < to; i++)
                {
                    SetBlending(!(solid && runs[i].Opaque && Of(call.Textures[runs[i].Slot]).Opaque));
                    Use(runs[i].Grey ? Shader.GreyPicture : Shader.Picture, pass);
                    Bind(0, call.Textures[runs[i].Slot]);
                    int begin = Math.Max(runs[i].First, first), stop = i + 1 < runs.Count ? Math.Min(runs[i + 1].First, end) : end;
                    Send(call, pose, begin * IndexesOfQuad, (stop - begin) * IndexesOfQuad);
                }
                return;
            }
        }
        int slots = TextureSlots.Count;
        while (slots > 1 && call.Textures[slots - 1] == 0)
            slots--;
        var byPictures =
            slots switch { 1 => Shader.Picture, 2 => Shader.TwoPictures, <= 4 => Shader.FourPictures, _ => Shader.EightPictures };
        Use(pose >= 0 ? Shader.Cloth : byPictures, pass);
        for (int i = 0; i < slots; i++)
            Bind(i, call.Textures[i]);
        SetBlending(!(solid && slots == 1 && Of(call.Mesh).Opaque && Of(call.Textures[0]).Opaque));
        Send(call, pose, call.First, call.Count);
    }

    void DrawFigures(in Pass pass, ReadOnlySpan<DrawCall> calls, int from, int to)
    {
        var kind = calls[from].Material;
        bool isEdge = kind is MaterialKind.Rim or MaterialKind.Outline;
        Use(isEdge ? Shader.Rim : kind == MaterialKind.Flat ? Shader.Flat : Shader.Figure, pass);
        Gl.Enable(Gl.CullFace);
        if (kind == MaterialKind.Outline)
            Gl.DepthRange(0, NearestDepths);
        if (isEdge || kind == MaterialKind.SeeThrough)
        {
            // Depth pre-pass, so that no inner faces show through.
            Gl.ColorMask(0, 0, 0, 0);
            SendFigures(calls, from, to, outline: false);
            Gl.ColorMask(1, 1, 1, 1);
        }
        Gl.BlendFunc(Gl.One, Gl.OneMinusSourceAlpha);
        SetBlending(kind != MaterialKind.Lit);
        SendFigures(calls, from, to, outline: false);
        if (kind != MaterialKind.Flat)
        {
            Use(isEdge ? Shader.Edge : Shader.Ink, pass);
            Gl.Uniform1F(_program!.Grow, Toon.OutlineWidth);
            SendFigures(calls, from, to, outline: true, Toon.OutlineWidth);
        }
        if (kind == MaterialKind.Outline)
            Gl.DepthRange(0, 1);
        Gl.Disable(Gl.CullFace);
    }

    /// <summary>Turns blending on or off.</summary>
    void SetBlending(bool blends) => Switch(ref _blends, blends, Gl.Blend);

    /// <summary>Turns one of OpenGL's capabilities on or off, if it is not yet so.</summary>
    static void Switch(ref bool isOn, bool on, uint capability)
    {
        if (isOn == on)
            return;
        isOn = on;
        if (on)
            Gl.Enable(capability);
        else
            Gl.Disable(capability);
    }

    /// <summary>Bodies show their front faces; the outline is made of the back faces of a slightly larger body.</summary>
    void SendFigures(ReadOnlySpan<DrawCall> calls, int from, int to, bool outline, float grow = 0)
    {
        for (int i = from; i < to; i++)
        {
            ref readonly var call = ref calls[i];
            Gl.CullSide(IsMirrored(call) == outline ? Gl.Back : Gl.Front);
            Bind(0, call.Textures[0]);
            SetDepth(call);
            SetScissor(call.Scissor);
            if (call.Grow > 0)
                Gl.Uniform1F(_program!.Grow, grow + call.Grow);
            Send(call, _poseOf[i], call.First, call.Count);
            if (call.Grow > 0)
                Gl.Uniform1F(_program!.Grow, grow);
        }
    }

    bool IsMirrored(in DrawCall call) => call.Matrix.GetDeterminant() < 0 != _flipped;

    void Use(Shader shader, in Pass pass)
    {
        var program = _programs[(int)shader * 2 + (_tuned ? 1 : 0)] ??= new(shader, _tuned);
        if (_program == program)
            return;
        _program = program;
        program.Use(pass, _world, _passes);
    }

    void Bind(int unit, int texture)
    {
        uint name = Of(texture == 0 ? _white : texture).Texture;
        if (_bound[unit] != name)
            Edit(unit, name);
    }

    void SetDepth(in DrawCall call)
    {
        Switch(ref _tests, call.Test, Gl.DepthTest);
        if (_writes == call.Write)
            return;
        _writes = call.Write;
        Gl.DepthMask(_writes ? (byte)1 : (byte)0);
    }

    void Send(in DrawCall call, int pose, int first, int count) => Send(call, pose, call.Mesh, first, count);

    void Send(in DrawCall call, int pose, int mesh, int first, int count)
    {
        // Flat pictures go from their own space to the screen in one step.
        if (_program!.Seen >= 0)
            ShaderProgram.Set(_program.Seen, call.Matrix * _world);
        else
            ShaderProgram.Set(_program.Model, call.Matrix);
        ShaderProgram.Set(_program.Tint, call.Color);
        ShaderProgram.Set(_program.Tiling, call.Tiling);
        Gl.Uniform1I(_program.Pose, pose);
        Gl.BindVertexArray(Of(mesh).Array);
        Gl.DrawElements(Gl.Triangles, count, Gl.UnsignedInt, first * sizeof(int));
    }

    // Shadows

    /// <summary>Projects all shadow casters onto the ground, into one mask; false when there are none.</summary>
    bool DrawMask(in Pass pass, ReadOnlySpan<DrawCall> calls)
    {
        bool begun = false;
        for (int i = pass.Ground; i < calls.Length; i++)
        {
            if (calls[i].Shadow.Mesh == 0)
                continue;
            if (!begun)
                BeginMask(pass);
            begun = true;
            // The faces toward the sun cover all that the others would.
            Gl.CullSide(IsMirrored(calls[i]) ? Gl.Front : Gl.Back);
            var (mesh, first, count) = calls[i].Shadow;
            Send(calls[i], _poseOf[i], mesh, first, count);
        }
        if (begun)
        {
            Gl.Disable(Gl.CullFace);
            BindTarget(pass);
        }
        return begun;
    }

    void BeginMask(in Pass pass)
    {
        // Half as fine as the picture: its edge is soft anyway.
        var part = PartOf(pass);
        int width = Math.Max((int)part.Width / 2, 1), height = Math.Max((int)part.Height / 2, 1);
        Fit(ref _maskTexture, width, height, Filter.Linear);
        Gl.BindFramebuffer(Gl.Framebuffer, TargetOf(_maskTexture, depth: false));
        Gl.Viewport(0, 0, width, height);
        Gl.ClearColor(0, 0, 0, 0);
        Gl.Clear(Gl.ColorBit);
        SetDepth(default);
        SetBlending(false);
        Gl.Enable(Gl.CullFace);
        Use(Shader.Mask, pass);
        Gl.Uniform1F(_program!.Drop, 1);
        Bind(0, 0);
    }

    void DarkenGround(in Pass pass)
    {
        Use(Shader.Shadow, pass);
        Bind(0, _maskTexture);
        SetDepth(default);
        SetScissor(default);
        SetBlending(true);
        Gl.BlendFunc(Gl.TargetColor, Gl.Zero);
        Gl.BindVertexArray(_nothing);
        Gl.DrawArrays(Gl.Triangles, 0, 3);
    }
}
