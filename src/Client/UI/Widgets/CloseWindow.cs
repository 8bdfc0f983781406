namespace Willowgate;

/// The usual way out: closes the window in which its button stands.
public sealed class CloseWindow : Component
{
    void Close() => UIManager.instance.CloseWindowOf(Owner);
}
