namespace Willowgate;

/// What the connection and the start-up need of the login, which registers itself at start.
public interface ILoginFlow
{
    static ILoginFlow? Current { get; set; }

    /// Finds the login gateway, connects and identifies.
    Task<bool> ReachLoginGateway();

    /// An accepted connection has ended or timed out. Called once for each connection.
    void ConnectionLost();

    /// There is no network.
    void Unreachable();

    /// Leaves whatever is shown for the login screen.
    void ShowLogin();

    /// A single gateway has recognised the client after a reconnect, or asks for a new login.
    void SingleGatewayAnswered(bool needsLogin);

    /// The hero stands in the world.
    void WorldLoaded();
}
