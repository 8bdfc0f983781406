namespace Willowgate;

[Window(Ready = nameof(UIEventEnum.ClearAccountForms), Shown = nameof(UIEventEnum.ClearAccountForms))]
public sealed class UIRegister : UIPanelBase<UIRegisterControl, UIDataInfoBase>;

/// <summary>A new account: its name, its password twice, and a recovery password.</summary>
public sealed class UIRegisterControl : UIPanelControl
{
    [Field] RegisterInputControl m_name = null!;
    [Field] RegisterInputControl m_password = null!;
    [Field] RegisterInputControl m_checkPassword = null!;
    [Field] RegisterInputControl m_safePassword = null!;

    bool IsNameOk => AccountRules.IsLeague(m_name.GetInfo());
    bool IsPasswordOk => AccountRules.IsLeague(m_password.GetInfo()) && m_password.GetInfo() == m_checkPassword.GetInfo();
    bool IsSafePasswordOk => AccountRules.IsLongEnough(m_safePassword.GetInfo());

    protected override void OnCreated()
    {
        foreach (var line in (RegisterInputControl[])[m_name, m_password, m_checkPassword, m_safePassword])
            line.SetCallback(Check);
        ListenAlways(UIEventEnum.ClearAccountForms, Clear);
    }

    void Check()
    {
        m_name.Gou(IsNameOk);
        m_password.Gou(IsPasswordOk);
        m_checkPassword.Gou(IsPasswordOk);
        m_safePassword.Gou(IsSafePasswordOk);
    }

    void Clear()
    {
        m_name.Clear();
        m_password.Clear();
        m_checkPassword.Clear();
        m_safePassword.Clear();
    }

    void Register()
    {
        int fault = !IsNameOk ? 902391 : !IsPasswordOk ? 902392 : !IsSafePasswordOk ? 902393 : 0;
        if (fault != 0)
            UIHelper.ShowHintOnlyOK(Helpers.Language(fault));
        else
            _ = LoginFlow.Register(m_name.GetInfo(), m_password.GetInfo(), m_safePassword.GetInfo());
    }
}
