using static Willowgate.Task_Detail_Type;

namespace Willowgate;

/// <summary>Every target whose progress is one number. The table says how each detail type reads its cells and counts.</summary>
public sealed class CounterTarget : TaskTarget
{
    /// <summary>`Goal` reads the cells of `m_target`.</summary>
    sealed record Kind(Func<string[], int> Goal)
    {
        /// <summary>A lower value takes the completion back; else it stays.</summary>
        public bool Reverts { get; init; }

        /// <summary>The player is something or is not: any value above 0 meets it, and no numbers are shown.</summary>
        public bool IsState { get; init; }

        /// <summary>A goal of 0 needs no report.</summary>
        public bool IsMetWithoutGoal { get; init; }

        /// <summary>The task's jump is made on arrival.</summary>
        public bool Jumps { get; init; }

        public Func<CounterTarget, int>? AtAcceptance { get; init; }
        public Func<CounterTarget, string>? Text { get; init; }
    }

    static readonly Kind s_plain = new(static cells => cells is [_, var goal] ? NumberIn(goal) : 0);
    static readonly Kind s_lastCell = new(static cells => NumberIn(cells[^1])) { Jumps = true };
    static readonly Kind s_talk = s_lastCell with { IsMetWithoutGoal = true, Text = static target => target.TalkText() };
    static readonly Kind s_raise = s_lastCell with { Text = static target => target.RaiseText() };
    static readonly Kind s_upgrade = s_lastCell with { Text = static target => target.UpgradeText() };

    static readonly Dictionary<Task_Detail_Type, Kind> s_kinds = new()
    {
        [JoinCamp] = new(static _ => 0) { IsState = true, AtAcceptance = static _ => Relations.instance.JoinedCamp() },
        [JoinFaction] =
            new(static _ => 0) { IsState = true, Reverts = true, AtAcceptance = static _ => TaskManager.instance.IsInGuild ? 1 : 0 },
        [FinishDailyTask] = new(static cells => 1 + cells.Sum(cell => cell.Count(';'))),
        [TurnItemIn] = new(static cells => cells is [_, _, var goal] ? NumberIn(goal) : 0)
        {
            Reverts = true,
            AtAcceptance = static target => Helpers.GetPileNumber(target.trunItemInId),
        },
        [EquipmentKit] = new(static cells => cells is [_, var goal, _] ? NumberIn(goal) : 0)
        {
            Reverts = true,
            Text = static target => target.Line("\n当前穿戴装备数量"),
        },
        [EquipmentUpStar] = s_raise,
        [EquipmentForge] = s_raise,
        [DevilUp] = s_raise,
        [Task_Detail_Type.Guide] = s_upgrade,
        [Upgrade] = s_upgrade,
    };

    readonly TaskDef _row;
    readonly Kind _kind;
    readonly string[] _cells;
    readonly int _goal;
    int _progress;

    public CounterTarget(TaskDef row)
    {
        _row = row;
        _kind = s_kinds.GetValueOrDefault(Type) ?? (Type is >= LearnVoluntarySkill and <= ClimbTheTower ? s_plain : s_talk);
        _cells = row.m_target.Split(',');
        _goal = _kind.Goal(_cells);
        isComplete = _kind.IsMetWithoutGoal && _goal == 0;
    }

    /// <summary>The item that a turn-in asks for; else 0.</summary>
    public int trunItemInId => Type == TurnItemIn && _cells is [_, var item, _] ? NumberIn(item) : 0;

    public override bool CountsItem(int? item) => trunItemInId != 0 && trunItemInId == (item ?? trunItemInId);

    public bool JumpsOnArrival => _kind.Jumps;

    Task_Detail_Type Type => (Task_Detail_Type)_row.m_detailType;

    public override int Count() => _goal;

    public override int Number() => _kind.IsState ? 0 : _progress;

    public override string GetTargetStr() => _kind.Text?.Invoke(this) ?? "";

    public override string Target() => Type switch
    {
        TurnItemIn => ItemName(trunItemInId),
        Talk => NpcDefManager.GetDataByID(_row.m_endNpc)?.m_name ?? "",
        _ => "",
    };

    public override void ProgressUpdate()
    {
        if (_kind.AtAcceptance is { } present)
            ProgressUpdate(present(this));
    }

    public override void ProgressUpdate(int count)
    {
        if (isComplete && !_kind.Reverts)
            return;
        _progress = count;
        isComplete = _kind.IsState ? count > 0 : count >= _goal;
    }

    string Line(string label) => $"{label}:({_progress}/{_goal})";

    /// <summary>Inner power counts in rows of its growth table.</summary>
    string TalkText() => (Task_Detail_Type)NumberIn(_cells[0]) switch
    {
        UpNeiGong => $"\n内功达到：{LevelOfRow(_progress)}/{LevelOfRow(_goal)}级",
        UseItem => $"\n使用数量:{_progress}/{_goal}",
        _ => "",
    };

    string RaiseText() => Line((Task_Detail_Type)(_cells is [var kind, _] ? NumberIn(kind) : 0) switch
    {
        EquipmentUpStar => "\n装备升星",
        EquipmentForge => "\n装备洗炼",
        DevilUp => "\n天赋升级",
        _ => "",
    });

    string UpgradeText() => (_cells is [_, var kind, _] ? NumberIn(kind) : 0) switch
    {
        61 => Line("\n转生等级"),
        62 => Line("\n官职等级"),
        65 => Line("\n角色等级"),
        66 => Line("\nVIP等级"),
        _ => "",
    };

    static int LevelOfRow(int id) => Attribute_summaryDefManager.GetDataByID(id)?.m_level ?? 0;
}
