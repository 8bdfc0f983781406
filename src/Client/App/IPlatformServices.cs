namespace Willowgate;

/// The platform that distributes the game: analytics, payment, quit and restart.
public interface IPlatformServices
{
    static IPlatformServices Current { get; set; } = new Desktop();

    /// The platform collects payments in a shop of its own, in place of the pay page.
    bool HasShop => false;

    /// Something that is counted outside, such as a registration, a level or a payment.
    void Report(string what, string value = "");

    /// Asks the shop to collect what an order of the game server costs, and tells it what the order is for.
    void Pay(string order, RushValDef? goods);

    void Quit();
    void Restart();
}

/// The desktop has no analytics and no shop. Reported values stay out of the log, since they may be private.
public sealed class Desktop : IPlatformServices
{
    public void Report(string what, string value = "") => Log.Info($"Reported: {what}");
    public void Pay(string order, RushValDef? goods) => Log.Warn("There is no shop to pay in");
    public void Quit() => Engine.App.Quit();
    public void Restart() => Engine.App.Restart();
}
