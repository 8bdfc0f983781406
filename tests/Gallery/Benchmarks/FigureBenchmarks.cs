namespace Willowgate.Gallery;

static class FigureBenchmarks
{
    [Benchmark("figures")]
    static void Figures(Bench bench)
    {
        FillMap();
        bench.Limit("a frame with 160 moving figures", Bench.Time(300, () => App.Step()), 4);
        bench.Count("bytes that it allocates", Bench.Allocated(() => App.Step()), 0);
    }

    /// <summary>The same map in a window, drawn by the driver and by the software rasteriser. The one that the game
    /// picks here must be the faster one.</summary>
    [Benchmark("painting", Window = true)]
    static void Painting(Bench bench)
    {
        var renderer = (GlRenderer)Platform.Renderer;
        bool paints = renderer.PaintsFigures;
        FillMap();
        double Time(bool painted)
        {
            renderer.PaintsFigures = painted;
            return Bench.Time(60, () => App.Step());
        }
        double other = Time(!paints), taken = Time(paints);
        Bench.Tell($"{Device.Graphics}: a frame {Way(!paints)}", other, "ms");
        bench.Count($"a frame {Way(paints)}", taken, other, "ms");
        bench.Count("bytes that it allocates", Bench.Allocated(() => App.Step()), 0);

        static string Way(bool painted) => painted ? "painted by the processor" : "drawn by the driver";
    }

    /// <summary>A full map: 100 armed players and 60 monsters in view, all moving, each posed and drawn.</summary>
    static void FillMap()
    {
        var stage = Stage.Build(world: true);
        string[] people = ["warrior_man_2", "mage_woman_2", "taoist_man_1", "warrior_woman_1"], weapons = ["broadsword", "staff", "whisk", "sabre"];
        for (int i = 0; i < 160; i++)
        {
            bool person = i < 100;
            var figure = Assets.Load<Template>(person ? $"people/{people[i % 4]}" : "beasts/grey_wolf")!.Clone(stage);
            (figure.Position, figure.Angles, figure.Scale) = (new(i % 16 * .8f - 6, 0, i / 16 * 1.2f - 5.4f), new(180, 180 + i * 45, 0), new(.44f));
            if (person)
                Assets.Load<Template>("weapons/" + weapons[i % 4])!.Clone(figure.Child("weapon"));
            figure.Get<Animator>()!.Set("move", i % 2 == 0 ? 50f : 100f);
        }
        for (int i = 0; i < 60; i++)
            App.Step();
    }
}
