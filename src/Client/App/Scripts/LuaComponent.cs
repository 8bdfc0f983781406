using System.Text;
using Lua;

namespace Willowgate;

/// <summary>Owns the one script environment: reads modules, runs the first one, and shuts it down.</summary>
public sealed class LuaComponent : MonoSingleInstanceDontDestroy<LuaComponent>
{
    const string Entry = "Main";

    ScriptEnvironment? _environment;
    LuaTable? _gameInit;

    /// <summary>Text of a module by its short name; null if there is none. Set by Resources, which reads the script bundle.</summary>
    public static Func<string, byte[]?> ReadModule { get; set; } = ReadSource;

    /// <summary>The game runs from a source checkout: scripts are read from their source files instead of the bundle.</summary>
    public static bool RunsFromSources { get; set; }

    /// <summary>The scripts' global table; null while there is no environment.</summary>
    public ScriptTable? Global => _environment is { } environment ? new(environment.Global) : null;

    internal static ScriptEnvironment? Environment { get; private set; }

    /// <summary>Whether typed-in script text may run.</summary>
    static bool TakesTypedText => Define.ModeType is "Dev" or "Debug";

    /// <summary>Ends the environment and begins a new one.</summary>
    public void Restart()
    {
        Dispose();
        Environment = _environment = new ScriptEnvironment();
        ScriptLibrary.Open(_environment, ReadText);
        try
        {
            if (ReadText(Entry) is not { } text)
            {
                Log.Warn($"{Entry} 资源获取失败");
                return;
            }
            _environment.Do(text, Entry);
            _gameInit = _environment.Global["GameInit"].TryRead<LuaTable>(out var init) ? init : null;
            CallInit("Init");
        }
        catch (ScriptException e)
        {
            Log.Error($"Scripts: {e.Message}");
        }
    }

    /// <summary>Removes all patches; no script function is called afterwards.</summary>
    public void Dispose()
    {
        if (_environment is null)
            return;
        try
        {
            CallInit("Dispose");
        }
        catch (ScriptException e)
        {
            Log.Error($"Scripts: {e.Message}");
        }
        PatchTable.Clear();
        _environment.Dispose();
        (_environment, _gameInit, Environment) = (null, null, null);
    }

    /// <summary>A table for the globals of one chunk. Missing names fall back to the shared globals.</summary>
    public ScriptTable NewTable() => new(new LuaTable { Metatable = new LuaTable { ["__index"] = _environment?.Global ?? LuaValue.Nil } });

    /// <summary>Runs text that a developer types; in a released game nothing happens.</summary>
    public void DoString(string text, ScriptTable? globals = null)
    {
        if (TakesTypedText)
            _environment?.Do(text, "chunk", globals?.Table);
        else
            Log.Warn("Scripts cannot be typed in this mode");
    }

    /// <summary>Runs a module by its path; one that is not there does nothing.</summary>
    public void DoFile(string path, ScriptTable? globals = null)
    {
        if (ReadText(path) is { } text)
            _environment?.Do(text, GetLastPathName(path), globals?.Table);
    }

    public static string GetLastPathName(string path) => path[(path.LastIndexOf('/') + 1)..];

    protected override void OnDestroyed() => Dispose();

    void CallInit(string name)
    {
        if (_gameInit is not null && _gameInit[name].TryRead<LuaFunction>(out var function))
            _environment!.Call(function);
        else
            Log.Warn($"Scripts have no GameInit.{name}");
    }

    /// <summary>Scripts are looked up by short name, regardless of their folder.</summary>
    static string? ReadText(string path)
    {
        string name = GetLastPathName(path);
        if (((RunsFromSources ? ReadSource(name) : null) ?? ReadModule(name)) is not { } bytes)
            return null;
        return Encoding.UTF8.GetString(bytes.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? bytes.AsSpan(3) : bytes);
    }

    /// <summary>In a source checkout, scripts are read from their source files. The published game has these in its content.</summary>
    static byte[]? ReadSource(string name)
    {
        string sources = Path.Combine(Files.Content, "..", "..", "content", "scripts"), published = Path.Combine(Files.Content, "scripts");
        return Files.List(Directory.Exists(sources) ? sources : published, whole: true)
            .FirstOrDefault(file => Path.GetFileName(file) == $"{name}.lua") is { } found
            ? Files.Read(found)
            : null;
    }
}
