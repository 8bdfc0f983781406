namespace Willowgate.PracticeServer;

sealed class TeamFeature : IServerFeature
{
    const int NotPossible = 1, MaxHealthProperty = 16;

    enum Event { Invite, Apply, Hurt, Quit, Expel }

    /// <summary>The role's health as its team last heard it.</summary>
    sealed class ToldHealth
    {
        public int Health, Max;
    }

    public void Register(Server server)
    {
        server.Furnishing += static (session, sample) => session.Of<Teams>().IsAutomatic = sample == SampleRole.New;
        server.Entering += static (session, property) => property.team_set = session.Of<Teams>().IsAutomatic ? 1 : 0;
        server.Entered += static session =>
        {
            var teams = session.Of<Teams>();
            session.Send(teams.Own is { } party ? teams.Describe(party) : new gs2c_remove_team());
        };
        server.Every(1, () => Array.ForEach([.. server.Playing], SyncOwnHealth));
        RegisterMembership(server);
        RegisterLists(server);
        server.OnUseItem(ItemUse_Type.TeamBuff, Drink);
        server.Command("team", "a player invites, applies, is hurt or quits; or the role is expelled", Happen);
    }

    static void RegisterMembership(Server server)
    {
        server.OnDeed<c2gs_create_team>(static (session, _) =>
        {
            if (session.Of<Teams>().Own is null)
                session.Of<Teams>().Create();
            else
                session.Tip("你已经在队伍中了");
        });
        server.Reply<c2gs_invite_team, gs2c_invite_team>(static (session, request) => new()
        {
            invitee_id = request.invitee_id,
            ret_code = Ask(session, request.invitee_id, static (teams, other) => teams.Admit(other)) ? 0 : NotPossible,
        });
        server.OnDeed<c2gs_join_team>(static (session, request) =>
            Ask(session, request.leader_id, static (teams, other) => teams.Join(other)));
        server.On<c2gs_accept_or_refuse_team_invite>(static (session, request) =>
            Answer(session, request.inviter_id, request.is_accept, session.Of<Teams>().Join));
        server.On<c2gs_aprove_or_refuse_join_team>(static (session, request) =>
            Answer(session, request.inviter_id, request.is_approve, session.Of<Teams>().Admit));
        server.Reply<c2gs_exit_team, gs2c_exit_team>(static (session, request) =>
        {
            bool isMember = session.Of<Teams>().Own?.Id == request.team_id;
            if (isMember)
                session.Of<Teams>().Remove(session.Role);
            return new() { team_id = request.team_id, ret_code = isMember ? 0 : NotPossible };
        });
        server.OnDeed<c2gs_team_kick_out_member>(static (session, request) =>
            AsLeader(session, request.member_id, _ => Remove(session, request.member_id, TeamExit.Expelled)));
        server.OnDeed<c2gs_assignment_leader>(static (session, request) =>
            AsLeader(session, request.player_id, party => session.Of<Teams>().HandOver(party, request.player_id)));
        server.OnDeed<c2gs_dissolve_team>(static (session, _) => AsLeader(session, session.Role, party =>
        {
            session.Of<Teams>().All.Remove(party);
            session.Send(new gs2c_remove_team { team_id = party.Id });
        }));
        server.Reply<c2gs_change_team_set, gs2c_change_team_set>(static (session, request) =>
            new() { team_set = (session.Of<Teams>().IsAutomatic = request.team_set == 1) ? 1 : 0 });
    }

    static void RegisterLists(Server server)
    {
        server.Reply<c2gs_team_info_list, gs2c_team_info_list>(static (session, request) =>
        {
            var teams = session.Of<Teams>();
            var reply = new gs2c_team_info_list();
            reply.team_info_list.AddRange(teams.All
                .Where(party => request.type == (int)TeamList.OfMap
                    ? request.map_data_id == Travel.Town || party == teams.Own
                    : party == teams.Of(request.player_id))
                .Select(teams.Describe));
            return reply;
        });
        server.Reply<c2gs_only_friend_list, gs2c_only_friend_list>(static (session, _) =>
        {
            var reply = new gs2c_only_friend_list();
            reply.friend_list.AddRange(Candidates(session, session.Of<Contacts>().Friends));
            return reply;
        });
        server.Reply<c2gs_same_map_playerlist, gs2c_same_map_playerlist>((session, _) =>
        {
            var reply = new gs2c_same_map_playerlist();
            reply.samemap_player_list.AddRange(Candidates(session, session.Of<RoleLocation>().Map == Travel.Town ? server.Neighbours : []));
            return reply;
        });
    }

    static IEnumerable<friend_info_for_team> Candidates(Session session, IEnumerable<Neighbour> players) =>
        players.Where(session.Of<Contacts>().IsOnline).Select(player => new friend_info_for_team
        {
            player_id = player.Id, name = player.Name, level = player.Level, career = player.Career, sex = player.Sex, fight = player.Power,
            league_name = player.Guild, camp_id = player.Rebirth, teamId = session.Of<Teams>().Of(player.Id)?.Id ?? 0,
        });

    /// <summary>The role asks a neighbour, who answers after a moment.</summary>
    static bool Ask(Session session, long player, Action<Teams, Neighbour> agreed)
    {
        if (session.Server.Neighbours.Find(player) is not { } other || !session.Of<Contacts>().IsOnline(other))
        {
            session.Tip("对方不在线");
            return false;
        }
        session.Server.Neighbours.Ask(session, (asker, agrees) =>
        {
            if (agrees)
                agreed(asker.Of<Teams>(), other);
            else
                asker.Tip($"{other.Name}拒绝了你的请求");
        });
        return true;
    }

    static void Answer(Session session, long asker, int answer, Action<Neighbour> agreed)
    {
        if (!session.Of<Teams>().Asking.Remove(asker))
            session.Tip("该请求已失效");
        else if (answer == 1)
            agreed(session.Server.Neighbours.Find(asker)!);
    }

    static void AsLeader(Session session, long member, Action<Party> act)
    {
        if (session.Of<Teams>() is not { Leads: true, Own: { } party })
            session.Tip("只有队长可以这样做");
        else if (!party.Members.Contains(member))
            session.Tip("对方不在队伍中");
        else
            act(party);
    }

    static void Remove(Session session, long member, TeamExit reason)
    {
        session.Send(new gs2c_remove_team_member { member_id = member, reason = (int)reason });
        session.Of<Teams>().Remove(member);
    }

    /// <summary>Each piece lengthens the buff that the item's first parameter names.</summary>
    static bool Drink(ItemUse use)
    {
        if (use.Session.Of<Teams>().Own is null)
            return use.Refuse("你还没有队伍");
        var buff = BuffDefManager.GetDataByID(use.Row.m_param1)!;
        var buffs = use.Session.Of<Buffs>();
        long millisecondsLeft = buffs.Records.Where(running => running.buff_id == buff.m_id).Sum(running => running.duration);
        buffs.Add(buff.m_id, (millisecondsLeft + (long)buff.m_duration * use.Count) / 1000.0);
        return true;
    }

    static void SyncOwnHealth(Session session)
    {
        if (session.Role == 0 || session.Of<Teams>().Own is null)
            return;
        var (told, progress) = (session.Of<ToldHealth>(), session.Of<Progress>());
        if (told.Max != progress.MaxHealth)
            Sync(session, session.Role, MaxHealthProperty, told.Max = progress.MaxHealth);
        if (told.Health != progress.Health)
            Sync(session, session.Role, (int)Property_Type.Hp, told.Health = progress.Health);
    }

    static void Sync(Session session, long member, int property, int value) =>
        session.Send(new gs2c_team_member_property_sync { player_id = member, type = property, value = value });

    static void Happen(Session session, Event what, string name = "")
    {
        var teams = session.Of<Teams>();
        if (teams.Own is null != (what == Event.Invite))
            throw new CommandException(teams.Own is null ? "the role has no team" : "the role has a team already");
        if (what == Event.Expel)
        {
            Remove(session, session.Role, TeamExit.Expelled);
            return;
        }
        var other = session.NeighbourNamed(name);
        if (what is Event.Invite or Event.Apply)
            Request(session, other, what == Event.Invite ? teams.Join : teams.Admit);
        else if (teams.Of(other.Id) != teams.Own)
            throw new CommandException($"{name} is not in the role's team");
        else if (what == Event.Quit)
            Remove(session, other.Id, TeamExit.Left);
        else
            Sync(session, other.Id, (int)Property_Type.Hp, teams.Health[other.Id] = teams.Describe(other.Id).hp * 3 / 5);
    }

    static void Request(Session session, Neighbour other, Action<Neighbour> accept)
    {
        var teams = session.Of<Teams>();
        if (teams.IsAutomatic)
        {
            accept(other);
            return;
        }
        teams.Asking.Add(other.Id);
        session.Send(new gs2c_team_invite
        {
            inviter_id = other.Id, inviter_name = other.Name, inviter_level = other.Level, inviter_fight = other.Power,
            reinlev = other.Rebirth, leaguename = other.Guild, team_num = teams.Of(other.Id)?.Members.Count ?? 0,
        });
    }
}
