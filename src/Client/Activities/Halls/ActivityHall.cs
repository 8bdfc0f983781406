namespace Willowgate;

/// <summary>What the two halls share: a list of activities, and the panel of the selected one. It is drawn
/// once for all changes of a frame.</summary>
public abstract class ActivityHall : UIPanelControl
{
    [Field] ActivityButton m_activityButton = null!;
    [Field] ScrollView scrollView = null!;
    [Field] SceneObject m_activity = null!;
    [Field] SceneObject emptyHall = null!;

    readonly List<ActivityPanelBase> _panels = [];
    ActivityPanelBase? _shown;
    int _selectedId;
    bool _isStale, _awaitsSchedule;

    protected static ActivityManager Catalogue => ActivityManager.instance;

    /// <summary>Takes the manager's one-shot selection.</summary>
    public override void Show()
    {
        if (_panels.Count == 0)
            m_activity.AllBelow(_panels);
        _awaitsSchedule = false;
        if (UIManager.instance.IsReturning)
        {
            // The panel keeps its page and its scrolling.
            ShowFromStart(_selectedId);
            _shown?.StateChange();
        }
        else
        {
            _panels.ForEach(static panel => panel.UnInit());
            _shown = null;
            ShowFromStart(Catalogue.Type);
        }
        Catalogue.TabType = Catalogue.Type = 0;
    }

    /// <summary>What is listed now. It may draw the hall's other parts.</summary>
    protected abstract List<ActivityDataBase> Listed();

    protected override void OnEnabled()
    {
        // Between a rebuild and its schedule all activities are closed; drawing then would lose the selection.
        Listen(UIEventEnum.ActivitiesRebuilt, () => _awaitsSchedule = true);
        Listen(UIEventEnum.ActivityScheduleChanged, () => (_awaitsSchedule, _isStale) = (false, true));
        foreach (var change in FunctionManageItem.Unlocking)
            Listen(change, Invalidate);
    }

    protected override void OnLate()
    {
        if (_isStale && !_awaitsSchedule)
            Draw();
    }

    protected void Invalidate() => _isStale = true;

    protected void Select(ActivityButton button)
    {
        _selectedId = button.data!.id;
        Invalidate();
    }

    /// <summary>Selects that activity, or the first, and scrolls to it.</summary>
    protected void ShowFromStart(int activityId)
    {
        _selectedId = activityId;
        int place = Math.Max(Draw().FindIndex(record => record.id == _selectedId), 0);
        var grid = m_activityButton.Owner.Parent!.Get<Grid>()!;
        scrollView.ToStart();
        scrollView.MoveBy(new(0, Math.Max(grid.CellHeight * (place + 1) - scrollView.Owner.Get<Panel>()!.ClipRect.W, 0)));
    }

    List<ActivityDataBase> Draw()
    {
        _isStale = false;
        var listed = Listed();
        var selected = listed.Find(record => record.id == _selectedId) ?? listed.FirstOrDefault();
        _selectedId = selected?.id ?? 0;
        Rows.Fill(m_activityButton, listed, (button, record) => button.Init(record, record == selected));
        m_activityButton.Owner.Parent!.Get<Grid>()!.Layout();
        scrollView.Restrict(atOnce: true);

        var panel = selected is null ? null : _panels.Find(panel => panel.Shows(selected.panelType));
        emptyHall.Active = panel is null;
        if (panel != _shown)
            _shown?.UnInit();
        if (panel != _shown || panel?.activityId != _selectedId)
            panel?.Init(selected);
        else if (panel.m_data != selected)
            panel.StateChange();
        _shown = panel;
        return listed;
    }
}

/// <summary>One activity in a hall's list.</summary>
public abstract class ActivityButton : Component
{
    [Field] Label m_label = null!;
    [Field] SceneObject selected = null!;
    [Field] SceneObject m_reminder = null!;

    [Own] public ActivityDataBase? data { get; private set; }

    public virtual void Init(ActivityDataBase record, bool isSelected)
    {
        data = record;
        m_label.Text = record.name;
        selected.Active = isSelected;
        m_reminder.Active = record.IsReminding;
        Owner.Get<FunctionManageItem>()!.SetFuncName(record.name);
    }
}
