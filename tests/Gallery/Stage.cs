namespace Willowgate.Gallery;

/// <summary>The root on which a scene is built.</summary>
static class Stage
{
    const float Tilt = 35, ViewHeight = 7.5f, CellWidth = 0.48f, CellDepth = 0.56f;

    /// <summary>An empty one: in the interface, or on a patch of ground before a camera like the game's. The interface is there in any case.</summary>
    public static SceneObject Build(bool world)
    {
        Layers.Name(5, "UI");
        var camera = UIRootInstrance.instance.UICamera!;
        (camera.Clear, camera.Colour) = (world ? Clear.Depth : Clear.Colour, Maths.Color("#5C7468"));
        if (world)
            return Ground();
        var stage = new SceneObject("stage", camera.Owner) { Layer = 5 };
        stage.Add<Panel>();
        return stage;
    }

    /// <summary>Cell (0, 0) lies in the middle of the picture.</summary>
    static SceneObject Ground()
    {
        var stage = new SceneObject("stage");
        var eye = new SceneObject("Main Camera") { Tag = "MainCamera", Angles = new(-Tilt, 180, 180) };
        var camera = eye.Add<Camera>();
        camera.Orthographic = true;
        camera.Size = ViewHeight / 2;
        camera.Near = -100;
        camera.Far = 100;
        (camera.Clear, camera.Colour) = (Clear.Colour, Maths.Color("#7FAE6B"));

        var ground = new SceneObject("ground", stage) { Angles = new(90, 0, 0) };
        var patch = new SceneObject("patch", ground) { Angles = new(0, 180, 180), Scale = new(CellWidth * 40, CellDepth * 40, 1) };
        var grass = patch.Add<MeshRenderer>();
        grass.Mesh = Mesh.Quad;
        grass.Shared = [new Material(MaterialKind.Plain) { Texture = Cells(), TextureScale = new(20, 20), TextureOffset = new(0.25f, 0.25f) }];
        return stage;
    }

    /// <summary>Four cells in two greens.</summary>
    static Texture Cells()
    {
        const int Side = 32;
        ReadOnlySpan<byte> light = [134, 180, 112, 255], dark = [127, 172, 107, 255];
        var texture = new Texture(Side * 2, Side * 2) { Wrap = Wrap.Repeat };
        byte[] pixels = new byte[Side * Side * 16];
        for (int y = 0; y < Side * 2; y++)
            for (int x = 0; x < Side * 2; x++)
                (x < Side == y < Side ? light : dark).CopyTo(pixels.AsSpan((y * Side * 2 + x) * 4));
        texture.SetPixels(pixels);
        return texture;
    }
}
