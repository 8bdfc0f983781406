namespace Willowgate;

/// <summary>The usual close button: closes the window that contains it.</summary>
public sealed class CloseWindow : Component
{
    void Close() => UIManager.instance.CloseWindowOf(Owner);
}
