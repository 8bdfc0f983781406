using System.Globalization;

namespace Willowgate.PracticeServer;

/// What a game server does until a role stands in its world, and to get it out again.
sealed class RolesFeature : IServerFeature
{
    const int MostRoles = 4, TooMany = 1, BadName = 2, NameTaken = 3, Leader = 8, NotFound = 1;
    const int BadPass = 4, ServerFull = 7, Full = 4, WrongKey = 1;
    const int FirstMap = 1001, FirstColumn = 50, FirstRow = 50, Mana = 60;

    /// Who has logged in here, and on which server.
    sealed class Visit
    {
        public Account? Account;
        public int Server;
    }

    readonly Dictionary<Session, Visit> _visits = [];
    Server _server = null!;

    Accounts Accounts => _server.Shared<Accounts>();

    public void Register(Server server)
    {
        _server = server;
        server.On<c2gs_login>(Login);
        server.On<c2gs_create_player>(Create);
        server.On<c2gs_delete_player>(Delete);
        server.On<c2gs_enter_game>(Enter);
        server.On<c2gs_return_select_role>(Return);
        server.On<c2gs_reconnect>(Resume);
        server.On<c2gs_leave_game>((session, _) => Leave(session));
        server.SessionEnded += Forget;
        server.Command("kick", "TYPE: whoever is on a game server is put out (1 elsewhere, 2 cheats, 4 maintenance, 8 the visit ends, or any other)", words =>
        {
            int type = int.Parse(words[0], CultureInfo.InvariantCulture);
            foreach (var session in _visits.Keys)
                session.Send(new gs2c_kick_out { type = type });
        });
        server.Command("cross", "SERVER: whoever is in the world is handed over to that server", words =>
        {
            int to = int.Parse(words[0], CultureInfo.InvariantCulture);
            foreach (var (session, visit) in _visits)
                if (session.Role != 0 && visit.Account is { } account)
                    session.Send(new gs2c_cross_ret
                    {
                        serverId = to, ip = $"{server.GameGateway.Address}", port = server.GameGateway.Port, sign = Accounts.Pass(account),
                        account_id = account.Id, iscross = session.Of<Role>().Server == to ? 0 : 1,
                    });
        });
    }

    Visit VisitOf(Session session)
    {
        if (!_visits.TryGetValue(session, out var visit))
            _visits.Add(session, visit = new());
        return visit;
    }

    void Forget(Session session)
    {
        Leave(session);
        _visits.Remove(session);
    }

    void Leave(Session session)
    {
        if (session.Role == 0)
            return;
        session.Of<Whereabouts>().Leave();
        _server.TellLeft(session);
        session.Role = 0;
    }

    static List<Role> RolesOf(Visit visit) => [.. visit.Account?.Roles.Where(role => role.Server == visit.Server) ?? []];

    void Login(Session session, c2gs_login request)
    {
        var visit = VisitOf(session);
        (visit.Account, visit.Server) = (Accounts.Admit(request.account_id, request.sign), request.version);
        session.Of<LoginFeature.Visit>().Account = visit.Account;
        int code = visit.Account is null ? BadPass : request.version == Full ? ServerFull : 0;
        var reply = new gs2c_login_ret { ret_code = session.Refusal != 0 ? session.Refusal : code };
        if (reply.ret_code == 0)
            reply.player_list.AddRange(RolesOf(visit).Select(role => role.Card));
        session.Send(reply);
    }

    void Create(Session session, c2gs_create_player request)
    {
        var visit = VisitOf(session);
        int code = session.Refusal != 0 ? session.Refusal
            : RolesOf(visit).Count >= MostRoles ? TooMany
            : string.IsNullOrWhiteSpace(request.name) ? BadName
            : !Accounts.IsFree(request.name) ? NameTaken : 0;
        var reply = new gs2c_create_player_ret { ret_code = code };
        if (code == 0 && visit.Account is { } account)
        {
            var role = new Role { Owner = account.Id, Server = visit.Server, Name = request.name, Career = request.career, Sex = request.sex };
            account.Roles.Add(role);
            reply.player = role.Card;
        }
        session.Send(reply);
    }

    void Delete(Session session, c2gs_delete_player request)
    {
        var visit = VisitOf(session);
        var role = RolesOf(visit).Find(role => role.Id == request.player_id);
        var reply = new gs2c_delete_player_ret { ret_code = session.Refusal != 0 ? session.Refusal : role is null ? NotFound : role.LeadsGuild ? Leader : 0 };
        if (reply.ret_code == 0)
            visit.Account!.Roles.Remove(role!);
        reply.player_list.AddRange(RolesOf(visit).Select(role => role.Card));
        session.Send(reply);
    }

    /// Whoever was handed over chooses among the roles of the server from which he came.
    void Return(Session session, c2gs_return_select_role request)
    {
        var visit = VisitOf(session);
        int home = session.Role == 0 ? visit.Server : session.Of<Role>().Server;
        Leave(session);
        var reply = new gs2c_return_select_role();
        foreach (var role in visit.Account?.Roles.Where(role => role.Server == home) ?? [])
        {
            var card = role.Card;
            card.server_id = home == visit.Server ? 0 : home;
            reply.player_list.Add(card);
        }
        session.Send(reply);
    }

    /// Whoever is handed over plays here too.
    void Enter(Session session, c2gs_enter_game request)
    {
        if (VisitOf(session).Account?.Roles.Find(role => role.Id == request.player_id) is not { IsBanned: false, IsOnAuction: false } role)
            return;
        role.HasPlayed = true;
        Admit(session, role);
        var place = session.Of<Whereabouts>();
        if (place.Map == 0)
        {
            place.Arrive(FirstMap, new(FirstColumn, FirstRow));
            place.Level = role.Level;
        }
        // Until its client has the map it sees nobody.
        place.Leave();
        session.Send(new gs2c_enter_game_ret { server_id = VisitOf(session).Server, map_data_id = place.Map,
            x = Ground.Wire(place.At.X), y = Ground.Wire(place.At.Z) });
        var property = new gs2c_player_property
        {
            player_id = role.Id, name = role.Name, career = role.Career, sex = role.Sex, league_name = "", speed = 400, pk_state = 1,
            level = place.Level, hp = place.Health, mp = Mana, exp = place.Experience, coin = place.Coins,
        };
        property.base_properity.AddRange([new() { id = 2, value = place.MostHealth }, new() { id = 3, value = Mana }]);
        _server.TellEntering(session, property);
        session.Send(property);
        GiveKey(session, role);
        session.SendServerTime();
        _server.TellEntered(session);
    }

    /// The place of a lost connection is taken by the new one.
    void Admit(Session session, Role role)
    {
        foreach (var (other, _) in _visits.Where(visit => visit.Key != session && visit.Key.Role == role.Id).ToArray())
            Leave(other);
        session.Role = role.Id;
        _server.Keep(role.Id, role);
    }

    void Resume(Session session, c2gs_reconnect request)
    {
        var role = Accounts.RoleOf(request.player_id);
        int code = session.Refusal != 0 ? session.Refusal : role is null || role.Key != request.key || request.key == -1 ? WrongKey : 0;
        if (code == 0)
        {
            (VisitOf(session).Account, VisitOf(session).Server) = (Accounts.Find(role!.Owner), session.Identity!.ServerId);
            Admit(session, role);
        }
        session.Send(new gs2c_reconnect { ret_code = code });
        if (code != 0)
            return;
        GiveKey(session, role!);
        session.SendServerTime();
        var place = session.Of<Whereabouts>();
        place.Arrive(place.Map, place.At);
        _server.TellEntered(session);
    }

    static void GiveKey(Session session, Role role)
    {
        role.Key = Random.Shared.NextInt64(1, long.MaxValue);
        session.Send(new gs2c_reconnect_key { key = role.Key });
    }
}
