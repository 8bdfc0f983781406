namespace Willowgate;

/// <summary>A drop-down of a few fixed entries. A click outside closes it.</summary>
public sealed class PopupMenu : Component
{
    public SceneObject m_button = null!, m_menu = null!;
    public SceneObject? m_selected;
    public Label m_label = null!;
    public List<Label> m_labels = [];

    Label? _chosen;
    Action<string>? _changed;

    public string value => _chosen?.Text ?? "";

    public void SetChangeAction(Action<string>? action) => _changed = action;

    protected override void OnCreated()
    {
        Ui.Listen(m_button).Click.Add(() => ActiveMenu(!m_menu.Active));
        foreach (var label in m_labels)
        {
            Ui.Listen(label.Owner).Hover.Add((_, _) => Mark(label));
            Ui.Listen(label.Owner).Click.Add(() =>
            {
                if (_chosen != label)
                    Choose(label, true);
                ActiveMenu(false);
            });
        }
        if (_chosen is null && m_labels is [{ } first, ..])
            Choose(first, false);
    }

    public void SetMenu(string text, bool notify)
    {
        if (text.Length > 0 && m_labels.Find(label => label.Text == text) is { } label)
            Choose(label, notify);
    }

    public void SetMenu(int index, bool notify)
    {
        if (index >= 0 && index < m_labels.Count)
            Choose(m_labels[index], notify);
    }

    /// <summary>Changes an entry's text; the displayed selection does not change.</summary>
    public void SetMenu(int index, string text)
    {
        if (index >= 0 && index < m_labels.Count)
            m_labels[index].Text = text;
    }

    public void ActiveMenu(bool open)
    {
        m_menu.Active = open;
        if (open && _chosen is { } chosen)
            Mark(chosen);
    }

    public bool Contains(SceneObject? thing)
    {
        for (var at = thing; at is not null; at = at.Parent)
            if (at == m_button || m_labels.Exists(label => label.Owner == at))
                return true;
        return false;
    }

    public void SetClick(Label? label)
    {
        if (label is null)
            return;
        _chosen = label;
        m_label.Text = label.Text;
    }

    void Choose(Label label, bool notify)
    {
        SetClick(label);
        Mark(label);
        if (notify)
            _changed?.Invoke(label.Text);
    }

    void Mark(Label label)
    {
        if (m_selected is { } mark)
            mark.WorldPosition = label.Owner.WorldPosition;
    }

    protected override void OnFrame()
    {
        if (m_menu.Active && Input.WentDown(Mouse.Left) && !Contains(Ui.Hovered))
            ActiveMenu(false);
    }
}
