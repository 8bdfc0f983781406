using static Willowgate.ContentBuilder.Art.Figures.Clip;

namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Gesture clips, solo and paired.</summary>
static partial class PersonClips
{
    static void Cheer(Pose pose, Grip grip, float t)
    {
        float k = Curve(t, 0, 0, .25f, 1, .75f, 1, 1, 0), hop = MathF.Max(0, MathF.Sin((t - .15f) / .7f * MathF.Tau)) * .16f;
        pose.Both("arm", 4 - 150 * k, 0, 13 + 18 * k);
        pose.Both("fore", -22);
        pose.Turn("head", -15 - 10 * k);
        Bend(pose, 14 * k - 60 * hop, 14 * k - 60 * hop);
        Feet(pose);
        pose.Move("root", 0, t is > .15f and < .85f ? hop : 0, 0);
        Carry(pose, grip);
    }

    static void Greet(Pose pose, Grip grip, float t)
    {
        float k = Curve(t, 0, 0, .2f, 1, .8f, 1, 1, 0);
        Stand(pose, grip, t);
        pose.Turn("armL", -20 * k, 0, 118 * k);
        pose.Turn("foreL", -20 * k, 0, 24 * k * Wave(t * 3));
        pose.Turn("head", 0, 8 * k, 6 * k);
    }

    static void Bow(Pose pose, Grip grip, float t)
    {
        float k = Curve(t, 0, 0, .25f, 1, .5f, 1, .75f, 0, 1, 0);
        pose.Turn("hips", 16 * k);
        pose.Turn("chest", 26 * k);
        pose.Turn("head", -15 + 22 * k);
        // A blade is lowered; the hand that has a pole stays at the side.
        float right = grip == Grip.Pole ? 0 : k;
        pose.Turn("armL", 4 - 66 * k, 0, 13 - 30 * k);
        pose.Turn("foreL", -22 - 48 * k);
        pose.Turn("armR", 4 - 66 * right, 0, 30 * right - 13);
        pose.Turn("foreR", -22 - 48 * right);
        if (grip is Grip.Blade or Grip.Whisk)
            pose.Hold("weapon", -18 + 58 * k);
        pose.Both("leg", -16 * k);
        Feet(pose);
        Carry(pose, grip);
    }

    static void Dance(Pose pose, Grip grip, float t)
    {
        float s = Wave(t), twice = Wave(t * 2);
        pose.Turn("root", 0, 360 * t);
        pose.Turn("hips", 0, 0, 7 * s);
        pose.Turn("chest", 0, 0, -11 * s);
        pose.Turn("head", -15, 0, 6 * s);
        pose.Turn("armL", -30, 0, 92 + 34 * s);
        pose.Turn("armR", -30, 0, -92 + 34 * s);
        pose.Both("fore", -24 + 10 * twice);
        Bend(pose, 12 + 12 * s, 12 - 12 * s);
        pose.Turn("skirt", 0, 0, 5 * s);
        Feet(pose);
        Carry(pose, grip);
    }

    static void Reach(Pose pose, Grip grip, float t)
    {
        float k = Curve(t, 0, 0, .9f, 1, 1, 1);
        pose.Turn("head", -15);
        pose.Both("arm", 4 - 74 * k, 0, 13 + 20 * k);
        pose.Both("fore", -22 + 8 * k);
        pose.Turn("chest", 5 * k);
        Carry(pose, grip);
    }

    // An embrace: 0 a hug, 1 the other lifted up, -1 a kiss.
    static void Hug(Pose pose, Grip grip, float t, float lift)
    {
        float breath = Wave(t);
        pose.Turn("head", -15 + (lift < 0 ? 12 : 4), 0, lift > 0 ? 0 : 10 + breath * 2);
        pose.Turn("chest", lift > 0 ? -8 : 7 + breath, 0, breath * 1.5f);
        pose.Both("arm", lift > 0 ? -52 : -72, 0, lift > 0 ? 6 : -4);
        pose.Both("fore", lift > 0 ? -46 : -30, lift > 0 ? 0 : -30);
        // No weapon stands before a face: a pole lies level behind the other's back, all others point down.
        pose.Hold("weapon", grip == Grip.Pole ? 12 : 115);
        Bend(pose, 4, 4);
        Feet(pose);
    }
}
