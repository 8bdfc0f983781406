namespace Willowgate;

/// <summary>A `Shared/Tab` in a row that code grows: the pages of an offer, the serial rewards, the lotteries.</summary>
public sealed class ChoiceTab : Component
{
    [Field] Label caption = null!;
    [Field] SceneObject dot = null!;

    Action? _choose;

    public void Show(string text, bool isSelected, bool hasDot, Action choose)
    {
        (caption.Text, dot.Active, _choose) = (text, hasDot, choose);
        Owner.Get<Toggle>()!.SetQuietly(isSelected);
    }

    void OnClick() => _choose?.Invoke();
}
