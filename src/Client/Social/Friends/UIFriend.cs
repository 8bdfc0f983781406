namespace Willowgate;

[Window(FullScreen = true)]
public sealed class UIFriend : UIPanelBase<FriendSystem, UIDataInfoBase>;

/// <summary>The friend window around its page. Its dot stands for requests and for unread private messages.</summary>
public sealed class FriendSystem : UIPanelControl
{
    [Field] SceneObject m_reminder = null!;

    public override void Show() => EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Friend, false);

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.FriendRequestsChanged, ValidateReminder);
        Listen(UIEventEnum.PrivateMessageStored, ValidateReminder);
        ValidateReminder();
    }

    void ValidateReminder() => m_reminder.Active = FriendManager.instance.HasNews;
}

/// <summary>Lit while a friend request waits or a private message is unread.</summary>
public sealed class RedDot_Friend : RedDotBase
{
    public override RedDotType GetRedDotType() => RedDotType.Menu_Friend;

    public override void AddEvent()
    {
        Listen(UIEventEnum.FriendRequestsChanged, CheckRedState);
        Listen(UIEventEnum.PrivateMessageStored, CheckRedState);
        Listen(UIEventEnum.ConversationRead, CheckRedState);
        base.AddEvent();
    }

    public override bool ShowRedDot(object[]? args) =>
        base.ShowRedDot(args) && Remind(BottomRemindType.Friend, FriendManager.instance.HasNews);

    public override void OpenUI() => UIManager.instance.OpenUI<UIFriend>();
}
