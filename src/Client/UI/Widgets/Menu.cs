namespace Willowgate;

/// <summary>A context menu: entries are added by code, each with an action that gets the entry's text. A click or a turn
/// of the wheel outside closes it.</summary>
public sealed class Menu : Component
{
    public enum Direction { Horizontal, Vertical }

    /// <summary>Which entries lose their decoration: the first, the even ones, the odd ones, the last.</summary>
    public enum Beauty { First, Zebra, SubZebra, Last }

    public Sprite? m_background;
    public Direction m_direction = Direction.Vertical;

    /// <summary>Moved onto the entry under the pointer.</summary>
    public SceneObject? m_selected;

    /// <summary>The entry from which the others are copied.</summary>
    public Label m_entry = null!;

    /// <summary>Padding around the entries, the step between entries, and the offset from the menu's position.</summary>
    public Vector3 m_padding, m_delta, m_offset;

    /// <summary>The menu grows up to this many entries; beyond that it scrolls.</summary>
    public int m_maxNum = 8;

    /// <summary>Holds the entries; it is clipped to the background.</summary>
    public ScrollView? m_view;

    /// <summary>Asked each frame while it is open: it closes as soon as this no longer holds.</summary>
    [Own] public Func<bool>? StaysWhile { get; set; }

    /// <summary>An entry's decoration is its child "Beauty", such as a dividing line.</summary>
    public bool m_isBeauty;
    public Beauty m_beauty;

    readonly List<(string Text, Action<string>? Chosen)> _entries = [];
    readonly List<SceneObject> _ignored = [];
    long _shownIn;

    public void Clear()
    {
        _entries.Clear();
        Reposition();
    }

    public void AddItem(string? text, Action<string>? action)
    {
        if (text is null)
            return;
        _entries.Add((text, action));
        ShowEntry(Rows.Take(m_entry, _entries.Count - 1), _entries.Count - 1);
    }

    public void RemoveItem(string? text)
    {
        if (_entries.FindIndex(entry => entry.Text == text) is >= 0 and var at)
            _entries.RemoveAt(at);
        Reposition();
    }

    /// <summary>Without `layout` the entries stay where they were.</summary>
    public void Show(bool layout = true)
    {
        _shownIn = Clock.Frame;
        Owner.Active = true;
        if (layout)
            Reposition();
    }

    /// <summary>Places and decorates the entries, and fits the background to them.</summary>
    public void Reposition()
    {
        for (int i = 0; i < _entries.Count; i++)
            ShowEntry(Rows.Take(m_entry, i), i);
        Rows.HideFrom(m_entry, _entries.Count);
        if (m_selected is { } mark)
            mark.Active = false;
        int shown = Math.Min(_entries.Count, m_maxNum);
        if (m_background is not { } back)
            return;
        if (m_direction == Direction.Horizontal)
            back.Width = (int)(shown * Math.Abs(m_delta.X) + 2 * Math.Abs(m_padding.X));
        else
            back.Height = (int)(shown * Math.Abs(m_delta.Y) + 2 * Math.Abs(m_padding.Y));
        if (m_view?.Owner.Get<Panel>() is not { } panel)
            return;
        panel.ClipRect =
            new(back.Width / 2f, -back.Height / 2f, back.Width - 2 * Math.Abs(m_padding.X), back.Height - 2 * Math.Abs(m_padding.Y));
        m_view.ToStart();
    }

    void ShowEntry(Label label, int number)
    {
        label.Text = _entries[number].Text;
        label.Owner.Subject = label.Text;
        label.Owner.Position = m_entry.Owner.Position + m_delta * number;
        if (m_isBeauty)
            label.Owner.Child("Beauty")?.Active = !LosesDecoration(number);
        var pointer = Ui.Listen(label.Owner);
        pointer.Hover.Set((_, _) => Mark(label));
        pointer.Click.Set(() =>
        {
            Close();
            _entries[number].Chosen?.Invoke(_entries[number].Text);
        });
    }

    bool LosesDecoration(int number) => m_beauty switch
    {
        Beauty.First => number == 0,
        Beauty.Zebra => number % 2 == 0,
        Beauty.SubZebra => number % 2 == 1,
        _ => number == _entries.Count - 1,
    };

    void Mark(Label label)
    {
        if (m_selected is not { } mark)
            return;
        mark.Active = true;
        mark.WorldPosition = label.Owner.WorldPosition;
    }

    /// <summary>Selects the first entry with that text and runs its action.</summary>
    public void Select(string? text)
    {
        if (_entries.FindIndex(entry => entry.Text == text) is >= 0 and var at)
            Select(at, true);
    }

    public void Select(int index, bool notify)
    {
        if (index < 0 || index >= _entries.Count)
            return;
        Mark(Entry(index));
        if (notify)
            _entries[index].Chosen?.Invoke(_entries[index].Text);
    }

    /// <summary>Marks that entry among those that show, and does not run it.</summary>
    public void SelectHover(int index)
    {
        Label[] shown = [.. Enumerable.Range(0, _entries.Count).Select(Entry).Where(static entry => entry.Owner.ActiveInScene)];
        if (index >= 0 && index < shown.Length)
            Mark(shown[index]);
    }

    /// <summary>Shown, or hidden by a script.</summary>
    Label Entry(int index) => Rows.At(m_entry.Owner, index)!.Get<Label>()!;

    public void Close() => Owner.Active = false;

    public void SetPosition(float x, float y, float z)
    {
        Owner.WorldPosition = new(x, y, z);
        Owner.Position += m_offset;
    }

    /// <summary>A click on this object does not close the menu, such as on the button that opened it.</summary>
    public void AddIgnore(SceneObject thing) => _ignored.Add(thing);
    public void ClearIgnore() => _ignored.Clear();

    protected override void OnFrame()
    {
        // A press in the frame in which it was shown is that of the short tap that has opened it.
        bool isPressed = Input.WentDown(Mouse.Left) && Clock.Frame != _shownIn;
        if (((isPressed || Input.Wheel != 0) && !Contains(Ui.Hovered)) || StaysWhile?.Invoke() == false)
            Close();
    }

    public bool Contains(SceneObject? thing)
    {
        for (var at = thing; at is not null; at = at.Parent)
            if (at == Owner || _ignored.Contains(at))
                return true;
        return false;
    }
}
