namespace Willowgate;

/// The platform that distributes the game: analytics, payment, quit and restart.
public interface IPlatformServices
{
    static IPlatformServices Current { get; set; } = new Desktop();

    /// The platform collects payments in a shop of its own, in place of the pay page.
    bool HasShop => false;

    /// Reports an analytics event, such as a registration, a level-up or a payment.
    void Report(string what, string value = "");

    /// Asks the shop to collect payment for an order of the game server, passing the order's details.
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
