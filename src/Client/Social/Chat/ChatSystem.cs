using static Willowgate.ChatChannel_Type;

namespace Willowgate;

/// <summary>The page of the chat window: channels, recent partners, messages and the input line.</summary>
public sealed class ChatSystem : ChatPage
{
    const int CooldownText = 70033, HornMessage = 2;

    static readonly Dictionary<ChatChannel_Type, string> s_names = new()
    {
        [ChatChannel_Type.System] = "系统", [World] = "世界", [Cross] = "跨服", [Faction] = "行会", [Private] = "私聊",
        [ChatChannel_Type.Team] = "队伍", [Current] = "附近",
    };

    static readonly ChatChannel_Type[] s_quickChannels = [World, Current, ChatChannel_Type.Team, Faction, Cross];

    [Field] TeamRoom teamRoomObj = null!;
    [Field] SceneObject m_inputObject = null!, noInput = null!, outChatBtn = null!, noRecent = null!;
    [Field] SceneObject emoji_window = null!, labaObj = null!, personCheck = null!;
    [Field] RencentChatItem rencentChat = null!;
    [Field] TextField labaInput = null!;
    [Field] Label curChanelLab = null!, hornCount = null!;
    [Field] Menu chenel = null!;

    /// <summary>Server time of the last message of each channel.</summary>
    readonly Dictionary<ChatChannel_Type, long> m_time = [];
    readonly List<ChatTab> _tabs = [];

    FriendData? curChooseFirend;

    [Own] public override ChatChannel_Type Channel => SMSManager.instance.showChannel;
    [Own] public override FriendData? Partner => curChooseFirend;

    /// <summary>Shows a channel, and forgets the private partner.</summary>
    public void ChannelOnClick(ChatChannel_Type channel)
    {
        curChooseFirend = null;
        ShowChannel(channel);
    }

    /// <summary>This channel has no tab, and the partner stays chosen.</summary>
    public void AnchorChannelOnClick() => ShowChannel(ChatChannel_Type.Anchor);

    /// <summary>Scrolls to the message with that index.</summary>
    public void Position(int index) => m_list.ScrollTo(index);

    public void OpenFriend(FriendData partner)
    {
        curChooseFirend = partner;
        ShowChannel(Private);
    }

    protected override void OnEnabled()
    {
        if (_tabs.Count == 0)
            Owner.AllBelow(_tabs);
        Listen(UIEventEnum.ShownChannelChanged, Init);
        ListenLate(UIEventEnum.ChatMessageStored, Reminder);
        Listen(UIEventEnum.InsertItemLink, InsertItem);
        Listen(UIEventEnum.EmojiPicked, AddEmojiInput);
        Listen(UIEventEnum.Reconnected, () => Draft.Restore(Channel, Partner?.name ?? ""));
        Listen(() => ref EventDeleManager.instance.friendOnClick, OpenFriend);
        // After a look at a contact the contacts are still open.
        if (UIManager.instance.IsReturning && personCheck.Active)
            Reminder();
        else
        {
            ShowContacts(false);
            // Late in the frame, but before the list is drawn: it may still get a partner, and then what it showed last stays unread.
            RedrawLate(ShowAgain);
        }
        m_list.Refresh();
    }

    void ShowAgain() => ShowChannel(Channel);

    void ShowChannel(ChatChannel_Type channel)
    {
        SMSManager.instance.showChannel = channel;
        ShowContacts(false);
        m_inputObject.Active = channel != ChatChannel_Type.System;
        noInput.Active = !m_inputObject.Active;
        outChatBtn.Active = channel == Private && Partner is not null;
        curChanelLab.Text = s_names.GetValueOrDefault(channel, curChanelLab.Text);
        HideWindow();
        teamRoomObj.ShowObj();
        Init();
        Reminder();
        ShowPartner();
        UIEventManager.instance.OnEvent(UIEventEnum.ChannelRead);
        RedrawLate(FocusInput);
    }

    /// <summary>Late in the frame: when the page opens, its field starts after it.</summary>
    void FocusInput() => m_input.Focused = true;

    void Init()
    {
        // Behind the contacts nobody reads it.
        if (personCheck.Active)
            return;
        if (Channel == Private)
        {
            ShowConversation();
            return;
        }
        var history = SMSManager.instance.data;
        history?.isNew = false;
        m_list.Show(history);
    }

    void Reminder()
    {
        foreach (var tab in _tabs)
            tab.Draw(Channel);
        var recent = FriendManager.instance.recent.Values;
        Rows.Fill(rencentChat, recent, (cell, contact) => cell.SetData(contact, isChosen: contact.name == Partner?.name));
        noRecent.Active = recent.Count == 0;
    }

    /// <summary>Scrolls the strip as little as brings him into view.</summary>
    void ShowPartner()
    {
        var strip = rencentChat.Owner.Above<ScrollView>()!;
        rencentChat.Owner.Parent!.Get<Grid>()!.Layout();
        if (Partner is { } partner && FriendManager.instance.recent.IndexOf(partner.name) is >= 0 and var index)
        {
            var cell = Ui.Bounds(Rows.Take(rencentChat, index).Owner, strip.Owner);
            strip.MoveBy(strip.OffsetToShow(new(cell.X, 0), new(cell.Right, 0)));
        }
        strip.Restrict(atOnce: true);
    }

    void InsertItem(int itemId, int bagType, long instanceId)
    {
        if (Channel == ChatChannel_Type.System)
            ChannelOnClick(World);
        Draft.InsertItem(itemId, bagType, instanceId);
    }

    void AddEmojiInput(int number)
    {
        Draft.InsertEmoji(number);
        HideWindow();
    }

    void SendOnClick()
    {
        var gates = m_input.Value.StartsWith('#') ? ChatLevelGates.None : ChatLevelGates.RebirthAndVip;
        if (ChatFacts.Now(Partner is not null).Check(Channel, gates) && Draft.CheckHasText() && (Channel == Private || TryStartCooldown()))
            Draft.Send(Channel, Partner?.name ?? "", isStamped: true);
    }

    bool TryStartCooldown()
    {
        long now = Helpers.serverTime, cooldown = Helpers.globalVariable?.m_time_chat ?? 0;
        if (m_time.TryGetValue(Channel, out long last) && now >= last && now - last < cooldown)
        {
            UIMessageNew.AddString(string.Format(Helpers.Language(CooldownText), cooldown - (now - last)));
            return false;
        }
        m_time[Channel] = now;
        return true;
    }

    /// <summary>The server decides whether he may, and takes the horn.</summary>
    void UseLaba()
    {
        string text = ChatDraft.ChatOptimization(labaInput.Value, isStamped: true);
        GatewayClient.Inst.Send(new c2gs_chat { channel_id = (int)ChatChannel_Type.Horn, voice = HornMessage, msg = text });
        HideWindow();
    }

    void OpenlabaObj()
    {
        hornCount.Text = $"{UIHelper.GetItemNumber(Helpers.globalVariable?.m_hornId ?? 0)}";
        TogglePopup(labaObj);
    }

    void OpenEmojiWindow() => TogglePopup(emoji_window);

    void TogglePopup(SceneObject popup)
    {
        bool wasOpen = popup.Active;
        HideWindow();
        popup.Active = !wasOpen;
    }

    /// <summary>Closes whatever has popped up above the input line.</summary>
    void HideWindow()
    {
        emoji_window.Active = labaObj.Active = false;
        chenel.Close();
    }

    void OpenChanel()
    {
        chenel.Clear();
        chenel.ClearIgnore();
        chenel.AddIgnore(curChanelLab.Owner.Parent!);
        foreach (var channel in s_quickChannels)
            chenel.AddItem(s_names[channel], _ => ChannelOnClick(channel));
        TogglePopup(chenel.Owner);
        if (chenel.Owner.Active)
            chenel.Show();
    }

    /// <summary>The conversation stays in the store.</summary>
    void OutCurPrivate()
    {
        if (Partner is { } partner && FriendManager.instance.recent.Remove(partner.name))
            ChannelOnClick(World);
    }

    /// <summary>The contacts take the place of the messages, or give it back.</summary>
    void ClickPerson()
    {
        if (personCheck.Active)
        {
            ShowChannel(Channel);
            return;
        }
        HideWindow();
        ShowContacts(true);
    }

    void ShowContacts(bool on) => (personCheck.Active, m_list.Owner.Active) = (on, !on);
}

/// <summary>The tab of a channel, with a dot while it has unread messages.</summary>
public sealed class ChatTab : Component
{
    public ChatChannel_Type channel;

    [Field] SceneObject dot = null!;

    public void Draw(ChatChannel_Type shown)
    {
        Owner.Get<Toggle>()!.SetQuietly(channel == shown);
        dot.Active = channel != Cross && SMSManager.instance.Get(channel) is { isNew: true };
    }

    void OnClick() => Owner.Above<ChatSystem>()!.ChannelOnClick(channel);
}

/// <summary>One of the recent private partners above the messages.</summary>
public sealed class RencentChatItem : Component
{
    [Field] Label nameLab = null!;
    [Field] SceneObject reminder = null!;

    FriendData? curData;

    public void SetData(FriendData contact, bool isChosen)
    {
        curData = contact;
        nameLab.Text = ChatText.Name(contact.name);
        reminder.Active = SMSManager.instance.HasUnreadFrom(contact.name);
        Owner.Get<Toggle>()!.SetQuietly(isChosen);
    }

    void Click()
    {
        if (curData is not null)
            EventDeleManager.instance.friendOnClick?.Invoke(curData);
    }
}
