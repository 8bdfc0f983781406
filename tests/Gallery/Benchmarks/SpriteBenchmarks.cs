using System.Diagnostics;
using Raylib_cs;

namespace Willowgate.Gallery;

/// What widgets cost when all of them change, and when none does.
static class SpriteBenchmarks
{
    const int Sprites = 16000, Atlases = 4, Side = 32, Frames = 60;

    /// Where a sprite is in a frame, in pixels from the middle.
    static Vector2 Place(int sprite, int frame) => new((sprite * 7 + frame) % 1240 - 620, (sprite * 13 + frame) % 680 - 340);

    /// The same picture twice: from widgets that all move each frame, and quad by quad with the window library's own call.
    [Benchmark("draw", Window = true)]
    static void Draw(Bench bench)
    {
        var sprites = Show();
        var own = Measure(frame =>
        {
            for (int i = 0; i < Sprites; i++)
                sprites[i].Position = new(Place(i, frame) * 1.5f, 0);
            Panels.Settle();
        }, () => App.Step());
        App.Reset();

        var textures = new Texture2D[Atlases];
        for (int i = 0; i < Atlases; i++)
            textures[i] = Raylib.LoadTextureFromImage(Raylib.GenImageColor(Side, Side, Color.White));
        // Room for all of them, so that nothing is drawn before the end of the frame.
        var room = Rlgl.LoadRenderBatch(1, Sprites + 1);
        unsafe
        {
            Rlgl.SetRenderBatchActive(&room);
        }
        Rlgl.DisableDepthTest();
        var theirs = Measure(frame =>
        {
            Raylib.BeginDrawing();
            Raylib.ClearBackground(Color.DarkGreen);
            for (int i = 0; i < Sprites; i++)
            {
                var at = Place(i, frame);
                Raylib.DrawTexturePro(textures[i / (Sprites / Atlases)], new(0, 0, Side, Side),
                    new(at.X + 640, at.Y + 360, Side, Side), new(Side / 2, Side / 2), 0, Color.White);
            }
        }, Raylib.EndDrawing);

        Bench.Tell("quad by quad", theirs.Own, "ms");
        bench.Count("own work for 16,000 changing sprites", own.Own, theirs.Own / 3, "ms");
        bench.Count("until the picture is shown", own.Whole, theirs.Whole, "ms");
    }

    /// The work on the main thread and the whole frame, each in its best time: other programs only ever add to it.
    static (double Own, double Whole) Measure(Action<int> work, Action show)
    {
        double[] own = new double[Frames], whole = new double[Frames];
        for (int frame = -Frames; frame < Frames; frame++)
        {
            long begun = Stopwatch.GetTimestamp();
            work(frame + Frames);
            long worked = Stopwatch.GetTimestamp();
            show();
            if (frame >= 0)
                (own[frame], whole[frame]) = (Stopwatch.GetElapsedTime(begun, worked).TotalMilliseconds, Stopwatch.GetElapsedTime(begun).TotalMilliseconds);
        }
        return (own.Min(), whole.Min());
    }

    static SceneObject[] Show()
    {
        var stage = Stage.Build(world: false);
        var atlases = new Atlas[Atlases];
        for (int i = 0; i < Atlases; i++)
        {
            atlases[i] = new() { Texture = new(Side, Side) { Filter = Filter.Point } };
            atlases[i].Texture!.SetPixels(Enumerable.Repeat((byte)255, Side * Side * 4).ToArray());
            atlases[i].Pictures.Add(new() { Name = "tile", Rect = new(0, 0, Side, Side) });
            atlases[i].Changed();
        }
        var sprites = new SceneObject[Sprites];
        for (int i = 0; i < Sprites; i++)
        {
            sprites[i] = new("sprite", stage);
            var sprite = sprites[i].Add<Sprite>();
            (sprite.Atlas, sprite.Picture, sprite.Width, sprite.Height) = (atlases[i / (Sprites / Atlases)], "tile", Side * 3 / 2, Side * 3 / 2);
        }
        return sprites;
    }
}
