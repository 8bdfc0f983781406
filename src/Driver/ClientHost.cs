using System.Net.NetworkInformation;

namespace Willowgate.Driving;

/// <summary>A step could not be done, or the run has logged errors.</summary>
public sealed class DriverException(string message) : Exception(message);

/// <summary>One run of the client: a clean state, a data folder of its own, the tables, and its log. `Dispose` resets the client and throws
/// if an error was logged that was not consumed with `TakeErrors`.</summary>
public class ClientHost : IDisposable
{
    readonly List<string> _lines = [];
    readonly List<(string Text, string Stack)> _errors = [];
    readonly List<string> _allowed = [];

    /// <summary>Without options the engine is running already and keeps its window and data folder.</summary>
    public ClientHost(AppOptions? options)
    {
        ClientState.Reset();
        Maths.Seed(1);
        if (options is not null)
            App.Start(options with { DataFolder = options.DataFolder ?? Path.Combine(TempFolder, "data") });
        else
            MainThread.Claim();
        Log.Written += Collect;
        Device.Browser = RecordPage;
        Device.HasNetwork = NetworkInterface.GetIsNetworkAvailable;
        Configure.LoadConfigure();
        // Units show their effects also in a run that starts no features.
        IUnitEffects.Current = new UnitEffects();
    }

    public static AppOptions Headless => new() { Headless = true, Assemblies = [typeof(Game).Assembly] };

    /// <summary>Deleted at the end. The data folder is inside it.</summary>
    public string TempFolder { get; } = Directory.CreateTempSubdirectory("willowgate").FullName;

    /// <summary>Records the addresses of opened web pages instead of starting a browser, as long as `HasBrowser` is set.</summary>
    public List<string> OpenedPages { get; } = [];
    public bool HasBrowser { get; set; }

    /// <summary>All that was logged so far, each line as "Kind text".</summary>
    public List<string> Lines { get { lock (_lines) return [.. _lines]; } }

    /// <summary>The logged errors that `TakeErrors` has not consumed yet.</summary>
    public List<string> Errors { get { lock (_lines) return [.. _errors.Select(error => error.Text)]; } }

    /// <summary>The errors logged so far; they are expected, and no longer fail the run.</summary>
    public List<string> TakeErrors()
    {
        lock (_lines)
        {
            var taken = Errors;
            _errors.Clear();
            return taken;
        }
    }

    /// <summary>The same, each followed by its stack.</summary>
    public List<string> TakeErrorsWithStacks()
    {
        lock (_lines)
        {
            List<string> taken = [.. _errors.Select(error => $"{error.Text}\n{error.Stack}")];
            _errors.Clear();
            return taken;
        }
    }

    /// <summary>Errors that contain one of these texts do not fail the run.</summary>
    public void AllowErrors(params string[] parts) => _allowed.AddRange(parts);

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        try
        {
            Stop();
        }
        finally
        {
            Log.Written -= Collect;
            Directory.Delete(TempFolder, recursive: true);
        }
        _errors.RemoveAll(error => _allowed.Exists(error.Text.Contains));
        if (_errors.Count > 0)
            throw new DriverException($"Errors were logged:\n{string.Join('\n', _errors.Take(5).Select(Describe))}");
    }

    /// <summary>Ends the run; a derived class overrides this to stop what it has started.</summary>
    protected virtual void Stop() => ClientState.Reset();

    protected void ClearLines()
    {
        lock (_lines)
            _lines.Clear();
    }

    protected void Collect(LogKind kind, string text, string stack)
    {
        lock (_lines)
        {
            _lines.Add($"{kind} {text}");
            // A line without a stack only counts the repeats of an earlier one.
            if (kind is LogKind.Error or LogKind.Exception && !(stack.Length == 0 && text.EndsWith(" more)", StringComparison.Ordinal)))
                _errors.Add((text, stack));
        }
    }

    static string Describe((string Text, string Stack) error) => string.Join('\n', [error.Text, .. error.Stack.Split('\n').Take(6)]);

    bool RecordPage(string address)
    {
        if (HasBrowser)
            OpenedPages.Add(address);
        return HasBrowser;
    }
}
