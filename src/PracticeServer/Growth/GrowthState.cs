namespace Willowgate.PracticeServer;

/// <summary>The `Id` of a `Raised` deed, except for a growth line, which has its function id, and a skill, which has its row.</summary>
public enum GrowthDeed { Rebirth = 1, Wings = 2, Mount = 3, Devil = 4, Rank = 8 }

/// <summary>All that a role or a neighbour has grown.</summary>
public sealed class GrowthState
{
    public const int Devils = 5;

    /// <summary>The codes of the devils, in the order in which a look at a player lists them.</summary>
    static readonly int[] s_devilsOfLook = [1, 5, 2, 4, 3];

    /// <summary>Function id → row of `Attribute_summaryDef`.</summary>
    public Dictionary<int, int> Rows { get; } = [];

    public int Rebirth { get; set; }
    public int Rank { get; set; }
    public int Blessing { get; set; }
    public bool HasRage { get; set; }

    /// <summary>The trained wings, a row of `ChibangDef`; 0 for none.</summary>
    public int Wings { get; set; }

    /// <summary>The wings that are seen, a row of `ChibangDef`; 0 for none.</summary>
    public int ShownWings { get; set; }

    public int Mount { get; set; }
    public int RiddenMount { get; set; }

    public SortedSet<int> Titles { get; } = [];
    public int WornTitle { get; set; }

    /// <summary>The buff of the holy pet that follows.</summary>
    public int Companion { get; set; }

    /// <summary>By a devil's code less one.</summary>
    public int[] DevilLevels { get; } = new int[Devils];

    /// <summary>By a devil's code less one.</summary>
    public int[] DevilProgress { get; } = new int[Devils];

    /// <summary>By a soul's number.</summary>
    internal Dictionary<int, gs2c_binhun_xilian> Refined { get; } = [];

    public int BlessingLevel => LuckupgradeDefManager.GetDataByExp(Blessing)?.m_id ?? 0;

    public int LevelOf(int function) => Attribute_summaryDefManager.GetDataByID(Rows.GetValueOrDefault(function))?.m_level ?? 0;

    /// <summary>The row that the line reaches next. One that cannot be raised has a single row, of level 0.</summary>
    public Attribute_summaryDef? NextOf(int function) =>
        !Rows.TryGetValue(function, out int held)
            ? Attribute_summaryDefManager.GetData(function, 1) ?? Attribute_summaryDefManager.GetInitData(function)
            : Attribute_summaryDefManager.GetDataByID(Attribute_summaryDefManager.GetDataByID(held)?.m_level2 ?? 0);

    /// <summary>A level without a row resets the line.</summary>
    public void SetLevel(int function, int level)
    {
        if (Attribute_summaryDefManager.GetData(function, level) is { } row)
            Rows[function] = row.m_id;
        else
            Rows.Remove(function);
    }

    /// <summary>Adds this to the answer to a look at its player.</summary>
    public gs2c_rank_look Describe(gs2c_rank_look look)
    {
        (look.reinLev, look.guanzhi, look.zhufu, look.titleid, look.shenchong) = (Rebirth, Rank, Blessing, WornTitle, Companion);
        look.attributes.AddRange(Rows.Select(line => new properity { id = line.Key, value = line.Value }));
        look.titleid_have.AddRange(Titles);
        look.shen_mo.AddRange(s_devilsOfLook.Select(code => DevilLevels[code - 1]));
        if (Companion != 0)
            look.all_shen.Add(new() { buff_id = Companion });
        return look;
    }

    /// <summary>Adds what is seen of this to a player who comes into sight.</summary>
    public void Describe(gs2c_look_info_player look)
    {
        const int RankEntry = (int)GradeEntry.Rank, CompanionEntry = (int)GradeEntry.Companion;
        (look.reinLev, look.titleid) = (Rebirth, WornTitle);
        look.grade.RemoveAll(entry => entry.id is RankEntry or CompanionEntry);
        look.grade.AddRange([new() { id = RankEntry, value = Rank }, new() { id = CompanionEntry, value = Companion }]);
    }

    /// <summary>Gives the role the attributes of all that it has grown.</summary>
    internal static void Recount(Session session)
    {
        var state = session.Of<GrowthState>();
        string?[] cells =
        [
            .. state.Rows.Values.Select(row => Attribute_summaryDefManager.GetDataByID(row)?.m_rpg_add),
            .. state.Titles.Select(title => TitleDefManager.GetDataByID(title)?.m_attribute),
            ReincarnationDefManager.GetDataByID(state.Rebirth)?.m_add, OfficialtitleDefManager.GetDataByID(state.Rank)?.m_rpg_add,
            ChibangDefManager.GetDataByID(state.Wings)?.m_rpg_add, ChibangDefManager.GetDataByID(state.Mount)?.m_rpg_add,
            state.HasRage ? Rage_powerDefManager.GetDataByID(1)?.m_rpg_add : null,
        ];
        var refined = state.Refined.Values.SelectMany(soul => soul.current_properitys).Select(entry => (entry.id, entry.value));
        var listed = cells.SelectMany(cell => Cells.Numbers(cell ?? "", least: 2)).Select(entry => (entry[0], entry[1]));
        session.Of<Progress>().SetBonus("growth", listed.Concat(refined));
        DevilsFeature.Recount(session);
        GiveRebirthBuff(session, state.Rebirth);
    }

    /// <summary>The buff of the highest rebirth reached that has one replaces those before it.</summary>
    static void GiveRebirthBuff(Session session, int rebirth)
    {
        var buffs = session.Of<Buffs>();
        var rows = ReincarnationDefManager.data.Values.Where(row => row.m_buff > 0).ToArray();
        int due = rows.LastOrDefault(row => row.m_level <= rebirth)?.m_buff ?? 0;
        foreach (var row in rows.Where(row => row.m_buff != due))
            buffs.Remove(row.m_buff);
        if (due > 0 && !buffs.Has(due))
            buffs.Add(due);
    }
}

/// <summary>The dice and the payment that all growth shares.</summary>
sealed class GrowthRules
{
    readonly Random _random = new(21);

    /// <summary>Set by the command `roll`; null leaves it to the dice.</summary>
    public bool? ForcedRoll { get; set; }

    public bool Roll(double percent) => ForcedRoll ?? _random.NextDouble() * 100 < percent;

    public int Between(int least, int most) => _random.Next(least, most + 1);

    /// <summary>The numbers of a request's content, separated by ";"; none when one is no number.</summary>
    public static int[] Numbers(string content) =>
        Array.TrueForAll(content.Split(';'), part => int.TryParse(part, out _)) ? [.. content.Split(';').Select(int.Parse)] : [];

    /// <summary>Refuses in words of the protocol when the player cannot pay.</summary>
    public static bool Pay(Session session, string cost, params int[] replaced)
    {
        bool isPaid = session.TryPay(cost, replaced);
        if (!isPaid)
            session.AnswerNpc(NpcResult.CostNotEnough);
        return isPaid;
    }

    public static bool Meets(Session session, string conditions) =>
        Cells.Numbers(conditions, least: 2).All(entry => entry[1] <= entry[0] switch
        {
            6 => session.Of<GrowthState>().Rebirth,
            23 => session.Of<Progress>().Level,
            _ => int.MaxValue,
        });
}
