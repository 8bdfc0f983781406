/*
 * Times an App.Step on a stage of 160 armed figures with signs plus a main screen of ten panels,
 * and checks that frames allocate nothing. Frame builds the scene through Walker and MainScreen
 * and steps it 120 times before the first measurement. It then measures in turn the moving
 * figures, the allocations with and without movement, and the cost of hiding and showing a window
 * of many buttons.
 */
namespace Willowgate.Gallery;

/// <summary>What a full scene costs the main thread in a frame, without the GPU's work.</summary>
static class FrameBenchmarks
{
    const int Figures = 160, Hidden = 1000;

    [Benchmark("frame")]
    static void Frame(Bench bench)
    {
        Log.Written += static (kind, text, _) => { if (kind != LogKind.Info) Console.WriteLine(text); };
        var stage = Stage.Build(world: true);
        Camera.Main!.Size = 4.5f;
        var figures = new SceneObject[Figures];
        for (int i = 0; i < Figures; i++)
            figures[i] = Walker(stage, i);
        var screen = MainScreen(Ui.Root!.Owner.Child("Camera")!);
        for (int i = 0; i < 120; i++)
            App.Step();

        int frame = 0;
        void Move()
        {
            frame++;
            // The step is 0.01 long and turns by 0.02 radians a frame, so each figure walks a
            // circle of radius 0.5 in about 314 frames and stays near its place in the grid.
            for (int i = 0; i < Figures; i++)
                figures[i].Position += new Vector3(MathF.Sin(frame * 0.02f + i), 0, MathF.Cos(frame * 0.02f + i)) * 0.01f;
            App.Step();
        }
        bench.Limit($"a frame with {Figures} moving figures, their signs and the main screen", Bench.Time(300, Move), 4);
        // The delegates are made before the measurement: turning Move into one inside the measured
        // call would allocate, and be counted.
        Action move = Move, rest = static () => App.Step();
        bench.Count("allocated while they move", Bench.Allocated(() => Repeat(60, move)), 0, "bytes");
        bench.Count("allocated while nothing changes", Bench.Allocated(() => Repeat(60, rest)), 0, "bytes");
        Bench.Tell("figures in view", figures.Count(figure => figure.Below<MeshRenderer>()!.InView), "");

        var window = new SceneObject("many", screen);
        window.Add<Panel>();
        // Counts real objects, since a button may consist of several; the total can end a little
        // above the constant.
        while (Bench.CountWithChildren(window) < Hidden)
            Make.Button(window, "primary", "确定", 0, 0);
        App.Step();
        // The assignments run from left to right, so one timed run hides the window and shows it
        // again, and the limit covers both.
        bench.Limit($"{Hidden} objects hidden and shown", Bench.Time(50, () => (window.Active, window.Active) = (false, true)), 2);
    }

    static void Repeat(int times, Action action)
    {
        for (int i = 0; i < times; i++)
            action();
    }

    /// <summary>A figure that moves, armed and named.</summary>
    internal static SceneObject Walker(SceneObject stage, int i)
    {
        string[] people = ["warrior_man_1", "mage_woman_1", "taoist_man_1", "warrior_woman_2", "mage_man_2", "guard"];
        // Sixteen figures to a row, by integer division: figure 17 has column 1 and row 1, so x =
        // -13 and z = -6.2.
        float x = i % 16 * 2 - 15, z = i / 16 * 2.3f - 8.5f;
        var figure = Put.Figure(stage, "people/" + people[i % people.Length], x, z, yaw: i * 37, animator: "people/blade", state: i % 3 == 0 ? "walk" : "run");
        Put.Hang(figure, "weapon", "weapons/" + (i % 2 == 0 ? "sword" : "staff"));
        var sign = new SceneObject("sign", figure) { Position = new(0, 3.4f, 0), Scale = new(7.5f / 1080 / 0.44f) };
        sign.Add<Panel>();
        sign.Add<FaceCamera>();
        var half = new SceneObject("bar", sign) { Scale = new(0.5f) };
        Make.Picture(half, "trough", 0, 0, 192, 28);
        Make.Picture(half, "fill.friend", 0, 0, 184, 20, depth: 1).Fill = i % 10 / 10f;
        Make.Text(sign, $"行者 {i}", 0, 20, 20, Pivot.Centre, Make.Cream).Outline = Maths.Color("#2B2233");
        return figure;
    }

    /// <summary>As many widgets as the game's main screen shows at once.</summary>
    static SceneObject MainScreen(SceneObject camera)
    {
        var screen = new SceneObject("main", camera);
        screen.Add<Panel>();
        for (int block = 0; block < 10; block++)
        {
            // Two rows of five: block 7 has column 2 and row 1, so it stands at 0, 350.
            var panel = Make.At(screen, "block", block % 5 * 350 - 700, block / 5 * 700 - 350);
            panel.Add<Panel>().Depth = block;
            Make.Picture(panel, "hud", 0, 0, 320, 240);
            for (int row = 0; row < 6; row++)
            {
                Make.Picture(panel, "slot", -130, 90 - row * 36, 32, 32, depth: 1);
                Make.Text(panel, $"[FFE7A3]任务 {row}[-] 前往柳门寻找清风 ({row}/5)", -100, 90 - row * 36, 20, color: Make.Cream);
            }
        }
        return screen;
    }
}
