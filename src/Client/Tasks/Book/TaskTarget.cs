namespace Willowgate;

/// <summary>Counts a task's progress and knows when its goal is met.</summary>
public abstract class TaskTarget
{
    public bool isComplete { get; protected set; }

    public static TaskTarget Build(TaskDef row) => (Task_Detail_Type)row.m_detailType switch
    {
        Task_Detail_Type.Kill => new KillMonster(row.m_target),
        Task_Detail_Type.Collection => new Collection(row.m_target),
        Task_Detail_Type.Pick => new Pick(row.m_target),
        _ => new CounterTarget(row),
    };

    /// <summary>The progress lines to append to the description; each begins with a line break.</summary>
    public virtual string GetTargetStr() => "";

    /// <summary>The name of what is counted.</summary>
    public virtual string Target() => "";

    /// <summary>How many are needed.</summary>
    public abstract int Count();

    /// <summary>How many are reached.</summary>
    public abstract int Number();

    public virtual void Reset() { }

    /// <summary>Its progress is the number of that item in the bag; null stands for any item.</summary>
    public virtual bool CountsItem(int? item) => false;

    /// <summary>At acceptance: counts what the client knows by itself.</summary>
    public virtual void ProgressUpdate() { }

    public abstract void ProgressUpdate(int count);

    /// <summary>A report of the server. Kinds that count one thing take its only entry, whatever the id.</summary>
    public virtual void ProgressUpdate(IReadOnlyList<task_progess> report)
    {
        if (report is [var only])
            ProgressUpdate(only.cur_count);
    }

    /// <summary>A cell that is no whole number reads 0.</summary>
    internal static int NumberIn(string cell) => int.TryParse(cell, out int number) ? number : 0;

    /// <summary>A thing without a row shows its id.</summary>
    protected static string ItemName(int id) => ItemDefManager.GetDataByID(id)?.m_name ?? $"{id}";

    protected static int CountInBag(int item) => ItemManager.instance.GetPackageIDItemNumInTask(item);
}
