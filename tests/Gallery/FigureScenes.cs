namespace Willowgate.Gallery;

/// All figures, each from another side; they turn, and go from one movement to the next.
static class FigureScenes
{
    static readonly string[] s_people =
    [
        "warrior_man_1", "warrior_woman_1", "warrior_man_2", "warrior_woman_2", "mage_man_1", "mage_woman_1", "mage_man_2", "mage_woman_2",
        "taoist_man_1", "taoist_woman_1", "taoist_man_2", "taoist_woman_2", "plain_man", "plain_woman", "stranger", "storekeeper",
        "villager", "elder", "guard", "bone_digger", "bone_thrower", "training_dummy",
    ];

    static readonly string[] s_weapons =
        ["sabre", "sabre", "broadsword", "crescent", "staff", "staff", "moon_staff", "flame_staff", "whisk", "sword", "fan", "whisk"];

    [Scene("people", World = true, Seconds = 1.2f)]
    static void People(SceneObject stage)
    {
        for (int i = 0; i < s_people.Length; i++)
        {
            var person = Place(stage, "people/" + s_people[i], i, new(i % 8 * 1.6f - 5.6f, 0, i / 8 * 3.9f - 2.7f));
            if (i < s_weapons.Length)
                Hang(person, "weapon", "weapons/" + s_weapons[i]);
            if (s_people[i] == "mage_woman_2")
                Hang(person, "wing", "wings/heron");
        }
    }

    [Scene("beasts", World = true, Seconds = 1.2f)]
    static void Beasts(SceneObject stage)
    {
        string[] beasts = ["beasts/wolf_cub", "beasts/grey_wolf", "beasts/pale_wolf", "mounts/horse"];
        for (int i = 0; i < 32; i++)
            Place(stage, beasts[i / 8], i, new(i % 8 * 1.6f - 5.6f, 0, i / 8 * 3.1f - 4.4f));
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
