namespace Willowgate.PracticeServer;

sealed class FriendsFeature : IServerFeature
{
    const int NotListed = 1, Capacity = 20, Ban = 1, ListBans = 3;

    /// <summary>From an enemy to the avenger: neither figure nor name hides the other's.</summary>
    const int CellsBeside = 3;

    /// <summary>One neighbour has no room for friends, and one wants none.</summary>
    const int PopularNeighbour = 1, SolitaryNeighbour = 11;

    enum Event { Ask, Online, Offline, Enemy }

    public void Register(Server server)
    {
        server.Furnishing += Furnish;
        server.Entering += static (session, property) =>
            property.grade.Add(new()
            {
                id = (int)GradeEntry.RefusesFriendRequests, value = session.Of<Contacts>().RefusesRequests ? 1 : 0,
            });
        server.Reply<c2gs_friend_list, gs2c_friend_list>(static (session, _) => ListOf(session.Of<Contacts>()));
        server.Reply<c2gs_add_friend, gs2c_add_friend>(static (session, request) =>
            new() { player_id = request.player_id, ret_code = (int)Ask(session, (id, _) => id == request.player_id) });
        server.Reply<c2gs_add_friend_by_name, gs2c_add_friend_by_name>(static (session, request) =>
            new() { name = request.name, ret_code = (int)Ask(session, (_, name) => name == request.name) });
        server.Reply<c2gs_respond_add_friend, gs2c_respond_add_friend>(static (session, request) =>
            new() { player_id = request.player_id, ret_code = (int)Respond(session, request) });
        server.Reply<c2gs_del_friend, gs2c_del_friend>(static (session, request) =>
            new() { player_id = request.player_id, ret_code = Remove(session.Of<Contacts>().Friends, request.player_id) });
        server.Reply<c2gs_del_army, gs2c_del_army>(static (session, request) =>
            new() { player_id = request.player_id, ret_code = Remove(session.Of<Contacts>().Enemies, request.player_id) });
        server.Reply<c2gs_revenge_army, gs2c_revenge_army>(Revenge);
        server.Reply<c2gs_search_player, gs2c_search_friend>((_, request) => server.Neighbours.Find(request.playerName) is { } found
            ? new()
            {
                playerId = found.Id, name = found.Name, car = found.Career, level = found.Level, reinlev = found.Rebirth,
                leaguename = found.Guild
            }
            : new() { name = "" });
        server.On<c2gs_addordelorinitblacklistmember>(ChangeBlacklist);
        server.OnNpcOperation(NpcOperation.RefuseFriendRequests, static (session, content) =>
            session.AnswerNpc(NpcValue.RefusesFriendRequests, (session.Of<Contacts>().RefusesRequests = content == "1") ? 1 : 0));
        server.Shared<Fights>().RoleKilled += static (session, killer) =>
        {
            // The opponents in activities bear other ids.
            if (session.Server.Neighbours.Find(killer.Id) is { } neighbour)
                AddEnemy(session, neighbour);
        };
        server.Command("friend", "a player asks to be friends, comes, goes, or becomes an enemy", Happen);
    }

    static void Furnish(Session session, SampleRole sample)
    {
        if (sample == SampleRole.New)
            return;
        var contacts = session.Of<Contacts>();
        contacts.Friends.AddRange(Neighbours(0, 2, 3, 5, 7, 18, 19, 21));
        contacts.Requests.AddRange(Neighbours(6, 14));
        contacts.Enemies.AddRange(Neighbours(9, 20));
        contacts.Blacklist.AddRange(Neighbours(17));

        IEnumerable<Neighbour> Neighbours(params int[] indices) => indices.Select(index => session.Server.Neighbours[index]);
    }

    static gs2c_friend_list ListOf(Contacts contacts)
    {
        var list = new gs2c_friend_list();
        list.friend_list.AddRange(contacts.Friends.Select(contacts.FriendInfo));
        list.apply_list.AddRange(contacts.Requests.Select(contacts.FriendInfo));
        list.army_list.AddRange(contacts.Enemies.Select(contacts.EnemyInfo));
        return list;
    }

    /// <summary>`isMeant` gets a player's id and name.</summary>
    static FriendResult Ask(Session session, Func<long, string, bool> isMeant)
    {
        var contacts = session.Of<Contacts>();
        var other = session.Server.Neighbours.FirstOrDefault(neighbour => isMeant(neighbour.Id, neighbour.Name));
        var code = isMeant(session.Role, session.Of<Role>().Name) ? FriendResult.Himself
            : other is null ? IsListed(session.Server, isMeant) ? FriendResult.Offline : FriendResult.Unknown
            : contacts.Friends.Contains(other) ? FriendResult.AlreadyFriends
            : contacts.Friends.Count >= Capacity ? FriendResult.OwnListFull
            : other.Index == PopularNeighbour ? FriendResult.OtherListFull
            : other.Index == SolitaryNeighbour ? FriendResult.RefusesRequests
            : contacts.IsOnline(other) ? FriendResult.Done : FriendResult.Offline;
        if (code == FriendResult.Done)
            session.Server.Neighbours.Ask(session, (asker, agrees) =>
            {
                // Others may have agreed meanwhile.
                bool isFull = agrees && contacts.Friends.Count >= Capacity;
                asker.Tip(isFull ? "你的好友数量已达上限" : agrees ? $"{other!.Name}成为了你的好友" : $"{other!.Name}拒绝了你的好友申请");
                if (agrees && !isFull)
                    Befriend(asker, other!);
            });
        return code;
    }

    /// <summary>The others of the rankings and guilds are never online.</summary>
    static bool IsListed(Server server, Func<long, string, bool> isMeant) =>
        server.Shared<Boards>().Players.Any(player => isMeant(player.Id, player.Name))
        || server.Shared<Guilds>().ByPower.SelectMany(guild => guild.Members).Any(member => isMeant(member.Id, member.Name));

    static FriendResult Respond(Session session, c2gs_respond_add_friend request)
    {
        var contacts = session.Of<Contacts>();
        if (contacts.Requests.Find(asker => asker.Id == request.player_id) is not { } other)
            return FriendResult.Unknown;
        if (request.respond == 1 && contacts.Friends.Count >= Capacity)
            return FriendResult.OwnListFull;
        contacts.Requests.Remove(other);
        if (request.respond == 1 && !contacts.Friends.Contains(other))
        {
            contacts.Friends.Add(other);
            session.After(0, later => later.Send(new gs2c_friend_add { friend = contacts.FriendInfo(other) }));
        }
        return FriendResult.Done;
    }

    static void Befriend(Session session, Neighbour other)
    {
        var contacts = session.Of<Contacts>();
        // That answers his own request.
        if (contacts.Requests.Remove(other))
            session.Send(new gs2c_respond_add_friend { player_id = other.Id });
        if (contacts.Friends.Contains(other))
            return;
        contacts.Friends.Add(other);
        session.Send(new gs2c_friend_add { friend = contacts.FriendInfo(other) });
    }

    static int Remove(List<Neighbour> list, long id) => list.RemoveAll(other => other.Id == id) > 0 ? 0 : NotListed;

    static gs2c_revenge_army? Revenge(Session session, c2gs_revenge_army request)
    {
        var contacts = session.Of<Contacts>();
        if (contacts.Enemies.Find(enemy => enemy.Id == request.player_id) is not { } enemy || !contacts.IsOnline(enemy))
            session.Tip("仇人不在线");
        else if (!session.TryPay(new Goods(Purse.Gold)))
            session.Tip("元宝不足");
        else
        {
            var at = session.CellOf(enemy);
            var cell = MapGrids.FreeCellNear(Travel.Town, at with { X = at.X + CellsBeside });
            return new() { player_id = enemy.Id, map_data_id = Travel.Town, line_id = 1, x = cell.X, y = cell.Z };
        }
        return null;
    }

    static void ChangeBlacklist(Session session, c2gs_addordelorinitblacklistmember request)
    {
        var contacts = session.Of<Contacts>();
        if (request.type == ListBans)
        {
            var all = new gs2c_initeblacklist();
            all.list.AddRange(contacts.Blacklist.Select(contacts.BlacklistInfo));
            session.Send(all);
        }
        else if (session.Server.Neighbours.Find(request.playerId) is { } other)
        {
            contacts.Blacklist.Remove(other);
            if (request.type == Ban)
                contacts.Blacklist.Add(other);
            session.Send(new gs2c_blacklistupdate { type = request.type, info = contacts.BlacklistInfo(other) });
        }
        else
            session.Tip("该玩家不存在");
    }

    /// <summary>Shows a neighbour to the role as online or offline.</summary>
    public static void ShowPresence(Session session, Neighbour other, bool isOnline)
    {
        var contacts = session.Of<Contacts>();
        contacts.Presence[other] = isOnline;
        int online = isOnline ? 1 : 0;
        if (contacts.Friends.Contains(other))
            session.Send(new gs2c_friend_update { player_id = other.Id, online = online });
        if (contacts.Enemies.Contains(other))
            session.Send(new gs2c_army_update { player_id = other.Id, online = online });
    }

    /// <summary>Sends what the role's lists say of a neighbour. An update cannot say that he has no guild any more.</summary>
    internal static void ShowRecord(Session session, Neighbour other)
    {
        var contacts = session.Of<Contacts>();
        if (contacts.Friends.Contains(other))
            session.Send(new gs2c_friend_add { friend = contacts.FriendInfo(other) });
        if (contacts.Enemies.Contains(other))
            session.Send(new gs2c_army_add { army = contacts.EnemyInfo(other) });
    }

    static void AddEnemy(Session session, Neighbour other)
    {
        var contacts = session.Of<Contacts>();
        contacts.Enemies.Remove(other);
        contacts.Enemies.Add(other);
        session.Send(new gs2c_army_add { army = contacts.EnemyInfo(other) });
    }

    static void Happen(Session session, Event what, string name)
    {
        var contacts = session.Of<Contacts>();
        var other = session.NeighbourNamed(name);
        switch (what)
        {
            case Event.Ask when contacts.RefusesRequests || contacts.Blacklist.Contains(other):
                session.Server.Print("the role refuses that request");
                break;
            case Event.Ask:
                contacts.Requests.Remove(other);
                contacts.Requests.Add(other);
                session.Send(new gs2c_add_friend_to_be_adder { friend = contacts.FriendInfo(other) });
                break;
            case Event.Enemy:
                AddEnemy(session, other);
                break;
            default:
                ShowPresence(session, other, what == Event.Online);
                break;
        }
    }
}
