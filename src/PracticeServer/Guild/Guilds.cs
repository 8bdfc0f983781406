namespace Willowgate.PracticeServer;

/// <summary>All guilds of the server: 25 made-up ones, and those that roles have founded.</summary>
public sealed class Guilds
{
    public const string Home = "青柳会";

    const long FirstId = 700_001, FirstMemberId = 710_001;
    const int HomeMembers = 18, FullGuild = 1, HighLevelGuild = 3, SampleLevel = 95, Token = 70001;

    static readonly string[] s_names =
    [
        "听涛阁", "凌霄殿", "长风镖局", "问剑山庄", Home, "落霞谷", "铁血盟", "烟雨楼", "听雪小筑", "流云宗", "赤霄门", "百草堂", "醉月轩",
        "苍狼寨", "归雁庄", "星河会", "踏歌行", "松风观", "渔火帮", "白鹿书院", "拾柴社", "南山居", "清溪坞", "小桥人家", "新柳堂",
    ];

    static readonly string[] s_surnames = ["陈", "赵", "宋", "唐", "陆", "萧", "程", "纪", "傅", "卫", "祁", "骆", "岑"];
    static readonly string[] s_givenNames =
        ["无咎", "长歌", "青崖", "照影", "远舟", "听澜", "星野", "怀瑾", "望舒", "惊鸿", "子衿", "寒声", "逐风", "南乔", "砚秋", "云起", "如晦"];
    static readonly int[] s_offlineSeconds = [42, 1500, 7400, 30_000, 95_000, 400_000];

    readonly List<Guild> _all = [];
    long _nextId = FirstId, _nextMemberId = FirstMemberId;

    public IEnumerable<Guild> ByPower => _all.OrderByDescending(guild => guild.Power);

    public Guild? Find(long id) => _all.Find(guild => guild.Id == id);
    public Guild? Find(string name) => _all.Find(guild => guild.Name == name);

    public Guild Found(string name)
    {
        var guild = new Guild(_nextId++, name);
        _all.Add(guild);
        return guild;
    }

    public void Dissolve(Guild guild)
    {
        _all.Remove(guild);
        guild.Members.ToList().ForEach(guild.Remove);
    }

    /// <summary>A player who is no more than a row in a list. Without a name he gets one.</summary>
    public GuildMember MakeUp(int level, string? name = null)
    {
        long id = _nextMemberId++;
        int career = (int)(id % 3) + 1;
        name ??= s_surnames[id % s_surnames.Length] + s_givenNames[id % s_givenNames.Length];
        return new(id, name, level, career, Progress.PowerOf(Progress.BaseAttributes(career, level)))
        {
            OfflineSeconds = s_offlineSeconds[id % s_offlineSeconds.Length],
            TotalContribution = level * 7,
        };
    }

    /// <summary>Once, when the first role enters: a server may start before its tables are loaded.</summary>
    internal void Seed(Neighbours neighbours)
    {
        if (_nextId != FirstId)
            return;
        foreach (var (index, name) in s_names.Index())
        {
            var guild = Found(name);
            guild.Level = name == Home ? 3 : Math.Max(4 - index / 3, 1);
            guild.Fund = guild.Level * 1_000_000;
            guild.NeedsApproval = index % 2 == 0;
            guild.LeastLevel = index == HighLevelGuild ? Progress.MaxLevel : Math.Max(60 - index * 10, 10);
            guild.Announcement = $"欢迎加入{name}！\n每日捐献三次，帮会资金用来升级建筑和加成。\n周三、周六晚八点夺城，有空的兄弟姐妹记得上线。";
            foreach (int type in guild.Buildings.Keys.ToList())
                guild.Buildings[type] = guild.Level - 1;
            if (name == Home)
                guild.Members.AddRange([MakeUp(SampleLevel, "秦破岳") with { Career = 1 }, MakeUp(SampleLevel, "苏映雪") with { Career = 2 }]);
            guild.Members.AddRange(neighbours.Where(neighbour => neighbour.Guild == name).Select(AsMember));
            int size = name == Home ? HomeMembers : index == FullGuild ? guild.Row.m_max_num : Math.Max(24 - index * 3 / 2, 3);
            while (guild.Members.Count < size)
                guild.Members.Add(MakeUp(92 - index * 3 - guild.Members.Count % 7));
            guild.Members[0].Rank = GuildRank.Leader;
            guild.Members[2].Rank = GuildRank.ViceLeader;
        }
        Find(Home)!.Applicants.AddRange(neighbours.Where(neighbour => neighbour.Guild.Length == 0).Take(3).Select(GuildMember.Of));
    }

    /// <summary>Warrior and mage take the places that were kept for them in the home guild; the taoist can found his own.</summary>
    internal void Furnish(Session session, SampleRole sample)
    {
        const int Contribution = 3000;
        Seed(session.Server.Neighbours);
        var membership = session.Of<Membership>();
        if (sample == SampleRole.Taoist)
            session.Give(new Goods(Token));
        if (sample is not (SampleRole.Warrior or SampleRole.Mage) || Find(Home) is not { } guild)
            return;
        var member = membership.Candidate();
        int place = guild.Members.FindIndex(kept => kept.Played is null && member.Name.StartsWith(kept.Name, StringComparison.Ordinal));
        if (place >= 0)
        {
            member.Rank = guild.Members[place].Rank;
            guild.Members.RemoveAt(place);
        }
        guild.Add(member);
        membership.Earn(Contribution);
    }

    static GuildMember AsMember(Neighbour neighbour) => GuildMember.Of(neighbour) with
    {
        OfflineSeconds = neighbour.IsOnline ? GuildMember.Online : s_offlineSeconds[neighbour.Index % s_offlineSeconds.Length],
        TotalContribution = neighbour.Level * 23,
    };
}
