/*
 * Runs the gallery as one to six child processes of this same assembly and merges what they print
 * into totals and an exit code. DrawShare starts one child, echoes its lines and returns them once
 * its output ends. Draw waits for the shares, then counts the lines and combines the lists of
 * unseen windows.
 */
using System.Diagnostics;

namespace Willowgate.Gallery;

/// <summary>Draws all scenes in several processes, and fails on a window that none of them has shown.</summary>
static class WholeGallery
{
    /// <summary>A process that draws a share ends with this word and the windows that it has not shown.</summary>
    public const string Unseen = "unseen:";

    public static int Draw(string folder)
    {
        // Half the processors, within limits: 1 gives 0 and is raised to 1, while 16 gives 8 and
        // is cut to 6.
        int count = Math.Clamp(Environment.ProcessorCount / 2, 1, 6);
        string[][] outputs = Task.WhenAll(Enumerable.Range(0, count).Select(share => DrawShare(folder, share, count))).Result;
        int passed = outputs.Sum(lines => lines.Count(line => line.StartsWith("ok ", StringComparison.Ordinal)));
        // Failures are what is missing from the full count, so a scene that a crashed process
        // never reached counts as failed too.
        int failed = Scene.All.Count - passed;
        var unseen = new WindowCoverage().Unseen;
        // A window stays unseen only while every list received names it. The leading word of the
        // list drops out in the intersection, as it is no window name.
        foreach (string[] lines in outputs)
            if (lines.FirstOrDefault(line => line.StartsWith(Unseen, StringComparison.Ordinal)) is { } list)
                unseen = unseen.Intersect(list.Split(' '));
            else
                Console.WriteLine($"FAILED a process ended before its last scene, after: {lines.LastOrDefault()}");
        foreach (string window in unseen)
        {
            failed++;
            Console.WriteLine($"FAILED {window}: no scene opens this window");
        }
        Console.WriteLine($"{passed} passed, {failed} failed");
        return failed == 0 ? 0 : 1;
    }

    static async Task<string[]> DrawShare(string folder, int share, int count)
    {
        string[] arguments = [typeof(WholeGallery).Assembly.Location, "gallery", "--share", $"{share}", $"{count}", folder];
        using var process = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        List<string> lines = [];
        while (await process.StandardOutput.ReadLineAsync() is { } line)
        {
            lines.Add(line);
            if (!line.StartsWith(Unseen, StringComparison.Ordinal))
                Console.WriteLine(line);
        }
        return [.. lines];
    }
}
