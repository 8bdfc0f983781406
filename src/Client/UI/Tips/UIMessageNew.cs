namespace Willowgate;

/// Short lines that rise from the middle of the screen and fade.
[Window(Band = WindowBand.Tips, Keep = true, Y = 200)]
public sealed class UIMessageNew : UIPanelBase<UIPanelControl, UIDataInfoBase>
{
    public const string Name = nameof(UIMessageNew);

    public static void AddString(string text) { }

    /// A gain of the player's; white when `temC` is not 0.
    public static void AddAttrString(string text, int temC) { }
}
