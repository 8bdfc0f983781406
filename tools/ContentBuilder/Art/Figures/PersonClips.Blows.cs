using static Willowgate.ContentBuilder.Art.Figures.Clip;

namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Attack and cast clips of people.</summary>
static partial class PersonClips
{
    static void Lunge(Pose pose)
    {
        pose.Turn("legL", -32, 0, 3);
        pose.Turn("shinL", 28);
        pose.Turn("footL", 2);
        pose.Turn("legR", 30, 0, -3);
        pose.Turn("shinR", 14);
        pose.Turn("footR", -20);
        pose.Turn("skirt", 2);
        pose.Turn("cloak", 28);
        Feet(pose);
    }

    static void Cut(Pose pose, Grip grip, float t)
    {
        float k = Curve(t, 0, 0, .15f, -.06f, .5f, 1, .8f, 1.04f, 1, .96f);
        // The butt of a pole must pass the hip.
        pose.Turn("armR", -165 + 120 * k, -10, grip == Grip.Pole ? -32 : -25 + 30 * k);
        pose.Turn("foreR", -55 + 45 * k);
        pose.Turn("chest", 4 + 12 * k, -28 + 60 * k);
        pose.Turn("head", -19 - 12 * k, 20 - 52 * k);
        pose.Turn("armL", 25, 0, 42);
        pose.Turn("foreL", -60);
        Lunge(pose);
    }

    static void BackCut(Pose pose, float t)
    {
        float k = Curve(t, 0, 0, .15f, -.06f, .5f, 1, .8f, 1.04f, 1, .96f);
        pose.Turn("armR", -64 - 28 * k, 0, 62 - 128 * k);
        pose.Turn("foreR", -62 + 54 * k);
        pose.Turn("handR", 0, 0, -80);
        pose.Turn("chest", 8, 34 - 66 * k);
        pose.Turn("head", -22, -30 + 58 * k);
        pose.Turn("armL", 20, 0, 30 + 20 * k);
        pose.Turn("foreL", -50);
        Lunge(pose);
    }

    static void Smash(Pose pose, float t)
    {
        float k = Curve(t, 0, 0, .32f, -.1f, .56f, 1, .85f, 1.03f, 1, .95f), leap = Curve(t, 0, 0, .3f, 1, .56f, 0, 1, 0);
        pose.Both("arm", -172 + 118 * k, 0, 30 - 30 * k);
        pose.Both("fore", -40 + 26 * k);
        pose.Turn("chest", -14 + 40 * k);
        pose.Turn("head", -4 - 34 * k);
        Bend(pose, 20 + 26 * k, 20 + 26 * k, 8);
        pose.Turn("cloak", 12 + 34 * k);
        Feet(pose);
        pose.Move("root", 0, .16f * leap, 0);
    }

    static void Throw(Pose pose, float t)
    {
        // The free hand thrusts the spell forward, then the arms open wide.
        float k = Curve(t, 0, 0, .28f, -.25f, .52f, 1, 1, 1), open = Curve(t, .58f, 0, .88f, 1, 1, 1);
        pose.Turn("armR", -62, 0, -66);
        pose.Turn("foreR", -24);
        pose.Turn("handR", 0, -38);
        pose.Turn("armL", -30 - 52 * k + 15 * open, 0, 58 - 30 * k + 34 * open);
        pose.Turn("foreL", -80 + 72 * k - 6 * open);
        pose.Turn("chest", -6 + 10 * k - 9 * open, 14 - 30 * k + 16 * open);
        pose.Turn("head", -15 - 6 * k + 6 * open, -12 + 26 * k - 14 * open);
        Bend(pose, 14 + 8 * k - 18 * open, 4);
        pose.Turn("skirt", -3);
        pose.Turn("cloak", 14 + 10 * k);
        Feet(pose);
        pose.Move("root", 0, .025f * open, 0);
    }

    static void Call(Pose pose, float t)
    {
        float k = Curve(t, 0, 0, .5f, 1, .85f, 1, 1, .8f);
        pose.Both("arm", -40 - 105 * k, 0, 40 - 8 * k);
        pose.Both("fore", -50 + 36 * k);
        // Outwards, away from the face.
        pose.Hold("weapon", -84, -15, 3);
        pose.Turn("chest", 6 - 14 * k);
        pose.Turn("head", -12 - 12 * k);
        Bend(pose, 16 - 14 * k, 16 - 14 * k);
        pose.Turn("cloak", 6 + 18 * k);
        Feet(pose);
        pose.Move("root", 0, .05f * k, 0);
    }
}
