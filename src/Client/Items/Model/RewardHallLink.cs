namespace Willowgate;

/// <summary>The way to the reward hall for a row of `GetpathDef`. Activities come later in the
/// order of the folders and fill it in.</summary>
public sealed class RewardHallLink : SingleInstance<RewardHallLink>
{
    /// <summary>A path to this window goes through `Open`, which also chooses the tab.</summary>
    public const string Window = "UIRewardActivity";

    /// <summary>Opens the hall's first tab and selects the activity with this id; 0 selects the first.</summary>
    public Action<int> Open { get; set; } = static _ => { };
}
