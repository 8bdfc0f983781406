using System.Numerics;

namespace Engine;

/// A check box, or a radio button when it is in a group.
public sealed class Toggle : Component, IPointer
{
    static readonly List<Toggle> s_found = [];

    bool _value;
    Widget? _mark, _caption;

    public bool Value
    {
        get => _value;
        set
        {
            if (_value == value)
                return;
            var other = Switch(value);
            other?.Changed.Raise(other.Owner, false);
            Changed.Raise(Owner, _value);
        }
    }

    /// Raised at every change, also by code.
    public Signal<bool> Changed { get; } = new();

    /// Raised when the player clicks it, after `Changed`.
    public Signal<bool> Clicked { get; } = new();

    /// The widget that is seen while it is on.
    public Widget? Mark { get => _mark; set { _mark = value; ShowMark(); } }

    /// The widget that has one colour while it is on and another while it is off.
    public Widget? Caption { get => _caption; set { _caption = value; ShowMark(); } }
    public Vector4 OnColor { get; set; } = Vector4.One;
    public Vector4 OffColor { get; set; } = Vector4.One;

    /// Toggles of one number below the nearest `PanelGroup` belong together; 0 = none.
    public int Group { get; set; }

    /// A click may switch off the chosen one of a group.
    public bool CanClear { get; set; }

    /// Raises no signal.
    public void SetQuietly(bool value)
    {
        if (_value != value)
            Switch(value);
    }

    protected override void OnCreated() => ShowMark();

    void IPointer.OnPointer(in PointerEvent e)
    {
        if (e.Kind != PointerKind.Click || !Enabled)
            return;
        if (!_value || Group == 0 || CanClear)
            Value = !_value;
        Clicked.Raise(Owner, _value);
    }

    /// Sets the new value, and turns the group's other toggle off, before any signal is raised.
    Toggle? Switch(bool value)
    {
        var other = value && Group != 0 ? CheckedInGroup() : null;
        Set(value);
        other?.Set(false);
        return other;
    }

    void Set(bool value)
    {
        _value = value;
        ShowMark();
    }

    void ShowMark()
    {
        if (_mark.Live() is { } mark)
            mark.Alpha = _value ? 1 : 0;
        if (_caption.Live() is { } caption)
            caption.Color = _value ? OnColor : OffColor;
    }

    Toggle? CheckedInGroup()
    {
        var top = Owner;
        while (top.Get<PanelGroup>() is null && top.Parent is { } above)
            top = above;
        top.AllBelow(s_found);
        Toggle? chosen = null;
        foreach (var toggle in s_found)
            if (toggle != this && toggle._value && toggle.Group == Group)
                chosen = toggle;
        s_found.Clear();
        return chosen;
    }
}
