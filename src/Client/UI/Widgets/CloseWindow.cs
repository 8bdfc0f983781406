namespace Willowgate;

/// The usual close button: closes the window that contains it.
public sealed class CloseWindow : Component
{
    void Close() => UIManager.instance.CloseWindowOf(Owner);
}
