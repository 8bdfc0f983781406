namespace Willowgate.PracticeServer;

/// <summary>The detail types that this server counts.</summary>
enum TaskKind
{
    Camp = 7, Arena = 12, Guild = 24, TurnIn = 25, Wear = 26, UseItem = 44, Star = 46, InnerPower = 56, Reroll = 57, Devil = 60,
    OpenWindow = 61, Talk = 63, Kill = 64, Collect = 65, Gather = 66, Visit = 67, Reach = 68,
}

/// <summary>A task that a role holds, with a count for each of its goals.</summary>
sealed class HeldTask
{
    const int RebirthGoal = 61, RankGoal = 62, LevelGoal = 65, InnerPowerLine = 26, MedicineType = 5;

    /// <summary>Helmet, boots, belt and bracelet, which everybody can wear.</summary>
    static readonly int[] s_firstPieces = [21100, 21109, 21102, 21103];

    /// <summary>`Id` is the monster, the item, or what is to be reached.</summary>
    readonly (int Id, int Needed)[] _goals;
    readonly int[] _counts;

    public HeldTask(TaskDef row)
    {
        Row = row;
        string[][] entries = [.. row.m_target.Split(';').Select(entry => entry.Split(','))];
        // Of a material and its product only the product counts.
        if (Kind == TaskKind.Collect && entries is [var material, var product] && int.Parse(product[1]) == int.Parse(material[1]) + 1)
            entries = [product];
        _goals = Array.ConvertAll(entries, cells => Kind switch
        {
            TaskKind.Wear => (0, int.Parse(cells[1])),
            TaskKind.Gather => (0, int.Parse(cells[2])),
            _ => (cells.Length == 3 ? int.Parse(cells[1]) : 0, int.Parse(cells[^1])),
        });
        _counts = new int[_goals.Length];
    }

    public TaskDef Row { get; }
    public TaskKind Kind => (TaskKind)Row.m_detailType;
    public int FirstGoalId => _goals[0].Id;
    public bool IsRebirth => Kind == TaskKind.Reach && FirstGoalId == RebirthGoal;
    public bool HasProgress => _counts.Any(count => count > 0);
    public bool IsMet => _goals.Index().All(goal => _counts[goal.Index] >= goal.Item.Needed);

    /// <summary>One entry for each kind of monster, else one entry.</summary>
    public IEnumerable<task_progess> Report() => Kind == TaskKind.Kill
        ? _goals.Select((goal, i) => new task_progess { id = goal.Id, cur_count = _counts[i] })
        : [new task_progess { cur_count = _counts.Sum() }];

    public void Meet()
    {
        for (int i = 0; i < _goals.Length; i++)
            _counts[i] = _goals[i].Needed;
    }

    /// <summary>Counts one more of a goal that is still short; false when there is none.</summary>
    public bool Advance(long id = 0)
    {
        int index = Array.FindIndex(_goals, goal => goal.Id == 0 || goal.Id == id);
        if (index < 0 || _counts[index] >= _goals[index].Needed)
            return false;
        _counts[index]++;
        return true;
    }

    public bool Count(Deed deed) => (Kind, deed.Kind) switch
    {
        (TaskKind.Kill, DeedKind.Killed) or (TaskKind.Star, DeedKind.Starred)
            or (TaskKind.Reroll, DeedKind.Rerolled) or (TaskKind.Arena, DeedKind.Duelled) or (TaskKind.Camp, DeedKind.JoinedCamp) =>
            Advance(deed.Id),
        // Where the goal names no item, it asks for medicine.
        (TaskKind.UseItem, DeedKind.Used) =>
            (FirstGoalId != 0 || ItemDefManager.GetDataByID((int)deed.Id)?.m_type == MedicineType) && Advance(deed.Id),
        (TaskKind.Devil, DeedKind.Raised) => deed.Id == (int)GrowthDeed.Devil && Advance(),
        _ => false,
    };

    /// <summary>True when a count has changed. Only worn gear and an item to turn in can fall back once they are met.</summary>
    public bool Recount(Session session)
    {
        if (IsMet && Kind is not (TaskKind.Wear or TaskKind.TurnIn))
            return false;
        bool hasChanged = false;
        for (int i = 0; i < _goals.Length; i++)
        {
            int count = (int)Math.Min(Standing(session, _goals[i].Id) ?? _counts[i], _goals[i].Needed);
            hasChanged |= count != _counts[i];
            _counts[i] = count;
        }
        return hasChanged;
    }

    /// <summary>What the role must have to go on with it: pieces to wear, and the materials of the next step.</summary>
    public IEnumerable<Goods> Needs(Session session)
    {
        var (worn, growth) = (session.Of<WornItems>(), session.Of<GrowthState>());
        int pieces = Kind switch { TaskKind.Wear => _goals[0].Needed, TaskKind.Star => 1, _ => 0 } - worn.Items.Count();
        string? cost = (Kind, FirstGoalId) switch
        {
            (TaskKind.Star, _) => worn.Items.Select(WornItems.NextStarOf).MaxBy(static star => star?.m_lever)?.m_cost_item1,
            (TaskKind.InnerPower, _) => growth.NextOf(InnerPowerLine)?.m_consume,
            (TaskKind.Devil, _) => GlobalVariableDefManager.GetDataByID(1)?.m_ghost,
            (TaskKind.Reach, RankGoal) => OfficialtitleDefManager.GetDataByID(growth.Rank + 1)?.m_consume,
            (TaskKind.Reach, RebirthGoal) => ReincarnationDefManager.GetDataByID(growth.Rebirth + 1)?.m_consume,
            _ => null,
        };
        return s_firstPieces.Where(id => worn[ItemDefManager.data[id].m_equipment] is null).Take(pieces).Select(id => new Goods(id))
            .Concat(Goods.Parse(cost ?? "").Where(goods => !Purse.IsCurrency(goods.Id)));
    }

    /// <summary>What the role has or is now; null for kinds that count deeds.</summary>
    long? Standing(Session session, int id) => (Kind, id) switch
    {
        (TaskKind.Collect or TaskKind.TurnIn, _) => session.CountOf(id),
        (TaskKind.Wear, _) => session.Of<WornItems>().Items.Count(),
        (TaskKind.Reach, LevelGoal) => session.Of<Progress>().Level,
        (TaskKind.Reach, RankGoal) => session.Of<GrowthState>().Rank,
        (TaskKind.Reach, RebirthGoal) => session.Of<GrowthState>().Rebirth,
        // Who has fought before may have no challenge left today. Where others have challenged him, the line has no name.
        (TaskKind.Arena, _) => session.Of<ArenaLadder>().Record.Count(static fight => fight.name.Length > 0),
        (TaskKind.Camp, _) => session.Of<CampFeature.Membership>().Camp,
        (TaskKind.InnerPower, _) => session.Of<GrowthState>().Rows.GetValueOrDefault(InnerPowerLine),
        _ => null,
    };
}
