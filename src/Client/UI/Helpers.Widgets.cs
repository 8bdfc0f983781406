namespace Willowgate;

/// <summary>Quality frames, short effects, list resizing.</summary>
public partial class Helpers
{
    const string PlainFrame = "wupin_kuang_2";
    const float BackFrameScale = 0.67f;

    /// <summary>Animated quality frames, from quality 2 on; higher qualities use the last one.</summary>
    static readonly string[] s_frames =
    [
        Frames("kuang_green", "01 02 03 05 06 08 08 10"),
        Frames("kuang_blue", "01 02 03 05 06 08 09 10"),
        Frames("kuang_zise", "01 02 03 05 06 08 09 10"),
        Frames("kuang_gold", "01 02 03 04 05 06 08 09 10"),
        Frames("kuang_cheng", "01 02 03 05 06 08 09 10"),
        Frames("kuang_red", "01 02 03 05 06 08 09 10"),
        Frames("kuang_red", "01 02 03 05 06 07 08 09 10"),
    ];

    public static string QualityFrames(int quality) => s_frames[(int)Math.Min((uint)quality - 2, (uint)s_frames.Length - 1)];

    static string Frames(string name, string numbers) => string.Join('/', numbers.Split(' ').Select(number => $"{name}_{number}"));

    /// <summary>Puts the quality frame around an item's icon: a plain one, or an animated one in front of a plain one.</summary>
    public static void GetQualityIconName(int quality, Sprite sprite, int iconDepth, float scale)
    {
        var frame = sprite.Owner;
        var glint = frame.Get<AnimationExcelController>();
        sprite.Enabled = true;
        if (quality is 0 or 1)
        {
            if (glint is not null)
                glint.Enabled = false;
            sprite.Picture = PlainFrame;
            frame.Scale = Vector3.One;
            if (iconDepth != 0)
                sprite.Depth = iconDepth - 1;
            if (frame.ChildCount > 0)
                frame.Child(frame.ChildCount - 1).Active = false;
            return;
        }
        if (frame.ChildCount > 0)
            frame.Child(frame.ChildCount - 1).Active = true;
        else
            AddBackFrame(sprite, iconDepth);
        glint ??= frame.Add<AnimationExcelController>();
        glint.Enabled = true;
        glint.SwitchSprite(QualityFrames(quality));
        frame.Scale = new(scale);
        if (iconDepth != 0)
            sprite.Depth = iconDepth + 1;
    }

    static void AddBackFrame(Sprite front, int iconDepth)
    {
        var back = new SceneObject("back", front.Owner) { Scale = new(BackFrameScale) }.Add<Sprite>();
        (back.Atlas, back.Picture, back.Depth) = (front.Atlas, PlainFrame, iconDepth - 1);
        (back.Width, back.Height) = (front.Width, front.Height);
    }

    /// <summary>Restarts an effect and hides it after some seconds. Pass the task returned by the previous call, to cancel it.</summary>
    public static TimeTask ShowEffect(SceneObject effect, TimeTask? previous, float seconds)
    {
        effect.Active = false;
        effect.Active = true;
        TimeTaskManager.instance.RemoveTask(previous);
        return TimeTaskManager.instance.AddTask(_ =>
        {
            if (effect.IsAlive)
                effect.Active = false;
        }, seconds, null);
    }

    /// <summary>Seconds until the last particle below an object is gone; -1 when some never end.</summary>
    public static float ParticleSystemLength(SceneObject effect)
    {
        List<Particles> below = [];
        effect.AllBelow(below);
        float longest = 0;
        foreach (var particles in below)
            if (particles is { Enabled: true, Loop: true })
                return -1;
            else if (particles.Enabled)
                longest = Math.Max(longest,
                    particles.Delay + (particles.Rate > 0 ? Math.Max(particles.Duration, particles.Life.Y) : particles.Life.Y));
        return longest;
    }

    /// <summary>Grows or shrinks a list of widgets, copied from the first, to a number. The first stays in any case.</summary>
    public static void Constitute<T>(List<T> list, int needed, bool deleteExcess) where T : Component
    {
        if (list is not [{ } first, ..])
            return;
        while (list.Count < needed)
        {
            var copy = first.Owner.Clone(first.Owner.Parent);
            copy.Name = first.Owner.Name;
            copy.ResetPose();
            list.Add(copy.Get<T>()!);
        }
        while (deleteExcess && list.Count > Math.Max(needed, 1))
        {
            list[^1].Owner.Active = false;
            list[^1].Owner.Destroy();
            list.RemoveAt(list.Count - 1);
        }
    }
}
