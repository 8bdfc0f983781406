using Willowgate.ContentBuilder;

namespace Willowgate.Tests.Art;

public sealed class BuildTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public async Task Two_builders_take_turns()
    {
        const int EnoughMilliseconds = 300;
        var first = Build.Lock(_folder);
        var second = Task.Run(() => Build.Lock(_folder));
        await Task.Delay(EnoughMilliseconds);
        Assert.False(second.IsCompleted);
        first.Dispose();
        (await second).Dispose();
    }

    [Fact]
    public void A_slow_job_runs_once_for_all_checkouts_until_its_input_or_code_changes()
    {
        string input = Path.Combine(_folder, "input.txt"), code = Path.Combine(_folder, "tools", "ContentBuilder", "Slow", "Job.cs");
        Directory.CreateDirectory(Path.Combine(_folder, "content"));
        Directory.CreateDirectory(Path.GetDirectoryName(code)!);
        int runs = 0;
        WriteOld(code, "// first");
        WriteOld(input, "a");

        Assert.Equal(("a", 1), Run("one"));
        Assert.Equal(("a", 1), Run("two"));
        WriteOld(input, "b");
        Assert.Equal(("b", 2), Run("two"));
        WriteOld(code, "// second");
        Assert.Equal(("b", 3), Run("two"));

        // Edited after the builder was compiled: what it makes now is not that code's output.
        File.WriteAllText(code, "// third");
        Assert.Equal(("b", 4), Run("two"));
        Assert.Equal(("b", 5), Run("one"));

        WriteOld(code, "// fourth");
        Assert.Equal(("b", 6), Run("one"));
        Assert.Equal(("b", 7), Run("one", "another font"));

        (string, int) Run(string checkout, string font = "a font")
        {
            var build = new Build(Path.Combine(_folder, "content"), Path.Combine(_folder, checkout), new(Path.Combine(_folder, "cache")));
            build.Once("job", [input, font], () =>
            {
                runs++;
                build.Write("made/output.txt", File.ReadAllBytes(input));
            }, "Slow");
            return (File.ReadAllText(Path.Combine(build.Target, "made", "output.txt")), runs);
        }
    }

    [Fact]
    public void A_quick_job_runs_again_when_the_builder_has_other_sources_not_when_it_is_compiled_otherwise()
    {
        string tool = Path.Combine(_folder, "tools", "ContentBuilder");
        Assert.True(RunsWith("Step.cs", "// first"));
        Assert.False(RunsWith("obj/Debug/Info.cs", "// debug"));
        Assert.True(RunsWith("Step.cs", "// second"));

        bool RunsWith(string file, string text)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(tool, file))!);
            WriteOld(Path.Combine(tool, file), text);
            return new Build(Path.Combine(_folder, "content"), Path.Combine(_folder, "out")).Once("job", [], () => { });
        }
    }

    [Fact]
    public void What_a_failed_job_has_left_is_deleted_once_it_succeeds()
    {
        var build = new Build(_folder, Path.Combine(_folder, "out"));
        Assert.Throws<FormatException>(() => build.Once("job", [], () =>
        {
            build.Write("made/slip.txt", "slip"u8);
            throw new FormatException();
        }));
        new Build(build.Source, build.Target).Once("job", [], () => { });
        Assert.Empty(Directory.GetFiles(Path.Combine(build.Target, "made")));
    }

    static void WriteOld(string file, string text)
    {
        File.WriteAllText(file, text);
        File.SetLastWriteTimeUtc(file, DateTime.UnixEpoch);
    }
}
