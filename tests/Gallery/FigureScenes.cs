namespace Willowgate.Gallery;

/// <summary>All figures, each from another side; they turn, and cycle through their animations.</summary>
static class FigureScenes
{
    // The weapon that each armed figure holds.
    static readonly Dictionary<string, string> s_weapons = new()
    {
        ["warrior_man_1"] = "sabre", ["warrior_woman_1"] = "sabre", ["warrior_man_2"] = "broadsword", ["warrior_woman_2"] = "crescent",
        ["mage_man_1"] = "staff", ["mage_woman_1"] = "staff", ["mage_man_2"] = "moon_staff", ["mage_woman_2"] = "flame_staff",
        ["taoist_man_1"] = "whisk", ["taoist_woman_1"] = "sword", ["taoist_man_2"] = "fan", ["taoist_woman_2"] = "whisk",
    };

    // One state for each clip.
    static readonly string[] s_moves = ["idle", "walk", "run", "ZS01_FightIdle", "cast1", "cast2", "hit", "dead", "grow"],
        s_onFoot = [.. s_moves, "cast3", "cast4", "gesture1", "gesture2", "gesture3", "gesture4", "hug", "lift", "kiss"],
        s_riding = ["shangma", "ride", "ride.walk", "ride.run", "ride.cast"];

    static readonly string[] s_close =
    [
        "beasts/holy_fox", "beasts/holy_kirin", "beasts/holy_deer", "beasts/grey_wolf",
        "beasts/gold_wolf", "mounts/horse", "mounts/kirin", "mounts/stag",
    ];

    /// <summary>All built figures, so that a new recipe appears here automatically.</summary>
    static string[] Made(string kind) =>
        [.. Files.List(Path.Combine(Files.Content, "templates", kind)).Select(file => Path.GetFileNameWithoutExtension(file)).Order(StringComparer.Ordinal)];

    [Scene("people", World = true, Seconds = 1.2f)]
    static void People(SceneObject stage)
    {
        string[] people = Made("people");
        for (int i = 0; i < people.Length; i++)
        {
            var person = Person(stage, people[i], s_onFoot, i, Spot(i, people.Length, 12));
            if (people[i] == "mage_woman_2")
                Hang(person, "wing", "wings/heron");
        }
    }

    [Scene("riders", World = true, Seconds = 1.2f)]
    static void Riders(SceneObject stage)
    {
        foreach (var (i, name) in s_weapons.Keys.Order(StringComparer.Ordinal).Index())
            Hang(Person(stage, name, s_riding, i, new(i % 4 * 3 - 4.5f, 0, i / 4 * 4 - 2.7f)), "mount", "mounts/horse");
    }

    [Scene("beasts", World = true, Seconds = 1.2f)]
    static void Beasts(SceneObject stage)
    {
        string[] beasts = [.. Made("beasts").Select(name => "beasts/" + name), .. Made("mounts").Select(name => "mounts/" + name)];
        for (int i = 0; i < beasts.Length * 2; i++)
            Place(stage, beasts[i / 2], s_moves, i, Spot(i, beasts.Length * 2, 8));
    }

    /// <summary>In rows that fill the picture.</summary>
    static Vector3 Spot(int number, int count, int columns) =>
        new((number % columns + .5f) * 12.8f / columns - 6.4f, 0, (number / columns + .5f) * 12.4f / ((count - 1) / columns + 1) - 5.4f);

    /// <summary>As windows show them.</summary>
    [Scene("beasts-close", Seconds = .2f)]
    static void Close(SceneObject stage)
    {
        foreach (var (i, name) in s_close.Index())
        {
            var at = new Vector3(i % 4 * 440 - 680, i / 4 * -530 + 100, -300);
            var place = new SceneObject(name, stage) { Position = at, Angles = new(0, 140, 0), Scale = new(150) };
            Assets.Load<Template>(name)!.Clone(place);
        }
    }

    static SceneObject Person(SceneObject stage, string name, string[] states, int number, Vector3 place)
    {
        var person = Place(stage, "people/" + name, states, number, place);
        if (s_weapons.TryGetValue(name, out string? weapon))
            Hang(person, "weapon", "weapons/" + weapon);
        return person;
    }

    static SceneObject Place(SceneObject stage, string template, string[] states, int number, Vector3 place)
    {
        var spot = new SceneObject(template, stage) { Position = place };
        var figure = Assets.Load<Template>(template)!.Clone(spot);
        (figure.Angles, figure.Scale) = (new(180, 180, 0), new(.44f));
        var table = spot.Add<Turntable>();
        (table.Number, table.States) = (number, states);
        return figure;
    }

    static void Hang(SceneObject figure, string joint, string template) => Assets.Load<Template>(template)!.Clone(figure.Child(joint));
}

/// <summary>Turns its figure by an eighth every two seconds and plays the next of its states; a mount below it goes along.</summary>
public sealed class Turntable : Component
{
    public int Number;
    public string[] States = [];

    protected override void OnStart()
    {
        Show();
        Every(2, 2, () =>
        {
            Number++;
            Show();
        });
    }

    void Show()
    {
        // Now and then a side is skipped, or a state would always meet the same ones.
        Owner.Angles = new(0, (Number + Number / (States.Length * 8)) * 45, 0);
        var moves = Owner.Below<Animator>()!;
        string state = States[Number % States.Length];
        moves.Play(state);
        moves.Owner.Child("mount")?.Below<Animator>()?.Play(state switch { "ride.walk" => "walk", "ride.run" => "run", _ => "idle" });
    }
}
