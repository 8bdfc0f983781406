namespace Willowgate;

/// <summary>Arranges children in a grid that grows towards one of four corners, on a fixed pitch or by their own widths.</summary>
public sealed class UITableSort : Component
{
    public enum Direction { ToLeftTop, ToRightTop, ToRightBottom, ToLeftBottom }
    public enum WrapMode { Absolute, Relative }

    public Direction m_direction = Direction.ToRightBottom;
    public WrapMode m_wrapMode;

    /// <summary>Children per row; 0 = a single row.</summary>
    public int m_count;

    /// <summary>The pitch; for children placed by their widths, the gap and the row pitch.</summary>
    public Vector2 m_padding;

    readonly List<SceneObject> _waiting = [];

    public void Add(SceneObject thing) => _waiting.Add(thing);
    public void Clear() => _waiting.Clear();

    /// <summary>Arranges all active children.</summary>
    public void Reposition()
    {
        for (int i = 0; i < Owner.ChildCount; i++)
            if (Owner.Child(i) is { IsAlive: true, Active: true } child)
                _waiting.Add(child);
        Sort();
    }

    public void Sort(Comparison<SceneObject> order)
    {
        _waiting.Sort(order);
        Sort();
    }

    public void Sort()
    {
        int right = m_direction is Direction.ToRightTop or Direction.ToRightBottom ? 1 : -1;
        int up = m_direction is Direction.ToLeftTop or Direction.ToRightTop ? 1 : -1;
        int aRow = m_count > 0 ? m_count : int.MaxValue;
        float x = 0, halfBefore = 0;
        for (int i = 0; i < _waiting.Count; i++)
        {
            float half = m_wrapMode == WrapMode.Relative ? Ui.Bounds(_waiting[i], _waiting[i]).Width / 2 : 0;
            x = i % aRow == 0 ? 0 : x + right * (halfBefore + half + m_padding.X);
            halfBefore = half;
            _waiting[i].Position = new(x, up * m_padding.Y * (i / aRow), 0);
        }
        _waiting.Clear();
    }
}
