namespace Willowgate;

/// <summary>One rule for each kind of red dot, and the badges that depend on it.</summary>
public sealed class RedDotManager : SingleInstance<RedDotManager>
{
    /// <summary>Badges are updated one after another, to spread the cost over several frames.</summary>
    const float Spacing = 0.02f;

    readonly Dictionary<RedDotType, RedDotBase> _rules = [];
    readonly Dictionary<RedDotType, List<RedDotItem>> _badges = [];

    /// <summary>Results cached since the last notification began.</summary>
    readonly Dictionary<RedDotType, bool> _answers = [];

    /// <summary>A later rule for the same type replaces the earlier one.</summary>
    public void Register(RedDotBase rule)
    {
        if (_rules.Remove(rule.GetRedDotType(), out var before))
            before.RemoveEvent();
        _rules.Add(rule.GetRedDotType(), rule);
    }

    public void RegisterRedDot(IReadOnlyList<RedDotType> types, RedDotItem badge)
    {
        foreach (var type in types)
            RegisterRedDot(type, badge);
    }

    public void RegisterRedDot(RedDotType type, RedDotItem badge)
    {
        if (!_badges.TryGetValue(type, out var badges))
            _badges[type] = badges = [];
        badges.Add(badge);
    }

    public void UnRegisterRedDot(RedDotItem badge)
    {
        foreach (var badges in _badges.Values)
            badges.RemoveAll(known => known == badge);
    }

    /// <summary>Whether any of these types is active.</summary>
    public bool Check(IReadOnlyList<RedDotType> types, object[]? args = null)
    {
        foreach (var type in types)
            if (Check(type, args))
                return true;
        return false;
    }

    /// <summary>A type without a rule is never active.</summary>
    public bool Check(RedDotType type, object[]? args = null) => _rules.TryGetValue(type, out var rule) && rule.ShowRedDot(args);

    /// <summary>Whether a new level or a new day may change the answer of one of them.</summary>
    public bool CheckFunc(IReadOnlyList<RedDotType> types)
    {
        foreach (var type in types)
            if (type == RedDotType.Hechengcheng || CheckFunc(type))
                return true;
        return false;
    }

    public bool CheckFunc(RedDotType type) => _rules.TryGetValue(type, out var rule) && rule.IsLocked;

    /// <summary>Re-evaluates the rule for each badge of the type, one after another.</summary>
    public void NotifyAll(RedDotType type, object[]? args = null)
    {
        if (!_badges.TryGetValue(type, out var badges) || badges.Count == 0)
            return;
        _answers.Clear();
        int next = 0, count = badges.Count;
        TimeTask? walk = null;
        walk = TimeTaskManager.instance.AddTask(_ =>
        {
            while (next < count && next < badges.Count && !badges[next].IsAlive)
                next++;
            if (next < count && next < badges.Count)
                Refresh(badges[next++], type, args);
            else
                TimeTaskManager.instance.RemoveTask(walk);
        }, 0, Spacing, null);
    }

    void Refresh(RedDotItem badge, RedDotType type, object[]? args)
    {
        bool due = _answers[type] = Check(type, args);
        // A visible dot may still be needed for another of its types.
        if (!due && badge.IsShown)
            foreach (var other in badge.GetRedDotTypes())
                if (due = Answer(other))
                    break;
        badge.SetData(due, false);
    }

    bool Answer(RedDotType type)
    {
        if (!_answers.TryGetValue(type, out bool due))
            _answers[type] = due = Check(type);
        return due;
    }

    /// <summary>Opens the window that the dot refers to.</summary>
    public void OpenUI(RedDotType type) => _rules.GetValueOrDefault(type)?.OpenUI();

    /// <summary>The player's money has changed: all rules are re-evaluated.</summary>
    public void PlayerDataChanged()
    {
        foreach (var rule in _rules.Values)
            rule.CheckRedState();
    }

    /// <summary>On a role change: drops the badges, since the new role's windows register their own. The rules stay, and
    /// their functions may be locked again.</summary>
    public void Clear()
    {
        _badges.Clear();
        foreach (var rule in _rules.Values)
            rule.ForgetRole();
    }
}
