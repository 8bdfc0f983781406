using Channel = Willowgate.ChatChannel_Type;

namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>A message was stored in the shown channel, or a horn, whichever channel is shown.</summary>
    public static readonly UIEvent ShownChannelChanged = new(20001);

    public static readonly UIEvent PrivateMessageStored = new(20002);

    /// <summary>A message was stored in any channel.</summary>
    public static readonly UIEvent ChatMessageStored = new(20003);

    /// <summary>The chat page has shown a channel.</summary>
    public static readonly UIEvent ChannelRead = new(20004);

    /// <summary>A message was stored in the conversation with the player of that name.</summary>
    public static readonly UIEvent<string> PartnerMessageStored = new(20005);
    public static readonly UIEvent ConversationRead = new(20006);

    /// <summary>The voice message with that file id was played, or turned into text.</summary>
    public static readonly UIEvent<string> VoicePlayed = new(20008);
}

public sealed partial class EventDeleManager
{
    /// <summary>Every stored message but those of the cross-server channel.</summary>
    public Action<SMSData>? social_chat_min_chat;
}

/// <summary>The histories of the channels and of the private conversations. Nothing of it is saved.</summary>
public sealed class SMSManager : RoleStore<SMSManager>
{
    const int UsualMask = 63;

    static readonly Channel[] s_withHistory =
        [Channel.Anchor, Channel.Command, Channel.Current, Channel.Faction, Channel.Cross, Channel.Private, Channel.System, Channel.Team,
            Channel.World];

    readonly Dictionary<Channel, ChannelData> m_data = s_withHistory.ToDictionary(channel => channel, channel => new ChannelData(channel));
    readonly Dictionary<string, ChannelData> m_privateData = [];

    /// <summary>The channel that the chat window shows and sends to.</summary>
    public Channel showChannel { get; set; } = Channel.World;
    public Channel sendChannel { get => showChannel; set => showChannel = value; }

    /// <summary>The bits of the channels that are received.</summary>
    public int usualChannel { get; set; } = UsualMask;

    public ChannelData? data => Get(showChannel);
    public IReadOnlyDictionary<Channel, ChannelData> list => m_data;

    /// <summary>By the partner's name.</summary>
    public IReadOnlyDictionary<string, ChannelData> privateData => m_privateData;

    /// <summary>The private message that the main screen reminds of.</summary>
    public SMSData? PrivateChatData { get; set; }

    /// <summary>The player's switches hold back what others say, and his own private messages.</summary>
    public static bool Allow(int mask, Channel channel, bool isOwn) => ((int)channel & ~mask) == 0 && (isOwn || channel switch
    {
        Channel.Faction => LocallySaveFile.instance.GetFuncMsg,
        Channel.Private => LocallySaveFile.instance.GetPrivateMsg,
        Channel.Current => LocallySaveFile.instance.GetCurrentMsg,
        _ => true,
    });

    public ChannelData? Get(Channel channel) => m_data.GetValueOrDefault(channel);

    /// <summary>The hero's message with that text has come back from the server.</summary>
    public bool HasOwn(string text)
    {
        string received = ChatText.Received(text);
        return m_data.Values.Any(history => history.data.Any(message => message.self && message.text == received));
    }

    public bool HasUnreadFrom(string partner) => m_privateData.GetValueOrDefault(partner) is { isNew: true };

    public void Add(gs2c_chat message)
    {
        var channel = (Channel)message.channel_id;
        bool isOwn = message.sender_id == Helpers.PlayerInfo.m_ID;
        if (!Allow(usualChannel, channel, isOwn))
            return;
        Add(new SMSData(channel, ChatText.Received(message.msg))
        {
            id = message.sender_id, name = message.sender_name, Car = (CommonEnum.Career_Type)message.career, level = message.level,
            Sex = (CommonEnum.Sex_Type)message.sex, vip = message.vip, self = isOwn, voice = message.voice == (int)ChatKind.Voice,
            m_pos_x = message.pos_x, m_pos_z = message.pos_y, posIndex = message.pos_index,
        });
    }

    /// <summary>The echo of the hero's own private message.</summary>
    public void Add(gs2c_chat_private_to_sender message)
    {
        if (!Allow(usualChannel, Channel.Private, isOwn: false))
            return;
        FriendManager.instance.AddRecent(new(message.recver_id, (CommonEnum.Career_Type)message.career, message.recver_name, message.level,
            0, Online_State_Type.Offline, Friend_Option_Type.Recent, "", (CommonEnum.Sex_Type)message.sex));
        var hero = Helpers.PlayerInfo;
        Add(new SMSData(Channel.Private, ChatText.Received(message.msg))
        {
            id = hero.m_ID, name = hero.m_name, Car = hero.m_career, level = hero.m_level, vip = hero.m_vipLevel,
            recver = message.recver_name, self = true, voice = message.voice == (int)ChatKind.Voice, m_pos_x = message.pos_x,
            m_pos_z = message.pos_y, posIndex = message.pos_index,
        });
    }

    public void Add(gs2c_chat_private_to_recver message)
    {
        if (!Allow(usualChannel, Channel.Private, isOwn: false))
            return;
        Add(new SMSData(Channel.Private, ChatText.Received(message.msg))
        {
            id = message.sender_id, name = message.sender_name, Car = (CommonEnum.Career_Type)message.career, level = message.level,
            Sex = (CommonEnum.Sex_Type)message.sex, vip = message.vip, recver = Helpers.PlayerInfo.m_name,
            voice = message.voice == (int)ChatKind.Voice, m_pos_x = message.pos_x, m_pos_z = message.pos_y, posIndex = message.pos_index,
        });
    }

    /// <summary>A text of the system.</summary>
    public void Add(Channel channel, string text)
    {
        if (Allow(usualChannel, channel, isOwn: false))
            Add(new SMSData(channel, text));
    }

    /// <summary>A text of the system in a channel of the players.</summary>
    public void AddOutSMS(Channel channel, string text)
    {
        if (Allow(usualChannel, channel, isOwn: false))
            Add(new SMSData(channel, text) { Car = CommonEnum.Career_Type.Warrior });
    }

    /// <summary>A message of a channel without a history is dropped.</summary>
    public void Add(SMSData message)
    {
        if (Get(message.channel == Channel.Horn ? Channel.World : message.channel) is not { } history)
            return;
        if (message.channel == Channel.Horn)
            MarqueeData.instance.PushHorn(message);
        if (message.channel != Channel.Cross)
            EventDeleManager.instance.social_chat_min_chat?.Invoke(message);
        if (message.channel == Channel.Private)
            AddToConversation(message);
        history.Add(message);
        if (message.channel == Channel.Horn)
            UIEventManager.instance.OnEvent(UIEventEnum.ShownChannelChanged);
        UIEventManager.instance.OnEvent(UIEventEnum.ChatMessageStored);
        if (message.channel == showChannel)
            UIEventManager.instance.OnEvent(UIEventEnum.ShownChannelChanged);
    }

    public void Clear()
    {
        foreach (var channel in s_withHistory)
            m_data[channel] = new(channel);
        m_privateData.Clear();
        showChannel = Channel.World;
        usualChannel = UsualMask | (int)Channel.Camp;
    }

    void AddToConversation(SMSData message)
    {
        string partner = message.self ? message.recver : message.name;
        if (!message.self)
            FriendManager.instance.AddRecent(message.Sender);
        m_privateData.TryAdd(partner, new(Channel.Private));
        m_privateData[partner].Add(message);
        UIEventManager.instance.OnEvent(UIEventEnum.PartnerMessageStored, partner);
        UIEventManager.instance.OnEvent(UIEventEnum.PrivateMessageStored);
    }
}
