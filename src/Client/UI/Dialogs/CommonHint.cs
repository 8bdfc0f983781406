namespace Willowgate;

/// What stands in the dialog: it shows the present `Hint`.
public sealed class CommonHint : Component
{
    /// Asked before the close button works; true: something else was done instead.
    public static Func<bool>? InsteadOfClosing { get; set; }

    /// The hero asked to be revived, or was: nobody need do it for him.
    public static void DeteleAutoReliveTimeTask() { }
}
