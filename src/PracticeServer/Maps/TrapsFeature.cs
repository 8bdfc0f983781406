namespace Willowgate.PracticeServer;

/// <summary>The command that lays a wall of fire.</summary>
sealed class TrapsFeature : IServerFeature
{
    const int FireWall = 120601;

    /// <summary>The high bits of an id give the kind of unit.</summary>
    const long Kind = 12L << 47;

    sealed class Fires
    {
        public List<long> Ids { get; } = [];
    }

    long _lastId = Kind;

    public void Register(Server server) =>
        server.Command("trap", "a wall of fire burns beside the hero, or goes out", (Session session, bool burns = true) =>
        {
            if (burns)
                Light(session, session.Of<RoleLocation>().At);
            else
                PutOut(session);
        });

    void Light(Session session, Cell beside)
    {
        for (int z = -1; z <= 1; z++)
        {
            session.Of<Fires>().Ids.Add(++_lastId);
            session.Send(new gs2c_look_info_trap
            {
                id = _lastId, x = Ground.Wire(beside.X + 2), y = Ground.Wire(beside.Z + z), dx = FireWall, owner_id = session.Role,
            });
        }
    }

    static void PutOut(Session session)
    {
        var gone = new gs2c_actor_disapearlist();
        gone.id_list.AddRange(session.Of<Fires>().Ids);
        session.Of<Fires>().Ids.Clear();
        session.Send(gone);
    }
}
