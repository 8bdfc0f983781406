using System.Numerics;

namespace Engine;

/// <summary>Software rasteriser for figures and their shadows. A software OpenGL driver transforms and sorts all triangles on one thread;
/// here all cores share them, and the driver only composites two pictures over the ground.</summary>
sealed class FigurePainter
{
    /// <summary>The side of a shadow pixel, in figure pixels; shadows are soft, so they can be coarser.</summary>
    public const int ShadowPixel = 4;

    /// <summary>Projects the world onto the ground, along the light.</summary>
    static readonly Matrix4x4 s_drop = new(1, 0, 0, 0, -0.444f, 0, 0.055f, 0, 0, 0, 1, 0, 0, 0, 0, 1);

    readonly List<MeshPass> _meshPasses = [];
    readonly List<FigureSprite> _dueFigures = [], _dueShadows = [];
    readonly Action<int> _prepare, _paint;
    Matrix4x4 _view;
    Light _light;
    int _count;

    /// <summary>The last frame with sprites.</summary>
    long _crowdSeenIn;

    public FigurePainter() => (_prepare, _paint) = (Prepare, Paint);

    public Layer Figures { get; } = new();
    public Layer Shadows { get; } = new();

    /// <summary>Begins the picture of a pass whose camera has no perspective.</summary>
    public void Begin(in Pass pass, int width, int height)
    {
        (_count, _view, _light) = (0, pass.View, pass.Light);
        var toPixels =
            pass.View * pass.Projection * Matrix4x4.CreateTranslation(1, 1, 0) * Matrix4x4.CreateScale(width / 2f, height / 2f, 1);
        Figures.Begin(width, height, toPixels);
        Shadows.Begin(Figures.Width / ShadowPixel, Figures.Height / ShadowPixel,
            s_drop * toPixels * Matrix4x4.CreateScale(1f / ShadowPixel, 1f / ShadowPixel, 0));
    }

    Layer LayerOf(in MeshDraw draw) => draw.Kind == MeshPassKind.Shadow ? Shadows : Figures;

    /// <summary>Adds what is painted in each frame.</summary>
    public void Add(in MeshDraw draw)
    {
        if (_count == _meshPasses.Count)
            _meshPasses.Add(new());
        var meshPass = _meshPasses[_count++];
        (meshPass.Draw, meshPass.ToPixels, meshPass.ToView) = (draw, LayerOf(draw).ToPixels, _view);
    }

    /// <summary>Adds it to the sprite of its figure.</summary>
    public void AddToSprite(in MeshDraw draw, SceneObject figure) => LayerOf(draw).SpriteOf(figure, _light).Add(draw);

    /// <summary>Starts skinning and the painting of sprites on the workers, after all figures are added.</summary>
    public void Start()
    {
        if (Figures.Sprites.Count > 0)
        {
            // A crowd has come. A pass keeps arrays for the largest mesh it ever had, and most were for figures that have sprites now.
            if (_crowdSeenIn < Clock.Frame - 1)
                _meshPasses.RemoveRange(_count, _meshPasses.Count - _count);
            _crowdSeenIn = Clock.Frame;
        }
        _dueFigures.Clear();
        _dueShadows.Clear();
        Figures.ListDue(_dueFigures);
        Shadows.ListDue(_dueShadows);
        WorkerPool.Begin(_count + _dueShadows.Count + _dueFigures.Count, _prepare);
    }

    /// <summary>Paints them. The covered tiles of `Figures` take in the places of the shadows.</summary>
    public void Finish()
    {
        WorkerPool.Finish();
        for (int i = 0; i < _count; i++)
        {
            var (meshPass, box) = (_meshPasses[i], _meshPasses[i].Box);
            (meshPass.Kind == MeshPassKind.Shadow ? Shadows : Figures).Add(meshPass);
            if (meshPass.Kind == MeshPassKind.Shadow)
                CoverShadow(box);
        }
        foreach (var sprite in Figures.Sprites)
            Figures.Cover(sprite.Box);
        foreach (var sprite in Shadows.Sprites)
        {
            Shadows.Cover(sprite.Box);
            CoverShadow(sprite.Box);
        }
        WorkerPool.Begin(Figures.Tiles + Shadows.Tiles, _paint);
        WorkerPool.Finish();
    }

    void CoverShadow(PixelBox box) =>
        Figures.Cover(new((box.Left - 1) * ShadowPixel, (box.Bottom - 1) * ShadowPixel, (box.Right + 2) * ShadowPixel,
            (box.Top + 2) * ShadowPixel));

    /// <summary>Figures take longest, so they are begun first.</summary>
    void Prepare(int job)
    {
        if (job < _count)
            _meshPasses[job].Prepare(_light);
        else if (job - _count < _dueShadows.Count)
            _dueShadows[job - _count].Paint(Shadows.ToPixels, _view);
        else
            _dueFigures[job - _count - _dueShadows.Count].Paint(Figures.ToPixels, _view);
    }

    /// <summary>A tile of shadows holds many figures and takes long: those are begun first.</summary>
    void Paint(int tile)
    {
        if (tile < Figures.Tiles)
            Figures.Paint(tile, _light);
        else
            Shadows.Paint(tile - Figures.Tiles, _light);
    }
}
