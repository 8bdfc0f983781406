using System.Security.Cryptography;

namespace Willowgate;

/// <summary>The one way to download a file: into a staging file, verified, then moved into place.</summary>
static class Fetch
{
    const string Unchecked = ".new";

    /// <summary>Seconds without a byte after which a transfer has failed.</summary>
    internal static float TimeoutSeconds { get; set; } = 15;

    /// <summary>Set when a download could not be stored; cleared by the code that tells the player.</summary>
    public static bool HasDiskFailed { get; set; }

    /// <summary>A file name that cannot escape its folder.</summary>
    public static bool IsSafeName(string name) =>
        name.Length > 0 && name.AsSpan().IndexOfAny("/\\:\0") < 0 && name is not ("." or "..")
            && !name.EndsWith(Unchecked, StringComparison.Ordinal);

    /// <summary>The staging path of a file until it is verified. A partial download of an earlier version
    /// must not be resumed as this one.</summary>
    public static string StagingPath(string file, string? md5) => $"{file}.{md5}{Unchecked}";

    /// <summary>`file` is written only when the download is complete and verified: by digest, or by length if there is none.</summary>
    public static async Task<bool> To(string file, string url, string? md5 = null)
    {
        string arrived = StagingPath(file, md5);
        var call = await Http.Download(url, arrived, silence: TimeoutSeconds);
        HasDiskFailed |= call.Error == HttpError.Disk;
        if (!call.Ok)
            return false;
        return await Task.Run(() => PutInPlace(arrived, file, md5));
    }

    static bool PutInPlace(string arrived, string file, string? md5)
    {
        if (md5 is not null && Digest(arrived) != md5)
        {
            if (IsPlacedByAnother(arrived, file, md5))
                return true;
            Log.Warn($"{Path.GetFileName(file)} came damaged");
            Files.Delete(arrived);
            return false;
        }
        try
        {
            Files.Move(arrived, file);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            if (IsPlacedByAnother(arrived, file, md5))
                return true;
            HasDiskFailed = true;
            Log.Warn($"{Path.GetFileName(file)} could not be put in its place: {e.Message}");
            return false;
        }
    }

    /// <summary>Two running copies of the game may update at once, and the other was a moment earlier.</summary>
    static bool IsPlacedByAnother(string arrived, string file, string? md5) =>
        !Files.Exists(arrived) && Files.Exists(file) && (md5 is null || Digest(file) == md5);

    /// <summary>32 lower-case hex digits; null when there is no such file. Meant for worker threads.</summary>
    public static string? Digest(string file)
    {
        try
        {
            if (!File.Exists(file))
                return null;
            using var content = File.OpenRead(file);
            return Convert.ToHexStringLower(MD5.HashData(content));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{Path.GetFileName(file)} cannot be read: {e.Message}");
            return null;
        }
    }
}
