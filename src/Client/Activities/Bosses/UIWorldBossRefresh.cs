namespace Willowgate;

/// <summary>Announces the bosses that have returned, one after the other.</summary>
[Window(Band = WindowBand.Notice, Keep = true)]
public sealed class UIWorldBossRefresh : UIPanelBase<BossNotice, UIDataInfoBase>
{
    public const string Name = nameof(UIWorldBossRefresh);

    /// <summary>Opens while a boss is queued, and closes when none is. During a duel it waits: whoever
    /// leaves for a boss loses the fight.</summary>
    public static void FollowQueue()
    {
        if (WorldBossManager.instance.showBossList.Count == 0 || IMapRules.Current.Type == Map_Type.FightLand)
            Dismiss();
        else
            UIManager.instance.OpenUI<UIWorldBossRefresh>().SetBossInfo();
    }

    /// <summary>Closes and leaves the queue as it is.</summary>
    public static void Dismiss()
    {
        if (UIManager.instance.IsShown(Name))
            UIManager.instance.CloseUI<UIWorldBossRefresh>();
    }

    public void SetBossInfo() => MeshController?.Show();
}

public sealed class BossNotice : UIPanelControl
{
    const float ShowSeconds = 5, MutedSeconds = 0.3f;

    [Field] SceneObject card = null!;
    [Field] Toggle isTipTog = null!;
    [Field] Sprite bossIcon = null!;
    [Field] Label bossLab = null!, timeCount = null!;

    WorldBossInfo? _boss;
    double _endTime;
    Drawn<int> _secondsLeft;

    static WorldBossManager Bosses => WorldBossManager.instance;

    bool IsLatePress => Ui.IsLatePress(_endTime - ShowSeconds);

    /// <summary>The hero has found him already.</summary>
    bool IsInSight => _boss is { } boss && FocusManager.FindMonsterID(boss.m_def.m_id) != 0;

    /// <summary>Shows the first of the queue. A boss that is on show already keeps its time.</summary>
    public override void Show()
    {
        var first = Bosses.showBossList is [var id, ..] ? Bosses.GetBossById(id) : null;
        if (first is null || first == _boss)
            return;
        (_boss, _endTime) = (first, Clock.Real + ShowSeconds);
        bossLab.Text = first.Monster?.m_name ?? "";
        bossIcon.Picture = first.Monster?.m_head ?? "";
        isTipTog.SetQuietly(false);
    }

    protected override void OnDisabled() => _boss = null;

    protected override void OnFrame()
    {
        // It would cover the page that the player reads, or could not be pressed, so it waits until that is over.
        card.Active = UIManager.instance.Room == NoticeRoom.Free && !ClientSession.IsRestoring;
        if (!card.Active)
            _endTime = Clock.Real + ShowSeconds;
        int left = (int)Math.Ceiling(_endTime - Clock.Real);
        if (_secondsLeft.Update(left))
            timeCount.Text = $"({left})";
        if (left <= 0 || IsInSight)
            Advance();
    }

    void Advance()
    {
        if (_boss is { } shown)
            Bosses.showBossList.Remove(shown.m_def.m_id);
        UIWorldBossRefresh.FollowQueue();
    }

    void OnMute()
    {
        if (IsLatePress)
            isTipTog.SetQuietly(false);
        if (!isTipTog.Value || _boss is null || Bosses.notshowBossList.Contains(_boss.m_def.m_id))
            return;
        Bosses.notshowBossList.Add(_boss.m_def.m_id);
        _endTime = Math.Min(_endTime, Clock.Real + MutedSeconds);
    }

    async void OnGo()
    {
        // By the time of an answer the next boss may be on show.
        if (!IsLatePress && _boss is { } boss && await BossTravel.Begin(boss) && boss == _boss)
            Advance();
    }

    void OnClose()
    {
        if (IsLatePress)
            return;
        Bosses.showBossList.Clear();
        UIWorldBossRefresh.Dismiss();
    }
}
