namespace Willowgate.PracticeServer;

static class Program
{
    static int Main(string[] args)
    {
        if (args.Length > 0)
        {
            Console.WriteLine("The practice server takes no arguments; \"help\" lists what can be typed while it runs.");
            return 2;
        }
        if (FileHost.Content.Length == 0)
        {
            Console.WriteLine("There is no content, without which nobody can enter the world. ./play builds it.");
            return 1;
        }
        using var server = Server.Start();
        // Installed games fetch what the content builder has published. A server that was published itself has no such folder.
        if (Directory.Exists(Path.Combine(FileHost.Content, "..", "published")))
            server.Config["ControlAppVersion"] = "published";
        Console.WriteLine($"./play at {server.Address}/Config/ServerConfig.json");
        Console.WriteLine("starts a game that joins this server. \"help\" lists what can be typed here.");
        server.FollowTerminal();
        // Without a terminal it serves until it is stopped.
        Thread.Sleep(Timeout.Infinite);
        return 0;
    }
}
