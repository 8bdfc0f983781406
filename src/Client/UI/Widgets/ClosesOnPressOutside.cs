namespace Willowgate;

/// <summary>Hides its object when the player presses anywhere else.</summary>
public sealed class ClosesOnPressOutside : Component
{
    /// <summary>Where a press leaves it open: on itself, and on the button that opens and closes it.</summary>
    [Field] List<Box> areas = [];

    protected override void OnFrame()
    {
        if (Input.WentDown(Mouse.Left) && !areas.Exists(static area => area.Contains(Input.Pointer)))
            Owner.Active = false;
    }
}
