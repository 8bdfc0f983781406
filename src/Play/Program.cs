using System.Reflection;
using System.Text;
using Engine;
using Willowgate.Driving;
using Willowgate.PracticeServer;

namespace Willowgate.Play;

/// <summary>The game and a practice server for it. What is typed in the terminal goes to the server.</summary>
static class Program
{
    static readonly Assembly[] s_assemblies = [typeof(Game).Assembly];
    const string Watch = "--watch";
    static int s_errors;

    static int Main(string[] args)
    {
        // On Windows the console's own code page may lack Chinese characters.
        Console.OutputEncoding = Encoding.UTF8;
        Log.Written += Print;
        try
        {
            return args switch
            {
                ["script", var file, .. var more] when (file == "-" || File.Exists(file))
                    && Options(more.Where(static word => word != Watch), "--out", "--size") is { } options =>
                    RunScript(file, options, isWatched: more.Contains(Watch)),
                ["as", var name, .. var more] when SampleRoles.Kinds.Contains(name, StringComparer.OrdinalIgnoreCase)
                    && Options(more, "with", "--microphone") is { } options =>
                    PlayAs(Enum.Parse<SampleRole>(name, ignoreCase: true), options),
                ["at", var address] => PlayAt(address),
                [] => Play(command: null),
                ["with", var command] => Play(command),
                _ => Explain(),
            };
        }
        catch (DriverException e)
        {
            Console.WriteLine($"FAILED {e.Message}");
            return 1;
        }
    }

    /// <summary>The values by their words. Null if a word is not known, stands there twice, or lacks its value.</summary>
    static Dictionary<string, string>? Options(IEnumerable<string> words, params string[] known)
    {
        Dictionary<string, string> options = [];
        return words.Chunk(2).All(option => option is [var word, var value] && known.Contains(word)
            && !value.StartsWith("--", StringComparison.Ordinal) && options.TryAdd(word, value)) ? options : null;
    }

    static int Explain()
    {
        Console.WriteLine($"""
            ./play [with "COMMAND"]     after the practice server has carried out a command
            ./play as {string.Join('|', SampleRoles.Kinds)} [with "COMMAND"] [--microphone SOUND_FILE]
            ./play at ADDRESS     with the server whose configuration file lies there
            ./play script FILE [--out FOLDER] [--size 1280x720] [--watch]     FILE must exist, or be - for the standard input. Its steps:

            {DriverScript.Help}
            """);
        return 2;
    }

    static int Play(string? command)
    {
        using var server = Server.Start();
        Define.serverConfigUrlList = [server.Address + "/Config/{0}/{1}/{2}/ServerConfig.json"];
        if (command is not null && !server.Command(command))
            return 2;
        OpenTerminal(server);
        Willowgate.Program.Run(UsePackage(server));
        return s_errors == 0 && server.Record.Errors.Length == 0 ? 0 : 1;
    }

    static int PlayAt(string address)
    {
        Define.serverConfigUrlList = [address];
        if (Define.serverConfigUrlList.Count == 0)
            return 2;
        KeepLog();
        // An installed game has its package beside it. The built content there is for a practice server of its own.
        string package = Path.Combine(Files.App, "content");
        Willowgate.Program.Run(Directory.Exists(Path.Combine(package, "AssetBundles")) ? package : null);
        return s_errors == 0 ? 0 : 1;
    }

    /// <summary>In a data folder of its own, so that the player's saved accounts stay as they are.</summary>
    static int PlayAs(SampleRole role, Dictionary<string, string> options)
    {
        string folder = Path.Combine(Files.Data, "samples");
        using var game = new Driver(new() { Title = "Willowgate", DataFolder = folder, Assemblies = s_assemblies });
        // In interactive play, web pages really open in the browser.
        Device.Browser = Device.StartSystemBrowser;
        LogFile.Start();
        game.ServerPrinted += Console.WriteLine;
        OpenTerminal(game.Server);
        if (TryEnter(game, role))
        {
            if (options.TryGetValue("--microphone", out var file))
                Microphone.Substitute = (Files.Read(file) is { } bytes ? Sound.FromBytes(bytes) : null)
                    ?? throw new DriverException($"{file} is no sound.");
            if (options.TryGetValue("with", out var command))
                game.Command(command);
        }
        App.Run();
        LogFile.Stop();
        return 0;
    }

    /// <summary>False when the window was closed on the way: `App.Run` then ends at once.</summary>
    static bool TryEnter(Driver game, SampleRole role)
    {
        game.Stepped += StopIfClosing;
        try
        {
            game.Enter(role);
            return true;
        }
        catch (OperationCanceledException) when (App.IsClosing)
        {
            App.Quit();
            return false;
        }
        finally
        {
            game.Stepped -= StopIfClosing;
        }

        static void StopIfClosing()
        {
            if (App.IsClosing)
                throw new OperationCanceledException();
        }
    }

    /// <summary>The clock is manual, so a slow machine changes nothing; unless the run is watched, only
    /// the frames for pictures are drawn.</summary>
    static int RunScript(string file, Dictionary<string, string> options, bool isWatched)
    {
        string[] sides = options.GetValueOrDefault("--size", "1280x720").Split('x');
        int[] size = [.. sides.Select(static side => int.TryParse(side, out int pixels) ? pixels : 0)];
        if (size is not [> 0, > 0])
            return Explain();
        string[] lines = file == "-" ? Console.In.ReadToEnd().Split('\n') : File.ReadAllLines(file);
        string folder = options.GetValueOrDefault("--out")
            ?? Path.GetFullPath(Path.Combine(Files.Content, "..", "play", file == "-" ? "" : Path.GetFileNameWithoutExtension(file)));
        using var game =
            new Driver(new() { Title = "Willowgate", Width = size[0], Height = size[1], ClockByHand = true, Assemblies = s_assemblies });
        // A script that starts at the splash also runs the update of an installed game.
        if (lines.Any(line => line.Trim() == "launch") && UsePackage(game.Server) is { } package)
            App.Start(App.Options with { ContentFolder = package });
        game.ServerPrinted += Console.WriteLine;
        Screen.Drawn = game.IsPaced = isWatched;
        return new DriverScript(game, folder).Run(lines) ? 0 : 1;
    }

    /// <summary>The terminal shows warnings and errors, the log file all.</summary>
    static void KeepLog()
    {
        Console.SetOut(new BackgroundOutput(Console.Out));
        LogFile.KeepsEverything = true;
    }

    static void OpenTerminal(Server server)
    {
        KeepLog();
        LuaComponent.RunsFromSources = true;
        server.Command("scripts", "restarts the client's scripts from their sources", () =>
            MainThread.Post(static () => LuaComponent.instance.Restart()));
        Console.WriteLine("""
            Any account name logs in; its first password stays its password.
            To walk, hold the mouse button on the ground, use the arrow keys or drag the joystick.
            Type "help" here for the commands of the practice server.
            """);
        new Thread(server.FollowTerminal) { IsBackground = true }.Start();
    }

    /// <summary>The installed game, which the server keeps up to date; null in a checkout that was never packaged.</summary>
    static string? UsePackage(Server server)
    {
        string package = Path.Combine(FileHost.Content, "..", "package");
        if (FileHost.Content == "" || !Directory.Exists(package))
            return null;
        server.Config["ControlAppVersion"] = "published";
        return package;
    }

    static void Print(LogKind kind, string text, string stack)
    {
        if (kind is LogKind.Error or LogKind.Exception)
            Interlocked.Increment(ref s_errors);
        if (kind != LogKind.Info)
            Console.WriteLine($"{kind}: {(kind == LogKind.Exception ? stack : text)}");
    }
}
