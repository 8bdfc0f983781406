using System.Numerics;

namespace Engine;

/// <summary>Panels in the world, such as name plates and health bars. They are batched into few draw calls.</summary>
static class Signs
{
    static ulong[] s_keys = new ulong[64];
    static Sheet[] s_order = new Sheet[64];

    /// <summary>Screen pixels per unit of a world panel.</summary>
    public static float PixelsPerUnit(SceneObject at)
    {
        if (Camera.For(at) is not { } camera)
            return 1;
        var matrix = at.Matrix;
        float unit = new Vector3(matrix.M11, matrix.M12, matrix.M13).Length();
        return unit * camera.PixelsPerUnit(camera.WorldToView(at.WorldPosition).Z);
    }

    /// <summary>Adds what a camera sees of them: by depth, then far to near.</summary>
    public static void Fill(DrawList into, in Frustum frustum)
    {
        int count = 0;
        foreach (var panel in Panels.Signs)
        {
            var at = panel.Owner.WorldPosition;
            foreach (var sheet in panel.Sheets)
            {
                if (sheet.IsEmpty || !frustum.Camera.Sees(sheet.Layer) || !frustum.Intersects(at, panel.Reach))
                    continue;
                if (count == s_keys.Length)
                {
                    Array.Resize(ref s_keys, count * 2);
                    Array.Resize(ref s_order, count * 2);
                }
                s_keys[count] = (ulong)(uint)(panel.Depth - int.MinValue) << 32 | Visuals.FarFirst(frustum.Distance(at));
                s_order[count++] = sheet;
            }
        }
        Array.Sort(s_keys, s_order, 0, count);
        for (int i = 0; i < count; i++)
            if (s_order[i].Panel.WholeAlpha is > 0 and var alpha)
                Add(into, s_order[i].Canvas, OnPixels(s_order[i].Panel.Owner.Matrix, frustum), alpha);
        Array.Clear(s_order, 0, count);
    }

    /// <summary>Glyphs are rasterised for whole pixels, so the panel snaps to them.</summary>
    static Matrix4x4 OnPixels(Matrix4x4 place, in Frustum frustum)
    {
        var seen = Vector3.Transform(place.Translation, frustum.View);
        float pixel = 1 / frustum.Camera.PixelsPerUnit(seen.Z);
        var whole = new Vector3(MathF.Round(seen.X / pixel) * pixel, MathF.Round(seen.Y / pixel) * pixel, seen.Z);
        place.Translation += Vector3.Transform(whole - seen, frustum.Camera.Owner.WorldRotation);
        return place;
    }

    static void Add(DrawList into, Canvas canvas, in Matrix4x4 place, float alpha)
    {
        Span<int> textures = stackalloc int[TextureSlots.Count];
        Span<byte> slots = stackalloc byte[TextureSlots.Count];
        for (int batch = 0; batch < canvas.Batches; batch++)
        {
            int first = canvas.FirstOf(batch), count = canvas.EndOf(batch) - first;
            if (count == 0)
                continue;
            var pictures = canvas.TexturesOf(batch);
            for (int i = 0; i < pictures.Length; i++)
                textures[i] = Textures.Of(pictures[i]);
            var from = canvas.Vertices.Slice(first * 4, count * 4);
            var to = into.Quads(count, MaterialKind.Plain, test: false, textures[..pictures.Length], slots);
            for (int i = 0; i < to.Length; i++)
            {
                ref var corner = ref to[i];
                corner = from[i];
                corner.Position = Vector3.Transform(corner.Position, place);
                corner.Slot = slots[corner.Slot];
                if (alpha < 1)
                    corner.Color = corner.Color & 0xFFFFFF | (uint)((corner.Color >> 24) * alpha) << 24;
            }
        }
    }
}
