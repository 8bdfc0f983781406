using System.Globalization;
using Engine;
using Willowgate.PracticeServer;

namespace Willowgate.Play;

/// The game and a practice server for it. What is typed in the terminal goes to the server, but for "scripts",
/// which begins the game's scripts anew.
static class Program
{
    static int s_errors;

    static int Main(string[] args)
    {
        string drill = After("with", args), seconds = After("--for", args);
        Log.Written += Print;
        LogFile.KeepsEverything = true;
        using var server = Server.Start();
        Define.serverConfigUrlList = [server.Address + "/Config/{0}/{1}/{2}/ServerConfig.json"];
        if (drill != "" && !server.Command(drill))
            return 2;
        LuaComponent.RunsFromSources = true;
        new Thread(() => Listen(server)) { IsBackground = true }.Start();
        if (seconds != "")
            EndAfter(double.Parse(seconds, CultureInfo.InvariantCulture));
        Willowgate.Program.Run(Package(server));
        return s_errors == 0 && server.Record.Errors.Length == 0 ? 0 : 1;
    }

    /// The installed game, which the server keeps up to date; null in a checkout that was never packaged.
    static string? Package(Server server)
    {
        string package = Path.Combine(FileHost.Content, "..", "package");
        if (FileHost.Content == "" || !Directory.Exists(package))
            return null;
        server.Config["ControlAppVersion"] = "published";
        return package;
    }

    /// The word behind another one, or "".
    static string After(string word, string[] args) => args.SkipWhile(arg => arg != word).ElementAtOrDefault(1) ?? "";

    static void Listen(Server server)
    {
        while (Console.ReadLine() is { } line)
            if (line == "scripts")
                MainThread.Post(static () => LuaComponent.instance.Restart());
            else
                server.Command(line);
    }

    /// Ends the game as its player would, to see that it starts and ends well.
    static void EndAfter(double seconds) => new Thread(() =>
    {
        Thread.Sleep(TimeSpan.FromSeconds(seconds));
        MainThread.Post(App.Quit);
    })
    { IsBackground = true }.Start();

    static void Print(LogKind kind, string text, string stack)
    {
        if (kind is LogKind.Error or LogKind.Exception)
            Interlocked.Increment(ref s_errors);
        if (kind != LogKind.Info)
            Console.WriteLine($"{kind}: {(kind == LogKind.Exception ? stack : text)}");
    }
}
