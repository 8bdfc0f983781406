using System.Numerics;

namespace Engine;

/// <summary>A text input of one or several lines.</summary>
public sealed partial class TextField : Component, IPointer
{
    readonly TextEdit _edit = new();
    double _pressed;
    int _pressedPlace;
    Label? _label;
    string _hint = "";
    bool _masked;

    public string Value
    {
        get => _edit.Text;
        set
        {
            if (_edit.Text == value)
                return;
            _edit.Set(value);
            RaiseChanged();
        }
    }

    /// <summary>Shows the text, without markup.</summary>
    public Label? Label { get => _label; set { _label = value; Show(); } }

    /// <summary>Shown while the field is empty.</summary>
    public string Hint { get => _hint; set { _hint = value; Show(); } }

    /// <summary>The maximum typed length, in UTF-16 units; 0 = unlimited.</summary>
    public int Limit { get; set; }

    /// <summary>Shows dots in place of the text and disables copying.</summary>
    public bool Masked
    {
        get => _masked;
        set
        {
            _masked = value;
            IsSecret = value;
            Show();
        }
    }

    /// <summary>It holds a password, also while the mask is off: once set, it stays.</summary>
    public bool IsSecret { get; set => field |= value; }

    /// <summary>Visible lines. With more than one, Enter begins a new line.</summary>
    public int Lines { get; set; } = 1;

    /// <summary>It takes digits only, and the click that gives it the focus selects all of them, so that a
    /// typed number replaces the old one.</summary>
    public bool Numeric { get; set; }

    /// <summary>It takes the keyboard focus whenever it appears: for a dialog that asks for one text.</summary>
    public bool Autofocus { get; set; }

    /// <summary>Raised at each edit, also by code.</summary>
    public Signal<string> Changed { get; } = new();

    /// <summary>Raised by Enter in a single-line field.</summary>
    public Signal<string> Submitted { get; } = new();

    /// <summary>It has the keyboard focus.</summary>
    [Own]
    public bool Focused
    {
        get => Current == this;
        set
        {
            if (value == Focused)
                return;
            if (value && Running)
                Pointer.Select(Owner);
            else if (!value && Pointer.Selected == Owner)
                Pointer.Select(null);
        }
    }

    /// <summary>The one that has the focus.</summary>
    public static TextField? Current { get; private set; }

    bool IPointer.TakesDrags => Enabled;

    /// <summary>Raises no signal.</summary>
    public void SetQuietly(string value)
    {
        if (_edit.Text != value)
            _edit.Set(value);
        Show();
    }

    void IPointer.OnPointer(in PointerEvent e)
    {
        switch (e.Kind)
        {
            case PointerKind.Select:
                Focus(e.On && Running);
                break;
            case PointerKind.Press when e.On && Enabled:
                int place = PlaceAt(e.Position);
                bool twice = Clock.Real - _pressed < Ui.DoubleClickSeconds && place == _pressedPlace;
                (_pressed, _pressedPlace) = (Clock.Real, place);
                _edit.MoveTo(place, select: false);
                if (twice)
                    _edit.SelectWord();
                else if (Numeric && !Focused)
                    _edit.SelectAll();
                Show();
                break;
            case PointerKind.DragStart when Enabled && Numeric:
                _edit.MoveTo(_pressedPlace, select: false);
                break;
            case PointerKind.Drag when Enabled:
                _edit.MoveTo(PlaceAt(e.Position), select: true);
                Show();
                break;
        }
    }

    void Focus(bool on)
    {
        if (on == Focused)
            return;
        Current = on ? this : null;
        Input.Typing = on;
        Typing.Forget();
        Show();
    }

    internal void HandleKey(Key key, InputState state)
    {
        bool shift = state.WasDown(Key.LeftShift) || state.WasDown(Key.RightShift);
        bool control = state.WasDown(Key.LeftControl) || state.WasDown(Key.RightControl);
        bool alt = state.WasDown(Key.LeftAlt) || state.WasDown(Key.RightAlt);
        bool edited = false;
        switch (key)
        {
            case Key.Left: _edit.Move(-1, control, shift); break;
            case Key.Right: _edit.Move(1, control, shift); break;
            case Key.Up: _edit.MoveTo(Above(-1), shift); break;
            case Key.Down: _edit.MoveTo(Above(1), shift); break;
            case Key.Home: _edit.MoveTo(control ? 0 : LineStart, shift); break;
            case Key.End: _edit.MoveTo(control ? Value.Length : LineEnd, shift); break;
            case Key.Backspace: edited = _edit.Delete(-1, control); break;
            case Key.Delete: edited = _edit.Delete(1, control); break;
            case Key.Enter or Key.PadEnter when Lines > 1: Write("\n"); return;
            case Key.Enter or Key.PadEnter: Submitted.Raise(Owner, Value); return;
            case Key.Escape: Focused = false; return;
            case Key.Tab: Pass(shift ? -1 : 1); return;
            case Key.A when control && !alt: _edit.SelectAll(); break;
            case Key.C when control && !alt: Copy(); return;
            case Key.X when control && !alt: edited = Copy() && _edit.Delete(1, false); break;
            case Key.V when control && !alt: Write(Platform.Window.Clipboard); return;
            default: return;
        }
        if (edited)
            RaiseChanged();
        else
            Show();
    }

    /// <summary>Inserts typed or pasted text. Control characters are dropped, except line breaks in a multi-line field.</summary>
    internal void Write(string text)
    {
        text = text.Replace("\r", "", StringComparison.Ordinal);
        if (Lines <= 1)
            text = text.TrimEnd('\n').Replace('\n', ' ');
        text = string.Concat(Numeric
            ? text.Select(HalfWidth).Where(char.IsAsciiDigit)
            : text.Where(static c => c == '\n' || !char.IsControl(c)));
        // What is dropped replaces no selection.
        if (text.Length > 0 && _edit.Insert(text, Limit))
            RaiseChanged();
    }

    /// <summary>Chinese input methods also write full-width digits.</summary>
    static char HalfWidth(char letter) => letter is >= '０' and <= '９' ? (char)(letter - '０' + '0') : letter;

    bool Copy()
    {
        if (Masked || _edit.Selected.Length == 0)
            return false;
        Platform.Window.Clipboard = _edit.Selected;
        return true;
    }

    /// <summary>Hands the focus to the next field of the same window.</summary>
    void Pass(int direction)
    {
        var fields = new List<TextField>();
        (Owner.Above<PanelGroup>()?.Owner ?? Owner.Above<UiRoot>()?.Owner ?? Owner).AllBelow(fields, inactive: false);
        fields.RemoveAll(static field => !field.Running);
        if (fields.Count < 2)
            return;
        int next = (fields.IndexOf(this) + direction + fields.Count) % fields.Count;
        fields[next].Focused = true;
        fields[next]._edit.SelectAll();
        fields[next].Show();
    }

    void RaiseChanged()
    {
        Show();
        var (text, caret) = (Value, _edit.Caret);
        Changed.Raise(Owner, text);
        if (Value == text)
            return;
        // A handler has corrected the text: the caret stays behind what was kept before it, else before what follows it.
        bool isKept = Value.StartsWith(text[..caret], StringComparison.Ordinal);
        _edit.MoveTo(isKept ? caret : Value.Length - (text.Length - caret), select: false);
        Show();
    }

    internal static void Reset()
    {
        Current = null;
        Input.Typing = false;
        Typing.Forget();
    }
}
