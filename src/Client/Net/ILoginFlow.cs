namespace Willowgate;

/// <summary>What the connection and the start-up need of the login, which registers itself at start.</summary>
public interface ILoginFlow
{
    static ILoginFlow? Current { get; set; }

    /// <summary>Finds the login gateway, connects and identifies.</summary>
    Task<bool> ReachLoginGateway();

    /// <summary>An accepted connection has ended or timed out. Called once for each connection.</summary>
    void ConnectionLost();

    /// <summary>There is no network.</summary>
    void Unreachable();

    /// <summary>Switches to the login screen from any state.</summary>
    void ShowLogin();

    /// <summary>A single gateway has recognised the client after a reconnect, or asks for a new login.</summary>
    void SingleGatewayAnswered(bool needsLogin);

    /// <summary>The hero has entered the world.</summary>
    void WorldLoaded();
}
