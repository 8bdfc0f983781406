namespace Willowgate.PracticeServer;

/// <summary>The game server's login: the role list, entering and leaving the world, and resuming a lost connection.</summary>
sealed class RolesFeature : IServerFeature
{
    /// <summary>The role list has so many places.</summary>
    internal const int MaxRoles = 4;

    const int TooMany = 1, BadName = 2, NameTaken = 3, Leader = 8, NotFound = 1;
    const int BadToken = 4, ServerFull = 7, FullServer = 4, WrongKey = 1, LoggedInElsewhere = 1;

    /// <summary>A role whose connection is lost keeps its place, its activity and its beast for so long.</summary>
    const double KeySeconds = 300;

    const int FirstMap = 1001, FirstColumn = 50, FirstRow = 50, RunSpeed = 400;

    /// <summary>The account that has logged in on this connection, and its server.</summary>
    sealed class GameLogin
    {
        public Account? Account;
        public int Server;
    }

    readonly Dictionary<Session, GameLogin> _logins = [];

    /// <summary>With the time it makes a number that no role of another run has: the client keeps a role's settings under it.</summary>
    int _created;

    Server _server = null!;

    Accounts Accounts => _server.Shared<Accounts>();

    public void Register(Server server)
    {
        _server = server;
        server.OnOutside<c2gs_login>(Login);
        server.OnOutside<c2gs_create_player>(Create);
        server.OnOutside<c2gs_delete_player>(Delete);
        server.OnOutside<c2gs_enter_game>(Enter);
        server.OnOutside<c2gs_return_select_role>(Return);
        server.OnOutside<c2gs_reconnect>(Resume);
        server.OnOutside<c2gs_leave_game>((session, _) => Leave(session));
        server.SessionEnded += Forget;
        server.OnNpcOperation(NpcOperation.ConfirmRealName, ConfirmRealName);
        server.Command("kick", "every client is put out: 1 logged in elsewhere, 2 cheating, 4 maintenance, 8 cross-server time is over",
            (int type) =>
        {
            foreach (var session in _logins.Keys)
                session.Send(new gs2c_kick_out { type = type });
        });
        server.Command("cross", "every role in the world is handed over to that server", (int to) =>
        {
            foreach (var session in _logins.Keys)
                HandOver(session, to);
        });
        server.On<c2gs_cross_req>(LeaveCrossMap);
    }

    /// <summary>The content is a name and an identity number of 18 digits.</summary>
    void ConfirmRealName(Session session, string content)
    {
        const int Passed = 0, Failed = 2;
        bool isConfirmed = content.Split(';') is [{ Length: > 0 }, { Length: 18 }];
        LoginOf(session).Account?.IsConfirmed |= isConfirmed;
        session.AnswerNpc(NpcValue.RealName, isConfirmed ? Passed : Failed);
    }

    void HandOver(Session session, int to)
    {
        if (session.Role == 0 || LoginOf(session).Account is not { } account)
            return;
        session.Send(new gs2c_cross_ret
        {
            serverId = to, ip = $"{_server.GameGateway.Address}", port = _server.GameGateway.Port, sign = Accounts.IssueToken(account),
            account_id = account.Id, iscross = session.Of<Role>().Server == to ? 0 : 1,
        });
    }

    /// <summary>Type 0 returns from a cross server, or else leaves the map. Any other is an activity,
    /// which this server hosts itself.</summary>
    void LeaveCrossMap(Session session, c2gs_cross_req request)
    {
        int home = session.Of<Role>().Server;
        if (request.type != 0)
            session.Of<ActivityVisit>().Join(request.type);
        else if (LoginOf(session).Server != home)
            HandOver(session, home);
        else
            session.Of<Travel>().TryReturn();
    }

    GameLogin LoginOf(Session session)
    {
        if (!_logins.TryGetValue(session, out var login))
            _logins.Add(session, login = new());
        return login;
    }

    /// <summary>The role may come back with its key.</summary>
    void Forget(Session session)
    {
        _logins.Remove(session);
        if (session.Role == 0)
            return;
        var role = session.Of<Role>();
        long key = role.Key;
        GoOffline(session);
        _server.After(KeySeconds, () =>
        {
            if (role.Key != key)
                return;
            session.Role = role.Id;
            Leave(session);
        });
    }

    void Leave(Session session)
    {
        if (session.Role == 0)
            return;
        session.Of<Role>().Key = (long)ReconnectKey.None;
        _server.RaiseLeft(session);
        GoOffline(session);
    }

    void GoOffline(Session session)
    {
        session.Of<RoleLocation>().Leave();
        _server.RaiseWentOffline(session);
        session.Role = 0;
    }

    static List<Role> RolesOf(GameLogin login) => [.. login.Account?.Roles.Where(role => role.Server == login.Server) ?? []];

    void Login(Session session, c2gs_login request)
    {
        var login = LoginOf(session);
        (login.Account, login.Server) = (Accounts.Authenticate(request.account_id, request.sign), request.version);
        session.Of<LoginFeature.LoginState>().Account = login.Account;
        int code = login.Account is null ? BadToken : request.version == FullServer ? ServerFull : 0;
        var reply = new gs2c_login_ret { ret_code = session.Refusal != 0 ? session.Refusal : code };
        if (reply.ret_code == 0)
            reply.player_list.AddRange(RolesOf(login).Select(role => role.ListEntry));
        session.Send(reply);
    }

    void Create(Session session, c2gs_create_player request)
    {
        var login = LoginOf(session);
        int code = session.Refusal != 0 ? session.Refusal
            : RolesOf(login).Count >= MaxRoles ? TooMany
            : string.IsNullOrWhiteSpace(request.name) ? BadName
            : !Accounts.IsFree(request.name) || _server.Neighbours.Find(request.name) is not null ? NameTaken : 0;
        var reply = new gs2c_create_player_ret { ret_code = code };
        if (code == 0 && login.Account is { } account)
        {
            var role = new Role
            {
                Id = _server.Now + ++_created, Owner = account.Id, Server = login.Server, Name = request.name, Career = request.career,
                Sex = request.sex,
            };
            account.Roles.Add(role);
            reply.player = role.ListEntry;
        }
        session.Send(reply);
    }

    void Delete(Session session, c2gs_delete_player request)
    {
        var login = LoginOf(session);
        var role = RolesOf(login).Find(role => role.Id == request.player_id);
        int code = role is null ? NotFound : role.LeadsGuild ? Leader : 0;
        var reply = new gs2c_delete_player_ret { ret_code = session.Refusal != 0 ? session.Refusal : code };
        if (reply.ret_code == 0)
            login.Account!.Roles.Remove(role!);
        reply.player_list.AddRange(RolesOf(login).Select(role => role.ListEntry));
        session.Send(reply);
    }

    /// <summary>After a hand-over the list is that of the role's home server.</summary>
    void Return(Session session, c2gs_return_select_role request)
    {
        var login = LoginOf(session);
        int home = session.Role == 0 ? login.Server : session.Of<Role>().Server;
        Leave(session);
        var reply = new gs2c_return_select_role();
        foreach (var role in login.Account?.Roles.Where(role => role.Server == home) ?? [])
        {
            var card = role.ListEntry;
            card.server_id = home == login.Server ? 0 : home;
            reply.player_list.Add(card);
        }
        session.Send(reply);
    }

    /// <summary>A role that was handed over from another server may enter too.</summary>
    void Enter(Session session, c2gs_enter_game request)
    {
        var role = LoginOf(session).Account?.Roles.Find(role => role.Id == request.player_id);
        // A client that has outlived the last run asks for one of its roles, and would wait long for an answer.
        if (role is null)
            session.Close();
        if (role is not { IsBanned: false, IsOnAuction: false })
            return;
        Ground.EnsureTables();
        PutOutOthers(session, role);
        // The guild of the grown roles also shows those that have not been played yet.
        if (role.IsGrown)
            LoginOf(session).Account!.Roles.FindAll(static other => other.IsGrown).ForEach(other => Prepare(session, other));
        Prepare(session, role);
        Attach(session, role);
        role.HasPlayed = true;
        var place = session.Of<RoleLocation>();
        if (place.Map == Duel.Stage)
            session.Of<Travel>().ReturnOffline();
        session.States.ForgetUnsent();
        // Until its client has loaded the map, the role is sent no entities.
        place.Leave();
        // After a hand-over the client takes itself for a guest until it is told otherwise.
        session.Send(new gs2c_cross_ret { iscross = LoginOf(session).Server == role.Server ? 0 : 1 });
        session.Send(new gs2c_enter_game_ret
        {
            server_id = LoginOf(session).Server, map_data_id = place.Map, x = Ground.Wire(place.At.X), y = Ground.Wire(place.At.Z),
            rank_open = _server.Shared<Boards>().IsOffered ? 0 : 1,
        });
        var progress = role.Progress;
        var property = new gs2c_player_property
        {
            player_id = role.Id, name = role.Name, career = role.Career, sex = role.Sex, league_name = "", speed = RunSpeed,
            pk_state = (int)MainCharacterPkPattern.PkPattern_Peace, level = progress.Level, exp = progress.Experience,
        };
        _server.RaiseEntering(session, property);
        // Read last: a new role has just got its first equipment.
        (property.hp, property.mp, property.fight) = (progress.Health, progress.Mana, progress.Power);
        property.base_properity.AddRange(progress.Attributes.Select(attribute =>
            new properity { id = attribute.Key, value = attribute.Value }));
        session.Send(property);
        GiveKey(session, role);
        session.SendServerTime();
        _server.RaiseEntered(session);
    }

    /// <summary>Once for each role: its first place, and what it should own.</summary>
    void Prepare(Session session, Role role)
    {
        if (role.IsPrepared)
            return;
        role.IsPrepared = true;
        Attach(session, role);
        session.Of<RoleLocation>().Arrive(FirstMap, new(FirstColumn, FirstRow));
        if (role.Sample is { } sample)
            session.Silently(() => _server.RaiseFurnishing(session, sample));
        session.Of<RoleLocation>().Leave();
    }

    /// <summary>An account plays once at a time: the older client is told, and leaves.</summary>
    void PutOutOthers(Session session, Role role)
    {
        var account = LoginOf(session).Account;
        foreach (var (other, login) in _logins.ToArray())
        {
            if (other == session || other.Role == 0 || login.Account != account)
                continue;
            other.Send(new gs2c_kick_out { type = LoggedInElsewhere });
            if (other.Role != role.Id)
                Leave(other);
        }
    }

    /// <summary>The new connection replaces any other that still holds the role.</summary>
    void Attach(Session session, Role role)
    {
        foreach (var (other, _) in _logins.Where(login => login.Key != session && login.Key.Role == role.Id).ToArray())
            GoOffline(other);
        session.Role = role.Id;
        session.States.Put(role);
        session.States.Put(role.Progress);
    }

    void Resume(Session session, c2gs_reconnect request)
    {
        var role = Accounts.RoleOf(request.player_id);
        bool isKeyRight = role is not null && role.Key == request.key && request.key != (long)ReconnectKey.None;
        int code = session.Refusal != 0 ? session.Refusal : isKeyRight ? 0 : WrongKey;
        if (code == 0)
        {
            (LoginOf(session).Account, LoginOf(session).Server) = (Accounts.Find(role!.Owner), session.Identity!.ServerId);
            Attach(session, role);
            PutOutOthers(session, role);
        }
        session.Send(new gs2c_reconnect { ret_code = code });
        if (code != 0)
            return;
        GiveKey(session, role!);
        session.SendServerTime();
        var place = session.Of<RoleLocation>();
        place.Arrive(place.Map, place.At);
        session.States.SendUnsent();
        // These may have changed while the connection was down.
        role!.Progress.SendProperty(Property_Type.Hp);
        role.Progress.SendProperty(Property_Type.Mp);
        _server.RaiseEntered(session);
        _server.RaiseArrived(session);
    }

    static void GiveKey(Session session, Role role)
    {
        role.Key = Random.Shared.NextInt64(1, long.MaxValue);
        session.Send(new gs2c_reconnect_key { key = role.Key });
    }
}
