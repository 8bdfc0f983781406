namespace Willowgate.PracticeServer;

/// Fire on the ground.
sealed class Traps : IServerFeature
{
    const int FireWall = 120201;

    /// Ids tell what somebody is; traps are of this kind.
    const long Kind = 12L << 47;

    readonly List<long> _burning = [];

    public void Register(Server server) =>
        server.Command("trap", "[off]: a wall of fire burns beside the hero, or burns no longer", words =>
        {
            foreach (var session in server.Sessions)
                if (session.IsGame && session.Of<Whereabouts>() is { IsIn: true } place)
                    if (words.Length == 0)
                        Light(session, place.At);
                    else
                        session.Send(Gone());
            if (words.Length > 0)
                _burning.Clear();
        });

    void Light(Session session, Cell beside)
    {
        for (int z = -1; z <= 1; z++)
        {
            _burning.Add(Kind + _burning.Count + 1);
            session.Send(new gs2c_look_info_trap
            {
                id = _burning[^1], x = Ground.Wire(beside.X + 2), y = Ground.Wire(beside.Z + z), dx = FireWall, owner_id = session.Role,
            });
        }
    }

    gs2c_actor_disapearlist Gone()
    {
        var gone = new gs2c_actor_disapearlist();
        gone.id_list.AddRange(_burning);
        return gone;
    }
}
