using System.Numerics;

namespace Engine;

/// <summary>All visuals of the world: culled, sorted and submitted for each camera.</summary>
static class Visuals
{
    const int Solid = 2000, Clear = 3000;

    static readonly List<Visual> s_all = [];
    static ulong[] s_keys = new ulong[512];
    static (Visual Of, int Part)[] s_parts = new (Visual, int)[512];
    static bool s_stale;

    /// <summary>Figures drawn in this frame.</summary>
    public static int Figures;

    /// <summary>So many figures begin a crowd, and so few end it.</summary>
    const int Crowd = 24, Thin = 16;

    /// <summary>The crowd threshold is reached, so figures use their low-detail meshes.</summary>
    public static bool IsCrowded { get; private set; }

    public static void Reset() => IsCrowded = false;

    public static void Add(Visual visual)
    {
        s_all.Add(visual);
        s_stale = true;
    }

    public static void Remove(Visual visual) => s_all.Remove(visual);

    /// <summary>The order of the tree has changed somewhere.</summary>
    public static void Reorder() => s_stale = true;

    /// <summary>Adds what a world camera sees: ground and decals in tree order, then opaque objects, then transparent ones far to near.
    /// Returns how many of the calls lie on the ground.</summary>
    public static int Fill(DrawList into, in Frustum frustum)
    {
        int count = 0;
        bool sorted = true;
        for (int i = 0; i < s_all.Count; i++)
        {
            var visual = s_all[i];
            if (!frustum.Camera.Sees(visual.Owner.Layer) || visual.IsInterface || !visual.IsSeen(frustum))
                continue;
            visual.SeenIn = Clock.Frame;
            for (int part = 0; part < visual.PartCount; part++)
            {
                int queue = visual.QueueOf(part);
                Take(visual, part, (ulong)(uint)queue << 32 | (queue < Clear ? (uint)i : FarFirst(frustum.Distance(visual.Centre))),
                    ref count);
                sorted &= count == 1 || s_keys[count - 1] >= s_keys[count - 2];
            }
        }
        if (!sorted)
            Array.Sort(s_keys, s_parts, 0, count);
        int ground = 0;
        for (int i = 0; i < count; i++)
        {
            // Decals, which change, stay apart from the ground, which does not.
            if (i > 0 && s_keys[i - 1] >> 32 is < Solid and var queue && s_keys[i] >> 32 != queue)
                into.Part();
            s_parts[i].Of.Draw(into, s_parts[i].Part, frustum);
            if (s_keys[i] >> 32 < Solid)
                ground = into.Count;
        }
        Array.Clear(s_parts, 0, count);
        return ground;
    }

    /// <summary>Adds the figures of one panel: by queue, else in the order they come; they hide each
    /// other, but nothing of other panels.</summary>
    public static void Fill(DrawList into, List<Visual> models, float alpha, Rect scissor, in Frustum frustum)
    {
        int first = into.Count, count = 0;
        foreach (var visual in models)
        {
            if (!visual.IsSeen(frustum))
                continue;
            visual.SeenIn = Clock.Frame;
            for (int part = 0; part < visual.PartCount; part++)
                Take(visual, part, (ulong)(uint)visual.QueueOf(part) << 32 | (uint)count, ref count);
        }
        Array.Sort(s_keys, s_parts, 0, count);
        into.Part();
        for (int i = 0; i < count; i++)
            s_parts[i].Of.Draw(into, s_parts[i].Part, frustum);
        into.Part();
        Array.Clear(s_parts, 0, count);
        for (int i = first; i < into.Count; i++)
        {
            ref var call = ref into[i];
            (call.ClearsDepth, call.Scissor, call.Shadow) = (i == first, scissor, default);
            call.Color.W *= alpha;
            if (alpha < 1 && call.Material == MaterialKind.Lit)
                call.Material = MaterialKind.SeeThrough;
        }
    }

    static void Take(Visual visual, int part, ulong key, ref int count)
    {
        if (count == s_keys.Length)
        {
            Array.Resize(ref s_keys, count * 2);
            Array.Resize(ref s_parts, count * 2);
        }
        s_keys[count] = key;
        s_parts[count++] = (visual, part);
    }

    /// <summary>Before any camera draws: brings the tree order up to date.</summary>
    public static void Settle()
    {
        if (!s_stale)
            return;
        s_stale = false;
        foreach (var visual in s_all)
            visual.FindPlace();
        s_all.Sort(static (a, b) => SceneObject.InTree(a.Owner, b.Owner));
    }

    /// <summary>A sort key that decreases with the distance.</summary>
    public static uint FarFirst(float distance) => uint.MaxValue - (uint)Math.Clamp((distance + 10000) * 10000, 0, uint.MaxValue);

    /// <summary>After all cameras: notifies those that have come into view or left it.</summary>
    public static void End()
    {
        IsCrowded = Figures > (IsCrowded ? Thin : Crowd);
        Figures = 0;
        for (int i = 0; i < s_all.Count; i++)
            s_all[i].SetInView(s_all[i].SeenIn == Clock.Frame);
    }
}
