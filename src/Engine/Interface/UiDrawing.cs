using System.Numerics;

namespace Engine;

/// Puts the interface into draw calls, the lowest first.
static class UiDrawing
{
    public static void AddCalls(UiRoot root, List<DrawCall> calls)
    {
        foreach (var sheet in Panels.Sheets)
        {
            var panel = sheet.Panel;
            if (sheet.IsEmpty || panel.Root != root || panel.WholeAlpha is not (> 0 and var alpha))
                continue;
            if (panel.CutRect(out var cut) && (cut.Width <= 0 || cut.Height <= 0))
                continue;
            AddCalls(sheet, root.OnPixels(panel.Owner), alpha, cut, calls);
        }
    }

    public static void AddCalls(Sheet sheet, in Matrix4x4 matrix, float alpha, Rect cut, List<DrawCall> calls)
    {
        var canvas = sheet.Canvas;
        for (int batch = 0; batch < canvas.Batches; batch++)
        {
            int first = canvas.FirstOf(batch), count = canvas.EndOf(batch) - first;
            if (count == 0)
                continue;
            var call = new DrawCall
            {
                Mesh = sheet.Mesh, First = first * 6, Count = count * 6, Matrix = matrix, Look = Look.Plain,
                Color = new(1, 1, 1, alpha), Cut = cut,
            };
            var textures = canvas.TexturesOf(batch);
            for (int i = 0; i < textures.Length; i++)
                call.Textures[i] = Textures.Of(textures[i]);
            calls.Add(call);
        }
    }
}
