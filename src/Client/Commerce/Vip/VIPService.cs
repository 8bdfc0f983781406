using System.Text.RegularExpressions;

namespace Willowgate;

/// <summary>The VIP customer service: its contact id to copy, and a form to leave one's own.</summary>
[Window]
public sealed class VIPService : UIPanelBase<VipServiceForm, UIDataInfoBase>;

public sealed partial class VipServiceForm : UIPanelControl
{
    const int CopiedType = 1, ContactType = 2;
    const int ExplanationText = 901661, CopiedText = 901701, NoContactText = 901664, BadPhoneText = 320801, LeftText = 901702;

    [Field] TextField m_input = null!, m_phoneInput = null!;
    [Field] Label m_qqstr = null!;
    [Field] Button m_copyBtn = null!;

    /// <summary>The contact number that was sent last. The phone number has no field on the wire, and is not kept.</summary>
    string _sentContact = "";

    static string? ServiceId => Helpers.instance.QqWeChatID.ElementAtOrDefault(1);

    protected override void OnEnabled()
    {
        m_qqstr.Text = ActivityTexts.Of(ExplanationText);
        m_copyBtn.Owner.Active = ServiceId is not null;
    }

    protected override void OnDisabled() => m_input.Value = m_phoneInput.Value = "";

    [GeneratedRegex(@"^1[3458][0-9]{9}\z")]
    private static partial Regex PhoneNumber();

    void CopyBtnCallBack()
    {
        Device.Clipboard = ServiceId ?? "";
        GatewayClient.Inst.Send(new c2gs_distinguished_guest { type = CopiedType });
        UIMessageNew.AddString(Helpers.Language(CopiedText));
        m_copyBtn.Usable = false;
    }

    void SureBtnCallBack()
    {
        int outcome = m_input.Value.Length == 0 ? NoContactText : PhoneNumber().IsMatch(m_phoneInput.Value) ? LeftText : BadPhoneText;
        if (outcome == LeftText && m_input.Value != _sentContact)
        {
            _sentContact = m_input.Value;
            GatewayClient.Inst.Send(new c2gs_distinguished_guest { type = ContactType, qq = _sentContact });
        }
        UIMessageNew.AddString(Helpers.Language(outcome));
    }
}
