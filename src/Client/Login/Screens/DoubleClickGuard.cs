namespace Willowgate;

/// Covers a screen for a moment after it appears, so that the second half of a double click on the previous screen presses nothing.
public sealed class DoubleClickGuard : Component
{
    [Field] Box cover = null!;

    protected override void OnEnabled()
    {
        cover.Enabled = true;
        After((float)SentRequests.DoubleClickSeconds, () => cover.Enabled = false, real: true);
    }
}
