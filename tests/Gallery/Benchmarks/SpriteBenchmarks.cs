using System.Diagnostics;
using Raylib_cs;

namespace Willowgate.Gallery;

/// What widgets cost when all of them change.
static class SpriteBenchmarks
{
    const int Sprites = 16000, Atlases = 4, Side = 32, Width = 1920, Height = 1080, Frames = 100;

    /// Where a sprite is in a frame, in pixels from the middle.
    static Vector2 Place(int sprite, int frame) =>
        new((sprite * 7 + frame) % (Width - Side) - (Width - Side) / 2, (sprite * 13 + frame) % (Height - Side) - (Height - Side) / 2);

    /// The same picture twice: from widgets that all move each frame, and quad by quad with the window library's own call.
    /// The driver's part is left out of the work by doing the same without a window, or by keeping all quads until the end.
    [Benchmark("draw", Window = true)]
    static void Draw(Bench bench)
    {
        var sprites = Show();
        double shown = Best(frame => Move(sprites, frame), static () => { }).Whole;
        App.Reset();

        var textures = new Texture2D[Atlases];
        for (int i = 0; i < Atlases; i++)
            textures[i] = Raylib.LoadTextureFromImage(Raylib.GenImageColor(Side, Side, Color.White));
        var room = Rlgl.LoadRenderBatch(1, Sprites + 1);
        unsafe
        {
            Rlgl.SetRenderBatchActive(&room);
        }
        Rlgl.DisableDepthTest();
        Raylib.BeginDrawing();
        var quads = Best(frame => DrawQuads(textures, frame), static () =>
        {
            Raylib.EndDrawing();
            Raylib.BeginDrawing();
            Raylib.ClearBackground(Color.DarkGreen);
        });

        App.Start(new() { Headless = true, Width = Width, Height = Height });
        sprites = Show();
        double work = Best(frame => Move(sprites, frame), static () => { }).Work;

        Bench.Tell("quad by quad", quads.Work, "ms");
        bench.Count("the main thread's work for 16,000 changing sprites", work, quads.Work / 3, "ms");
        bench.Count("until the picture is shown", shown, quads.Whole, "ms");
    }

    static void Move(SceneObject[] sprites, int frame)
    {
        for (int i = 0; i < sprites.Length; i++)
            sprites[i].Position = new(Place(i, frame), 0);
        App.Step();
    }

    static void DrawQuads(Texture2D[] textures, int frame)
    {
        for (int i = 0; i < Sprites; i++)
        {
            var at = Place(i, frame);
            Raylib.DrawTexturePro(textures[i / (Sprites / Atlases)], new(0, 0, Side, Side),
                new(at.X + Width / 2, at.Y + Height / 2, Side, Side), new(Side / 2, Side / 2), 0, Color.White);
        }
    }

    /// The best times of many frames: other programs only ever add to them.
    static (double Work, double Whole) Best(Action<int> work, Action show)
    {
        double least = double.MaxValue, whole = double.MaxValue;
        for (int frame = 0; frame < Frames; frame++)
        {
            long begun = Stopwatch.GetTimestamp();
            work(frame);
            least = Math.Min(least, Stopwatch.GetElapsedTime(begun).TotalMilliseconds);
            show();
            whole = Math.Min(whole, Stopwatch.GetElapsedTime(begun).TotalMilliseconds);
        }
        return (least, whole);
    }

    static SceneObject[] Show()
    {
        var stage = Stage.Build(world: false);
        var atlases = new Atlas[Atlases];
        for (int i = 0; i < Atlases; i++)
        {
            atlases[i] = new() { Texture = new(Side, Side) { Filter = Filter.Point } };
            atlases[i].Texture!.SetPixels([.. Enumerable.Repeat((byte)255, Side * Side * 4)]);
            atlases[i].Pictures.Add(new() { Name = "tile", Rect = new(0, 0, Side, Side) });
            atlases[i].Changed();
        }
        var sprites = new SceneObject[Sprites];
        for (int i = 0; i < Sprites; i++)
        {
            sprites[i] = new("sprite", stage);
            var sprite = sprites[i].Add<Sprite>();
            (sprite.Atlas, sprite.Picture, sprite.Width, sprite.Height) = (atlases[i / (Sprites / Atlases)], "tile", Side, Side);
        }
        return sprites;
    }
}
