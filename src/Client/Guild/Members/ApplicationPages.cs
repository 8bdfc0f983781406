namespace Willowgate;

/// <summary>The applications, for officers. A plain member reads that they are not for him.</summary>
public class ApplyFace : GuildPage
{
    [Field] protected ApplyNode row = null!;
    [Field] protected SceneObject forOfficers = null!, forMembers = null!, empty = null!;

    bool _hasAsked;

    protected override UIEvent Subject => UIEventEnum.GuildApplicationsChanged;

    protected override void Ask()
    {
        _hasAsked = false;
        Invalidate();
    }

    /// <summary>The player may become an officer while the page is open.</summary>
    protected override void Draw()
    {
        if (Guild.IsOfficer && !_hasAsked)
            AskAsOfficer();
        _hasAsked = Guild.IsOfficer;
        (forOfficers.Active, forMembers.Active) = (Guild.IsOfficer, !Guild.IsOfficer);
        Fill(row, Guild.m_applyInfo.Values.ToList(), static (row, applicant) => row.SetNode(applicant), empty);
    }

    /// <summary>A member's page asks nothing.</summary>
    protected virtual void AskAsOfficer() => Guild.SendMsgGetApplyInfo(0);

    protected void AllAgree() => MemberActions.Answer(ApplicationAnswer.AcceptAll);
    protected void AllRefuse() => MemberActions.Answer(ApplicationAnswer.RefuseAll);
}

/// <summary>The applications with the member count and the terms of joining.</summary>
public sealed class UIGuildJoinApplyListPanel : ApplyFace
{
    [Field] Label memberNum = null!;
    [Field] SceneObject setInfoPanel = null!;
    [Field] TextField limitInput = null!;
    [Field] Toggle limittoggle = null!;

    /// <summary>0 for what is no number, or a negative one.</summary>
    int LeastLevel => int.TryParse(limitInput.Value, out int level) ? Math.Max(level, 0) : 0;

    /// <summary>What the fields were filled with.</summary>
    JoinTerms _shownTerms;

    protected override void OnShown()
    {
        closeSetInfoPanel();
        Listen(UIEventEnum.GuildTermsArrived, FillTerms);
    }

    protected override void AskAsOfficer()
    {
        base.AskAsOfficer();
        Guild.AskTerms();
    }

    protected override void Draw()
    {
        base.Draw();
        memberNum.Text = $"[32F2FE]{Guild.m_count}[-]/{Guild.m_maxCount}";
        if (!Guild.IsOfficer)
            closeSetInfoPanel();
    }

    void openSetInfoPanel()
    {
        setInfoPanel.Active = true;
        _shownTerms = new(LeastLevel, limittoggle.Value);
        FillTerms();
        Guild.AskTerms();
    }

    /// <summary>Leaves alone what the player has changed since.</summary>
    void FillTerms()
    {
        if (LeastLevel == _shownTerms.LeastLevel)
            limitInput.SetQuietly($"{Guild.Terms.LeastLevel}");
        if (limittoggle.Value == _shownTerms.NeedsApproval)
            limittoggle.SetQuietly(Guild.Terms.NeedsApproval);
        _shownTerms = Guild.Terms;
    }

    void closeSetInfoPanel() => setInfoPanel.Active = false;

    /// <summary>An empty field is left alone, so that a number can be replaced.</summary>
    void Change()
    {
        if (limitInput.Value.Length > 0 && limitInput.Value != $"{LeastLevel}")
            limitInput.SetQuietly($"{LeastLevel}");
    }

    void sendSetInfoBtn()
    {
        Guild.SendTerms(new(LeastLevel, limittoggle.Value));
        closeSetInfoPanel();
    }
}
