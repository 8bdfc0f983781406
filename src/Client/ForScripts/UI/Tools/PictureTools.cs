namespace Willowgate;

/// <summary>Keeps a texture on a renderer.</summary>
public sealed class ShadowScript : Component
{
    public Texture? t;
    public MeshRenderer? cur_renderer;

    protected override void OnFrame()
    {
        if (cur_renderer.Live()?.Own is [var material, ..])
            material.Texture = t;
    }
}

/// <summary>Scrolls the texture of its object's renderer.</summary>
public sealed class test_uv : Component
{
    public float xspeed, yspeed;

    protected override void OnFrame()
    {
        if (Owner.Get<MeshRenderer>()?.Own is not [var material, ..])
            return;
        material.Texture?.Wrap = Wrap.Repeat;
        material.TextureOffset = new Vector2(xspeed, yspeed) * (float)Clock.Time;
    }
}

/// <summary>Shows one picture of an atlas on its object's renderer, through a material of its own.</summary>
public sealed class ScaleTexcoord : Component
{
    public Atlas? atlas;
    public string picture = "";

    protected override void OnStart()
    {
        if (atlas is not { Texture: { } texture } || atlas.Find(picture)?.Rect is not { } rect
            || Owner.Get<MeshRenderer>()?.Own is not [var material, ..])
            return;
        var size = new Vector2(texture.Width, texture.Height);
        material.Texture = texture;
        material.TextureScale = new Vector2(rect.Width, rect.Height) / size;
        material.TextureOffset = new Vector2(rect.X, texture.Height - rect.Y - rect.Height) / size;
    }
}

/// <summary>A lens that follows the pointer and shows the world under it enlarged. It does nothing without a main camera.</summary>
public sealed class Tool_MagnifyGlass : Component
{
    /// <summary>The lens is this fraction of the screen's width.</summary>
    const float Share = 0.2f;
    const float FlatZoom = 5, PerspectiveZoom = 10, BorderShare = 0.03f;

    Camera? _lens;

    public static Vector3 GetWorldPosition(Vector2 screenPoint) => Camera.Main?.ScreenToWorld(new(screenPoint, 0)) ?? Vector3.Zero;

    protected override void OnFrame()
    {
        if (Camera.Main is not { } main)
            return;
        _lens = _lens.Live() ?? CreateLens(main);
        var size = new Vector2(Share, Share * ScreenShape.Aspect);
        var corner = Input.Pointer / new Vector2(Screen.Width, Screen.Height) - size / 2;
        _lens.Viewport = new(corner.X, corner.Y, size.X, size.Y);
        _lens.Owner.WorldRotation = main.Owner.WorldRotation;
        if (main.Orthographic)
            _lens.Owner.WorldPosition = GetWorldPosition(Input.Pointer);
        else
        {
            _lens.Owner.WorldPosition = main.Owner.WorldPosition;
            _lens.Owner.LookAt(main.ScreenToWorld(new(Input.Pointer, main.Far)));
        }
    }

    protected override void OnDisabled() => _lens.Live()?.Owner.Destroy();

    static Camera CreateLens(Camera main)
    {
        var lens = new SceneObject("MagnifyCamera").Add<Camera>();
        lens.CopyFrom(main);
        lens.Order = main.Order + 0.5f;
        lens.Size = main.Size / FlatZoom;
        lens.FieldOfView = main.FieldOfView / PerspectiveZoom;
        if (main.Orthographic)
            foreach (var side in (Vector2[])[Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY])
                AddBorder(lens, side);
        return lens;
    }

    static void AddBorder(Camera lens, Vector2 side)
    {
        var size = (Vector2.One - Vector2.Abs(side) * (1 - BorderShare)) * 2 * lens.Size;
        var line = new SceneObject("Line", lens.Owner)
        {
            Position = new(side * lens.Size, lens.Near + 1),
            Scale = new(size, 1)
        }.Add<MeshRenderer>();
        line.Mesh = Mesh.Quad;
        line.Shared = [new(MaterialKind.Flat) { Color = new(0, 0, 0, 1) }];
    }
}
