using System.Runtime.CompilerServices;

namespace Willowgate.Gallery;

/// What it costs that scripts may take the place of methods.
static class ScriptBenchmarks
{
    const int Rounds = 1_000_000, Patched = 1000;

    static readonly Empty s_empty = new Filled();
    static uint s_sum;

    class Empty
    {
        public virtual void Call() { }
    }

    sealed class Filled : Empty
    {
        [MethodImpl(MethodImplOptions.NoInlining)]
        public override void Call() { }
    }

    [Benchmark("scripts")]
    static void Scripts(Bench bench)
    {
        double woven = double.MaxValue, plain = double.MaxValue, empty = double.MaxValue, loop = double.MaxValue;
        for (int turn = 0; turn < 7; turn++)
        {
            woven = Math.Min(woven, Bench.Time(5, static () => { for (int i = 0; i < Rounds; i++) s_sum += Helpers.GetHash32("云"); }));
            plain = Math.Min(plain, Bench.Time(5, static () => { for (int i = 0; i < Rounds; i++) s_sum += Hash("云"); }));
            empty = Math.Min(empty, Bench.Time(5, static () => { for (int i = 0; i < Rounds; i++) s_empty.Call(); }));
            loop = Math.Min(loop, Bench.Time(5, static () => { for (int i = 0; i < Rounds; i++) s_sum += (uint)i; }));
        }
        bench.Count("what an unset slot adds, against an empty virtual call", Math.Max(woven - plain, 0) / (empty - loop), 1, "times");
        bench.Count("a call with an unset slot", Bench.Allocated(static () => s_sum += Helpers.GetHash32("云")), 0, "bytes");
        Configure.LoadConfigure();
        bench.Count("a text by its id", Bench.Allocated(static () => s_sum += (uint)Helpers.Language(70001).Length), 0, "bytes");

        Define.ModeType = "Debug";
        LuaComponent.instance.Restart();
        LuaComponent.instance.DoString("""patch.set("Helpers", "GreaterThan", function(a, b) return a > b end)""");
        void Call()
        {
            for (int i = 0; i < Patched; i++)
                s_sum += Helpers.GreaterThan(i, 500) ? 1u : 0;
        }
        double patched = double.MaxValue;
        for (int turn = 0; turn < 20; turn++)
            patched = Math.Min(patched, Bench.Time(9, Call));
        bench.Limit("a thousand patched calls", patched, 1);
        LuaComponent.instance.Dispose();
    }

    /// The same without a slot.
    [MethodImpl(MethodImplOptions.NoInlining)]
    static uint Hash(string text) => HashOf(text);

    static uint HashOf(ReadOnlySpan<char> text)
    {
        uint hash = 0;
        foreach (char letter in text)
        {
            hash += letter;
            hash += hash << 10;
            hash ^= hash >> 6;
        }
        hash += hash << 3;
        hash ^= hash >> 11;
        return hash + (hash << 15);
    }
}
