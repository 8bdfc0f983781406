namespace Willowgate;

/// <summary>Monsters to kill: groups of "64,monster,count", joined by ";".</summary>
public sealed class KillMonster : TaskTarget
{
    readonly (int Species, int Needed)[] _kinds;
    readonly int[] _kills;

    public KillMonster(string target)
    {
        _kinds = [.. target.Split(',', ';').Chunk(3).Where(group => group.Length == 3)
            .Select(group => (NumberIn(group[1]), NumberIn(group[2])))];
        _kills = new int[_kinds.Length];
    }

    /// <summary>The kind to hunt now: the first that is still short.</summary>
    public int species => _kinds.Length == 0 ? 0 : _kinds[Math.Max(FirstShortKind(), 0)].Species;

    public override string Target() => _kinds.Length == 0 ? "" : Name(_kinds[0].Species);

    public override int Count() => _kinds.FirstOrDefault().Needed;

    public override int Number() => _kills.FirstOrDefault();

    public override string GetTargetStr() =>
        string.Concat(_kinds.Select((kind, i) => $"\n击杀怪物:{Name(kind.Species)}({_kills[i]}/{kind.Needed})"));

    public override void Reset() => Array.Clear(_kills);

    public override void ProgressUpdate(int count) => ProgressUpdate([new task_progess { cur_count = count }]);

    /// <summary>An entry for an unknown kind is ignored, unless it comes alone: then it means the first.</summary>
    public override void ProgressUpdate(IReadOnlyList<task_progess> report)
    {
        if (isComplete || _kinds.Length == 0)
            return;
        foreach (var entry in report)
        {
            int index = Array.FindIndex(_kinds, kind => kind.Species == entry.id);
            if (index >= 0 || report.Count == 1)
                _kills[Math.Max(index, 0)] = entry.cur_count;
        }
        isComplete = FirstShortKind() < 0;
    }

    int FirstShortKind()
    {
        for (int i = 0; i < _kinds.Length; i++)
            if (_kills[i] < _kinds[i].Needed)
                return i;
        return -1;
    }

    static string Name(int species) => MonsterPropertyDefManager.GetDataByID(species)?.m_name ?? $"{species}";
}

/// <summary>Items to hold: entries of "65,item,count", joined by ";". A report only makes it count the bag.</summary>
public sealed class Collection : TaskTarget
{
    readonly (int Item, int Needed)[] _items;

    public Collection(string target)
    {
        _items = [.. target.Split(';').Select(entry => entry.Split(',')).Where(cells => cells.Length >= 3)
            .Select(cells => (NumberIn(cells[1]), NumberIn(cells[2])))];
        isHecheng = _items is [var material, var product] && product.Item == material.Item + 1;
    }

    /// <summary>Two items with successive ids are a material and its product; only the product counts.</summary>
    public bool isHecheng { get; }

    internal IEnumerable<PropData> Missing => Counted.Where(entry => CountInBag(entry.Item) < entry.Needed)
        .Select(static entry => new PropData(entry.Item, entry.Needed));

    IEnumerable<(int Item, int Needed)> Counted => _items.Skip(isHecheng ? 1 : 0);

    public override int Count() => Counted.Where(SuitsPlayer).Sum(entry => entry.Needed);

    public override int Number() => Counted.Where(SuitsPlayer).Sum(entry => Math.Min(CountInBag(entry.Item), entry.Needed));

    public override string GetTargetStr() => string.Concat(Counted.Select((entry, i) =>
        $"\n{(isHecheng ? "合成:" : i == 0 ? "材料:" : "         ")}[00ff00]{ItemName(entry.Item)}[-]"
        + $"({CountInBag(entry.Item)}/{entry.Needed})"));

    public override bool CountsItem(int? item) => item is null || _items.Any(entry => entry.Item == item);

    public override void ProgressUpdate(int count) =>
        isComplete = isComplete || Counted.All(entry => CountInBag(entry.Item) >= entry.Needed);

    static bool SuitsPlayer((int Item, int Needed) entry) =>
        ItemDefManager.GetDataByID(entry.Item) is not { m_sex: not 0 } row || row.m_sex == Helpers.PlayerInfo.m_sex + 1;
}

/// <summary>Things to gather: "66,name,count,npc-npc".</summary>
public sealed class Pick : TaskTarget
{
    readonly int _nameText, _goal;
    int _progress;

    public Pick(string target)
    {
        if (target.Split(',') is not [_, var name, var goal, var npcs])
            return;
        _nameText = NumberIn(name);
        _goal = NumberIn(goal);
        ojectId = [.. npcs.Split('-', StringSplitOptions.RemoveEmptyEntries).Select(NumberIn)];
    }

    /// <summary>The NPCs at which gathering counts.</summary>
    public IReadOnlyList<int> ojectId { get; } = [];

    public override string Target() => _nameText == 0 ? "" : Helpers.Language(_nameText);

    public override int Count() => _goal;

    public override int Number() => _progress;

    public override void Reset() => _progress = 0;

    public override void ProgressUpdate(int count)
    {
        if (isComplete)
            return;
        _progress = count;
        isComplete = count >= _goal;
    }
}
