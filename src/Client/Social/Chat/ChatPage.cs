namespace Willowgate;

/// <summary>A view of the social windows.</summary>
public class UIControl : Component
{
    public virtual void Show() => Owner.Active = true;
    public virtual void Hide() => Owner.Active = false;
}

/// <summary>A list of messages with an input below it.</summary>
public abstract class ChatPage : UIControl
{
    [Field] protected ChatList m_list = null!;
    [Field] protected TextField m_input = null!;

    protected ChatDraft Draft => field ??= new(m_input);

    /// <summary>The channel to which a message would go now.</summary>
    [Own] public abstract ChatChannel_Type Channel { get; }

    /// <summary>Whom a private message would reach now.</summary>
    [Own] public abstract FriendData? Partner { get; }

    protected void InsertPositionOnClick() => Draft.InsertPosition();

    /// <summary>Shows the conversation with the partner, which thereby counts as read.</summary>
    protected void ShowConversation()
    {
        var conversation = Partner is { } partner ? SMSManager.instance.privateData.GetValueOrDefault(partner.name) : null;
        m_list.Show(conversation);
        if (conversation is null)
            return;
        conversation.isNew = false;
        UIEventManager.instance.OnEvent(UIEventEnum.ConversationRead);
    }
}

/// <summary>The conversation with one partner as a page of its own. It has no gates, and sends no time stamp.</summary>
public sealed class FriendChat : ChatPage
{
    [Field] Menu m_menu = null!;

    FriendData? m_temp;

    [Own] public override ChatChannel_Type Channel => ChatChannel_Type.Private;
    [Own] public override FriendData? Partner => m_temp;

    public void StartChat(FriendData partner)
    {
        m_temp = partner;
        if (Owner.ActiveInScene)
            ShowConversation();
    }

    public void PortraitOnClick(SMS row)
    {
        if (row.CurData is { self: false } message)
            PlayerMenu.Show(m_menu, row.Owner, message.Sender,
                PlayerMenu.Chat(), PlayerMenu.See(BeforeSee_Type.Chat_See), PlayerMenu.AddFriend(), PlayerMenu.Invite());
    }

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.PrivateMessageStored, ShowConversation);
        Listen(UIEventEnum.InsertItemLink, Draft.InsertItem);
        m_menu.Close();
        ShowConversation();
    }

    void SendOnClick()
    {
        if (Partner is { } partner && Draft.CheckHasText())
            Draft.Send(Channel, partner.name, isStamped: false);
    }
}
