namespace Engine;

/// <summary>The real or the headless renderer. All ids that it returns are above 0; 0 is none.</summary>
interface IRenderer
{
    /// <summary>Pixels are red, green, blue, alpha; colours multiplied by alpha; top row first. None = transparent for now. All mipmaps may
    /// follow them; otherwise the renderer makes those that it needs.</summary>
    int Texture(int width, int height, ReadOnlySpan<byte> rgba, Wrap wrap, Filter filter);

    /// <summary>Replaces a part of a texture; x and y count from its upper left corner.</summary>
    void Update(int texture, int x, int y, int width, int height, ReadOnlySpan<byte> rgba);

    /// <summary>Three indexes make a triangle. Without any, every four corners are a quad (0, 1, 2 and 0, 2, 3). Lit meshes
    /// have a surface for each vertex.</summary>
    int Mesh(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<int> indexes, ReadOnlySpan<Surface> surfaces = default);

    /// <summary>Replaces the vertices; a quad mesh may change their number.</summary>
    void Update(int mesh, ReadOnlySpan<Vertex> vertices);

    /// <summary>Frees a mesh or a texture.</summary>
    void Free(int id);

    /// <summary>The picture of the window (0), or what was drawn into a texture; top row first.</summary>
    void Read(Span<byte> rgba, int target = 0);

    /// <summary>One pass a camera, calls already in order.</summary>
    void Draw(in Pass pass, ReadOnlySpan<DrawCall> calls);

    /// <summary>Called after all passes of a frame; completes the window's picture.</summary>
    void Finish();
}
