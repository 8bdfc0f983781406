namespace Willowgate;

/// Hides its object when the player presses anywhere else.
public sealed class ClosesOnPressOutside : Component
{
    /// Where a press leaves it open: on itself, and on the button that opens and closes it.
    [Field] List<Box> areas = [];

    protected override void OnFrame()
    {
        if (Input.WentDown(Mouse.Left) && !areas.Exists(static area => area.Contains(Input.Pointer)))
            Owner.Active = false;
    }
}
