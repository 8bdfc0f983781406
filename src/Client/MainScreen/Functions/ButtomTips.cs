namespace Willowgate;

/// <summary>The row of reminders above the chat, and the strip of a team request.</summary>
public sealed class ButtomTips : Component
{
    const int TeamSeconds = 10;

    /// <summary>While the row is folded, a counter stands for the reminders after these.</summary>
    const int MostWhileFolded = 4;

    const string invite1 = "[F5E37E]{0}[-]向你发送了组队邀请", invite2 = "[F5E37E]{0}[-]申请加入你的队伍";

    [Field] Grid mgrid = null!;
    [Field] SceneObject teamStrip = null!;
    [Field] Label nameLab = null!, timeCountDown = null!, more = null!;

    readonly List<(Reminder Row, SceneObject Icon)> _icons = [];
    Countdown _teamTask = null!;
    bool _isUnfolded;

    static ReminderStore Store => ReminderStore.instance;

    protected override void OnCreated()
    {
        _teamTask = new(this, ShowTeamSeconds, () =>
        {
            // Behind a page it waits for the player.
            if (Owner.ActiveInScene)
                Raise(BottomRemindType.Team, false);
        });
        foreach (var row in Reminders.All)
        {
            if (mgrid.Owner.Child(row.Name) is not { } icon)
            {
                Log.Error($"The reminder {row.Name} is left out: its template has no object of that name.");
                continue;
            }
            _icons.Add((row, icon));
            icon.Get<Button>()!.Clicked.Add(row.Open ?? (() => UIManager.instance.OpenUI(row.Window)));
        }
        more.Owner.Parent!.Get<Button>()!.Clicked.Add(ToggleMore);
        ListenAlways(() => ref EventDeleManager.instance.bottomRemindTypeEvent, RefRemind);
        ListenAlways(SceneEventManager.instance, SceneEventEnum.ShowMap, OnShowMap);
        OnShowMap(GameGlobalData.instance.mapData.m_mapID);
    }

    protected override void OnEnabled() => RefRemind(BottomRemindType.Team, Store.Due.Contains(BottomRemindType.Team));

    /// <summary>A window may lie over the strip, and without a connection it cannot be answered: it waits until that is over.</summary>
    protected override void OnLate()
    {
        if (_teamTask.Left is > 0 and < TeamSeconds && (UIManager.instance.Room != NoticeRoom.Free || ClientSession.IsRestoring))
            _teamTask.Begin(TeamSeconds);
    }

    void Draw()
    {
        int surplus = Store.Due.Count - MostWhileFolded;
        bool isFoldable = surplus > 1;
        int room = isFoldable && !_isUnfolded ? MostWhileFolded : int.MaxValue;
        foreach (var (row, icon) in _icons)
            icon.Active = Store.Due.Contains(row.Kind) && room-- > 0;
        more.Owner.Parent!.Active = isFoldable;
        more.Text = _isUnfolded ? "收起" : $"+{surplus}";
        mgrid.Layout();
    }

    void ToggleMore()
    {
        _isUnfolded = !_isUnfolded;
        RedrawLate(Draw);
    }

    static void Raise(BottomRemindType kind, bool isDue) => EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(kind, isDue);

    void RefRemind(BottomRemindType kind, bool isDue)
    {
        RedrawLate(Draw);
        if (kind != BottomRemindType.Team)
            return;
        // Not due while the function is locked.
        var request = Store.Due.Contains(BottomRemindType.Team) ? Store.TeamRequest : null;
        if (request is not null)
            nameLab.Text = string.Format(request.IsInvitation ? invite1 : invite2, Markup.Literal(request.Name));
        _teamTask.Begin(request is null ? 0 : TeamSeconds);
    }

    void ShowTeamSeconds(int left) => (teamStrip.Active, timeCountDown.Text) = (left > 0, $"({left})");

    static void OnShowMap(int map)
    {
        if (MapDefManager.GetDataByID(map) is not { m_major: 1 })
            return;
        foreach (var row in Reminders.All)
            if (RedDotManager.instance.Check(row.RedDots))
                Raise(row.Kind, true);
    }

    void AgreeTeamInvite() => Answer(UIEventEnum.AgreeTeamInvite, UIEventEnum.AgreeTeamApply);
    void RefuseTeamInvite() => Answer(UIEventEnum.RefuseTeamInvite, UIEventEnum.RefuseTeamApply);

    /// <summary>The strip closes first: the answer may bring the next request.</summary>
    void Answer(UIEvent<long> toInvitation, UIEvent<long> toApplication)
    {
        if (Store.TeamRequest is not { } request)
            return;
        Raise(BottomRemindType.Team, false);
        UIEventManager.instance.OnEvent(request.IsInvitation ? toInvitation : toApplication, request.PlayerId);
    }
}
