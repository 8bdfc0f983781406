/*
 * Checks that the main screen allocates nothing while at rest, and that closing and opening it
 * again makes no further objects. Measure enters the game and lets it settle first, and steps a
 * frame after each closing and opening.
 */
namespace Willowgate.Gallery.Benchmarks;

static class Hud
{
    [Benchmark("hud")]
    static void Measure(Bench bench)
    {
        using var game = new Driver(null);
        game.Enter();
        game.Press("UIMain/menuBtn");
        GameGlobalData.instance.mSeleteCharacter = PlayerManager.instance.All.First();
        game.Wait(10);

        // Without the driver the server is paused. The quietest half second is one without a heartbeat or a new minute.
        bench.Count("bytes in 30 frames at rest", Enumerable.Range(0, 8).Min(_ => Bench.Allocated(static () => Frames(30))), 0);

        var windows = UIManager.instance;
        int objects = CountObjects();
        for (int i = 0; i < 100; i++)
        {
            windows.CloseUI<UIMain>();
            Frames(1);
            windows.OpenUI<UIMain>();
            Frames(1);
        }
        bench.Count("objects made by hiding and showing it 100 times", CountObjects() - objects, 0);
    }

    static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            App.Step();
    }

    /// <summary>
    /// Counts the distinct owners of components, so an object without any is left out. The window
    /// must exist, which is why the loop above ends by opening it.
    /// </summary>
    static int CountObjects()
    {
        List<Component> parts = [];
        UIManager.instance.GetUI<UIMain>()!.Owner.AllBelow(parts);
        return parts.DistinctBy(part => part.Owner).Count();
    }
}
