using System.Numerics;

namespace Engine;

/// Paints the figures of a world, and their shadows, without a graphics card. A driver that has none bends and sorts all
/// triangles on one thread; here all processors share them, and the driver only lays two pictures over the ground.
sealed class FigurePainter
{
    /// So many pixels of the figures lie along one of their shadows, whose edge is soft.
    public const int ShadowPixel = 4;

    /// Presses what stands in the world onto the ground, along the light.
    static readonly Matrix4x4 s_drop = new(1, 0, 0, 0, -0.444f, 0, 0.055f, 0, 0, 0, 1, 0, 0, 0, 0, 1);

    readonly List<Coat> _coats = [];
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

    public void Add(CoatOf kind, in DrawCall call, KeptMesh mesh, KeptPalette palette)
    {
        if (_count == _coats.Count)
            _coats.Add(new());
        var coat = _coats[_count++];
        (coat.Kind, coat.Call, coat.Mesh, coat.Palette) = (kind, call, mesh, palette);
        (coat.ToPixels, coat.ToView) = (kind == CoatOf.Shadow ? _toShadows : _toPixels, _view);
    }

    /// All are added: they are bent while the caller goes on.
    public void Start() => Crew.Begin(_count, _prepare);

    /// Paints them. The covered tiles of `Figures` take in the places of the shadows.
    public void Finish()
    {
        Crew.Finish();
        for (int i = 0; i < _count; i++)
        {
            var (coat, box) = (_coats[i], _coats[i].Box);
            (coat.Kind == CoatOf.Shadow ? Shadows : Figures).Add(coat);
            if (coat.Kind == CoatOf.Shadow)
                Figures.Cover(new((box.Left - 1) * ShadowPixel, (box.Bottom - 1) * ShadowPixel, (box.Right + 2) * ShadowPixel, (box.Top + 2) * ShadowPixel));
        }
        Crew.Begin(Figures.Tiles + Shadows.Tiles, _paint);
        Crew.Finish();
    }

    void Prepare(int coat) => _coats[coat].Prepare(_light);

    /// A tile of shadows holds many figures and takes long: those are begun first.
    void Paint(int tile)
    {
        if (tile < Figures.Tiles)
            Figures.Paint(tile, _light);
        else
            Shadows.Paint(tile - Figures.Tiles, _light);
    }
}
