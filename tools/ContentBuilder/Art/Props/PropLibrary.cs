using System.Collections.Concurrent;
using System.Globalization;
using SkiaSharp;

namespace Willowgate.ContentBuilder.Art.Props;

/// <summary>One appearance of a prop. `Yaw` is in degrees, and a positive one turns its front to the right; `Stretch` scales its length alone.</summary>
readonly record struct PropPose(string Name, int Variant = 0, float Yaw = 0, float Size = 1, float Stretch = 1)
{
    public Matrix4x4 Transform => Matrix4x4.CreateScale(Size * Stretch, Size, Size) * Matrix4x4.CreateRotationY(float.DegreesToRadians(Yaw));
}

/// <summary>The light that a prop gives in a dark land. `Offset` leads from the prop's foot to the flame, in scene units as seen.</summary>
sealed record Lamp(uint Colour, float Radius, Vector2 Offset);

/// <summary>A prop as the game's camera sees it. `Foot` is the pixel that stands on its position, in the picture and in the shadow.</summary>
sealed record Prop(SKImage Picture, SKImage Shadow, SKPoint Foot, bool IsTree, Lamp? Lamp);

/// <summary>All props below content/art/props. Meshes, pictures and footprints are made on first use, on any thread.
/// `scale` is pixels for a scene unit.</summary>
sealed class PropLibrary(string folder, string tokensFile, float scale)
{
    /// <summary>How steeply the game's camera looks down, in degrees, and its sine and cosine: how much shorter depth and height look.</summary>
    public const float Pitch = 35, Foreshortening = .573576f, HeightShortening = .819152f;

    // Shadows fall short and to the right: behind a prop this low camera would not see them.
    static readonly Vector3 s_lightDirection = new(.40f, -.90f, -.05f);

    readonly Colours _colours = new(Path.Combine(folder, "colours.txt"), Tokens.Read(tokensFile));
    readonly Dictionary<string, string> _files = Directory.GetFiles(folder, "*.txt", SearchOption.AllDirectories)
        .Where(file => Path.GetFileName(file) != "colours.txt").GroupBy(file => Path.GetFileNameWithoutExtension(file)!)
        .ToDictionary(files => files.Key, files => files.Count() == 1 ? files.First()
            : throw new FormatException($"two props have the same name: {string.Join(" and ", files)}"));
    readonly ConcurrentDictionary<string, Recipe> _recipes = [];
    readonly ConcurrentDictionary<(string Name, int Variant), MeshBuilder> _meshes = [];
    readonly ConcurrentDictionary<PropPose, Prop> _baked = [];
    readonly ConcurrentDictionary<PropPose, Footprint> _footprints = [];

    public float Scale => scale;

    /// <summary>All files that props are made of.</summary>
    public IEnumerable<string> Files => [tokensFile, Path.Combine(folder, "colours.txt"), .. _files.Values];

    public Prop this[PropPose pose] => _baked.GetOrAdd(pose, Bake);

    public bool Has(string name) => _files.ContainsKey(name);

    /// <summary>The length of one piece of a fence or wall.</summary>
    public float Length(string name) => From(name, recipe => recipe.Number("long", 1));

    /// <summary>The mesh, its foot in the origin.</summary>
    public MeshBuilder Shape(string name, int variant) =>
        _meshes.GetOrAdd((name, variant), _ => From(name, recipe => PropShapes.Make(recipe, _colours, 1, variant)));

    public Footprint Footprint(PropPose pose) => _footprints.GetOrAdd(pose, _ => new(Shape(pose.Name, pose.Variant), pose.Transform));

    public void BakeAll(IEnumerable<PropPose> poses) => Parallel.ForEach(poses.Distinct(), pose => _ = this[pose]);

    T From<T>(string name, Func<Recipe, T> read)
    {
        string file = _files.GetValueOrDefault(name) ?? throw new FormatException($"no prop is called '{name}'");
        return FeatureFiles.At(file, () => read(_recipes.GetOrAdd(name, _ => new(file))));
    }

    Prop Bake(PropPose pose)
    {
        // Room for the outline and the shadow's blur.
        const int Margin = 6;
        var mesh = Shape(pose.Name, pose.Variant);
        var transform = pose.Transform;
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var vertex in mesh.Vertices)
        {
            var point = Vector3.Transform(vertex.Place, transform);
            var shadow = point - s_lightDirection * (MathF.Max(0, point.Y) / s_lightDirection.Y);
            low = Vector2.Min(low, Vector2.Min(Project(point), Project(shadow)));
            high = Vector2.Max(high, Vector2.Max(Project(point), Project(shadow)));
        }
        // Whole pixels, so that the foot lies on one.
        low = Vector2.Round(low * scale) - new Vector2(Margin);
        high = Vector2.Round(high * scale) + new Vector2(Margin);
        var size = high - low;
        var middle = (low + high) / 2 / scale;
        var rasterizer = new Rasterizer((int)size.X, (int)size.Y, scale, new(middle.X, 0, middle.Y / Foreshortening), Pitch);
        rasterizer.Outline /= pose.Size;
        rasterizer.Put(mesh, transform);
        using var picture = rasterizer.Draw();
        using var mask = rasterizer.Shadows(s_lightDirection);
        bool isTree = From(pose.Name, recipe => recipe.Word("shape", "")) is "tree" or "willow" or "pine" or "bamboo";
        return new(Redrawn(picture, null), Shadow(mask), new(-low.X, -low.Y), isTree, From(pose.Name, recipe => LampOf(recipe, transform)));
    }

    static Vector2 Project(Vector3 point) => new(point.X, point.Z * Foreshortening - point.Y * HeightShortening);

    static SKImage Shadow(SKBitmap mask)
    {
        using var tint = SKColorFilter.CreateBlendMode(new SKColor(128, 133, 173), SKBlendMode.SrcIn);
        using var blur = SKImageFilter.CreateBlur(1.6f, 1.6f);
        using var paint = new SKPaint { ColorFilter = tint, ImageFilter = blur };
        return Redrawn(mask, paint);
    }

    // A copy in the platform's pixel format, which is the fastest to draw.
    static SKImage Redrawn(SKBitmap picture, SKPaint? paint)
    {
        using var surface = SKSurface.Create(new SKImageInfo(picture.Width, picture.Height));
        surface.Canvas.DrawBitmap(picture, 0, 0, SKSamplingOptions.Default, paint);
        return surface.Snapshot();
    }

    static Lamp? LampOf(Recipe recipe, Matrix4x4 transform)
    {
        if (recipe["lamp"] is [])
            return null;
        if (recipe["lamp"] is not [var name, var radius, var x, var y] || !SKColor.TryParse(name, out var colour))
            throw new FormatException("'lamp' takes a colour, a radius, and x and y of the flame");
        return new((uint)colour & 0xffffff, Number(radius), Project(Vector3.Transform(new Vector3(Number(x), Number(y), 0), transform)));

        static float Number(string word) => float.Parse(word, NumberStyles.Float, CultureInfo.InvariantCulture);
    }
}
