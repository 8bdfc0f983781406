using System.Runtime.CompilerServices;

namespace Willowgate.Gallery;

/// <summary>The overhead of script patch slots.</summary>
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
            woven = Math.Min(woven, Bench.Time(5, static () => { for (int i = 0; i < Rounds; i++) s_sum += Helpers.EqualDouble(i, 500) ? 1u : 0; }));
            plain = Math.Min(plain, Bench.Time(5, static () => { for (int i = 0; i < Rounds; i++) s_sum += Equal(i, 500) ? 1u : 0; }));
            empty = Math.Min(empty, Bench.Time(5, static () => { for (int i = 0; i < Rounds; i++) s_empty.Call(); }));
            loop = Math.Min(loop, Bench.Time(5, static () => { for (int i = 0; i < Rounds; i++) s_sum += (uint)i; }));
        }
        Bench.Tell("a small method", plain - loop, "ns");
        Bench.Tell("with an unset slot", woven - loop, "ns");
        Bench.Tell("an empty virtual call", empty - loop, "ns");
        bench.Count("what an unset slot adds, against an empty virtual call", Math.Max(woven - plain, 0) / (empty - loop), 1, "times");
        bench.Count("a call with an unset slot", Bench.Allocated(static () => s_sum += Helpers.EqualDouble(s_sum, 500) ? 1u : 0), 0, "bytes");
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
        // Warms up until the JIT has optimised the interpreter.
        for (int turn = 0; turn < 400; turn++)
            patched = Math.Min(patched, Bench.Time(9, Call));
        bench.Limit("a thousand patched calls", patched, 1);
        LuaComponent.instance.Dispose();
    }

    /// <summary>The same without a slot.</summary>
    static bool Equal(double a, double b) => a == b || Math.Abs((float)(a - b)) < 0.000001;
}
