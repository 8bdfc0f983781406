namespace Willowgate.PracticeServer;

/// <summary>The boards of the ranking window, and the look at another player.</summary>
sealed class RankingsFeature : IServerFeature
{
    const int PowerOfWarriors = 2, Levels = 7, AttackOfWarriors = 8, Careers = 3, LevelsPerRebirth = 1000;

    static readonly int[] s_plainParts = [0, 2, 3, 4, 9, 10, 11, 12];

    /// <summary>By career: the plain attack and two more.</summary>
    static readonly int[][] s_skills = [[110101, 110201, 110401], [120501, 120201, 120301], [130001, 130301, 130401]];

    /// <summary>Before the features that put these players on boards of their own.</summary>
    public int Order => -1;

    public static int[] SkillsOf(Neighbour player) => s_skills[player.Career - 1];

    public static IEnumerable<item_info> GearOf(Neighbour player)
    {
        int[] ids = [player.Coat, player.Weapon, .. s_plainParts.Select(part => 21_000 + Role.Tier(player.Level) * 100 + part)];
        return ids.Where(id => ItemDefManager.GetDataByID(id) is not null).Select(id => Bag.NewItem(new(id, 1, Bind: 1)));
    }

    public void Register(Server server)
    {
        var boards = server.Shared<Boards>();
        boards.Start(server);
        boards.Sources[Levels] = session => boards.Rank(session, static row => row.reinlev * LevelsPerRebirth + row.level);
        foreach (int index in Enumerable.Range(0, Careers))
        {
            boards.Sources[PowerOfWarriors + index] = session => boards.Rank(session, static row => row.fight, career: index + 1);
            boards.Sources[AttackOfWarriors + index] = session => boards.Rank(session, static row => row.vip, career: index + 1);
        }
        server.On<c2gs_rank_open>((session, request) => boards.Send(session, request.type));
        server.Reply<c2gs_rank_flip, gs2c_rank_flip>((session, request) =>
        {
            var page = new gs2c_rank_flip { type = request.type, page = request.page };
            page.rank_list.AddRange(boards.Of(session, request.type).Rows.Skip((request.page - 1) * Boards.PageRows).Take(Boards.PageRows));
            return page;
        });
        server.On<c2gs_rank_look>(static (session, request) =>
            session.Send(Look(session.Server, request.player_id) ?? (IMessage)Session.TipMessage("找不到这位玩家")));

        server.Command("board", "a ranking claims to have so many rows",
            (int kind, int rows) => { boards.ForcedTotals[kind] = Math.Max(rows, 0); });
        server.Command("ranks", "whether the rankings are offered, from the next login", (bool isOffered) => boards.IsOffered = isOffered);
    }

    static gs2c_rank_look? Look(Server server, long id)
    {
        var boards = server.Shared<Boards>();
        if (server.Playing.FirstOrDefault(session => session.Role == id) is { } playing)
        {
            var progress = playing.Of<Progress>();
            return Describe(Boards.RowOf(playing), (int)progress[Property_Type.VipLevel], progress.Attributes,
                playing.Of<WornItems>().Items,
                playing.Of<SkillBook>().Entries.Select(entry => entry.Row.m_id), playing.Of<GrowthState>());
        }
        var other = boards.Players.FirstOrDefault(player => player.Id == id) ?? PasserBy(server, id) ?? MemberOfGuild(server, id);
        if (other is null)
            return null;
        var look = Describe(Boards.RowOf(other), other.Vip, other.Attributes, GearOf(other), SkillsOf(other), other.Of<GrowthState>());
        look.id = id;
        return look;
    }

    /// <summary>One of a crowd, or the stranger.</summary>
    static Neighbour? PasserBy(Server server, long id) =>
        server.Shared<Population>().Entities.FirstOrDefault(entity => entity.Id == id) is not PlayerEntity { Record: var seen }
            ? null
            : new()
            {
                Index = 0, Name = seen.name, Career = Math.Max((int)seen.value_flags & 3, 1), Sex = (int)seen.value_flags >> 2 & 1,
                Level = seen.level, Guild = seen.leaguename, Vip = seen.viplevel, Coat = seen.coat, Weapon = seen.weapon,
            };

    /// <summary>One who is met only in his guild's list.</summary>
    static Neighbour? MemberOfGuild(Server server, long id)
    {
        foreach (var guild in server.Shared<Guilds>().ByPower)
            if (guild.Members.Find(member => member.Id == id) is { Career: var career, Level: var level } member)
            {
                var player = new Neighbour
                {
                    Index = 0, Name = member.Name, Career = career, Sex = 1, Level = level, Guild = guild.Name,
                    Coat = Role.DefaultCoat(career, level), Weapon = Role.DefaultWeapon(career, level),
                };
                player.Of<GrowthState>().Rebirth = member.Rebirth;
                return player;
            }
        return null;
    }

    static gs2c_rank_look Describe(rank_info row, int vip, IReadOnlyDictionary<int, int> attributes, IEnumerable<item_info> gear,
        IEnumerable<int> skills,
        GrowthState growth)
    {
        var look = new gs2c_rank_look
        {
            id = row.player_id, name = row.name ?? "", leaguename = row.league_name ?? "", level = row.level, career = row.career,
            sex = row.sex, vip_level = vip,
        };
        look.player_propertys.AddRange(attributes.Select(pair => new properity { id = pair.Key, value = pair.Value }));
        look.player_equip_item.AddRange(gear);
        look.skills.AddRange(skills);
        return growth.Describe(look);
    }
}
