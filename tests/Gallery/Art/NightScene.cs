namespace Willowgate.Gallery.Art;

/// A fight in the village court when the moon is up.
static class NightScene
{
    // The court's picture has its middle this far behind the point at which the hero stands.
    const float Behind = 1.275f;

    const string Boss = "首领", Task = "!";

    sealed record Unit(string Model, string Moves, string State)
    {
        public float X { get; init; }
        public float Z { get; init; }
        public float Yaw { get; init; }
        public float Height { get; init; }
        public string Name { get; init; } = "";
        public string Color { get; init; } = "#FFFFFF";
        public string Bar { get; init; } = "";
        public float Life { get; init; } = 1;
        public string Guild { get; init; } = "";
        public string Weapon { get; init; } = "";
        public float Size { get; init; } = 1;
        public float At { get; init; }
        public float Back { get; init; }
    }

    static readonly Unit[] s_units =
    [
        new("people/warrior_man_1", "people/blade", "cast1")
        {
            X = 0, Z = 0, Yaw = 38, Height = 1.50f,
            Name = "陆归云", Bar = "friend", Life = .82f, Guild = "青岚会 · 长老", Weapon = "sabre", At = .92f,
        },
        new("people/mage_woman_1", "people/pole", "cast1")
        {
            X = -4, Z = -1, Yaw = 14, Height = 1.55f,
            Name = "顾清禾", Bar = "friend", Life = .94f, Guild = "青岚会", Weapon = "staff", At = .9f,
        },
        new("people/taoist_man_1", "people/whisk", "cast1")
        {
            X = -2, Z = 4, Yaw = 44, Height = 1.45f,
            Name = "松下问童子", Bar = "friend", Life = .71f, Guild = "松风社", Weapon = "whisk", At = .9f,
        },
        new("beasts/red_wolf", "beasts", "cast1")
        {
            X = 4, Z = 0, Yaw = -64, Height = 1.42f,
            Name = "赤鬃狼王", Color = "#FFB08A", Bar = "health", Life = .46f, Guild = Boss, Size = 1.34f, At = .38f, Back = .18f,
        },
        new("beasts/grey_wolf", "beasts", "walk") { X = -7, Z = 4, Yaw = 70, Height = .98f, Name = "灰鬃狼", Color = "#FFD9C8", Bar = "health", At = .5f },
        new("beasts/grey_wolf", "beasts", "idle") { X = 5, Z = 5, Yaw = -78, Height = .98f, Name = "灰鬃狼", Color = "#FFD9C8", Bar = "health", Life = .63f },
        new("people/bone_digger", "people/blade", "hit")
        {
            X = 2, Z = 5, Yaw = -48, Height = 1.30f,
            Name = "守墓骨兵", Color = "#FFD9C8", Bar = "health", Life = .28f, At = .4f,
        },
        new("people/storekeeper", "people/empty", "idle") { X = -6, Z = -2, Yaw = 6, Height = 1.42f, Name = "百宝商人", Color = "#FFE08A", Guild = Task },
        new("people/guard", "people/pole", "idle") { X = 3, Z = -5, Yaw = -8, Height = 1.62f, Name = "守门卫士", Color = "#FFE08A" },
        new("mounts/horse", "beasts", "walk") { X = 9, Z = -1, Yaw = -60, Height = 1.95f, At = .45f },
        new("people/villager", "people/empty", "ride.walk") { X = 9, Z = -1, Yaw = -60, Height = 1.95f, Name = "小满", Bar = "friend", At = .45f },
    ];

    [Scene("art-night", World = true, Seconds = .25f)]
    static void Night(SceneObject stage)
    {
        Put.Mark(stage, Assets.Load<Texture>("night"), 0, 0, 1920 / 144f, 7.5f / MathF.Sin(35 * MathF.PI / 180)).Shared[0].Queue = 1100;
        Space.Light = Light.Read("#8794DC #7E7CC0 #C4D6FF");
        foreach (var unit in s_units)
            Stand(stage, unit);
    }

    static void Stand(SceneObject stage, Unit unit)
    {
        var figure = Put.Figure(stage, unit.Model, unit.X, unit.Z + Behind, unit.Yaw, unit.Moves, unit.State);
        figure.Scale *= unit.Size;
        // Who leaps has set out behind its place.
        figure.Position -= unit.Back * new Vector3(float.SinPi(unit.Yaw / 180), 0, float.CosPi(unit.Yaw / 180));
        var moves = figure.Get<Animator>()!;
        moves.Play(unit.State, unit.At);
        moves.Speed = 0;
        if (unit.Weapon.Length > 0)
            Put.Hang(figure, "weapon", "weapons/" + unit.Weapon);
        if (unit.Name.Length == 0)
            return;
        var sign = Assets.Load<Template>("Gallery/ArtSign")!.Clone(Put.Sign(stage, unit.X, unit.Z + Behind, unit.Height));
        var name = sign.Child("name")!.Get<Label>()!;
        (name.Text, name.Color) = (unit.Name, Maths.Color(unit.Color));
        if (unit.Guild is Boss or Task)
            sign.Child(unit.Guild == Boss ? "boss" : "task")!.Active = true;
        else
            sign.Child("guild")!.Get<Label>()!.Text = unit.Guild;
        if (unit.Guild == Boss)
        {
            var bar = sign.Child("bar")!.Get<Sprite>()!;
            (bar.Width, bar.Height) = (138, 17);
            sign.Child("boss")!.Position = new(-name.Width / 2 - 27, 24, 0);
        }
        sign.Child("bar")!.Active = unit.Bar.Length > 0;
        if (unit.Bar.Length == 0)
        {
            sign.Position = new(0, -21, 0);
            return;
        }
        sign.Child("bar/fill")!.Get<Sprite>()!.Picture = "fill." + unit.Bar;
        sign.Child("bar")!.Get<Slider>()!.Value = unit.Life;
    }
}
