using System.Globalization;

namespace Engine;

/// <summary>A drop-down list: a click on the header opens a list of texts to pick from.</summary>
public class DropList : Component, IPointer
{
    SceneObject? _selectedBefore, _list;
    int _grown;

    public List<string> Items { get; set; } = [];

    /// <summary>The row that all others are copied from; it is at the first row's position.</summary>
    public SceneObject? Row { get; set; }

    /// <summary>What is shown while it is open. If it has a widget, that grows with the rows.</summary>
    public SceneObject? List
    {
        get => _list;
        set
        {
            _list = value;
            if (Created && !IsOpen)
                Close();
        }
    }

    /// <summary>Shows what was picked.</summary>
    public Label? Label { get; set; }

    /// <summary>The text that was picked.</summary>
    public string Value { get; set; } = "";

    /// <summary>A pick closes the list, and so does a click outside.</summary>
    public bool CloseOnPick { get; set; } = true;

    [Own] public bool IsOpen { get; private set; }

    /// <summary>Raised with the item's index.</summary>
    public Signal<int> Picked { get; } = new();

    public void Open()
    {
        if (IsOpen || Items.Count == 0)
            return;
        IsOpen = true;
        _selectedBefore = Ui.Selected;
        Fill();
        if (List.Live() is { } list)
            list.Active = true;
        OnOpen();
    }

    public void Close()
    {
        IsOpen = false;
        Grow(0);
        if (List.Live() is { } list)
            list.Active = false;
    }

    /// <summary>A click on the header.</summary>
    protected virtual void OnClick()
    {
        if (IsOpen)
            Close();
        else
            Open();
    }

    /// <summary>The list is open and has its rows.</summary>
    protected virtual void OnOpen() { }

    protected virtual void OnPick(int index) => Picked.Raise(Owner, index);

    protected override void OnCreated()
    {
        if (!IsOpen)
            Close();
        ShowValue();
    }

    protected override void OnDisabled() => Close();

    private protected override void OnMove()
    {
        if (IsOpen && CloseOnPick && Ui.Selected != _selectedBefore && !Holds(Ui.Selected))
            Close();
    }

    void IPointer.OnPointer(in PointerEvent e)
    {
        if (e.Kind == PointerKind.Click && Enabled)
            OnClick();
    }

    bool Holds(SceneObject? o)
    {
        for (; o is not null; o = o.Parent)
            if (o == Owner || o == List)
                return true;
        return false;
    }

    /// <summary>Rows are named by their index; surplus ones are hidden.</summary>
    void Fill()
    {
        if (Row.Live() is not { Parent: { } parent } first)
            return;
        int height = (first.Get<Widget>() ?? first.Below<Widget>())?.Height ?? 0;
        first.Name = "0";
        for (int i = 0; ; i++)
        {
            string name = i.ToString(CultureInfo.InvariantCulture);
            var row = parent.Child(name);
            if (i >= Items.Count)
            {
                if (row is null)
                    break;
                row.Active = false;
                continue;
            }
            if (row is null)
            {
                row = first.Clone(parent);
                row.Name = name;
                row.Position = first.Position with { Y = first.Position.Y - i * height };
            }
            row.Active = true;
            if (row.Below<Label>() is { } label)
                label.Text = Items[i];
            var listener = Ui.Listen(row);
            listener.Parameter = i;
            listener.Click.Remove(Pick);
            listener.Click.Add(Pick);
        }
        parent.Get<Arrangement>()?.Layout();
        Grow((Items.Count - 1) * height);
    }

    /// <summary>Enlarges the list by that many units beyond its template size.</summary>
    void Grow(int units)
    {
        if (List.Live()?.Get<Widget>() is { } back)
            back.Height += units - _grown;
        _grown = units;
    }

    void Pick(SceneObject row)
    {
        if (row.Get<Listener>()?.Parameter is not int index || index >= Items.Count)
            return;
        Value = Items[index];
        ShowValue();
        if (CloseOnPick)
            Close();
        OnPick(index);
    }

    void ShowValue()
    {
        if (Label.Live() is { } label && Value.Length > 0)
            label.Text = Value;
    }
}
