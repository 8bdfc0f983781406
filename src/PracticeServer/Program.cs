namespace Willowgate.PracticeServer;

static class Program
{
    static void Main()
    {
        using var server = Server.Start();
        Console.WriteLine($"configuration {server.Address}");
        Console.WriteLine($"login gateway {server.LoginGateway}");
        Console.WriteLine($"game gateway {server.GameGateway}");
        Console.WriteLine("\"help\" lists what can be typed");
        server.FollowTerminal();
        // Without a terminal it serves until it is stopped.
        Thread.Sleep(Timeout.Infinite);
    }
}
