namespace Willowgate;

/// <summary>The worship window. It keeps its mode and its way back while a holder's details cover it.</summary>
[Window(FullScreen = true)]
public sealed class UIMobai : UIPanelBase<MobaiPanel, UIDataInfoBase>
{
    /// <summary>Closing leads back to the daily hall.</summary>
    [Own] public bool closeBack { get; private set; }
    [Own] public bool isoverserver { get; private set; }

    public void SetCloseBack(bool back, bool isCrossServer)
    {
        (closeBack, isoverserver) = (back, isCrossServer);
        if (m_isMeshSetOver)
            m_meshController!.Show();
    }

    /// <summary>The id of the daily activity from which it is opened.</summary>
    public override void SetCommand(string Command) =>
        SetCloseBack(true, int.TryParse(Command, out int id) && ActivityManager.instance.GetActivity(id)?.type == Activity_Type.KFWorship);

    public void Leave()
    {
        var (isBack, from) = (closeBack, isoverserver ? Activity_Type.KFWorship : Activity_Type.Worship);
        (closeBack, isoverserver) = (false, false);
        UIManager.instance.CloseUI<UIMobai>();
        if (isBack)
            ActivityManager.instance.SkipToDailyActivity(ActivityManager.instance.GetActivity(from));
    }
}

/// <summary>The cards of the six titles.</summary>
public sealed class MobaiPanel : UIPanelControl
{
    [Field] Sprite titleWords = null!;
    [Field] List<MobaiItem> items = [];

    bool isoverserver, _isStale;

    UIMobai Window => Owner.Above<UIMobai>()!;

    /// <summary>The opener sets the mode after opening. The reply does not name its mode, so only the last one is asked for.</summary>
    public override void Show() => _isStale = true;

    protected override void OnEnabled()
    {
        Listen(() => ref EventDeleManager.instance.gs2CMobaiInfoEvent, ShowHolders);
        Listen(UIEventEnum.Reconnected, AskForHolders);
    }

    protected override void OnLate()
    {
        if (_isStale)
            Setdata(Window.isoverserver);
    }

    void Setdata(bool isover)
    {
        (isoverserver, _isStale) = (isover, false);
        foreach (var (index, card) in items.Index())
            card.SetData(null, index + 1, isover);
        titleWords.Picture = isover ? "zi_kfmb" : "zi_mobai";
        titleWords.UseOwnSize();
        AskForHolders();
    }

    void AskForHolders() => NpcOperations.Send(isoverserver ? NpcOperation.AskWorshippedCrossServer : NpcOperation.AskWorshipped);

    void ShowHolders(gs2c_mobai_info message)
    {
        foreach (var holder in message.players)
            items.ElementAtOrDefault(holder.index - 1)?.SetData(holder, holder.index, isoverserver);
    }

    void ClickClose() => Window.Leave();
}
