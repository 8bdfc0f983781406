using SkiaSharp;

namespace Willowgate.ContentBuilder.Art.Props;

/// A thing as the game's camera sees it, to be set into a painted ground with its foot at a point.
/// The shadow is black where light does not reach and has the same size.
sealed record Prop(SKBitmap Picture, SKBitmap Shadow, SKPoint Foot);

/// All things below content/art/props, baked into pictures when they are first asked for.
sealed class PropShelf(string folder, string words, float scale)
{
    /// How steep the game's camera looks down, in degrees.
    public const float Pitch = 35;

    // Shadows fall short and to the right: behind a thing this low camera would not see them.
    static readonly Vector3 s_fall = new(.40f, -.90f, -.05f);

    readonly Colours _colours = new(Path.Combine(folder, "colours.txt"), Tokens.Read(words));
    readonly Dictionary<string, string> _files = Directory.GetFiles(folder, "*.txt", SearchOption.AllDirectories)
        .Where(file => Path.GetFileName(file) != "colours.txt").ToDictionary(file => Path.GetFileNameWithoutExtension(file)!);
    readonly Dictionary<string, Recipe> _recipes = [];
    readonly Dictionary<(string, int, float), Prop> _baked = [];

    /// All files that props are made of.
    public IEnumerable<string> Files => [words, Path.Combine(folder, "colours.txt"), .. _files.Values];

    /// A thing by the name of its text, turned by `yaw` degrees. Grown things look different for each `variant`.
    public Prop this[string name, int variant = 0, float yaw = 0]
    {
        get
        {
            if (!_baked.TryGetValue((name, variant, yaw), out var prop))
                _baked[(name, variant, yaw)] = prop = Bake(Shape(name, variant), yaw);
            return prop;
        }
    }

    /// Whether the ground is darker below it.
    public bool IsTree(string name) => Read(name).Word("shape", "") is "tree" or "willow";

    /// In how many forms a thing stands about: what grows has several.
    public int Variants(string name) => name != "court" && Read(name)["seed"].Length > 0 ? 6 : 1;

    Recipe Read(string name)
    {
        if (!_recipes.TryGetValue(name, out var recipe))
            _recipes[name] = recipe = new(_files.TryGetValue(name, out string? file) ? file
                : throw new FormatException($"nothing in {folder} is called '{name}'"));
        return recipe;
    }

    /// The thing itself, its foot in the origin.
    public MeshBuilder Shape(string name, int variant) => PropShapes.Make(Read(name), _colours, 1, variant);

    Prop Bake(MeshBuilder clay, float yaw)
    {
        var at = Matrix4x4.CreateRotationY(yaw * MathF.PI / 180);
        var (sin, cos) = MathF.SinCos(Pitch * MathF.PI / 180);
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var corner in clay.Vertices)
        {
            var place = Vector3.Transform(corner.Place, at);
            var fallen = place - s_fall * (MathF.Max(0, place.Y) / s_fall.Y);
            foreach (var point in (ReadOnlySpan<Vector3>)[place, fallen])
            {
                var seen = new Vector2(point.X, point.Z * sin - point.Y * cos);
                (low, high) = (Vector2.Min(low, seen), Vector2.Max(high, seen));
            }
        }
        // a margin for the outline, and whole pixels, so that the foot lies on one
        low = new Vector2(MathF.Floor(low.X * scale), MathF.Floor(low.Y * scale)) - new Vector2(4);
        high = new Vector2(MathF.Ceiling(high.X * scale), MathF.Ceiling(high.Y * scale)) + new Vector2(4);
        var size = high - low;
        var middle = (low + high) / 2 / scale;
        // the point of the ground that lies in the middle of the picture
        var stage = new Rasterizer((int)size.X, (int)size.Y, scale, new(middle.X, 0, middle.Y / sin), Pitch);
        stage.Put(clay, at);
        return new(stage.Draw(), stage.Shadows(s_fall), new(-low.X, -low.Y));
    }
}
