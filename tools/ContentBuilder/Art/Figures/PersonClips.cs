using static Willowgate.ContentBuilder.Art.Figures.Clip;

namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>What the right hand carries decides how a person stands and strikes.</summary>
enum Grip { Empty, Blade, Pole, Whisk }

/// <summary>All animation clips of people, as formulas of angles over time.</summary>
static partial class PersonClips
{
    /// <summary>Scene units a second at which feet do not slide.</summary>
    public const float WalkSpeed = 2, RunSpeed = 4;

    /// <summary>How far a rider is lifted off the ground; the saddles of all mounts are equally high.</summary>
    public const float Saddle = .44f;

    static readonly Stride s_walk = new(WalkSpeed, .56f, .17f, .29f, .05f), s_run = new(RunSpeed, .5f, .20f, .24f, .06f);

    public static Clip[] For(Grip grip) =>
    [
        new("idle", 2.4f, (pose, t) => Stand(pose, grip, t)) { Loop = true },
        new("present", 2.4f, (pose, t) => Present(pose, grip, t)) { Loop = true },
        new("walk", s_walk.Seconds, (pose, t) => Step(pose, grip, s_walk, t), new(.02f, "Sound"), new(.52f, "Sound")) { Loop = true },
        new("run", s_run.Seconds, (pose, t) => Step(pose, grip, s_run, t), new(.02f, "Sound"), new(.52f, "Sound")) { Loop = true },
        new("fight", 1.2f, (pose, t) => Fight(pose, grip, t)) { Loop = true },
        .. Casts(grip),
        new("hit", .25f, (pose, t) => Flinch(pose, grip, t), new ClipEvent(.9f, "HitOver")),
        new("death", .7f, (pose, t) => Die(pose, grip, t), new ClipEvent(.98f, "DeadOver")),
        new("grow", 1, (pose, t) => Cheer(pose, grip, t)),
        new("wave", 1.6f, (pose, t) => Greet(pose, grip, t)) { Loop = true },
        new("bow", 2.4f, (pose, t) => Bow(pose, grip, t)) { Loop = true },
        new("dance", 2.4f, (pose, t) => Dance(pose, grip, t)) { Loop = true },
        new("reach", .8f, (pose, t) => Reach(pose, grip, t)),
        new("hug", 2.4f, (pose, t) => Hug(pose, grip, t, 0)) { Loop = true },
        new("lift", 2.4f, (pose, t) => Hug(pose, grip, t, 1)) { Loop = true },
        new("kiss", 2.4f, (pose, t) => Hug(pose, grip, t, -1)) { Loop = true },
        new("mount", .6f, (pose, t) => Mount(pose, grip, t), new ClipEvent(.98f, "", "OnMountOver")),
        new("ride", 2.4f, (pose, t) => Ride(pose, grip, Gait.Stand, t)) { Loop = true },
        new("ride.walk", Beast.Horse.Walk.Seconds, (pose, t) => Ride(pose, grip, Gait.Walk, t)) { Loop = true },
        new("ride.run", Beast.Horse.Run.Seconds, (pose, t) => Ride(pose, grip, Gait.Run, t)) { Loop = true },
        new("ride.cast", .45f, RideCast, BeastClips.Cast(.2f, .45f)),
    ];

    /// <summary>The four ways to strike: the first is the career's basic attack.</summary>
    static Clip[] Casts(Grip grip)
    {
        Clip cut = new("", .45f, (pose, t) => Cut(pose, grip, t), BeastClips.Cast(.2f, .45f)),
            back = new("", .45f, BackCut, BeastClips.Cast(.2f, .45f));
        Clip smash = new("", .6f, Smash, BeastClips.Cast(.3f, .55f)), cast = new("", .6f, Throw, BeastClips.Cast(.5f, .55f)),
            call = new("", .8f, Call, BeastClips.Cast(.5f, .55f));
        Clip[] order = grip is Grip.Blade or Grip.Empty ? [cut, back, smash, call] : [cast, call, cut, smash];
        return [.. order.Select((clip, i) => clip with { Name = $"cast{i + 1}" })];
    }

    static void Stand(Pose pose, Grip grip, float t)
    {
        float breath = Wave(t);
        pose.Turn("head", -15 - breath * .6f, Wave(t, .2f) * 1.5f);
        pose.Both("arm", 4, 0, 13 + breath * 1.5f);
        pose.Both("fore", -22);
        pose.Turn("chest", breath);
        pose.Move("root", 0, breath * .004f, 0);
        pose.Turn("cloak", 1.5f + 1.5f * Wave(t, .3f));
        if (grip is Grip.Blade or Grip.Whisk)
            pose.Turn("handR", -48, -34, 78);
        Carry(pose, grip);
    }

    // In windows the camera looks level: the face must not lean back, and the free hand rests on the hip.
    static void Present(Pose pose, Grip grip, float t)
    {
        Stand(pose, grip, t);
        pose.Turn("head", 10, 0, 3);
        pose.Turn("chest", 0, -4, -2);
        pose.Turn("hips", 0, 5, 2);
        if (grip is Grip.Blade or Grip.Empty)
        {
            pose.Turn("armL", 6, 0, 26);
            pose.Turn("foreL", 4, 0, -78);
            // The lit side of the blade faces the player.
            pose.Turn("weapon", 0, 0, -30);
        }
        else
            pose.Turn("foreL", -34, 0, -12);
    }

    // A long pole stays upright beside the hand that holds it.
    static void Carry(Pose pose, Grip grip)
    {
        if (grip != Grip.Pole)
            return;
        pose.Turn("armR", -14, 0, -9);
        pose.Turn("foreR", -18);
        pose.Hold("weapon", -84, 0, 3);
        pose.Move("weapon", 0, -.005f, .02f);
    }

    static void Step(Pose pose, Grip grip, Stride stride, float t)
    {
        bool run = stride.Speed > WalkSpeed;
        float s = Wave(t, .25f - stride.Contact / 2), lean = run ? 13 : 3, arm = run ? 40 : 24;
        float bounce = MathF.Cos((t - stride.Contact / 2) * 2 * MathF.Tau), up = run ? -.022f - .020f * bounce : -.026f + .006f * bounce;
        pose.Move("root", 0, up, 0);
        foreach (var (side, way, late) in (ReadOnlySpan<(string, float, float)>)[("L", 1, 0), ("R", -1, .5f)])
        {
            Leg(pose, side, stride, t + late, up);
            pose.Turn("arm" + side, way * s * arm, 0, way * 14);
        }
        pose.Both("fore", run ? -52 : -26);
        pose.Turn("hips", 0, s * 5);
        pose.Turn("chest", lean, -s * 10);
        pose.Turn("head", -15 - lean, s * 5);
        pose.Turn("skirt", run ? 3 : 0);
        pose.Turn("cloak", lean * 2 + 4, 0, s * 4);
        Carry(pose, grip);
    }

    // The foot comes down on its heel, stands flat, and leaves over the toes.
    static void Leg(Pose pose, string side, Stride stride, float t, float up)
    {
        const float Heel = -.04f, Toe = .11f, Sole = .052f;
        var (stands, passed) = stride.At(t);
        var (ahead, lift) = stride.Foot(t);
        float pitch = stands ? Curve(passed, 0, -16, .3f, 0, .5f, 0, 1, 52) : Curve(passed, 0, 52, .3f, 44, 1, -16);
        var (sin, cos) = MathF.SinCos(pitch * MathF.PI / 180);
        float pivot = pitch > 0 ? Toe : Heel;
        var ankle = new Vector2(ahead + pivot - (pivot * cos - Sole * sin), lift + .008f + Sole * cos + pivot * sin);
        var (thigh, shin) = Stride.Reach(new(0, -.165f), new(0, -.155f), ankle - new Vector2(0, .38f + up), 1);
        pose.Turn("leg" + side, thigh);
        pose.Turn("shin" + side, shin);
        pose.Turn("foot" + side, pitch - thigh - shin);
    }

    // Sets the lower foot on the ground.
    static void Feet(Pose pose)
    {
        var worlds = pose.Worlds();
        float lowest = float.MaxValue;
        foreach (string foot in (ReadOnlySpan<string>)["footL", "footR"])
            foreach (float z in (ReadOnlySpan<float>)[-.04f, .11f])
                lowest = MathF.Min(lowest, Vector3.Transform(new(0, -.052f, z), worlds[Skeleton.Person[foot]]).Y);
        pose.Move("root", 0, .008f - lowest, 0);
    }

    static void Bend(Pose pose, float left, float right, float spread = 5)
    {
        pose.Both("leg", 0, 0, spread);
        foreach (var (side, bend) in (ReadOnlySpan<(string, float)>)[("L", left), ("R", right)])
        {
            pose.Turn("leg" + side, -bend);
            pose.Turn("shin" + side, bend * 1.7f);
            pose.Turn("foot" + side, -bend * .7f);
        }
    }

    static void Fight(Pose pose, Grip grip, float t)
    {
        float breath = Wave(t);
        pose.Turn("head", -17, 16);
        Bend(pose, 24 + breath * 2, 12 + breath * 2, 9);
        pose.Turn("legR", 20);
        pose.Turn("hips", 4, -8);
        pose.Turn("chest", 5 + breath * 1.5f, -10);
        pose.Turn("armR", -28 + breath * 2, 0, -24);
        pose.Turn("foreR", -62);
        pose.Turn("armL", -32 - breath * 2, 0, 26);
        pose.Turn("foreL", -58);
        pose.Turn("cloak", 9 + 2 * breath);
        if (grip is Grip.Blade or Grip.Whisk)
            pose.Turn("handR", 26, -14, 0);
        Carry(pose, grip);
        Feet(pose);
    }

    static void Flinch(Pose pose, Grip grip, float t)
    {
        float k = Curve(t, 0, .5f, .3f, 1, 1, .25f);
        pose.Turn("hips", -14 * k);
        pose.Turn("chest", -10 * k, 15 * k);
        pose.Turn("head", -15 + 24 * k);
        pose.Both("arm", -38 * k, 0, 13 + 30 * k);
        pose.Both("fore", -22 - 20 * k);
        pose.Turn("legL", 4 * k);
        pose.Turn("legR", 34 * k);
        pose.Turn("shinR", 10 * k);
        pose.Turn("cloak", -8 * k);
        Feet(pose);
        Carry(pose, grip);
    }

    // The robes of mages and taoists would lie open on the back.
    static void Die(Pose pose, Grip grip, float t)
    {
        if (grip is Grip.Pole or Grip.Whisk)
            Sink(pose, grip, t);
        else
            Fall(pose, t);
    }

    static void Fall(Pose pose, float t)
    {
        float k = Curve(t, 0, 0, .62f, 1, .76f, .965f, .9f, 1, 1, 1), knees = Curve(t, 0, 0, .3f, 1, .8f, .25f, 1, .2f);
        pose.Turn("root", -86 * k);
        pose.Move("root", 0, .15f * k, .30f * k);
        pose.Both("arm", -50 * knees, 0, 13 + 50 * k);
        pose.Both("fore", -22);
        pose.Both("leg", -24 * knees, 0, 14 * k);
        pose.Both("shin", 46 * knees);
        pose.Turn("head", -15 + 30 * k, 18 * k);
        pose.Turn("cloak", -6 * k);
        pose.Turn("handR", 82 * k);
    }

    // To the knees, then forward over them.
    static void Sink(Pose pose, Grip grip, float t)
    {
        float kneel = Curve(t, 0, 0, .45f, 1, .55f, .96f, .65f, 1, 1, 1), fold = Curve(t, 0, 0, .3f, .1f, .78f, 1, .88f, .95f, 1, 1);
        pose.Move("root", 0, -.27f * kneel, -.08f * kneel);
        pose.Turn("hips", 60 * fold);
        pose.Both("leg", -80 * kneel - 60 * fold, 0, 4);
        pose.Both("shin", 160 * kneel);
        pose.Both("foot", 35 * kneel);
        pose.Turn("skirt", -60 * kneel - 60 * fold);
        pose.Turn("chest", 35 * fold);
        pose.Turn("head", -15 + 20 * fold, 14 * fold);
        pose.Turn("cloak", -25 * fold);
        pose.Turn("armL", 4 - 150 * fold, 0, 13 + 20 * fold);
        pose.Turn("armR", 4 - 130 * fold, 0, -13 - 30 * fold);
        pose.Both("fore", -22 + 10 * fold);
        if (grip == Grip.Pole)
            pose.Hold("weapon", -84 * (1 - fold), -30 * fold, 3);
        else
            pose.Turn("handR", 50 * fold);
    }
}
