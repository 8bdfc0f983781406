namespace Willowgate;

/// <summary>A rule that decides whether a red dot is shown, and listens to the events that may change that.</summary>
public abstract class RedDotBase : Subscriber
{
    const float Hold = 1;

    /// <summary>Whether a function (by its row in the UnlockTips table) is shown to the player, and
    /// whether it is open. Set by World.</summary>
    public static Func<int, (bool shown, bool open)> Function { get; set; } = static _ => (true, true);

    /// <summary>The items that affect the rule; empty = all.</summary>
    protected readonly HashSet<int> itemList = [];

    bool _held, _changed, _open, _isReminded;
    int? _function;

    protected RedDotBase()
    {
        RemoveEvent();
        AddEvent();
    }

    /// <summary>A rule with more events overrides this, calls the base and then `Listen`.</summary>
    public virtual void AddEvent()
    {
        Listen(UIEventEnum.ItemAdded, ItemChange);
        Listen(UIEventEnum.ItemLeft, ItemChange);
        Listen(UIEventEnum.ItemChanged, ItemChange);
    }

    public virtual void RemoveEvent() => StopListening();

    public virtual RedDotType GetRedDotType() => RedDotType.None;

    /// <summary>An overriding rule returns false when this does, and otherwise checks its own condition.</summary>
    public virtual bool ShowRedDot(object[]? args) => IsOpen;

    public virtual void OpenUI() { }

    /// <summary>Its function has not been seen unlocked yet.</summary>
    internal bool IsLocked => FunctionId != 0 && !_open;

    internal void ForgetRole() => _open = _held = _changed = _isReminded = false;

    int FunctionId
    {
        get
        {
            if (_function is { } known)
                return known;
            int id = RedDotDefManager.GetDataByID((int)GetRedDotType())?.m_functionID ?? 0;
            _function = UnlockTipsDefManager.GetDataByID(id) is null ? 0 : id;
            return _function.Value;
        }
    }

    /// <summary>Once unlocked, a function stays unlocked.</summary>
    bool IsOpen => _open || FunctionId == 0 || (_open = Function(FunctionId) is { shown: true, open: true });

    /// <summary>Switches a reminder of the main screen when the answer has changed, and returns it.</summary>
    protected bool Remind(BottomRemindType reminder, bool isDue)
    {
        if (isDue != _isReminded && reminder != BottomRemindType.None)
            EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(reminder, isDue);
        return _isReminded = isDue;
    }

    protected void MainLevelUp(int level) => CheckRedState();

    protected void ItemChange(int item)
    {
        if (item <= 0 || itemList.Count == 0 || itemList.Contains(item))
            CheckRedState();
    }

    protected void ItemChange(int item, int position) => ItemChange(item);

    /// <summary>Refreshes the badges at once; further changes within a second cause one more refresh at its end.</summary>
    public void CheckRedState()
    {
        if (_held)
        {
            _changed = true;
            return;
        }
        _held = true;
        TimeTaskManager.instance.AddTask(_ => Release(), Hold, null);
        RedDotManager.instance.NotifyAll(GetRedDotType());
    }

    void Release()
    {
        _held = false;
        if (!_changed)
            return;
        _changed = false;
        RedDotManager.instance.NotifyAll(GetRedDotType());
    }
}
