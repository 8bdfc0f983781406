namespace Willowgate.Gallery.Art;

/// <summary>Figures in the poses of a fight, in the light of the moon.</summary>
static class NightScene
{
    // The court's picture has its middle this far behind the point at which the hero stands.
    const float Behind = 1.275f;

    sealed record Unit(string Model, string Moves, string State)
    {
        public float X { get; init; }
        public float Z { get; init; }
        public float Yaw { get; init; }
        public string Weapon { get; init; } = "";
        public float Size { get; init; } = 1;
        public float At { get; init; }
        public float Back { get; init; }
    }

    static readonly Unit[] s_units =
    [
        new("people/warrior_man_1", "people/blade", "cast1") { X = 0, Z = 0, Yaw = 38, Weapon = "sabre", At = .92f },
        new("people/mage_woman_1", "people/pole", "cast1") { X = -4, Z = -1, Yaw = 14, Weapon = "staff", At = .9f },
        new("people/taoist_man_1", "people/whisk", "cast1") { X = -2, Z = 4, Yaw = 44, Weapon = "whisk", At = .9f },
        new("beasts/red_wolf", "beasts", "cast1") { X = 4, Z = 0, Yaw = -64, Size = 1.34f, At = .38f, Back = .18f },
        new("beasts/grey_wolf", "beasts", "walk") { X = -7, Z = 4, Yaw = 70, At = .5f },
        new("beasts/grey_wolf", "beasts", "idle") { X = 5, Z = 5, Yaw = -78 },
        new("people/bone_digger", "people/blade", "hit") { X = 2, Z = 5, Yaw = -48, At = .4f },
        new("people/storekeeper", "people/empty", "idle") { X = -6, Z = -2, Yaw = 6 },
        new("people/guard", "people/pole", "idle") { X = 3, Z = -5, Yaw = -8 },
        new("mounts/horse", "beasts", "walk") { X = 9, Z = -1, Yaw = -60, At = .45f },
        new("people/villager", "people/empty", "ride.walk") { X = 9, Z = -1, Yaw = -60, At = .45f },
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
        // A leaping figure starts behind its position.
        figure.Position -= unit.Back * new Vector3(float.SinPi(unit.Yaw / 180), 0, float.CosPi(unit.Yaw / 180));
        var moves = figure.Get<Animator>()!;
        moves.Play(unit.State, unit.At);
        moves.Speed = 0;
        if (unit.Weapon.Length > 0)
            Put.Hang(figure, "weapon", "weapons/" + unit.Weapon);
    }
}
