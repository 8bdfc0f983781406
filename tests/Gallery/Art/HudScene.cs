namespace Willowgate.Gallery.Art;

/// The study of the main screen: a fight in the village court under the real interface.
static class HudScene
{
    // The court's picture has its middle this far behind the point at which the hero stands.
    const float Behind = 1.275f;

    sealed record Unit(string Model, string Moves, string State, float X, float Z, float Yaw, float Height,
        string Name = "", string Color = "#FFFFFF", string Bar = "", float Life = 1, string Guild = "", string Weapon = "", float Size = 1);

    static readonly Unit[] s_units =
    [
        new("people/warrior_man_1", "people/blade", "cast1", 0, 0, 38, 1.50f, "陆归云", "#FFFFFF", "friend", .82f, "青岚会 · 长老", "sabre"),
        new("people/mage_woman_1", "people/pole", "cast1", -4, -1, 14, 1.55f, "顾清禾", "#FFFFFF", "friend", .94f, "青岚会", "staff"),
        new("people/taoist_man_1", "people/whisk", "cast1", -2, 4, 44, 1.45f, "松下问童子", "#FFFFFF", "friend", .71f, "松风社", "whisk"),
        new("beasts/wolf_cub", "beasts", "cast1", 4, 0, -64, 1.42f, "赤鬃狼王", "#FFB08A", "health", .46f, "首领", "", 1.34f),
        new("beasts/grey_wolf", "beasts", "run", -7, 4, 70, .98f, "灰鬃狼", "#FFD9C8", "health"),
        new("beasts/grey_wolf", "beasts", "idle", 5, 5, -78, .98f, "灰鬃狼", "#FFD9C8", "health", .63f),
        new("people/bone_digger", "people/blade", "hit", 2, 5, -48, 1.30f, "守墓骨兵", "#FFD9C8", "health", .28f, "", "sabre"),
        new("people/storekeeper", "people/empty", "idle", -6, -2, 6, 1.42f, "百宝商人", "#FFE08A"),
        new("people/guard", "people/pole", "idle", 3, -5, -8, 1.62f, "守门卫士", "#FFE08A"),
        new("mounts/horse", "beasts", "run", 9, -1, -60, 1.95f),
        new("people/plain_woman", "people/empty", "ride.run", 9, -1, -60, 1.95f, "小满", "#FFFFFF", "friend"),
    ];

    static readonly (string Text, float X, float Y, int Size, string Top, string Low, string Edge)[] s_numbers =
    [
        ("暴击 -3562", 356, 180, 46, "#FFF3A6", "#FFA02E", "#6A2414"), ("-1284", 420, 122, 32, "#FFFFFF", "#FFB9A0", "#6A1C1C"),
        ("-906", 228, -148, 32, "#FFFFFF", "#FFB9A0", "#6A1C1C"), ("+420", -95, 48, 32, "#D8FFC0", "#63D46A", "#1C4A2C"),
    ];

    // Each has a painted core and a pale one within: light alone is lost on pale ground.
    static readonly (string Picture, float X, float Y, int Width, int Height, float Turn, string Color)[] s_effects =
    [
        ("glow", 100, 30, 330, 330, 0, "#FF9A3C70"), ("crescent", 64, 24, 270, 206, -62, "#FF9A3C"), ("crescent", 60, 22, 236, 160, -62, "#FFF3C8"),
        ("spark", 150, 18, 120, 120, 20, "#FFD070"), ("spark", 122, 66, 56, 56, 0, "#FFE9A8"), ("glow", -334, 150, 150, 150, 0, "#5FC8FFB0"),
        ("talisman", -92, -122, 34, 48, 14, "#FFFFFF"), ("talisman", -14, -104, 34, 48, -8, "#FFFFFF"), ("talisman", 32, -166, 34, 48, -20, "#FFFFFF"),
    ];

    [Scene("art-hud", World = true, Seconds = .25f)]
    static void Hud(SceneObject stage)
    {
        Put.Mark(stage, Assets.Load<Texture>("village"), 0, 0, 1920 / 144f, 7.5f / MathF.Sin(35 * MathF.PI / 180)).Shared[0].Queue = 1100;
        Ring(stage, "mine", 0, 0, .92f, "#8FF0B0");
        Ring(stage, "target", 4, 0, 1.65f, "#FF5A44");
        Ring(stage, "circle", -4, -1, 1.9f, "#A8E4FF");
        foreach (var unit in s_units)
            Stand(stage, unit);

        var fight = Put.Sign(stage, 0, 0, 0);
        for (int i = 0; i < s_effects.Length; i++)
        {
            var (picture, x, y, width, height, turn, color) = s_effects[i];
            var sprite = Make.At(fight, picture, x, y).Add<Sprite>();
            (sprite.Atlas, sprite.Picture, sprite.Width, sprite.Height, sprite.Depth) = (Assets.Load<Atlas>("Effects"), picture, width, height, i);
            (sprite.Color, sprite.Owner.Angles) = (Maths.Color(color), new(0, 0, turn));
        }

        var view = SceneObject.Find("UI Root/Camera")!;
        var hud = Assets.Load<Template>("Gallery/ArtHud")!.Clone(view);
        Minimap(hud.Child("map/ground")!);
        foreach (var (text, x, y, size, top, low, edge) in s_numbers)
        {
            var number = Make.Text(hud, text, x, y, size, Pivot.Centre, Vector4.One);
            (number.Gradient, number.TopColor, number.BottomColor) = (true, Maths.Color(top), Maths.Color(low));
            (number.Outline, number.OutlineWidth) = (Maths.Color(edge), size / 10f);
        }
    }

    static void Stand(SceneObject stage, Unit unit)
    {
        var figure = Put.Figure(stage, unit.Model, unit.X, unit.Z + Behind, unit.Yaw, unit.Moves, unit.State);
        figure.Scale *= unit.Size;
        if (unit.Weapon.Length > 0)
            Put.Hang(figure, "weapon", "weapons/" + unit.Weapon);
        if (unit.Name.Length == 0)
            return;
        var sign = Assets.Load<Template>("Gallery/ArtSign")!.Clone(Put.Sign(stage, unit.X, unit.Z + Behind, unit.Height));
        var name = sign.Child("name")!.Get<Label>()!;
        (name.Text, name.Color) = (unit.Name, Maths.Color(unit.Color));
        sign.Child("guild")!.Get<Label>()!.Text = unit.Guild;
        sign.Child("bar")!.Active = unit.Bar.Length > 0;
        if (unit.Bar.Length == 0)
            return;
        sign.Child("bar/fill")!.Get<Sprite>()!.Picture = "fill." + unit.Bar;
        sign.Child("bar")!.Get<Slider>()!.Value = unit.Life;
    }

    /// A picture of the atlas of effects on the ground.
    static void Ring(SceneObject stage, string picture, float x, float z, float size, string color)
    {
        var atlas = Assets.Load<Atlas>("Effects")!;
        var (rect, sheet) = (atlas.Find(picture)!.Rect, atlas.Texture!);
        var material = Put.Mark(stage, sheet, x, z + Behind, size, size).Shared[0];
        material.TextureScale = new(rect.Width / sheet.Width, rect.Height / sheet.Height);
        material.TextureOffset = new(rect.X / sheet.Width, 1 - (rect.Y + rect.Height) / sheet.Height);
        material.Color = Maths.Color(color);
    }

    /// The land around the hero, cut round.
    static void Minimap(SceneObject at)
    {
        var disc = at.Add<MeshRenderer>();
        disc.Mesh = Mesh.Disc;
        disc.Shared = [new(Look.Plain) { Texture = Assets.Load<Texture>("village"), TextureScale = new(.5625f, 1), TextureOffset = new(.22f, 0) }];
    }
}
