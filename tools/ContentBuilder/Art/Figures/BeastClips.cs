using static Willowgate.ContentBuilder.Art.Figures.Clip;

namespace Willowgate.ContentBuilder.Art.Figures;

enum Gait { Stand, Walk, Run }

/// <summary>All animation clips of beasts and mounts.</summary>
static class BeastClips
{
    // Which phase of its cycle each leg is at: in a walk opposite legs go together, in a gallop the pairs follow each other.
    static readonly (string Leg, float Trot, float Gallop)[] s_legs = [("foreL", 0, 0), ("foreR", .5f, .11f), ("hindL", .5f, .52f), ("hindR", 0, .62f)];

    public static Clip[] For(Beast beast) =>
    [
        new("idle", 2.4f, (pose, t) => Stand(pose, beast, t)) { Loop = true },
        new("walk", beast.Walk.Seconds, (pose, t) => Step(pose, beast, Gait.Walk, t)) { Loop = true },
        new("run", beast.Run.Seconds, (pose, t) => Step(pose, beast, Gait.Run, t)) { Loop = true },
        new("fight", 1, (pose, t) => Threaten(pose, beast, t)) { Loop = true },
        new("cast1", .5f, (pose, t) => Bite(pose, beast, t), Cast(.2f, .45f)),
        new("cast2", .9f, (pose, t) => Howl(pose, beast, t), Cast(.4f, .5f)),
        new("hit", .25f, (pose, t) => Flinch(pose, beast, t), new ClipEvent(.9f, "HitOver")),
        new("death", .7f, (pose, t) => Fall(pose, beast, t), new ClipEvent(.98f, "DeadOver")),
        new("grow", 1, (pose, t) => Hop(pose, beast, t)),
    ];

    public static ClipEvent[] Cast(float leaves, float hits) => [new(leaves, "SkillCast"), new(hits, "Hit"), new(.95f, "EnterFightIdle")];

    /// <summary>How a beast's back rises and leans, measured on a horse; a mount's rider goes with it. It is low where legs must reach far, and in a gallop it
    /// rocks: forward over the fore legs, back over the hind legs.</summary>
    public static (float Up, float Lean) Saddle(Beast beast, Gait gait, float t)
    {
        float middle = gait switch { Gait.Walk => beast.Walk.Contact / 2, Gait.Run => beast.Run.Contact / 2 - .055f, _ => 0 };
        float rock = MathF.Cos((t - middle) * MathF.Tau), beat = MathF.Cos((t - middle) * 2 * MathF.Tau);
        return gait switch
        {
            Gait.Stand => (Wave(t) * .004f, 0),
            Gait.Walk => (.008f * beat - .042f, 0),
            _ => (-.02f * beat - .042f, 6 * rock),
        };
    }

    static void Stand(Pose pose, Beast beast, float t)
    {
        pose.Move("root", 0, Saddle(beast, Gait.Stand, t).Up, 0);
        pose.Turn("neck", Wave(t) * 2, Wave(t, .15f) * 4);
        pose.Turn("head", Wave(t, .3f) * 3, Wave(t, .2f) * 5);
        pose.Turn("tail", Wave(t, .4f) * 3, Wave(t * (beast.IsHorse ? 1 : 2)) * (beast.IsHorse ? 9 : 12));
    }

    static void Step(Pose pose, Beast beast, Gait gait, float t)
    {
        bool run = gait == Gait.Run;
        var stride = run ? beast.Run : beast.Walk;
        var (up, lean) = Saddle(beast, gait, t);
        up *= beast.Leg / Beast.Horse.Leg;
        pose.Move("root", 0, up, 0);
        pose.Turn("root", lean);
        foreach (var (leg, trot, gallop) in s_legs)
        {
            bool fore = leg.StartsWith("fore", StringComparison.Ordinal);
            var (ahead, lift) = stride.Foot(t + (run ? gallop : trot));
            float hip = beast.Tall - .03f + up + (fore ? -1 : 1) * beast.Long * .74f * MathF.Sin(lean * MathF.PI / 180);
            var foot = beast.Foot(fore);
            var (upper, lower) = Stride.Reach(new(-foot.Z, -beast.Leg * .5f), new(foot.Z, foot.Y), new(ahead, lift + Beast.Sole - hip), fore ? 1 : -1);
            pose.Turn(leg, upper - lean);
            pose.Turn(Low(leg), lower);
        }
        pose.Turn("neck", (run ? 10 : 3) - lean * .8f + Wave(t * (run ? 1 : 2)) * 3);
        pose.Turn("head", -lean * .4f);
        pose.Turn("tail", run ? (beast.IsHorse ? 40 : -28) + lean * 1.5f : 4, Wave(t) * 9);
    }

    static void Threaten(Pose pose, Beast beast, float t)
    {
        float breath = Wave(t);
        Crouch(pose, beast, 20 + breath * 2);
        pose.Turn("neck", 14 + breath * 2);
        pose.Turn("head", -10);
        pose.Turn("jaw", 10 + breath * 4);
        pose.Turn("tail", -14, Wave(t, .3f) * 6);
    }

    static string Low(string leg) => leg[..^1] + "Low" + leg[^1];

    // Bends all legs by this angle; the feet stay on the ground.
    static void Crouch(Pose pose, Beast beast, float angle)
    {
        foreach (var (leg, _, _) in s_legs)
        {
            pose.Turn(leg, -angle);
            pose.Turn(Low(leg), angle * 2);
        }
        pose.Move("root", 0, -beast.Leg * (1 - MathF.Cos(angle * MathF.PI / 180)), 0);
    }

    static void Bite(Pose pose, Beast beast, float t)
    {
        float crouch = Curve(t, 0, 0, .18f, 1, .32f, 0, 1, 0), leap = Curve(t, .15f, 0, .45f, 1, .62f, .9f, 1, 0);
        float jaw = Curve(t, 0, 0, .3f, 1, .42f, 1, .5f, .1f, 1, 0);
        Crouch(pose, beast, 26 * crouch);
        pose.Turn("root", -17 * leap + 6 * crouch);
        pose.Move("root", 0, .10f * leap, .16f * leap - .08f * crouch);
        pose.Both("fore", -57 * leap);
        pose.Both("hind", 52 * leap);
        pose.Turn("neck", -10 * jaw + 14 * leap);
        pose.Turn("head", -8 * jaw);
        pose.Turn("jaw", 34 * jaw);
        pose.Turn("tail", -16 * leap);
    }

    static void Howl(Pose pose, Beast beast, float t)
    {
        float k = Curve(t, 0, 0, .4f, 1, .8f, 1, 1, 0);
        pose.Turn("neck", -26 * k);
        pose.Turn("head", -24 * k);
        pose.Turn("jaw", 26 * k);
        pose.Turn("root", -5 * k);
        pose.Both("fore", 5 * k);
        pose.Both("hind", 5 * k);
        pose.Turn("tail", 14 * k);
    }

    static void Flinch(Pose pose, Beast beast, float t)
    {
        float k = Curve(t, 0, .5f, .3f, 1, 1, .2f);
        Crouch(pose, beast, 16 * k);
        pose.Move("root", 0, 0, -.06f * k);
        pose.Turn("neck", -16 * k, 16 * k);
        pose.Turn("head", 10 * k, 10 * k);
        pose.Turn("tail", 20 * k);
    }

    static void Fall(Pose pose, Beast beast, float t)
    {
        float k = Curve(t, 0, 0, .62f, 1, .76f, .96f, .9f, 1, 1, 1), knees = Curve(t, 0, 0, .3f, 1, 1, .15f);
        pose.Turn("root", 0, 0, 86 * k);
        pose.Move("root", -.10f * k, -(beast.Tall - beast.Thick * 1.02f) * k, 0);
        pose.Both("fore", -26 * knees);
        pose.Both("hind", 18 * knees);
        pose.Both("foreLow", 36 * knees);
        pose.Both("hindLow", 20 * knees);
        pose.Turn("neck", 12 * k);
        pose.Turn("jaw", 10 * k);
        pose.Turn("tail", 16 * k);
    }

    static void Hop(Pose pose, Beast beast, float t)
    {
        float hop = MathF.Max(0, MathF.Sin((t - .1f) / .8f * MathF.Tau * 1.5f)) * (t is > .1f and < .9f ? 1 : 0);
        pose.Move("root", 0, .14f * hop, 0);
        pose.Turn("root", -10 * hop);
        pose.Both("fore", -24 * hop);
        pose.Both("hind", 20 * hop);
        pose.Turn("head", -12 * hop);
        pose.Turn("tail", 0, Wave(t * 4) * 16);
    }
}
