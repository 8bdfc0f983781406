namespace Willowgate;

public sealed partial class EventDeleManager
{
    /// <summary>A row of the mail list was clicked; for scripts.</summary>
    public Action<MailItem>? mailItemEvent;
}

/// <summary>One row of the mail list.</summary>
public sealed class MailItem : Component
{
    /// <summary>Of the gift when its items have been taken.</summary>
    const float TakenAlpha = 0.4f;

    [Field] SceneObject selected = null!;
    [Field] Sprite m_mailState = null!;
    [Field] Sprite m_attachment = null!;
    [Field] Label m_mailName = null!;
    [Field] Label m_sender = null!;
    [Field] Label m_date = null!;
    [Field] SceneObject redpoint = null!;

    [Own] public MailItemData? data { get; private set; }

    public static string ExpireTime(MailItemData mail) => Helpers.instance.ExpireTime(mail.data.expire_time);

    public void Init(MailItemData mail, bool isSelected)
    {
        data = mail;
        selected.Active = isSelected;
        m_mailState.Picture = mail.IsUnread ? "weidu_icon" : "yidu_icon";
        m_attachment.Owner.Active = mail.attachment.Count > 0;
        m_attachment.Alpha = mail.HasWaitingItems ? 1 : TakenAlpha;
        redpoint.Active = mail.HasWaitingItems;
        m_mailName.Text = mail.data.title;
        m_sender.Text = mail.data.send_name;
        DrawTimeLeft();
    }

    public void DrawTimeLeft() => m_date.Text = data is null ? "" : ExpireTime(data);

    void ButtonOnClick()
    {
        Owner.Above<Mail>()!.MailOnClick(this);
        EventDeleManager.instance.mailItemEvent?.Invoke(this);
    }
}
