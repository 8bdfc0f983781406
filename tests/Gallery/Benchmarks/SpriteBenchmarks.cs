using System.Diagnostics;
using Raylib_cs;

namespace Willowgate.Gallery;

/// <summary>What widgets cost when all of them change.</summary>
static class SpriteBenchmarks
{
    const int Sprites = 16000, Atlases = 4, Side = 32, Width = 1920, Height = 1080, Turns = 12, Frames = 10;

    /// <summary>Where a sprite is in a frame, in pixels from the middle.</summary>
    static Vector2 Place(int sprite, int frame) =>
        new((sprite * 7 + frame) % (Width - Side) - (Width - Side) / 2, (sprite * 13 + frame) % (Height - Side) - (Height - Side) / 2);

    /// <summary>Draws the same picture twice: from widgets that all move each frame, and quad by quad with the window library's own call. The driver's part is
    /// left out of the work by doing the same without a window, or by keeping all quads until the end.</summary>
    [Benchmark("draw", Window = true)]
    static void Draw(Bench bench)
    {
        var textures = new Texture2D[Atlases];
        for (int i = 0; i < Atlases; i++)
            textures[i] = Raylib.LoadTextureFromImage(Raylib.GenImageColor(Side, Side, Color.White));
        var room = Rlgl.LoadRenderBatch(1, Sprites + 1);
        unsafe
        {
            Rlgl.SetRenderBatchActive(&room);
        }

        // The two alternate, so that machine load affects both alike.
        var sprites = Show();
        Times widgets = new(), quads = new();
        for (int turn = 0; turn < Turns; turn++)
        {
            widgets.Take(frame => Move(sprites, frame), static () => { });
            Rlgl.DisableDepthTest();
            quads.Take(frame => DrawQuads(textures, frame), static () =>
            {
                Raylib.EndDrawing();
                Raylib.BeginDrawing();
                Raylib.ClearBackground(Color.DarkGreen);
            });
        }
        App.Reset();

        App.Start(new() { Headless = true, Width = Width, Height = Height });
        sprites = Show();
        var alone = new Times();
        for (int turn = 0; turn < Turns; turn++)
            alone.Take(frame => Move(sprites, frame), static () => { });

        Bench.Tell("quad by quad", quads.Work, "ms");
        bench.Count("the main thread's work for 16,000 changing sprites", alone.Work, quads.Work / 3, "ms");
        bench.Count("until the picture is shown", widgets.Whole, quads.Whole, "ms");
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

    /// <summary>The best times of many frames: other programs only ever add to them.</summary>
    sealed class Times
    {
        public double Work { get; private set; } = double.MaxValue;
        public double Whole { get; private set; } = double.MaxValue;

        public void Take(Action<int> work, Action show)
        {
            for (int frame = 0; frame < Frames; frame++)
            {
                long begun = Stopwatch.GetTimestamp();
                work(frame);
                Work = Math.Min(Work, Stopwatch.GetElapsedTime(begun).TotalMilliseconds);
                show();
                Whole = Math.Min(Whole, Stopwatch.GetElapsedTime(begun).TotalMilliseconds);
            }
        }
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
            sprite.Atlas = atlases[i / (Sprites / Atlases)];
            sprite.Picture = "tile";
            sprite.Width = Side;
            sprite.Height = Side;
        }
        return sprites;
    }
}
