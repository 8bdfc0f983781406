using System.Security.Cryptography;
using System.Text;

namespace Willowgate.ContentBuilder;

/// <summary>One run of the builder: its source and target folders, and which outputs are up to date.</summary>
sealed class Build(string source, string target, BuildCache? cache = null)
{
    readonly SortedDictionary<string, int> _writtenByFolder = new(StringComparer.Ordinal);
    readonly Dictionary<string, byte[]> _codeHashes = [];

    // An output may move from one job to another; its old job must not delete it then.
    readonly HashSet<string> _allOutputs = [];
    HashSet<string> _jobOutputs = [];

    // The stamp of the job that runs.
    string? _unfinished;

    /// <summary>The source content folder.</summary>
    public string Source { get; } = source;

    /// <summary>The folder that the game reads.</summary>
    public string Target { get; } = target;

    /// <summary>Called with a job's name before it is computed.</summary>
    public Action<string>? JobStarted { get; init; }

    /// <summary>How many files of each folder were written in this run.</summary>
    public string Made => string.Join(", ", _writtenByFolder.Select(folder => $"{folder.Value} {folder.Key}"));

    /// <summary>The summary lines printed at the end.</summary>
    public List<string> Results { get; } = [];

    /// <summary>Waits until no other builder writes to the folder, and keeps others waiting until the result is disposed.
    /// An IDE, `dotnet test` and `./play` may all build at once.</summary>
    public static IDisposable Lock(string target)
    {
        const int PauseMilliseconds = 100;
        string file = Path.Combine(Directory.CreateDirectory(Path.Combine(target, ".stamps")).FullName, "lock");
        for (bool isTold = false; ; isTold = true)
            try
            {
                return new FileStream(file, FileMode.OpenOrCreate, FileAccess.Read, FileShare.None);
            }
            catch (IOException) when (File.Exists(file))
            {
                if (!isTold)
                    Console.WriteLine("Waiting for another command that is building the content.");
                Thread.Sleep(PauseMilliseconds);
            }
    }

    /// <summary>Runs the job `make` unless its outputs exist and neither its inputs nor its code have changed; deletes outputs that it makes no longer. A slow
    /// job lists in `code` the source folders of the builder that it depends on: other changes of the builder then do not rerun it, and its outputs are cached.
    /// It must depend on nothing but those folders and its inputs. These are files, or names of what else it uses.</summary>
    public bool Once(string name, IEnumerable<string> inputs, Action make, params string[] code)
    {
        string job = name.Replace('/', '_'), stamp = Path.Combine(Target, ".stamps", job);
        // Not the compiled module's version: `./play` and `dotnet run` compile two, which would redo each other's jobs.
        string[] codeFiles = [.. code.Length > 0 ? code.SelectMany(CodeFiles) : FeatureFiles.Code(CodeFolder)];
        string digest = Digest(inputs, codeFiles);
        string[] before = File.Exists(stamp) ? File.ReadAllLines(stamp) : [""];
        if (before[0] == digest && before.Skip(1).All(output => File.Exists(Path.Combine(Target, output))))
            return false;

        Directory.CreateDirectory(Path.GetDirectoryName(stamp)!);
        // A job that fails or is killed leaves outputs that match no digest. `Write` adds them, so that the next run deletes them.
        File.WriteAllLines(stamp, ["", .. before.Skip(1)]);
        _unfinished = stamp;
        _jobOutputs = [];
        var jobCache = code.Length > 0 ? cache : null;
        bool isCompiledCode = true;
        if (jobCache?.Find(job, digest) is { } cached)
            Restore(cached);
        else
        {
            JobStarted?.Invoke(name);
            make();
            isCompiledCode = IsCompiled(codeFiles);
            if (isCompiledCode)
                jobCache?.Store(job, digest, Target, _jobOutputs);
        }
        Delete(before.Skip(1));
        File.WriteAllLines(stamp, [isCompiledCode ? digest : "", .. _jobOutputs.Order(StringComparer.Ordinal)]);
        _unfinished = null;
        return true;
    }

    /// <summary>Deletes the outputs of all jobs of a group but those named.</summary>
    public void Only(string group, IEnumerable<string> names)
    {
        string folder = Path.Combine(Target, ".stamps"), start = group.Replace('/', '_') + '_';
        if (!Directory.Exists(folder))
            return;
        foreach (string stamp in Directory.GetFiles(folder, start + "*").Except(names.Select(name => Path.Combine(folder, start + name))))
        {
            Delete(File.ReadAllLines(stamp).Skip(1));
            File.Delete(stamp);
        }
    }

    string StampOfAll => Path.Combine(Target, ".stamps", "all");

    /// <summary>Notes that all outputs match the sources as they were at that time. `tools/build` compares their dates with this file's.</summary>
    public void Stamp(DateTime begun)
    {
        File.WriteAllText(StampOfAll, "");
        File.SetLastWriteTimeUtc(StampOfAll, begun);
    }

    /// <summary>Deletes that file, so that a failed run is repeated even if a source is restored with its old date.</summary>
    public void Unstamp()
    {
        if (File.Exists(StampOfAll))
            File.Delete(StampOfAll);
    }

    /// <summary>Writes a file below the target folder; returns false, without writing, if it has these bytes already.</summary>
    public bool Write(string path, ReadOnlySpan<byte> bytes)
    {
        _jobOutputs.Add(path);
        _allOutputs.Add(path);
        string file = Path.Combine(Target, path);
        if (File.Exists(file) && bytes.SequenceEqual(File.ReadAllBytes(file)))
            return false;
        if (_unfinished is not null)
            File.AppendAllLines(_unfinished, [path]);
        PathCreater.CreatePathHaveFileName(file);
        File.WriteAllBytes(file, bytes);
        string folder = path.Split('/')[0];
        _writtenByFolder[folder] = _writtenByFolder.GetValueOrDefault(folder) + 1;
        return true;
    }

    // The game detects a changed map by the date of one of its files, so a job's outputs get new dates together.
    void Restore(List<(string Path, byte[] Bytes)> files)
    {
        bool hasChanged = false;
        foreach (var (path, bytes) in files)
            hasChanged |= Write(path, bytes);
        if (hasChanged)
            foreach (var (path, _) in files)
                File.SetLastWriteTimeUtc(Path.Combine(Target, path), DateTime.UtcNow);
    }

    void Delete(IEnumerable<string> outputs)
    {
        foreach (string file in outputs.Except(_allOutputs).Select(output => Path.Combine(Target, output)).Where(File.Exists))
            File.Delete(file);
    }

    // Tests build content folders that have no sources beside them.
    string CodeFolder => Path.Combine(Source, "..", "tools", "ContentBuilder");

    string[] CodeFiles(string folder) => FeatureFiles.In(Path.Combine(CodeFolder, folder), "*.cs");

    // A builder that is older than its sources must not cache its outputs under their digest.
    static bool IsCompiled(string[] codeFiles)
    {
        var compiled = File.GetLastWriteTimeUtc(Path.Combine(AppContext.BaseDirectory, "ContentBuilder.dll"));
        return codeFiles.All(file => File.GetLastWriteTimeUtc(file) <= compiled);
    }

    string Digest(IEnumerable<string> inputs, string[] codeFiles)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (string input in inputs.Order(StringComparer.Ordinal))
        {
            hash.AppendData(Encoding.UTF8.GetBytes(Path.GetFileName(input)));
            if (File.Exists(input))
                hash.AppendData(SHA256.HashData(File.ReadAllBytes(input)));
        }
        foreach (string file in codeFiles)
            hash.AppendData(_codeHashes.TryGetValue(file, out byte[]? known) ? known : _codeHashes[file] = SHA256.HashData(File.ReadAllBytes(file)));
        return Convert.ToHexString(hash.GetHashAndReset());
    }
}
