using System.Numerics;

namespace Engine;

/// <summary>Puts the interface into draw calls, the lowest first.</summary>
static class UiDrawing
{
    /// <summary>Nothing of this frame's interface was drawn.</summary>
    public static bool IsEmpty { get; set; }

    /// <summary>Something of this frame's interface was drawn whose picture is not on the GPU yet.</summary>
    public static bool LacksPictures { get; set; }

    public static void Fill(DrawList into, UiRoot root, in Frustum frustum)
    {
        foreach (var sheet in Panels.Sheets)
        {
            var panel = sheet.Panel;
            if ((sheet.IsEmpty && sheet.Models.Count == 0) || panel.Root != root || panel.WholeAlpha is not (> 0 and var alpha))
                continue;
            if (panel.CutRect(out var cut) && (cut.Width <= 0 || cut.Height <= 0))
                continue;
            Fill(into, sheet, root.OnPixels(panel.Owner), alpha, cut);
            if (sheet.Models.Count > 0)
                Visuals.Fill(into, sheet.Models, alpha, cut, frustum);
        }
    }

    static void Fill(DrawList into, Sheet sheet, in Matrix4x4 matrix, float alpha, Rect cut)
    {
        var canvas = sheet.Canvas;
        for (int batch = 0; batch < canvas.Batches; batch++)
        {
            int first = canvas.FirstOf(batch), count = canvas.EndOf(batch) - first;
            if (count == 0)
                continue;
            ref var call = ref into.Add();
            call.Mesh = sheet.Mesh;
            call.First = first * 6;
            call.Count = count * 6;
            call.Matrix = matrix;
            (call.Color, call.Scissor) = (new(1, 1, 1, alpha), cut);
            var textures = canvas.TexturesOf(batch);
            for (int i = 0; i < textures.Length; i++)
            {
                call.Textures[i] = Textures.Of(textures[i]);
                LacksPictures |= textures[i] is { Gpu: 0 };
            }
            IsEmpty = false;
        }
    }
}
