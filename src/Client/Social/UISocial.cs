namespace Willowgate;

public enum Social_Type { None, Friend, Mail }

public static partial class UIEventEnum
{
    public static readonly UIEvent SocialShown = new(14001);
    public static readonly UIEvent SocialHidden = new(14002);
}

[Window(FullScreen = true, ScaleBack = true, Ready = nameof(UIEventEnum.SocialShown), Shown = nameof(UIEventEnum.SocialShown),
    Hidden = nameof(UIEventEnum.SocialHidden))]
public sealed class UISocial : UIPanelBase<SocialTabs, UIDataInfoBase>
{
    /// <summary>On the mails while a new one waits, else on the page chosen last.</summary>
    public static void OpenMail()
    {
        var window = UIManager.instance.OpenUI<UISocial>();
        if (MailManager.instance.isExistNewMail)
            window.m_meshController?.SelectMail();
    }
}

/// <summary>A page of the social window.</summary>
public abstract class PanelBase : UIControl;

/// <summary>Shows the page of the selected tab: `first`, which is that of the mails, or the one chosen last.</summary>
public sealed class SocialTabs : UIPanelControl
{
    [Field] SocialItem first = null!;

    SocialItem? _selected;

    public override void Show()
    {
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Mail, false);
        Select(_selected ?? first);
    }

    public void SelectMail() => Select(first);

    public void Select(SocialItem tab)
    {
        if (_selected != tab)
            _selected?.SetSelected(false);
        _selected = tab;
        tab.SetSelected(true);
    }
}

/// <summary>A tab of the social window, with a mark while its page has news.</summary>
public sealed class SocialItem : Component
{
    const int FriendText = 80072, MailText = 80073;

    [Field] Social_Type m_type = Social_Type.Friend;
    [Field] Toggle m_button = null!;
    [Field] Label m_normalText = null!;
    [Field] PanelBase m_controlPanel = null!;
    [Field] SceneObject m_reminder = null!;

    protected override void OnEnabled()
    {
        m_normalText.Text = Helpers.Language(m_type == Social_Type.Mail ? MailText : FriendText);
        Listen(m_type == Social_Type.Mail ? UIEventEnum.MailsChanged : UIEventEnum.FriendRequestsChanged, Reminder);
        Reminder();
    }

    public void Selected() => Owner.Above<SocialTabs>()!.Select(this);

    public void SetSelected(bool isSelected)
    {
        m_button.SetQuietly(isSelected);
        if (isSelected)
            m_controlPanel.Show();
        else
            m_controlPanel.Hide();
    }

    void Reminder() =>
        m_reminder.Active = m_type == Social_Type.Mail ? MailManager.instance.isExistNewMail : FriendManager.instance.isExistNewValidate;
}
