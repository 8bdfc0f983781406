using Channel = Willowgate.ChatChannel_Type;

namespace Willowgate;

public sealed class MinChatItem : ChatLine;

/// <summary>The last lines of the chat on the main screen. The newest rests on the lower edge, and the
/// ground is as high as the lines.</summary>
public sealed class MinChat : Component
{
    const int Slots = 5;

    static readonly Channel[] s_dottedChannels = [Channel.World, Channel.Current, Channel.Team, Channel.Faction];

    /// <summary>The gap between lines, and the height of all. A line that does not fit whole is not shown.</summary>
    public float m_OffsetY, m_height;

    /// <summary>The ground above and below the lines, together.</summary>
    public int groundMargin;

    /// <summary>Its parent stands on the lower edge.</summary>
    [Field] MinChatItem line = null!;
    [Field] Sprite ground = null!;
    [Field] SceneObject m_reminder = null!;

    readonly List<SMSData> m_minChat = [];
    bool _hasNewLines, _isDotStale;

    protected override void OnCreated()
    {
        ListenAlways(() => ref EventDeleManager.instance.social_chat_min_chat, MinChatRefresh);
        foreach (var key in (UIEvent[])[UIEventEnum.ChatMessageStored, UIEventEnum.ChannelRead, UIEventEnum.ConversationRead])
            ListenAlways(key, () => _isDotStale = true);
        _hasNewLines = _isDotStale = true;
    }

    protected override void OnLate()
    {
        if (_hasNewLines)
            DrawLines();
        if (_isDotStale)
            Reminder();
    }

    void MinChatRefresh(SMSData message)
    {
        if (message is { channel: Channel.Private, self: false } && !UIManager.instance.IsShown(nameof(UISocialSystem)))
        {
            SMSManager.instance.PrivateChatData = message;
            EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.PeivateChat, true);
        }
        m_minChat.Add(message);
        if (m_minChat.Count > Slots)
            m_minChat.RemoveAt(0);
        _hasNewLines = true;
    }

    void DrawLines()
    {
        _hasNewLines = false;
        int shown = 0;
        float top = 0;
        for (; shown < m_minChat.Count; shown++)
        {
            var slot = Rows.Take(line, shown);
            slot.Init(m_minChat[^(shown + 1)]);
            float y = (shown == 0 ? 0 : top + m_OffsetY) + slot.Height;
            if (y > m_height)
                break;
            slot.Owner.Position = new(0, y, 0);
            top = y;
        }
        Rows.HideFrom(line, shown);
        ground.Owner.Active = shown > 0;
        ground.Height = (int)top + groundMargin;
    }

    void Reminder()
    {
        _isDotStale = false;
        m_reminder.Active = s_dottedChannels.Any(channel => SMSManager.instance.Get(channel)!.isNew)
            || FriendManager.instance.HasUnreadPrivateChat;
    }

    void ChatOnClick() => UISocialSystem.Open(SocialSystem_Type.Chat);
    void FrientOnClick() => UIManager.instance.OpenUI<UIFriend>();
}
