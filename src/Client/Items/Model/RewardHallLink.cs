namespace Willowgate;

/// The way to the reward hall for a row of `GetpathDef`. Activities come later in the order of the folders and fill it in.
public sealed class RewardHallLink : SingleInstance<RewardHallLink>
{
    /// A path to this window goes through `Open`, which also chooses the tab.
    public const string Window = "UIRewardActivity";

    /// Opens the hall's first tab and selects the activity with this id; 0 selects the first.
    public Action<int> Open { get; set; } = static _ => { };
}
