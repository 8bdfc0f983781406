namespace Willowgate.PracticeServer;

/// <summary>The rows in their order, and what the reply gives as the role's place and as the total.</summary>
public sealed record Board(IReadOnlyList<rank_info> Rows, int MyRank, long Total);

/// <summary>The rankings, and the sixty players on them. Other features reach it by `server.Shared`.</summary>
public sealed class Boards
{
    public const int PageRows = 20, MostRows = 60;

    const int LeastLevel = 10;
    const string Surnames = "赵钱孙李周吴郑冯陈褚卫蒋";

    static readonly string[] s_givenNames = ["青崖", "明珠", "长歌", "晚晴", "怀远", "听荷", "惊鸿"], s_guilds = ["听涛阁", "长风镖局", ""];

    /// <summary>For each kind, what makes its board for a role.</summary>
    public Dictionary<int, Func<Session, Board>> Sources { get; } = [];

    /// <summary>The neighbours, and further players who are met only on boards and in the arena.</summary>
    public IReadOnlyList<Neighbour> Players { get; private set; } = [];

    /// <summary>Totals that the command `board` has set.</summary>
    internal Dictionary<int, int> ForcedTotals { get; } = [];

    /// <summary>The command `ranks` sets it.</summary>
    internal bool IsOffered { get; set; } = true;

    internal void Start(Server server) =>
        Players =
            [.. server.Neighbours, .. Enumerable.Range(server.Neighbours.Count, MostRows - server.Neighbours.Count).Select(MakePlayer)];

    /// <summary>A row without a place. `vip` holds the career's attack.</summary>
    public static rank_info RowOf(Neighbour player) => new()
    {
        player_id = player.Id, name = player.Name, career = player.Career, sex = player.Sex, league_name = player.Guild,
        level = player.Level, reinlev = player.Of<GrowthState>().Rebirth, fight = player.Power,
        vip = player.Attributes.GetValueOrDefault(AttackId(player.Career)),
    };

    public static rank_info RowOf(Session session)
    {
        var (role, progress) = (session.Of<Role>(), session.Of<Progress>());
        return new()
        {
            player_id = role.Id, name = role.Name, career = role.Career, sex = role.Sex, league_name = role.Guild, level = role.Level,
            reinlev = session.Of<GrowthState>().Rebirth, fight = progress.Power,
            vip = progress.Attributes.GetValueOrDefault(AttackId(role.Career)),
        };
    }

    public static int AttackId(int career) => 5 + 2 * career;

    /// <summary>The role and all players, or those of one career, the highest measure first.</summary>
    public Board Rank(Session session, Func<rank_info, long> measure, int? career = null)
    {
        rank_info[] rows =
        [
            .. Players.Select(RowOf).Prepend(RowOf(session)).Where(row => row.level >= LeastLevel && row.career == (career ?? row.career))
                .OrderByDescending(measure).Take(MostRows),
        ];
        foreach (var (index, row) in rows.Index())
            row.rank = index + 1;
        return new(rows, Array.FindIndex(rows, row => row.player_id == session.Role) + 1, rows.Length);
    }

    /// <summary>The role and some others by a value of the board's own, the highest first. Who has none is not on it.</summary>
    public Board RankByValue(Session session, int own, IEnumerable<(Neighbour Player, int Value)> others)
    {
        var entries = others.Select(other => (Row: RowOf(other.Player), other.Value)).Append((Row: RowOf(session), Value: own))
            .Where(entry => entry.Value > 0).OrderByDescending(entry => entry.Value).ToList();
        foreach (var (index, (row, value)) in entries.Index())
            (row.rank, row.num) = (index + 1, value);
        return new(entries.ConvertAll(entry => entry.Row), entries.FindIndex(entry => entry.Row.player_id == session.Role) + 1,
            entries.Count);
    }

    /// <summary>An unknown kind is empty.</summary>
    public Board Of(Session session, int kind)
    {
        var board = Sources.GetValueOrDefault(kind)?.Invoke(session) ?? new([], 0, 0);
        return ForcedTotals.TryGetValue(kind, out int total)
            ? new([.. board.Rows.Take(total)], board.MyRank <= total ? board.MyRank : 0, total)
            : board;
    }

    /// <summary>Sends the first page, asked for or not.</summary>
    public void Send(Session session, int kind)
    {
        var board = Of(session, kind);
        var message = new gs2c_rank_open { type = kind, my_rank = board.MyRank, all_rank_num = board.Total };
        message.rank_list.AddRange(board.Rows.Take(PageRows));
        session.Send(message);
    }

    static Neighbour MakePlayer(int index)
    {
        int career = index % 3 + 1, level = 28 + index * 37 % 60, given = index % s_givenNames.Length;
        return new()
        {
            Index = index, Name = $"{Surnames[index % Surnames.Length]}{s_givenNames[given]}", Career = career, Sex = 1 - given % 2,
            Level = level,
            Guild = s_guilds[index / 2 % s_guilds.Length], Coat = Role.DefaultCoat(career, level),
            Weapon = Role.DefaultWeapon(career, level),
        };
    }
}
