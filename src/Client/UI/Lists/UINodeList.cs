using System.Collections;

namespace Willowgate;

/// <summary>A list of cells cloned from the first one, in rows or columns of a fixed pitch. Features
/// derive from it and fill the cells.</summary>
public abstract class UINodeList<T> : Component where T : Component
{
    /// <summary>The first cell. It keeps the position that the template gives it.</summary>
    public T m_node = null!;
    public ScrollView? m_view;
    public float m_height = 100, m_width = 100;

    /// <summary>Cells per row; if that is 0, cells per column.</summary>
    public int m_row = 1, m_col = 1;

    /// <summary>Scrolls back to the start after each rebuild.</summary>
    public bool m_autoRef = true;
    public bool m_isNeedDragOver;

    /// <summary>The cells that are shown besides the first.</summary>
    protected List<T> m_createNode { get; } = [];

    protected override void OnStart()
    {
        if (m_isNeedDragOver)
            m_view?.DragFinished.Set(DragFinish);
    }

    protected virtual void DragFinish() { }

    /// <summary>Shows so many cells at once, then calls back.</summary>
    public void CreateNode1(int listLength, Action? done)
    {
        var steps = CreateNode(listLength, done);
        while (steps.MoveNext())
        {
        }
    }

    /// <summary>The same as a coroutine, one new cell per frame.</summary>
    public IEnumerator CreateNode(int listLength, Action? done)
    {
        Rows.HideFrom(m_node, listLength);
        m_createNode.Clear();
        for (int i = 0; i < listLength; i++)
        {
            int before = m_node.Owner.Parent?.ChildCount ?? 0;
            var cell = Rows.Take(m_node, i);
            if (i == 0)
                continue;
            m_createNode.Add(cell);
            cell.Owner.Scale = Vector3.One;
            cell.Owner.Position = PlaceOf(i) ?? cell.Owner.Position;
            if (cell.Owner.Parent!.ChildCount > before)
                yield return null;
        }
        if (m_autoRef)
            ResetPosition();
        done?.Invoke();
    }

    Vector3? PlaceOf(int cell) =>
        m_row > 0 ? new(m_width * (cell % m_row), -m_height * (cell / m_row), 0)
        : m_col > 0 ? new(m_width * (cell / m_col), -m_height * (cell % m_col), 0)
        : null;

    /// <summary>Destroys the cells that are shown besides the first.</summary>
    public void Clear()
    {
        m_createNode.ForEach(static cell => cell.Owner.DestroyNow());
        m_createNode.Clear();
    }

    public void ResetPosition() => m_view?.ToStart();

    /// <summary>Scrolls to a cell.</summary>
    public void SetDragPos(int index) => m_view?.ScrollTo(0, (float)index / (m_createNode.Count + 1));
}
