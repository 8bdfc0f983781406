namespace Willowgate;

/// <summary>`Friend` is the private chat with one partner.</summary>
public enum SocialSystem_Type { None, Chat, Friend }

/// <summary>The chat window. A partner or an item that is given before its template has loaded waits for it.</summary>
[Window(FullScreen = true)]
public sealed class UISocialSystem : UIPanelBase<SocialSystem, UIDataInfoBase>
{
    SocialSystem_Type m_socialType;
    Item? m_item;
    FriendData? m_chat;

    /// <summary>A window that is open stays so, and keeps its way back.</summary>
    public static UISocialSystem Open(SocialSystem_Type type) =>
        (UIManager.instance.IsShown(nameof(UISocialSystem))
            ? UIManager.instance.GetUI<UISocialSystem>()!
            : UIManager.instance.OpenUI<UISocialSystem>())
        .WillShow(type);

    public UISocialSystem WillShow(SocialSystem_Type type)
    {
        m_socialType = type;
        return this;
    }

    /// <summary>Puts a link to the item into the input.</summary>
    public void SetInsertItem(Item item)
    {
        m_item = item;
        HandOver();
    }

    public void SetPrivate(FriendData partner)
    {
        m_chat = partner;
        HandOver();
    }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        HandOver();
    }

    public override void Show()
    {
        base.Show();
        SMSManager.instance.PrivateChatData = null;
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.PeivateChat, false);
    }

    void HandOver()
    {
        if (!m_isMeshSetOver)
            return;
        if (m_socialType == SocialSystem_Type.Friend && m_chat is { } partner)
            EventDeleManager.instance.friendOnClick?.Invoke(partner);
        if (m_item is { } item)
            UIEventManager.instance.OnEvent(UIEventEnum.InsertItemLink, item.ItemID, BagType.Of(item), item.ID);
        (m_chat, m_item) = (null, null);
    }
}

/// <summary>The root of the chat window's template.</summary>
public sealed class SocialSystem : UIPanelControl
{
    public bool isShowVoiceDebug;

    [Field] Label voiceDebug = null!;

    protected override void OnFrame()
    {
        if (isShowVoiceDebug)
            voiceDebug.Text = VoiceChatManager.instance.debugInfo;
    }

    /// <summary>The music comes back when the voice message ends.</summary>
    void ExitOnClick()
    {
        VoiceChatManager.instance.StopPlaying();
        CloseUI();
    }
}

public sealed partial class EventDeleManager
{
    /// <summary>This player is to be the partner of the private chat.</summary>
    public Action<FriendData>? friendOnClick;
}
