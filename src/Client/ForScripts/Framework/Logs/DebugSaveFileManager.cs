namespace Willowgate;

/// <summary>Debug text in numbered files of a limited size, in one folder per run.</summary>
public sealed class DebugSaveFileManager : MonoSingleInstanceDontDestroy<DebugSaveFileManager>
{
    public const long LOG_MAX_SIZE = 5120;

    readonly string _folder = Path.Combine(Files.Data, "debug", $"{DateTime.Now:M-d-H-m-s}");
    StreamWriter? _file;
    int _index;

    public void AddLog(string line)
    {
        Directory.CreateDirectory(_folder);
        _file ??= new(Path.Combine(_folder, $"Debug_log{_index}.txt"), append: true) { AutoFlush = true };
        _file.WriteLine(line);
        if (_file.BaseStream.Length > LOG_MAX_SIZE)
            Stop();
    }

    /// <summary>The next line begins a new file.</summary>
    public void Stop()
    {
        Save();
        _index++;
    }

    /// <summary>Closes the file; a later line is appended to it.</summary>
    public void Save()
    {
        _file?.Dispose();
        _file = null;
    }

    protected override void OnDestroyed() => Save();
}
