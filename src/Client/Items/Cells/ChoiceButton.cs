namespace Willowgate;

/// <summary>A tab or menu entry whose page decides whether it is the chosen one.</summary>
public sealed class ChoiceButton : Component
{
    [Field] Label caption = null!;
    [Field] SceneObject on = null!;
    [Field] SceneObject redPoint = null!;
    [Field] Vector4 onColor = default, offColor = default;

    Action? _clicked;

    [Own] public Vector4 CaptionColor => caption.Color;

    public void Show(string name, bool isOn, bool hasRedDot, Action clicked)
    {
        caption.Text = name;
        caption.Color = isOn ? onColor : offColor;
        on.Active = isOn;
        redPoint.Active = hasRedDot;
        _clicked = clicked;
    }

    void OnClick() => _clicked?.Invoke();
}
