namespace Willowgate;

/// <summary>What the halls and the main screen's buttons ask.</summary>
public sealed partial class ActivityManager
{
    /// <summary>A tab's activities without those that `UnlockTipsDef` still hides, under their names.</summary>
    public List<ActivityDataBase> GetUnlockedActivity(int tabType) =>
        GetTabActivity(tabType)
            .FindAll(static record => FunctionManageItem.RowOf(record.name) is not { } row || FunctionManageItem.IsShowFunc(row));

    public bool HasTabReminder(int tabType) => GetUnlockedActivity(tabType).Exists(static record => record.LightsTab);

    /// <summary>Opens the window that shows the tab. The daily hall opens on its worship.</summary>
    public void OpenTab(int tabType)
    {
        if (tabType is ActivityTab_Type.DailyActivity or ActivityTab_Type.OverServerActivity)
        {
            IsOverServer = tabType == ActivityTab_Type.OverServerActivity;
            SkipToDailyActivity(GetActivity(IsOverServer ? Activity_Type.KFWorship : Activity_Type.Worship));
        }
        else if (tabType is ActivityTab_Type.LotteryActivity or ActivityTab_Type.RechargeLotteryActivity)
        {
            LotteryActivity.OpenType = tabType;
            UIManager.instance.OpenUI<UIHolidayGift>();
        }
        else
            OpenRewardActivity(tabType);
    }
}
