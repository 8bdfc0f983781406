using System.Text;
using System.Xml;
using System.Xml.Linq;

namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Which state each pose of the game leads to. The game sets the values of one pose and clears those of all others.</summary>
static class Animators
{
    const string Fade = "0.08";

    /// <summary>A state, its clip, and the values that lead there, "|" between two ways; a state without any is played by name.</summary>
    readonly record struct Row(string State, string Clip, string When, params ClipEvent[] Events)
    {
        public float Speed { get; init; } = 1;
    }

    // A mount's gait is a flag, that of all others the amount "move".
    static readonly Row[] s_all =
    [
        new("idle", "idle", "idle"),
        new("walk", "walk", "move>=50 and not move>=100|walk"),
        new("run", "run", "move>=100|run"),
        new("ZS01_FightIdle", "fight", ""),
        new("hit", "hit", "hit"),
        new("dead", "death", "dead"),
        new("grow", "grow", "grow"),
    ];

    static readonly Row[] s_people =
    [
        .. s_all,
        new("uiidle", "present", "uiidle"),
        new("cast1", "cast1", "skill and skillType=1"),
        new("cast2", "cast2", "skill and skillType=2"),
        new("cast3", "cast3", "skill and skillType=3"),
        new("cast4", "cast4", "skill and skillType=4"),
        new("gesture1", "wave", "intimate_state_open and intimate=1"),
        new("gesture2", "bow", "intimate_state_open and intimate=2"),
        new("gesture3", "dance", "intimate_state_open and intimate=3"),
        new("gesture4", "reach", "intimate_state_open and intimate=4", new ClipEvent(.98f, "", "HugAnimPlay")),
        new("gesture5", "reach", "intimate_state_open and intimate=5", new ClipEvent(.98f, "", "PrincessHugAnimPlay")),
        new("gesture6", "reach", "intimate_state_open and intimate=6", new ClipEvent(.98f, "", "KissAnimPlay")),
        new("hug", "hug", "intimate_state_open_two and intimateType>=1 and not intimateType>=2"),
        new("lift", "lift", "intimate_state_open_two and intimateType>=2 and not intimateType>=3"),
        new("kiss", "kiss", "intimate_state_open_two and intimateType>=3"),
        new("shangma", "mount", "shangma"),
        new("ride", "ride", "zuo_qi_idle"),
        new("ride.walk", "ride.walk", "zuo_qi_walk"),
        new("ride.run", "ride.run", "zuo_qi_run"),
        new("ride.cast", "ride.cast", "skill and skillType=-1"),
        new("qima_fight_idle", "ride", ""),
    ];

    static readonly Row[] s_beasts =
    [
        .. s_all,
        new("uiidle", "idle", "uiidle"),
        new("cast1", "cast1", "skill and skillType=1"),
        new("cast2", "cast2", "skill and skillType=2"),
        new("cast3", "cast1", "skill and skillType=3"),
        new("cast4", "cast2", "skill and skillType=4"),
    ];

    static readonly Row[] s_wings = [new("idle", "idle", "idle"), new("move", "move", "move>=50")];

    /// <summary>`pace`: how many scene units a second they run when their feet do not slide. They walk half as fast.</summary>
    public static byte[] ForPeople(string clips, IReadOnlyList<Clip> known, float pace = PersonClips.RunSpeed) =>
        Write(clips, known, [.. s_people.Select(row => row.State switch { "walk" => At(row, pace / 2), "run" => At(row, pace), _ => row })]);

    public static byte[] ForBeasts(IReadOnlyList<Clip> known) => Write("", known, s_beasts);
    public static byte[] ForWings(IReadOnlyList<Clip> known) => Write("", known, s_wings);

    // Slow figures play the walk clip in the run state.
    static Row At(Row row, float pace)
    {
        bool walks = pace < (PersonClips.WalkSpeed + PersonClips.RunSpeed) / 2;
        return row with { Clip = walks ? "walk" : "run", Speed = pace / (walks ? PersonClips.WalkSpeed : PersonClips.RunSpeed) };
    }

    static byte[] Write(string model, IReadOnlyList<Clip> known, Row[] rows)
    {
        var file = new XElement("animator");
        if (model != "")
            file.SetAttributeValue("model", model);
        foreach (var row in rows)
        {
            var clip = known.First(clip => clip.Name == row.Clip);
            var state = new XElement("state", new XAttribute("name", row.State), new XAttribute("clip", row.Clip));
            if (row.Speed != 1)
                state.SetAttributeValue("speed", row.Speed);
            if (!clip.Loop)
                state.SetAttributeValue("once", "true");
            foreach (var happens in (ClipEvent[])[.. clip.Events, .. row.Events])
                state.Add(new XElement("event", new XAttribute("at", happens.At), new XAttribute("call", happens.Call),
                    new XAttribute("text", happens.Text)));
            file.Add(state);
        }
        foreach (var row in rows)
            foreach (string when in row.When.Split('|', StringSplitOptions.RemoveEmptyEntries))
                file.Add(new XElement("rule", new XAttribute("to", row.State), new XAttribute("when", when), new XAttribute("fade", Fade)));
        // an attack that nothing follows returns to the combat stance
        string casts = string.Join(';', rows.Where(row => row.State.StartsWith("cast", StringComparison.Ordinal)).Select(row => row.State));
        if (casts != "")
            file.Add(new XElement("rule", new XAttribute("from", casts), new XAttribute("to", "ZS01_FightIdle"), new XAttribute("when", "not skill"),
                new XAttribute("after", 1), new XAttribute("fade", Fade)));
        using var text = new MemoryStream();
        var form = new XmlWriterSettings { Encoding = new UTF8Encoding(false), Indent = true, NewLineChars = "\n", OmitXmlDeclaration = true };
        using (var writer = XmlWriter.Create(text, form))
            file.Save(writer);
        return text.ToArray();
    }
}
