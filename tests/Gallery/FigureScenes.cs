namespace Willowgate.Gallery;

/// All figures, each from another side; they turn, and go from one movement to the next.
static class FigureScenes
{
    // What some hold in the right hand.
    static readonly Dictionary<string, string> s_weapons = new()
    {
        ["warrior_man_1"] = "sabre", ["warrior_woman_1"] = "sabre", ["warrior_man_2"] = "broadsword", ["warrior_woman_2"] = "crescent",
        ["mage_man_1"] = "staff", ["mage_woman_1"] = "staff", ["mage_man_2"] = "moon_staff", ["mage_woman_2"] = "flame_staff",
        ["taoist_man_1"] = "whisk", ["taoist_woman_1"] = "sword", ["taoist_man_2"] = "fan", ["taoist_woman_2"] = "whisk",
    };

    /// All that were made: a new text is a new figure here.
    static string[] Made(string kind) =>
        [.. Files.List(Path.Combine(Files.Content, "templates", kind)).Select(file => Path.GetFileNameWithoutExtension(file)).Order(StringComparer.Ordinal)];

    [Scene("people", World = true, Seconds = 1.2f)]
    static void People(SceneObject stage)
    {
        string[] people = Made("people");
        for (int i = 0; i < people.Length; i++)
        {
            var person = Place(stage, "people/" + people[i], i, new(i % 8 * 1.6f - 5.6f, 0, i / 8 * 3.9f - 2.7f));
            if (s_weapons.TryGetValue(people[i], out string? weapon))
                Hang(person, "weapon", "weapons/" + weapon);
            if (people[i] == "mage_woman_2")
                Hang(person, "wing", "wings/heron");
        }
    }

    [Scene("beasts", World = true, Seconds = 1.2f)]
    static void Beasts(SceneObject stage)
    {
        string[] beasts = [.. Made("beasts").Select(name => "beasts/" + name), .. Made("mounts").Select(name => "mounts/" + name)];
        for (int i = 0; i < beasts.Length * 8; i++)
            Place(stage, beasts[i / 8], i, new(i % 8 * 1.6f - 5.6f, 0, (i / 8 + .5f) * 12.4f / beasts.Length - 6));
    }

    static SceneObject Place(SceneObject stage, string template, int number, Vector3 place)
    {
        var spot = new SceneObject(template, stage) { Position = place };
        var figure = Assets.Load<Template>(template)!.Clone(spot);
        (figure.Angles, figure.Scale) = (new(180, 180, 0), new(.44f));
        spot.Add<Turntable>().Number = number;
        return figure;
    }

    static void Hang(SceneObject figure, string joint, string template) => Assets.Load<Template>(template)!.Clone(figure.Child(joint));
}

/// Turns its figure by an eighth every two seconds and plays the next state of its animator.
public sealed class Turntable : Component
{
    static readonly string[] s_states =
        ["idle", "walk", "run", "ZS01_FightIdle", "cast1", "cast2", "cast3", "cast4", "hit", "dead", "grow", "gesture1", "gesture2", "gesture3"];

    public int Number;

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
        Owner.Angles = new(0, Number * 45, 0);
        Owner.Below<Animator>()?.Play(s_states[Number % s_states.Length]);
    }
}
