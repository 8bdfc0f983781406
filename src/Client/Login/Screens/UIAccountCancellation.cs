namespace Willowgate;

[Window(Ready = nameof(UIEventEnum.ClearAccountForms), Shown = nameof(UIEventEnum.ClearAccountForms))]
public sealed class UIAccountCancellation : UIPanelBase<UIAccountCancellationControl, UIDataInfoBase>;

/// Whoever gives up an account proves once more that it is his.
public sealed class UIAccountCancellationControl : UIPanelControl
{
    [Field] RegisterInputControl m_name = null!;
    [Field] RegisterInputControl m_password = null!;

    protected override void OnCreated() => ListenAlways(UIEventEnum.ClearAccountForms, Clear);

    public override void Show() => Game.IsCancellation = false;

    void Clear()
    {
        m_name.Clear();
        m_password.Clear();
    }

    void Cancellation()
    {
        int fault = !AccountRules.IsLeague(m_name.GetInfo()) ? 902391 : !AccountRules.IsLongEnough(m_password.GetInfo()) ? 902392 : 0;
        if (fault != 0)
            UIHelper.ShowHintOnlyOK(Helpers.Language(fault));
        else
            _ = LoginFlow.DeleteAccount(m_name.GetInfo(), m_password.GetInfo());
    }
}
