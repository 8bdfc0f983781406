namespace Willowgate;

/// <summary>The platform that distributes the game: analytics, payment, quit and restart.</summary>
public interface IPlatformServices
{
    static IPlatformServices Current { get; set; } = new Desktop();

    /// <summary>The platform collects payments in a shop of its own, in place of the pay page.</summary>
    bool HasShop => false;

    /// <summary>Reports an analytics event, such as a registration, a level-up or a payment.</summary>
    void Report(string what, string value = "");

    /// <summary>Asks the shop to collect payment for an order of the game server, passing the order's details.</summary>
    void Pay(string order, RushValDef? goods);

    void Quit();
    void Restart();
}

/// <summary>The desktop has no analytics and no shop. Reported values stay out of the log, since they may be private.</summary>
public sealed class Desktop : IPlatformServices
{
    public void Report(string what, string value = "") => Log.Info($"Reported: {what}");
    public void Pay(string order, RushValDef? goods) => Log.Warn("There is no shop to pay in");
    public void Quit() => Engine.App.Quit();
    public void Restart() => Engine.App.Restart();
}
