using System.Numerics;
using Willowgate.ContentBuilder.Art.Figures;
using FigurePose = Willowgate.ContentBuilder.Art.Figures.Pose;
using Skeleton = Willowgate.ContentBuilder.Art.Figures.Skeleton;

namespace Willowgate.Tests.Art;

public sealed class WeaponTests
{
    /// <summary>Heads are large and arms short: a raised or retracted weapon easily clips through the face.</summary>
    [Theory]
    [InlineData("Blade", 0)]
    [InlineData("Whisk", 0)]
    [InlineData("Pole", -.5f)]
    public void No_weapon_clips_through_its_bearer(string grip, float butt)
    {
        const float Tip = .7f, Head = .2f, Chest = .14f;
        var person = Skeleton.Person;
        var faults = new List<string>();
        foreach (var clip in PersonClips.For(Enum.Parse<Grip>(grip)))
            for (float t = 0; t < 1; t += .04f)
            {
                var pose = new FigurePose(person);
                clip.Shape(pose, t);
                var joints = pose.Worlds();
                foreach (var (part, middle, radius) in new[] { ("head", Heads.Middle, Head), ("chest", new(0, .1f, 0), Chest), ("hips", default, Chest) })
                {
                    Matrix4x4.Invert(joints[person["weapon"]], out var held);
                    var seen = Vector3.Transform(middle, joints[person[part]] * held);
                    float away = Vector3.Distance(seen, new(0, 0, Math.Clamp(seen.Z, butt, Tip)));
                    if (away < radius)
                        faults.Add($"{clip.Name} at {t:0.00}: {radius - away:0.00} deep in the {part}");
                }
            }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
