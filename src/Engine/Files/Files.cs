using System.Diagnostics;

namespace Engine;

/// <summary>The folders of the program, and atomic file writes. Any thread may call.</summary>
public static class Files
{
    const string Product = "Willowgate";

    static readonly Lock s_lock = new();
    static string? s_data, s_content;
    static bool s_isDataTemporary;
    static Task s_writes = Task.CompletedTask;

    /// <summary>The writable data folder.</summary>
    public static string Data => s_data ??= UsualData();

    /// <summary>False when the data folder could not be created or takes no new file, or its settings or secrets could not be read: this
    /// run then saves nothing of them.</summary>
    public static bool CanSave => !Prefs.IsUnreadable && !Secrets.IsUnreadable && !s_isDataTemporary && TakesFiles(Data);

    /// <summary>The read-only content folder.</summary>
    public static string Content => s_content ??= UsualContent();

    /// <summary>The program's install folder.</summary>
    public static string App { get; } = Path.TrimEndingDirectorySeparator(AppContext.BaseDirectory);

    internal static void Start(AppOptions options)
    {
        s_isDataTemporary = false;
        s_data = options.DataFolder is { } data ? OpenDataFolder(data) : null;
        s_content = options.ContentFolder is { } content ? Path.TrimEndingDirectorySeparator(Path.GetFullPath(content)) : null;
    }

    public static bool Exists(string path) => File.Exists(path);

    /// <summary>Full paths of the files in a folder, by name; none if there is no such folder.</summary>
    public static string[] List(string folder, bool whole = false)
    {
        if (!Directory.Exists(folder))
            return [];
        string[] files = Directory.GetFiles(folder, "*", whole ? SearchOption.AllDirectories : SearchOption.TopDirectoryOnly);
        Array.Sort(files, StringComparer.Ordinal);
        return files;
    }

    /// <summary>In bytes; 0 if there is no such file.</summary>
    public static long Size(string path) => new FileInfo(path) is { Exists: true } file ? file.Length : 0;

    public static bool Delete(string path) => Try("deleted", path, () => File.Delete(path));

    /// <summary>All bytes, or null.</summary>
    public static byte[]? Read(string path)
    {
        byte[]? bytes = null;
        Try("read", path, () => bytes = File.ReadAllBytes(path));
        return bytes;
    }

    /// <summary>Replaces the file atomically and creates missing folders.</summary>
    public static bool Write(string path, byte[] bytes) => Write(path, bytes, secret: false);

    internal static bool Write(string path, byte[] bytes, bool secret, DateTimeOffset? date = null) => Try("written", path, () =>
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        string temporary = $"{path}.{Guid.NewGuid():N}";
        try
        {
            var form = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
            if (secret && !OperatingSystem.IsWindows())
                form.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
            using (var file = new FileStream(temporary, form))
            {
                file.Write(bytes);
                file.Flush(flushToDisk: true);
            }
            if (date is { } given)
                File.SetLastWriteTimeUtc(temporary, given.UtcDateTime);
            Move(temporary, path);
        }
        catch
        {
            File.Delete(temporary);
            throw;
        }
    });

    public static Task<byte[]?> ReadAsync(string path) => Task.Run(() => Read(path));

    /// <summary>Puts a complete file in its place, over an older one. For up to two seconds it is tried
    /// again: virus scanners hold new files.</summary>
    public static void Move(string from, string to) => TryAgain(() =>
    {
        File.Move(from, to, overwrite: true);
        return true;
    });

    /// <summary>Runs work on files that every running copy of the game may change, one copy at a time. False when it
    /// fails, or another copy does not end.</summary>
    internal static bool Exclusive(Func<bool> work)
    {
        var form = new FileStreamOptions { Mode = FileMode.OpenOrCreate, Access = FileAccess.ReadWrite, Share = FileShare.None };
        if (!OperatingSystem.IsWindows())
            form.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        string file = Path.Combine(Data, "prefs.lock");
        bool isDone = false;
        return Try("locked", file, () =>
        {
            using var held = TryAgain(() => new FileStream(file, form));
            isDone = work();
        }) && isDone;
    }

    static T TryAgain<T>(Func<T> work)
    {
        const int Seconds = 2, PauseMilliseconds = 50;
        long begun = Stopwatch.GetTimestamp();
        while (true)
            try
            {
                return work();
            }
            catch (Exception e) when (e is IOException and not (FileNotFoundException or DirectoryNotFoundException)
                or UnauthorizedAccessException
                && Stopwatch.GetElapsedTime(begun).TotalSeconds < Seconds)
            {
                Thread.Sleep(PauseMilliseconds);
            }
    }

    /// <summary>Writes in the order of the calls, so the last one wins. The modification time can be given.</summary>
    public static Task<bool> WriteAsync(string path, byte[] bytes, DateTimeOffset? date = null) =>
        AfterOtherWrites(() => Write(path, bytes, secret: false, date));

    internal static Task<bool> AfterOtherWrites(Func<bool> write)
    {
        lock (s_lock)
        {
            var task = s_writes.ContinueWith(_ => write(), TaskScheduler.Default);
            s_writes = task;
            return task;
        }
    }

    /// <summary>The full path of a name that came from outside; null if it would lead out of the folder.</summary>
    public static string? Inside(string folder, string name)
    {
        string full = Path.GetFullPath(folder), path = Path.GetFullPath(Path.Join(full, name));
        bool inside = path.StartsWith(Path.TrimEndingDirectorySeparator(full) + Path.DirectorySeparatorChar, StringComparison.Ordinal)
            && !Path.IsPathRooted(name) && name.IndexOfAny(['\0', ':']) < 0;
        if (!inside)
            Log.Warn($"Refused a file name that leads elsewhere: {name}");
        return inside ? path : null;
    }

    /// <summary>Whether the path leads into one of the program's own folders.</summary>
    public static bool IsOwn(string path)
    {
        string full = Path.GetFullPath(path);
        return full.StartsWith(Data + Path.DirectorySeparatorChar, StringComparison.Ordinal)
            || full.StartsWith(Content + Path.DirectorySeparatorChar, StringComparison.Ordinal)
            || full.StartsWith(App + Path.DirectorySeparatorChar, StringComparison.Ordinal);
    }

    /// <summary>Keeps a damaged file under another name, so that it is not overwritten. False when it could not be moved.</summary>
    public static bool SetAside(string path)
    {
        string aside = $"{path}.broken";
        for (int number = 2; File.Exists(aside); number++)
            aside = $"{path}.broken{number}";
        Log.Error($"{path} cannot be used; it is kept as {Path.GetFileName(aside)}");
        return Try("set aside", path, () => File.Move(path, aside));
    }

    /// <summary>Waits for pending writes, and clears cached data and the content folder's path.</summary>
    internal static void Close()
    {
        s_writes.Wait();
        Prefs.Close();
        Secrets.Close();
        s_content = null;
        Log.Reset();
    }

    static bool Try(string what, string path, Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException or NotSupportedException)
        {
            Log.Warn($"{path} could not be {what}: {e.GetType().Name}");
            return false;
        }
    }

    static string UsualData() => OpenDataFolder(Environment.GetEnvironmentVariable("WILLOWGATE_DATA") is { Length: > 0 } given
        ? given
        : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData,
            Environment.SpecialFolderOption.DoNotVerify), Product));

    /// <summary>Where the folder cannot be created, a temporary one lets the game start and report it.</summary>
    static string OpenDataFolder(string folder)
    {
        s_isDataTemporary = !Try("created", folder, () => folder = Directory.CreateDirectory(folder).FullName);
        if (s_isDataTemporary)
            folder = Directory.CreateTempSubdirectory(Product).FullName;
        lock (s_lock)
            s_writes = s_writes.ContinueWith(_ => Try("cleaned", folder, () => DeleteHalfWritten(folder)), TaskScheduler.Default);
        return Path.TrimEndingDirectorySeparator(folder);
    }

    /// <summary>False for a read-only folder, and on a full disk.</summary>
    static bool TakesFiles(string folder)
    {
        const int Enough = 65_536;
        string probe = Path.Combine(folder, $"probe.{Guid.NewGuid():N}");
        var form = new FileStreamOptions
        {
            Mode = FileMode.CreateNew, Access = FileAccess.Write, BufferSize = 0,
            Options = FileOptions.DeleteOnClose
        };
        return Try("written", probe, () =>
        {
            using var file = new FileStream(probe, form);
            file.Write(new byte[Enough]);
        });
    }

    /// <summary>Removes the temporary files of writes that were killed. Recent ones may belong to
    /// another running copy of the game.</summary>
    static void DeleteHalfWritten(string folder)
    {
        if (!Directory.Exists(folder))
            return;
        var cutoff = DateTime.UtcNow.AddSeconds(-10);
        foreach (string file in Directory.EnumerateFiles(folder, "*", new EnumerationOptions { RecurseSubdirectories = true }))
            if (Path.GetExtension(file) is ['.', .. var ending] && Guid.TryParseExact(ending, "N", out _)
                && File.GetLastWriteTimeUtc(file) < cutoff)
                Delete(file);
    }

    /// <summary>What the content builder made, in a source checkout or in the published game; else the folder beside the program.</summary>
    static string UsualContent()
    {
        for (var folder = new DirectoryInfo(App); folder is not null; folder = folder.Parent)
            if (Path.Combine(folder.FullName, "out", "content") is var built && Directory.Exists(built))
                return built;
        return Path.Combine(App, "content");
    }
}
