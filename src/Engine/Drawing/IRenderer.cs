namespace Engine;

/// The real or the headless renderer. All ids that it returns are above 0; 0 is none.
interface IRenderer
{
    /// Pixels are red, green, blue, alpha; colours multiplied by alpha; top row first. None = transparent for now.
    /// All mipmaps may follow them; otherwise the renderer makes those that it needs.
    int Texture(int width, int height, ReadOnlySpan<byte> rgba, Wrap wrap, Filter filter);

    /// Replaces a part of a texture; x and y count from its upper left corner.
    void Update(int texture, int x, int y, int width, int height, ReadOnlySpan<byte> rgba);

    /// Three indexes make a triangle. Without any, every four corners are a quad (0, 1, 2 and 0, 2, 3).
    /// Lit meshes have a surface for each vertex.
    int Mesh(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<int> indexes, ReadOnlySpan<Surface> surfaces = default);

    /// Replaces the vertices; a quad mesh may change their number.
    void Update(int mesh, ReadOnlySpan<Vertex> vertices);

    /// Frees a mesh or a texture.
    void Free(int id);

    /// The picture of the window (0), or what was drawn into a texture; top row first.
    void Read(Span<byte> rgba, int target = 0);

    /// One pass a camera, calls already in order.
    void Draw(in Pass pass, ReadOnlySpan<DrawCall> calls);

    /// Called after all passes of a frame; completes the window's picture.
    void Finish();
}
