using Willowgate.Tables;

namespace Willowgate.Gallery;

/// <summary>Thirty players who cast all their skills in a fixed round, and a hero who stands by with a full bar and three endless buffs.</summary>
static class FightBenchmark
{
    const int Players = 30, FirstPlayer = 7000, FirstDummy = 8000, Dummy = 401052, Wire = 100000, StillFrames = 300;
    const double CastSeconds = 1.0 / Players, HalfSeconds = 10;

    [Benchmark("fight")]
    static void Fight(Bench bench)
    {
        using var game = new Driver(null);
        game.Enter(SampleRole.Warrior);
        LocallySaveFile.instance.ScreenNumLevel = Players;
        Array.ForEach(["map 1006", "buff 30124", "buff 30125"], game.Command);
        game.Until(() => GameGlobalData.instance.mapData.m_mapID == 1006 && !SceneHelper.bIsChangeScene);
        game.Wait(10);
        long[] bytes = [.. Enumerable.Range(0, StillFrames).Select(_ => Bench.Allocated(static () => App.Step(1 / 60.0))).Order()];
        bench.Count("allocated in the median frame while he stands", bytes[StillFrames / 2], 0, "bytes");

        for (int i = 0; i < Players; i++)
            AddPair(game, i, new(Driver.Hero.At.X + i % 6 * 3 - 9, Driver.Hero.At.Z + i / 6 * 2 - 4));
        game.Wait(2);
        CastRounds(game);
        var (effects, labels) = (ParticleSystemManager.instance.CreatedCount, HUDText.instance.counter);
        CastRounds(game);
        Bench.Tell("effects in the pools", effects, "");
        Bench.Tell("labels in the pool", labels, "");
        bench.Count("effects created in the last 10 s", ParticleSystemManager.instance.CreatedCount - effects, 0);
        bench.Count("labels created in the last 10 s", HUDText.instance.counter - labels, 0);
    }

    static void AddPair(Driver game, int i, Cell at) => game.Push(
        new gs2c_look_info_player
        {
            id = FirstPlayer + i, name = $"行者{i}", leaguename = "", x = at.X * Wire, y = at.Z * Wire, hp = 100, hpmax = 100, move_speed = 400,
            value_flags = i % 3 + 1, coat = 10111 + i % 3 * 10, weapon = 10211 + i % 3 * 10,
        },
        new gs2c_look_info_monster { id = FirstDummy + i, monster_data_id = Dummy, x = (at.X + 2) * Wire, y = at.Z * Wire, hp = 100, hpmax = 100 });

    static void CastRounds(Driver game)
    {
        var casts = new Casts([.. Enumerable.Range(0, Players).Select(i => ((long)FirstPlayer + i, i % 3 + 1, (long)FirstDummy + i))]);
        for (int cast = 0; cast < HalfSeconds / CastSeconds; cast++)
        {
            game.Push(casts.Next());
            game.Wait(CastSeconds, CastSeconds);
        }
    }
}
