using System.Numerics;

namespace Engine;

/// <summary>A check box, or a radio button when it is in a group.</summary>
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

    /// <summary>Raised at every change, also by code.</summary>
    public Signal<bool> Changed { get; } = new();

    /// <summary>Raised when the player clicks it, after `Changed`.</summary>
    public Signal<bool> Clicked { get; } = new();

    /// <summary>The widget that is seen while it is on.</summary>
    public Widget? Mark { get => _mark; set { _mark = value; ShowMark(); } }

    /// <summary>The widget that has one colour while it is on and another while it is off.</summary>
    public Widget? Caption { get => _caption; set { _caption = value; ShowMark(); } }
    public Vector4 OnColor { get; set; } = Vector4.One;
    public Vector4 OffColor { get; set; } = Vector4.One;

    /// <summary>Toggles of one number below the nearest `PanelGroup` belong together; 0 = none.</summary>
    public int Group { get; set; }

    /// <summary>A click may switch off the chosen one of a group.</summary>
    public bool CanClear { get; set; }

    /// <summary>Raises no signal.</summary>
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

    /// <summary>Sets the new value, and turns the group's other toggle off, before any signal is raised.</summary>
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
