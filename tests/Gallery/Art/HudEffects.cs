namespace Willowgate.Gallery.Art;

/// One moment of the fight in the village court: a cut, a spell, three talismans on their way.
/// Places are units of the interface from the middle of the screen.
sealed class HudEffects
{
    readonly SceneObject _air;
    int _queue = 3000;

    // Before all figures.
    HudEffects(SceneObject stage)
    {
        var eye = new SceneObject("effects", stage) { Scale = new(7.5f / 1080) };
        eye.Add<FaceCamera>();
        _air = new("air", eye) { Position = new(0, 0, -1500) };
    }

    public static void Show(SceneObject stage)
    {
        var effects = new HudEffects(stage);
        effects.Cut(new(84, 26), new(161, 2));
        effects.Spell(new(-276, 29), new(-336, 150));
        var flight = Put.Sign(stage, 0, 0, 0);
        foreach (var (x, y, size, turn) in new[] { (-63, -158, 44, 14), (-14, -127, 50, -8), (32, -165, 42, -20) })
        {
            effects.Light(new(x, y), 44, "#FFC84A8C");
            var talisman = Make.At(flight, "talisman", x, y).Add<Sprite>();
            talisman.Atlas = Assets.Load<Atlas>("Items");
            talisman.Picture = "talisman";
            talisman.Width = size;
            talisman.Height = size;
            talisman.Owner.Angles = new(0, 0, turn);
        }
        effects.Sparks(new(95, -230), 50, "#FFE7B7", 9, 8);
        effects.Light(new(95, -230), 35, "#FFC06080");
    }

    /// Gives a material a picture of the atlas of effects.
    public static void Wear(Material material, string picture, string color)
    {
        var atlas = Assets.Load<Atlas>("Effects")!;
        var (rect, sheet) = (atlas.Find(picture)!.Rect, atlas.Texture!);
        material.TextureScale = new(rect.Width / sheet.Width, rect.Height / sheet.Height);
        material.TextureOffset = new(rect.X / sheet.Width, 1 - (rect.Y + rect.Height) / sheet.Height);
        (material.Texture, material.Color) = (sheet, Maths.Color(color));
    }

    // Light alone is lost on pale ground, so the cut is painted.
    void Cut(Vector2 blade, Vector2 hit)
    {
        Light(hit - new Vector2(30, 0), 173, "#FF9A3C42");
        Wear(Add(Mesh.Quad, Look.Plain, blade + new Vector2(44, 6), new(210, 110), -80), "glow", "#FF9A3C90");
        Wear(Add(Mesh.Quad, Look.Plain, blade, new(254, 191), -62), "crescent", "#FFA648EB");
        Wear(Add(Mesh.Quad, Look.Plain, blade, new(254, 191), -62), "crescent.core", "#FFFCF0");
        Sparks(hit, 62, "#FFD7A4", 16, 3);
        Light(hit, 35, "#FFE0A0B2");
    }

    void Spell(Vector2 mage, Vector2 staff)
    {
        Light(staff, 72, "#5FC8FFD8");
        for (int i = 0; i < 5; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 5 + .4f);
            Light(mage + new Vector2(cos * 86, i % 2 * 46 - sin * 49), 15, "#9FE6FFF2");
        }
    }

    void Light(Vector2 at, float radius, string color) => Wear(Add(Mesh.Quad, Look.Additive, at, new(radius * 2), 0), "glow", color);

    void Sparks(Vector2 at, float reach, string color, int count, int seed)
    {
        var dice = new Random(seed);
        for (int i = 0; i < count; i++)
        {
            float turn = -dice.NextSingle(), away = reach * (.35f + .65f * dice.NextSingle()), size = 2 + 5 * dice.NextSingle();
            var (sin, cos) = MathF.SinCos(turn * MathF.Tau);
            Add(Mesh.Disc, Look.Additive, at + new Vector2(cos, sin * .8f) * away, new Vector2(5.2f, 1.1f) * size, turn * 360).Color = Maths.Color(color);
        }
    }

    // Each lies over those before it.
    Material Add(Mesh mesh, Look look, Vector2 at, Vector2 size, float turn)
    {
        var shape = new SceneObject("effect", _air) { Position = new(at, 0), Angles = new(0, 0, turn), Scale = new(size, 1) }.Add<MeshRenderer>();
        shape.Mesh = mesh;
        shape.Shared = [new(look) { Queue = _queue++ }];
        return shape.Shared[0];
    }
}
