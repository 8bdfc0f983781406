namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The daily hall is drawn anew.</summary>
    public static readonly UIEvent DailyHallRefresh = new(13007);
}

public sealed partial class EventDeleManager
{
    /// <summary>An activity of the daily hall was clicked.</summary>
    public Action<DailyActivityButton>? dailyActivityButtonEvent;
}

[Window(FullScreen = true, Ready = nameof(UIEventEnum.DailyHallRefresh), Shown = nameof(UIEventEnum.DailyHallRefresh))]
public sealed class UIDailyActivity : UIPanelBase<DailyActivity, UIDataInfoBase>
{
    public const string Name = nameof(UIDailyActivity);

    /// <summary>The id of the activity to show.</summary>
    public override void SetCommand(string Command)
    {
        if (int.TryParse(Command, out int id))
            ActivityManager.instance.SkipToDailyActivity(ActivityManager.instance.GetActivity(id));
    }
}

/// <summary>The daily hall: the timed activities of this server, or those across servers.</summary>
public sealed class DailyActivity : ActivityHall
{
    [Field] Label hallTitle = null!;
    [Field] string ownTitle = "", crossServerTitle = "";

    int _tab;

    public override void Show()
    {
        _tab = ActivityManager.IsOverServer ? ActivityTab_Type.OverServerActivity : ActivityTab_Type.DailyActivity;
        hallTitle.Text = ActivityManager.IsOverServer ? crossServerTitle : ownTitle;
        base.Show();
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Activity, false);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Listen(UIEventEnum.DailyHallRefresh, Invalidate);
        Listen(UIEventEnum.DailyReminderChanged, Invalidate);
        Listen(() => ref EventDeleManager.instance.dailyActivityButtonEvent, Select);
    }

    protected override List<ActivityDataBase> Listed() =>
        Catalogue.GetUnlockedActivity(_tab).FindAll(static record => record is DailyActivityDataBase);
}

public sealed class DailyActivityButton : ActivityButton
{
    [Field] Sprite activityIcon = null!;
    [Field] Label timeDes = null!;
    [Field] Vector4 openColor = Vector4.One, closedColor = Vector4.One;

    public override void Init(ActivityDataBase record, bool isSelected)
    {
        base.Init(record, isSelected);
        int? worshipsLeft = (record as DailyActivityDataBase)?.WorshipsLeft;
        activityIcon.Picture = record.activityIcon;
        timeDes.Text = worshipsLeft is { } left ? $"剩余{left}次" : record.IsOpen ? "活动进行中" : record.GetNextOpenTime();
        timeDes.Color = worshipsLeft is not null || record.IsOpen ? openColor : closedColor;
    }

    void ButtonOnClick() => EventDeleManager.instance.dailyActivityButtonEvent?.Invoke(this);
}

/// <summary>A daily activity with its hours, its rewards and the way in.</summary>
public sealed class DailyNormalActivityPanel : ActivityPanelBase
{
    const int MostRewards = 14, SearchCells = 15;
    const int NotOpenText = 70352, LevelNeededText = 401175, CrossServerRulesText = 940607;

    [Field] Sprite largeIcon = null!;
    [Field] Label levelLab = null!, m_gotoText = null!;
    [Field] SceneObject m_button = null!, kfRuleBtn = null!;
    [Field] Prop m_prop = null!;

    bool IsCrossServer => m_data!.tabType == ActivityTab_Type.OverServerActivity;

    protected override void Draw()
    {
        if (m_data is not DailyActivityDataBase daily)
            return;
        largeIcon.Picture = daily.activityIcon;
        levelLab.Text = ActivityTexts.Of(LevelNeededText, daily.level);
        kfRuleBtn.Active = IsCrossServer;
        m_button.Active = daily.type != Activity_Type.GivingDeer;
        m_gotoText.Text = daily.Args.Length == 0 ? "进入" : "飞鞋传送";
        m_prop.Fill([.. daily.props.Take(MostRewards)]);
    }

    void ButtonOnClick()
    {
        var daily = m_data!;
        if (daily.type is Activity_Type.Worship or Activity_Type.KFWorship)
            UIManager.instance.OpenUI("UIMobai")?.SetCommand($"{daily.id}");
        else if (!daily.IsOpen)
            Helpers.SendMessage(NotOpenText);
        else if (Helpers.level < daily.level)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, ActivityTexts.Of(LevelNeededText, daily.level));
        else
            GoToMap(daily);
    }

    async void GoToMap(ActivityDataBase daily)
    {
        if (!await Travel.ConfirmLeaving() || activityId != daily.id)
            return;
        // An open map does not hold him: the main task waits for a tap, as in any hunt that he has chosen.
        if (MapDefManager.GetDataByID(daily.mapId)?.Kind == Map_Type.World_Map)
            HeroOrder.RaiseGivenByPlayer();
        if (daily.type == Activity_Type.CopyMap)
            Dreamland();
        else if (IsCrossServer)
            GatewayClient.Inst.Send(new c2gs_cross_req { type = daily.id });
        else
            GatewayClient.Inst.Send(new c2gs_pre_enter_map_activity { activity_id = daily.id });
        AutoRealize.instance.BeginAutoFight(false, SearchCells);
        UIManager.instance.CloseUI<UIDailyActivity>();
    }

    void Dreamland() =>
        GatewayClient.Inst.Send(new c2gs_pre_enter_copy_map { copy_id = m_data!.mapId, enter_type = (int)CopyEntry.Activity });

    void OpenKFRule() => UIManager.instance.OpenUI<UIRuleObjTips>().OpenRule(ActivityTexts.Of(CrossServerRulesText));
}
