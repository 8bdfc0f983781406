using System.Numerics;

namespace Engine;

public enum ButtonState { Normal, Hovered, Pressed, Disabled }

/// <summary>A button. `Enabled` false blocks clicks without changing its look; `Usable` false changes the look too, and
/// `LooksUsable` false only the look.</summary>
public class Button : Component, IPointer
{
    const float FadeSeconds = 0.12f;

    bool _usable = true, _looksUsable = true, _hovered, _pressed, _isPointerOutside, _grey;
    float _fade = 1;
    Vector4 _fadeFrom, _fadeTo;
    Vector3? _rest;

    /// <summary>Colour and outline that the caption had before it was disabled; a copy of the button must know them too.</summary>
    [Field] Vector4[]? _caption;

    /// <summary>The button whose click is being handled. While it is set no other click runs.</summary>
    public static Button? Current { get; private set; }

    /// <summary>Raised for every click on any button, before the button's own handlers.</summary>
    public static Action<Button>? AnyClicked { get; set; }

    public Signal Clicked { get; } = new();

    public bool Usable
    {
        get => _usable;
        set
        {
            if (_usable == value)
                return;
            _usable = value;
            Look(atOnce: true);
        }
    }

    /// <summary>False for a button that looks disabled, and when clicked says what is missing.</summary>
    public bool LooksUsable
    {
        get => _looksUsable;
        set
        {
            if (_looksUsable == value)
                return;
            _looksUsable = value;
            Look(atOnce: true);
        }
    }

    /// <summary>The widget whose colour and sprite change with the state; null = none.</summary>
    public Widget? Target { get; set; }

    /// <summary>The picture in the normal state.</summary>
    public string Normal { get; set; } = "";

    /// <summary>The picture while the pointer is on it; empty = that of `Normal`.</summary>
    public string Hovered { get; set; } = "";

    /// <summary>The picture while it is held down; empty = that of `Normal`.</summary>
    public string Pressed { get; set; } = "";

    /// <summary>The picture while it is disabled; empty = that of `Normal`.</summary>
    public string Disabled { get; set; } = "";

    public Vector4? NormalColor { get; set; }

    /// <summary>None = `NormalColor`.</summary>
    public Vector4? HoveredColor { get; set; }

    /// <summary>None = `NormalColor`.</summary>
    public Vector4? PressedColor { get; set; }

    /// <summary>None = `NormalColor`.</summary>
    public Vector4? DisabledColor { get; set; }

    /// <summary>Its label, which is greyed while the button is disabled.</summary>
    public Label? Caption { get; set; }

    /// <summary>Size while it is held down; 1 = unchanged.</summary>
    public float PressScale { get; set; } = 1;

    /// <summary>Units by which its children move down while it is pressed.</summary>
    public float PressDrop { get; set; }

    /// <summary>It does nothing but close its window, so whoever presses there again means that, too.</summary>
    public bool IsExit { get; set; }

    [Own] public ButtonState State { get; private set; }
    public Signal<ButtonState> StateChanged { get; } = new();

    /// <summary>What a click does. Code may call it to simulate one.</summary>
    public virtual void OnClick() => Clicked.Raise(Owner);

    /// <summary>Changes the look only; the next touch changes it back.</summary>
    public void Show(ButtonState state, bool atOnce = false)
    {
        if (!Created)
            return;
        Press(state == ButtonState.Pressed);
        if (Target.Live() is { } target)
        {
            if (target is Sprite sprite && HasPictures)
                sprite.Picture = Of(state, Normal, Hovered, Pressed, Disabled) is { Length: > 0 } picture ? picture : Normal;
            Color(target, state, atOnce);
        }
        if (Caption.Live() is { } caption)
            SetGreyed(caption, state == ButtonState.Disabled);
        if (State == state)
            return;
        State = state;
        StateChanged.Raise(Owner, state);
    }

    bool HasPictures => Hovered.Length + Pressed.Length + Disabled.Length > 0;
    bool HasColors => (HoveredColor ?? PressedColor ?? DisabledColor) is not null;

    static T Of<T>(ButtonState state, T normal, T hovered, T pressed, T disabled) => state switch
    {
        ButtonState.Hovered => hovered,
        ButtonState.Pressed => pressed,
        ButtonState.Disabled => disabled,
        _ => normal,
    };

    /// <summary>Values that the template omits default to the target's current ones; a copy of this button inherits them.</summary>
    protected override void OnCreated()
    {
        if (HasColors)
            NormalColor ??= Target?.Color;
        if (HasPictures && Normal.Length == 0 && Target is Sprite sprite)
            Normal = sprite.Picture;
    }

    protected override void OnEnabled() => Look(atOnce: true);

    protected override void OnDisabled()
    {
        _hovered = _pressed = _isPointerOutside = false;
        Press(false);
    }

    private protected override void OnMove()
    {
        if (_fade >= 1)
            return;
        _fade = Math.Min(_fade + Clock.RealDelta / FadeSeconds, 1);
        if (Target.Live() is { } target)
            target.Color = Vector4.Lerp(_fadeFrom, _fadeTo, _fade);
    }

    void IPointer.OnPointer(in PointerEvent e)
    {
        switch (e.Kind)
        {
            case PointerKind.Hover:
                _hovered = e.On;
                break;
            case PointerKind.Press:
                (_pressed, _isPointerOutside) = (e.On, false);
                break;
            case PointerKind.Drag:
                // It looks released while the pointer is outside.
                _isPointerOutside = !Pointer.Clicks;
                break;
            case PointerKind.Click:
                Click();
                return;
            default:
                return;
        }
        if (Enabled)
            Look(atOnce: false);
    }

    void Click()
    {
        if (!Enabled || !Usable || Current is not null)
            return;
        Current = this;
        try
        {
            AnyClicked?.Invoke(this);
            OnClick();
        }
        finally
        {
            Current = null;
        }
    }

    void Look(bool atOnce) => Show(
        !Usable || !LooksUsable ? ButtonState.Disabled
        : _isPointerOutside ? ButtonState.Normal
        : _pressed ? ButtonState.Pressed
        : _hovered ? ButtonState.Hovered
        : ButtonState.Normal, atOnce);

    void Press(bool down)
    {
        if (down == _rest is not null)
            return;
        float drop = down ? -PressDrop : PressDrop;
        foreach (var child in Owner.Children)
            child.Position += new Vector3(0, drop, 0);
        Vector3 rest = _rest ?? Owner.Scale;
        _rest = down ? rest : null;
        Owner.Scale = down ? rest * PressScale : rest;
    }

    void Color(Widget target, ButtonState state, bool atOnce)
    {
        bool greys = state == ButtonState.Disabled && Disabled.Length == 0 && DisabledColor is null;
        if (!greys && !_grey && !HasColors)
            return;
        Vector4 color = Of(state, NormalColor, HoveredColor, PressedColor, DisabledColor) ?? NormalColor ?? target.Color;
        if (greys)
        {
            // Without a disabled style the button is drawn in greyscale.
            color = target is Sprite { BlackIsGrey: true } or Image { BlackIsGrey: true }
                ? new(0, 0, 0, target.Alpha) : target.Color * new Vector4(0.5f, 0.5f, 0.5f, 1);
            if (!_grey && !HasColors && target.Color != color)
                NormalColor = target.Color;
        }
        atOnce |= greys || _grey || target.Color == color;
        _grey = greys;
        (_fadeFrom, _fadeTo, _fade) = (target.Color, color, atOnce ? 1 : 0);
        if (atOnce)
            target.Color = color;
    }

    void SetGreyed(Label caption, bool pale)
    {
        if (pale == _caption is not null)
            return;
        if (pale)
            _caption = [caption.Color, caption.Outline];
        (caption.Color, caption.Outline) = pale ? (Grey(caption.Color), Grey(caption.Outline)) : (_caption![0], _caption[1]);
        if (!pale)
            _caption = null;

        static Vector4 Grey(Vector4 color)
        {
            float light = color.X * 0.3f + color.Y * 0.59f + color.Z * 0.11f;
            return new(light, light, light, color.W);
        }
    }

    internal static void Reset() => (Current, AnyClicked) = (null, null);
}
