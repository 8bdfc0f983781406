namespace Willowgate;

[Window(Ready = nameof(UIEventEnum.ClearAccountForms), Shown = nameof(UIEventEnum.ClearAccountForms))]
public sealed class UIAccountCancellation : UIPanelBase<UIAccountCancellationControl, UIDataInfoBase>;

/// <summary>Deleting an account takes its name and password once more.</summary>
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
        // A guest has never been shown his password.
        if (LocallySaveFile.instance.CurAccountData is { } account && account.Account == Device.Id)
        {
            m_name.SetInfo(account.Account);
            m_password.SetInfo(account.MPassword);
        }
    }

    void Cancellation()
    {
        bool isNameOk = AccountRules.IsLeague(m_name.GetInfo()) || m_name.GetInfo() == Device.Id;
        int fault = !isNameOk ? 902391 : !AccountRules.IsLongEnough(m_password.GetInfo()) ? 902392 : 0;
        if (fault != 0)
            UIHelper.ShowHintOnlyOK(Helpers.Language(fault));
        else
            _ = LoginFlow.DeleteAccount(m_name.GetInfo(), m_password.GetInfo());
    }
}
