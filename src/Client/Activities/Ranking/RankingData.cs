using static Willowgate.CommonEnum;

namespace Willowgate;

/// <summary>The kinds of boards. The score board of an activity map has the number of its map kind.</summary>
public enum RankingList_Type
{
    Fighting = 1, FightingW, FightingM, FightingT, Faction, Wing, Level, LevelW, LevelM, LevelT, Money, Purgatory, Donation,
    ActivityAreaFight = 23, ActivityNightFight, MountRank = 32,
}

/// <summary>One row of a board.</summary>
public sealed class RankingListData(rank_info info)
{
    /// <summary>From 1; less means not on the board.</summary>
    public int ranking { get; } = info.rank;
    public long playerId { get; } = info.player_id;
    public string name { get; } = info.name ?? "";
    public Career_Type career { get; } = (Career_Type)info.career;
    public Sex_Type sex { get; } = (Sex_Type)info.sex;
    public int fighting { get; } = info.fight;
    public int level { get; } = info.level;
    public int reinlev { get; } = info.reinlev;

    /// <summary>The VIP level; on the three attack boards, the attack.</summary>
    public int vip { get; } = info.vip;

    /// <summary>The guild's name; empty for none.</summary>
    public string faction { get; } = info.league_name ?? "";

    /// <summary>The board's own value, such as a donation or a score.</summary>
    public int number { get; } = info.num;
    public int maxNumber { get; } = info.max_num;
    public int money { get; } = info.coin;
    public int purgary { get; } = info.lianyu_level;
    public int wingName { get; } = info.wing_name_id;
    public int wingLv { get; } = info.wing_level;
}

/// <summary>One board. Its pages may come twice and in any order.</summary>
public sealed class RankingData
{
    readonly SortedList<int, List<RankingListData>> _pages = [];

    public List<RankingListData> data { get; } = [];

    /// <summary>How many rows it has when complete. On the donation board, the sum of all donations.</summary>
    public long number { get; set; }

    /// <summary>The player's place, 0 for none. On the donation board, his own amount.</summary>
    public int ranking { get; set; }

    /// <summary>A new hour has begun on the server's clock since it was received.</summary>
    public bool isUpdate { get; set; } = true;

    internal void Clear() => _pages.Clear();

    internal void SetPage(int page, List<rank_info> rows)
    {
        _pages[page] = rows.ConvertAll(static row => new RankingListData(row));
        data.Clear();
        foreach (var (index, stored) in _pages.Values.Index())
            data.AddRange(index == _pages.Count - 1 ? stored : stored.Take(RankingListDataManager.PerPageNumber));
    }
}
