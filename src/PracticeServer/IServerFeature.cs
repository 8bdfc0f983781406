namespace Willowgate.PracticeServer;

/// <summary>The server's side of one feature. Every class of this kind is found and registered at the start. Only one feature runs
/// at a time, so it needs no locks.</summary>
public interface IServerFeature
{
    /// <summary>Features register, and so handle each event, in this order, the lowest first; equal ones by name.</summary>
    int Order => 0;

    void Register(Server server);
}
