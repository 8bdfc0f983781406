namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The reward hall is drawn anew.</summary>
    public static readonly UIEvent RewardHallRefresh = new(13011);
}

public sealed partial class EventDeleManager
{
    /// <summary>A tab of the reward hall was clicked.</summary>
    public Action<RewardActivityTabButton>? rewardActivityTabButtonEvent;

    /// <summary>An activity of the reward hall was clicked.</summary>
    public Action<RewardActivityButton>? rewardActivityButtonEvent;
}

[Window(FullScreen = true, Ready = nameof(UIEventEnum.RewardHallRefresh), Shown = nameof(UIEventEnum.RewardHallRefresh))]
public sealed class UIRewardActivity : UIPanelBase<RewardActivity, UIDataInfoBase>
{
    /// <summary>The id of the activity to show.</summary>
    public override void SetCommand(string Command)
    {
        if (int.TryParse(Command, out int id))
            ActivityManager.instance.SkipToRewardActivity(ActivityManager.instance.GetActivity(id));
    }
}

/// <summary>The reward hall: tabs on top, the tab's activities at the left, the selected one beside them.</summary>
public sealed class RewardActivity : ActivityHall
{
    [Field] Grid m_tabGrid = null!;
    [Field] Sprite m_title = null!;
    [Field] SceneObject leftTex = null!, lefeList = null!;

    readonly List<RewardActivityTabButton> m_tabButton = [];
    int _tab;

    public override void Show()
    {
        if (m_tabButton.Count == 0)
            m_tabGrid.Owner.AllBelow(m_tabButton);
        if (!UIManager.instance.IsReturning)
            _tab = Catalogue.TabType;
        base.Show();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Listen(UIEventEnum.RewardHallRefresh, Invalidate);
        Listen(UIEventEnum.RewardActivityOpened, Invalidate);
        Listen(UIEventEnum.RewardActivityClosed, Invalidate);
        Listen(UIEventEnum.ActivityReminderChanged, Invalidate);
        Listen(UIEventEnum.ActivityTaskChanged, Invalidate);
        Listen(() => ref EventDeleManager.instance.rewardActivityButtonEvent, Select);
        Listen(() => ref EventDeleManager.instance.rewardActivityTabButtonEvent, TabButtonOnClick);
    }

    /// <summary>A tab without activities is hidden; if it was the selected one, the first that is left takes its place.</summary>
    protected override List<ActivityDataBase> Listed()
    {
        var filled = m_tabButton.FindAll(static tab => RewardsOf(tab.type).Count > 0);
        var current = filled.Find(tab => tab.type == _tab) ?? filled.FirstOrDefault();
        _tab = current?.type ?? ActivityTab_Type.None;
        m_tabButton.ForEach(tab => tab.Init(filled.Contains(tab), tab == current));
        m_tabGrid.Layout();
        m_title.Picture = (current ?? m_tabButton[0]).title;
        m_title.UseOwnSize();
        leftTex.Active = _tab == ActivityTab_Type.DailyRebateShowActivity;
        lefeList.Active = !leftTex.Active;
        return current is null ? [] : RewardsOf(_tab);
    }

    static List<ActivityDataBase> RewardsOf(int tab) =>
        Catalogue.GetUnlockedActivity(tab).FindAll(static record => record is RewardActivityDataBase);

    void TabButtonOnClick(RewardActivityTabButton tab)
    {
        if (tab.type == _tab)
            return;
        _tab = tab.type;
        ShowFromStart(activityId: 0);
    }
}

public sealed class RewardActivityTabButton : Component
{
    [Field] int m_type = 0;
    [Field] string m_titleSprite = "";
    [Field] SceneObject dot = null!;

    [Own] public int type => m_type;
    [Own] public string title => m_titleSprite;

    public void Init(bool isShown, bool isSelected)
    {
        Owner.Active = isShown;
        Owner.Get<Toggle>()!.SetQuietly(isSelected);
        dot.Active = ActivityManager.instance.HasTabReminder(m_type);
    }

    void ButtonOnClick() => EventDeleManager.instance.rewardActivityTabButtonEvent?.Invoke(this);
}

public sealed class RewardActivityButton : ActivityButton
{
    [Field] SceneObject overIcon = null!;

    public override void Init(ActivityDataBase record, bool isSelected)
    {
        base.Init(record, isSelected);
        overIcon.Active = record.overIcon;
    }

    void ButtonOnClick() => EventDeleManager.instance.rewardActivityButtonEvent?.Invoke(this);
}

/// <summary>The sponsorship packs, in a window of their own.</summary>
[Window(FullScreen = true)]
public sealed class UISponsorshipPackage : UIPanelBase<SponsorshipPage, UIDataInfoBase>;

public sealed class SponsorshipPage : UIPanelControl
{
    [Field] RewardUsualActivityPanel packs = null!;

    public override void Show() => packs.Init(ActivityManager.instance.GetActivity(CONST.SponsorshipPackageId));
}
