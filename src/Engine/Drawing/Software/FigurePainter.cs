using System.Numerics;

namespace Engine;

/// Software rasteriser for figures and their shadows. A software OpenGL driver transforms and sorts all
/// triangles on one thread; here all cores share them, and the driver only composites two pictures over the ground.
sealed class FigurePainter
{
    /// The side of a shadow pixel, in figure pixels; shadows are soft, so they can be coarser.
    public const int ShadowPixel = 4;

    /// Projects the world onto the ground, along the light.
    static readonly Matrix4x4 s_drop = new(1, 0, 0, 0, -0.444f, 0, 0.055f, 0, 0, 0, 1, 0, 0, 0, 0, 1);

    readonly List<MeshPass> _meshPasses = [];
    readonly Action<int> _prepare, _paint;
    Matrix4x4 _view, _toPixels, _toShadows;
    Light _light;
    int _count;

    public FigurePainter() => (_prepare, _paint) = (Prepare, Paint);

    public Layer Figures { get; } = new();
    public Layer Shadows { get; } = new();

    /// Begins the picture of a pass whose camera has no perspective.
    public void Begin(in Pass pass, int width, int height)
    {
        (_count, _view, _light) = (0, pass.View, pass.Light);
        _toPixels = pass.View * pass.Projection * Matrix4x4.CreateTranslation(1, 1, 0) * Matrix4x4.CreateScale(width / 2f, height / 2f, 1);
        _toShadows = s_drop * _toPixels * Matrix4x4.CreateScale(1f / ShadowPixel, 1f / ShadowPixel, 0);
        Figures.Begin(width, height);
        Shadows.Begin(Figures.Width / ShadowPixel, Figures.Height / ShadowPixel);
    }

    public void Add(MeshPassKind kind, in DrawCall call, KeptMesh mesh, KeptPalette palette)
    {
        if (_count == _meshPasses.Count)
            _meshPasses.Add(new());
        var meshPass = _meshPasses[_count++];
        meshPass.Kind = kind;
        meshPass.Call = call;
        meshPass.Mesh = mesh;
        meshPass.Palette = palette;
        (meshPass.ToPixels, meshPass.ToView) = (kind == MeshPassKind.Shadow ? _toShadows : _toPixels, _view);
    }

    /// Starts skinning on the workers, after all figures are added.
    public void Start() => WorkerPool.Begin(_count, _prepare);

    /// Paints them. The covered tiles of `Figures` take in the places of the shadows.
    public void Finish()
    {
        WorkerPool.Finish();
        for (int i = 0; i < _count; i++)
        {
            var (meshPass, box) = (_meshPasses[i], _meshPasses[i].Box);
            (meshPass.Kind == MeshPassKind.Shadow ? Shadows : Figures).Add(meshPass);
            if (meshPass.Kind == MeshPassKind.Shadow)
                Figures.Cover(new((box.Left - 1) * ShadowPixel, (box.Bottom - 1) * ShadowPixel, (box.Right + 2) * ShadowPixel, (box.Top + 2) * ShadowPixel));
        }
        WorkerPool.Begin(Figures.Tiles + Shadows.Tiles, _paint);
        WorkerPool.Finish();
    }

    void Prepare(int meshPass) => _meshPasses[meshPass].Prepare(_light);

    /// A tile of shadows holds many figures and takes long: those are begun first.
    void Paint(int tile)
    {
        if (tile < Figures.Tiles)
            Figures.Paint(tile, _light);
        else
            Shadows.Paint(tile - Figures.Tiles, _light);
    }
}
