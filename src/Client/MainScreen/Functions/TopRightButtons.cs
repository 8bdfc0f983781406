namespace Willowgate;

/// <summary>Runs the rows of `FunctionButtons`, wherever on the main screen they stand, and folds the rows around the minimap.</summary>
public sealed class TopRightButtons : Component
{
    const int LeastLevelToFold = 50;

    /// <summary>One for each grid; forward is folded.</summary>
    [Field] List<Tween> tweenPosition = [];
    [Field] SceneObject shensuoBtn = null!, _firstPayTipEffect = null!;
    [Field] ActivityTime discountActivityTimer = null!;

    readonly List<(FunctionButton Row, FunctionManageItem Item)> _buttons = [];
    bool m_is;

    protected override void OnCreated()
    {
        NoticeLanes.AreRowsFolded = false;
        ListenAlways(SceneEventManager.instance, SceneEventEnum.ShowMap, OnShowMap);
        ListenAlways(UIEventEnum.FirstPayEffect, ShowFirstPayEffect);
        // A locked function has no dot, and these unlock it.
        foreach (var change in FunctionButtons.All.SelectMany(static row => row.ChangedBy).Union(FunctionManageItem.Unlocking))
            ListenAlways(change, Invalidate);
    }

    protected override void OnStart()
    {
        List<FunctionManageItem> items = [];
        Owner.Parent!.AllBelow(items);
        foreach (var row in FunctionButtons.All)
        {
            var item = items.Find(item => item.Owner.Name == row.Name);
            if (item is null)
                Log.Error($"The button {row.Name} is left out: no template has an object of that name.");
            else if (!UIManager.Exists(row.Window))
                item.IsAvailable = false;
            else if (!row.HasOwnComponent)
            {
                _buttons.Add((row, item));
                item.Owner.Get<Button>()!.Clicked.Add(() => OpenUI(row));
            }
        }
        Draw();
        // The first map is shown before the main screen exists.
        OnShowMap(GameGlobalData.instance.mapData.m_mapID);
        GuildInfo.instance.SetGuildRe();
    }

    protected override void OnEnabled()
    {
        this.AskWhileShown(static () => NpcOperations.Send(NpcOperation.MainScreenShown));
        Invalidate();
    }

    void Invalidate() => RedrawLate(Draw);

    void Draw()
    {
        ShowFirstPayEffect(_firstPayTipEffect.Active);
        discountActivityTimer.SetTimeCount(ActivityManager.instance.GetTabActivity(ActivityTab_Type.DiscountActivity));
        foreach (var (row, item) in _buttons)
        {
            item.IsAvailable = row.IsShown?.Invoke() ?? true;
            if (row.HasDot is not null || row.Marker is not null)
                item.Owner.Child("dot")!.Active = IsOpen(item.dataName) && row.IsDotShown;
        }
    }

    /// <summary>By the table: a button in the menu looks at its own row only when the menu is first unfolded.</summary>
    static bool IsOpen(string function) => FunctionManageItem.RowOf(function) is not { } row || FunctionManageItem.IsOpenFunc(row);

    void OpenUI(FunctionButton row)
    {
        AudioPlayHelper.PlaySFX("SFX_OpenUI");
        var opened = Helpers.instance.openActivityUI;
        if (row.Marker is { } marker && !opened.Contains(marker))
            opened.Add(marker);
        if (row.Name == nameof(UIFirstRushVal))
            ShowFirstPayEffect(false);
        Invalidate();
        row.OpenWindow();
    }

    /// <summary>The glint invites to a first recharge; once there is a reward to take, the dot does.</summary>
    void ShowFirstPayEffect(bool on) =>
        _firstPayTipEffect.Active = on && VIPHelper.instance.FirstRushValPrizeData.prizeState == FistRushValPrizeState_Type.Cant;

    /// <summary>An experienced player gets the room for fighting outside the towns.</summary>
    void OnShowMap(int map)
    {
        if (Helpers.level >= LeastLevelToFold && MapDefManager.GetDataByID(map) is { } row)
            Fold(row.m_major != 1);
    }

    void OpenBtnCallBackHandler() => Fold(!m_is);

    void Fold(bool isFolded)
    {
        m_is = NoticeLanes.AreRowsFolded = isFolded;
        shensuoBtn.Angles = new(0, 0, isFolded ? 180 : 0);
        foreach (var tween in tweenPosition)
            tween.Play(isFolded);
    }
}
