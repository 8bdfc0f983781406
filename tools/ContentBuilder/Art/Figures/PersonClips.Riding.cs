using static Willowgate.ContentBuilder.Art.Figures.Clip;

namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Riding clips: the rider follows the mount's back.</summary>
static partial class PersonClips
{
    static void Saddled(Pose pose)
    {
        pose.Move("root", 0, Saddle, 0);
        pose.Turn("head", -15);
        pose.Both("leg", -52, 0, 44);
        pose.Both("shin", 60, 0, -16);
        pose.Both("foot", -8);
        // Cloth is gathered up on the saddle.
        pose.Turn("skirt", -8);
        pose.Move("skirt", 0, .075f, 0);
        // A robe parts over the saddle and hangs down to the stirrups.
        pose.Hold("hemL", 0, 0, -8);
        pose.Hold("hemR", 0, 0, 8);
    }

    static void Ride(Pose pose, Grip grip, Gait gait, float t)
    {
        var (up, lean) = BeastClips.Saddle(Beast.Horse, gait, t);
        Saddled(pose);
        pose.Move("root", 0, up, 0);
        pose.Turn("hips", lean);
        pose.Turn("chest", (gait == Gait.Run ? 14 : 2) - lean * 1.4f);
        pose.Turn("head", gait == Gait.Run ? -10 : 0);
        pose.Turn("armL", -42 + up * 200, 0, 8);
        pose.Turn("foreL", -38);
        pose.Turn("armR", -30 + up * 200, 0, -14);
        pose.Turn("foreR", -48);
        pose.Turn("cloak", gait switch { Gait.Stand => 24, Gait.Walk => 28, _ => 46 } + up * 200);
        if (grip is Grip.Blade or Grip.Whisk)
            pose.Turn("handR", -38, -30, 40);
        Carry(pose, grip);
    }

    static void RideCast(Pose pose, float t)
    {
        float k = Curve(t, 0, 0, .15f, -.06f, .5f, 1, .8f, 1.04f, 1, .96f);
        Saddled(pose);
        pose.Turn("armR", -165 + 120 * k, -10, -25 - 10 * k);
        pose.Turn("foreR", -55 + 45 * k);
        pose.Turn("chest", 4 + 14 * k, -24 + 30 * k);
        pose.Turn("head", -4 - 10 * k, 16 - 24 * k);
        pose.Turn("armL", -42, 0, 8);
        pose.Turn("foreL", -38);
    }

    static void Mount(Pose pose, Grip grip, float t)
    {
        float k = Curve(t, 0, 0, .15f, 0, .8f, 1, 1, 1), up = MathF.Sin(MathF.PI * Math.Clamp(t / .9f, 0, 1));
        pose.Move("root", 0, Saddle * k + .14f * up, 0);
        pose.Turn("head", -15);
        pose.Both("leg", -58 * k, 0, 34 * k);
        pose.Both("shin", 66 * k);
        pose.Both("arm", 4 - 46 * up, 0, 13 + 40 * up);
        pose.Both("fore", -22 - 16 * k);
        pose.Turn("cloak", 20 * up);
        Carry(pose, grip);
    }
}
