namespace Engine;

/// <summary>The headless renderer: draws nothing, but counts passes and calls for tests.</summary>
sealed class SilentRenderer : IRenderer
{
    int _last;

    /// <summary>Passes and calls since the start.</summary>
    public int Passes, Calls;

    public int Texture(int width, int height, ReadOnlySpan<byte> rgba, Wrap wrap, Filter filter) => ++_last;
    public void Update(int texture, int x, int y, int width, int height, ReadOnlySpan<byte> rgba) { }
    public int Mesh(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<int> indexes, ReadOnlySpan<Surface> surfaces = default) => ++_last;
    public void Update(int mesh, ReadOnlySpan<Vertex> vertices) { }
    public void Free(int id) { }
    public void Read(Span<byte> rgba, int target = 0) => rgba.Clear();

    public void Draw(in Pass pass, ReadOnlySpan<DrawCall> calls)
    {
        Passes++;
        Calls += calls.Length;
    }

    public void Finish() { }
}
