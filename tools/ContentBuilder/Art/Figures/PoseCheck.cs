using System.Globalization;
using System.Xml.Linq;

namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Checks that a figure's animator has every state and event that the game uses.</summary>
static class PoseCheck
{
    /// <summary>The values that a pose sets while it clears all others ("name" a flag, "name=3" a number, "name:50" an amount), or ">name" for a state that is
    /// played by its name, and the events that the clip must raise.</summary>
    readonly record struct Row(string Pose, string Values, string Events = "");

    const string Blow = "SkillCast Hit EnterFightIdle";

    static readonly Row[] s_mounts = [new("stand", "idle"), new("walk", "walk"), new("run", "run")];

    static readonly Row[] s_beasts =
    [
        new("stand", "idle"), new("walk", "move:50"), new("run", "move:100"), new("stance", ">ZS01_FightIdle"),
        new("cast 1", "skill skillType=1", Blow), new("cast 2", "skill skillType=2", Blow), new("cast 3", "skill skillType=3", Blow),
        new("cast 4", "skill skillType=4", Blow),
        new("flinch", "hit", "HitOver"), new("fall", "dead", "DeadOver"), new("lying", ">dead"), new("grow", "grow"),
    ];

    static readonly Row[] s_people =
    [
        .. s_beasts,
        new("steps of a walk", "move:50", "Sound"), new("steps of a run", "move:100", "Sound"),
        new("cast in the saddle", "skill skillType=-1", Blow), new("stance in the saddle", ">qima_fight_idle"),
        new("gesture 1", "intimate_state_open intimate=1"), new("gesture 2", "intimate_state_open intimate=2"),
        new("gesture 3", "intimate_state_open intimate=3"),
        new("gesture 4", "intimate_state_open intimate=4", "HugAnimPlay"), new("gesture 5", "intimate_state_open intimate=5", "PrincessHugAnimPlay"),
        new("gesture 6", "intimate_state_open intimate=6", "KissAnimPlay"),
        new("embrace 1", "intimate_state_open_two intimateType:1"), new("embrace 2", "intimate_state_open_two intimateType:2"),
        new("embrace 3", "intimate_state_open_two intimateType:3"),
        new("mounting", "shangma", "OnMountOver"), new("riding", "zuo_qi_idle"), new("riding at a walk", "zuo_qi_walk"), new("riding at a run", "zuo_qi_run"),
        new("in a window", "uiidle"), new("placed in a window", ">uiidle"),
    ];

    /// <summary>Fails the build, naming the figure and what is missing.</summary>
    public static void Run(string kind, string figure, XElement animator)
    {
        foreach (var row in kind switch { "people" => s_people, "mounts" => s_mounts, _ => s_beasts })
        {
            var state = row.Values[0] == '>' ? Named(animator, row.Values[1..]) : Reached(animator, row.Values);
            if (state is null)
                throw new FormatException($"{kind}/{figure}: its animator has no state for \"{row.Pose}\" ({row.Values}).");
            string[] told =
                [.. state.Elements("event").Select(one => (string?)one.Attribute("text") is { Length: > 0 } text ? text : (string)one.Attribute("call")!)];
            foreach (string missing in row.Events.Split(' ', StringSplitOptions.RemoveEmptyEntries).Except(told))
                throw new FormatException($"{kind}/{figure}: the clip \"{(string?)state.Attribute("clip")}\" for \"{row.Pose}\" does not tell \"{missing}\".");
            // The game would take the end of a flinch for a second hit.
            if (row.Events == Blow && told.Contains("HitOver"))
                throw new FormatException($"{kind}/{figure}: \"{row.Pose}\" tells \"HitOver\".");
        }
    }

    static XElement? Named(XElement animator, string? name) => animator.Elements("state").FirstOrDefault(state => (string?)state.Attribute("name") == name);

    static XElement? Reached(XElement animator, string values)
    {
        string[] set = values.Split(' ');
        var rule = animator.Elements("rule").FirstOrDefault(rule =>
            rule.Attribute("from") is null && ((string)rule.Attribute("when")!).Split(" and ").All(when => Holds(when, set)));
        return Named(animator, (string?)rule?.Attribute("to"));
    }

    static bool Holds(string when, string[] set)
    {
        if (when.StartsWith("not ", StringComparison.Ordinal))
            return !Holds(when[4..], set);
        return when.Split(">=") is [var amount, var least]
            ? set.Any(value => value.Split(':') is [var name, var much] && name == amount && Number(much) >= Number(least))
            : set.Contains(when);
    }

    static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
