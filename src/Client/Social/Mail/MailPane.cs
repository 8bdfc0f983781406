namespace Willowgate;

/// <summary>The selected mail: its text, its attachments, and the button that takes or deletes it.</summary>
public sealed class MailPane : Component
{
    [Field] Label m_mailName = null!;
    [Field] Label senderName = null!;
    [Field] Label restTime = null!;
    [Field] Label m_pureText = null!;
    [Field] ScrollView bodyScroll = null!;
    [Field] SceneObject attachments = null!;
    [Field] ScrollView attachmentScroll = null!;
    [Field] ItemCell attachment = null!;
    [Field] SceneObject m_receive = null!;
    [Field] SceneObject m_delete = null!;

    MailItemData? _mail;

    /// <summary>Null hides the pane.</summary>
    public void Show(MailItemData? mail)
    {
        bool isAnother = mail?.mailId != _mail?.mailId;
        _mail = mail;
        Owner.Subject = mail?.mailId;
        Owner.Active = mail is not null;
        if (mail is null)
            return;
        m_mailName.Text = mail.data.title;
        senderName.Text = mail.data.send_name;
        m_pureText.Text = mail.data.content;
        DrawTimeLeft();
        attachments.Active = mail.attachment.Count > 0;
        Rows.Fill(attachment, mail.attachment, (cell, item) =>
        {
            cell.Show(item);
            cell.IsTicked = !mail.HasWaitingItems;
        });
        m_receive.Active = mail.HasWaitingItems;
        m_delete.Active = !mail.HasWaitingItems;
        if (!isAnother)
            return;
        bodyScroll.ToStart();
        attachmentScroll.ToStart();
    }

    public void DrawTimeLeft() => restTime.Text = _mail is null ? "" : MailItem.ExpireTime(_mail);
}
