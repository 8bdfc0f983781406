namespace Willowgate;

/// What the main screen's activity buttons ask of the activities. While nobody answers, these buttons are hidden.
public interface IActivityEntries
{
    static IActivityEntries? Current { get; set; }

    /// The tab holds an activity.
    bool HasTab(int tab);

    /// An activity of the tab that is listed or open has its reminder set.
    bool HasTabReminder(int tab);

    /// Opens the window that shows the tab.
    void OpenTab(int tab);

    bool IsOpen(int activity);

    /// Some prize of the reward activity has not been taken.
    bool HasPrizesLeft(int activity);
    bool HasReminder(int activity);
    void OpenActivity(int activity);

    /// Opens the daily activity that has begun last; false when it is over.
    bool OpenLatest();
}
