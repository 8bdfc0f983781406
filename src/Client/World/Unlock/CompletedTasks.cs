namespace Willowgate;

/// <summary>The ids of the tasks that the role has handed in. Only the task store writes them.</summary>
public sealed class CompletedTasks : RoleStore<CompletedTasks>
{
    readonly HashSet<int> _ids = [];

    public bool Contains(int taskId) => _ids.Contains(taskId);

    internal void Add(int taskId) => _ids.Add(taskId);

    internal void Remove(int taskId) => _ids.Remove(taskId);

    internal void Replace(IEnumerable<int> taskIds)
    {
        _ids.Clear();
        _ids.UnionWith(taskIds);
    }
}
