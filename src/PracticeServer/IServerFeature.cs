namespace Willowgate.PracticeServer;

/// The server's side of one feature. Every class of this kind is found and registered at the start.
/// Only one feature runs at a time, so it needs no locks.
public interface IServerFeature
{
    /// Features register, and so handle each event, in this order, the lowest first; equal ones by name.
    int Order => 0;

    void Register(Server server);
}
