namespace Willowgate;

/// Counts a task's progress and knows when its goal is met.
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

    /// The progress lines to append to the description; each begins with a line break.
    public virtual string GetTargetStr() => "";

    /// The name of what is counted.
    public virtual string Target() => "";

    /// How many are needed.
    public abstract int Count();

    /// How many are reached.
    public abstract int Number();

    public virtual void Reset() { }

    /// Its progress is the number of that item in the bag; null stands for any item.
    public virtual bool CountsItem(int? item) => false;

    /// At acceptance: counts what the client knows by itself.
    public virtual void ProgressUpdate() { }

    public abstract void ProgressUpdate(int count);

    /// A report of the server. Kinds that count one thing take its only entry, whatever the id.
    public virtual void ProgressUpdate(IReadOnlyList<task_progess> report)
    {
        if (report is [var only])
            ProgressUpdate(only.cur_count);
    }

    /// A cell that is no whole number reads 0.
    internal static int NumberIn(string cell) => int.TryParse(cell, out int number) ? number : 0;

    /// A thing without a row shows its id.
    protected static string ItemName(int id) => ItemDefManager.GetDataByID(id)?.m_name ?? $"{id}";

    protected static int CountInBag(int item) => ItemManager.instance.GetPackageIDItemNumInTask(item);
}
