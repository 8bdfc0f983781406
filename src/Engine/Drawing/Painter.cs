using System.Numerics;

namespace Engine;

/// <summary>Draws a frame: one pass a camera.</summary>
static class Painter
{
    static readonly DrawList s_calls = new();
    static readonly List<Camera> s_cameras = [];
    static bool s_hasWorld;

    public static void Draw()
    {
        Textures.Begin();
        Visuals.Settle();
        s_cameras.Clear();
        (s_hasWorld, UiDrawing.IsEmpty, UiDrawing.LacksPictures) = (false, true, false);
        foreach (var camera in Camera.All)
        {
            // Few, and nearly always in order already.
            int place = s_cameras.Count;
            while (place > 0 && s_cameras[place - 1].Order > camera.Order)
                place--;
            s_cameras.Insert(place, camera);
        }
        for (int i = 0; i < s_cameras.Count; i++)
            Draw(s_cameras[i], target: 0, Screen.Width, Screen.Height, alone: i == 0);
        if (Screen.Drawn)
            Platform.Renderer.Finish();
        Visuals.End();
        Screen.Hold(UiDrawing.IsEmpty || UiDrawing.LacksPictures || Panels.HasPostponed,
            s_hasWorld && !Screen.IsWorldCovered && !Panels.HasPostponed);
    }

    /// <summary>`alone`: it is the first pass, so it must clear what the last frame left.</summary>
    static void Draw(Camera camera, int target, int width, int height, bool alone = false)
    {
        var part = target == 0 ? camera.Viewport : new Rect(0, 0, 1, 1);
        var frustum = new Frustum(camera, width * part.Width / Math.Max(height * part.Height, 1));
        var pass = new Pass
        {
            Target = target,
            Viewport = part,
            Clear = alone && camera.Clear is Clear.Depth or Clear.Nothing ? Clear.Colour : camera.Clear,
            Colour = camera.Colour,
            View = frustum.View,
            Projection = frustum.Projection,
            Saturation = camera.Saturation,
            Gain = camera.Gain,
            Light = camera.Root is null ? Space.Light : Light.Indoors,
        };
        s_calls.Clear();
        if (camera.Root is { } root)
            UiDrawing.Fill(s_calls, root, frustum);
        else
        {
            pass.Ground = Visuals.Fill(s_calls, frustum);
            Signs.Fill(s_calls, frustum);
            s_hasWorld |= pass.Ground != 0 || s_calls.Count > 0;
        }
        s_calls.Finish();
        if (!Screen.Drawn || (target == 0 && Platform.Window.IsMinimised))
            return;
        Frame.Show();
        Platform.Renderer.Draw(pass, s_calls.Calls);
    }

    /// <summary>What a camera sees, drawn once into a picture of its own.</summary>
    public static Texture Picture(Camera camera, int width, int height)
    {
        byte[] pixels = new byte[width * height * 4];
        int target = Platform.Renderer.Texture(width, height, default, Wrap.Clamp, Filter.Linear);
        bool wasDrawn = Screen.Drawn;
        Screen.Drawn = true;
        Draw(camera, target, width, height);
        Screen.Drawn = wasDrawn;
        Platform.Renderer.Read(pixels, target);
        Platform.Renderer.Free(target);
        var texture = new Texture(width, height);
        texture.SetPixels(pixels);
        return texture;
    }
}
