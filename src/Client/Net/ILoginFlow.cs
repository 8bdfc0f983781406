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

    /// Switches to the login screen from any state.
    void ShowLogin();

    /// A single gateway has recognised the client after a reconnect, or asks for a new login.
    void SingleGatewayAnswered(bool needsLogin);

    /// The hero has entered the world.
    void WorldLoaded();
}
