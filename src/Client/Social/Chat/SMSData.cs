namespace Willowgate;

/// Bits, but for `Cross` and `Horn`, which combine the low ones.
public enum ChatChannel_Type
{
    System = 1, World = 2, Cross = 3, Faction = 4, Horn = 7, Private = 8, Team = 16, Current = 32, Camp = 64, General = 128, Command = 256,
    Anchor = 512,
}

/// One chat message. Without a sender it is a text of the system.
public sealed class SMSData(ChatChannel_Type channel, string text)
{
    const float WireUnits = 100000;

    public ChatChannel_Type channel { get; } = channel;

    /// With its links and emoji codes; of a voice message, the reference to its file.
    public string text { get; } = text;

    public long id { get; init; }
    public string name { get; init; } = "";
    public CommonEnum.Career_Type Car { get; init; }
    public CommonEnum.Sex_Type? Sex { get; init; }
    public int level { get; init; }
    public int vip { get; init; }

    /// The receiver's name, in a private message.
    public string recver { get; init; } = "";

    /// The hero has sent it.
    public bool self { get; init; }
    public bool voice { get; init; }

    /// Where the sender stood, in the units of the wire.
    public int m_pos_x { get; init; }
    public int m_pos_z { get; init; }
    public int posIndex { get; init; }

    public bool yetPlay { get; set; }
    public bool yetVoiceToText { get; set; }

    /// The sender's cell.
    public float posX => m_pos_x / WireUnits;
    public float posZ => m_pos_z / WireUnits;

    public bool IsFromSystem => channel == ChatChannel_Type.System || id == 0;

    public FriendData Sender => new(id, Car, name, level, 0, Online_State_Type.Offline, Friend_Option_Type.Recent, "", Sex);
}

/// Where the list of a history was left.
public sealed class ScrollViewData
{
    /// The oldest message in view, and how far the list is scrolled past its top. Older messages may go meanwhile.
    public SMSData? anchor { get; set; }
    public float offset { get; set; }

    /// The list follows new messages.
    public bool lockScreen { get; set; } = true;
}

/// The last messages of one channel, or of one private conversation.
public sealed class ChannelData(ChatChannel_Type channel)
{
    public const int Capacity = 50;

    readonly List<SMSData> m_data = [];

    public ChatChannel_Type channel { get; } = channel;
    public ScrollViewData sv_data { get; } = new();

    /// The oldest first.
    public IReadOnlyList<SMSData> data => m_data;

    /// It holds something that the player has not looked at.
    public bool isNew { get; set; }

    /// Messages of others since the count was reset.
    public int newSMS { get; private set; }
    public int limitNewSMS => Math.Min(newSMS, Capacity);

    /// The index of the oldest unread message.
    public int newSMSValidIndex => Math.Min(Math.Max(m_data.Count - newSMS, 0), m_data.Count - 1);

    public void Add(SMSData message)
    {
        m_data.Add(message);
        if (m_data.Count > Capacity)
            m_data.RemoveAt(0);
        if (message.self)
            return;
        isNew = true;
        newSMS++;
    }

    public void YetReadAllNewSMS() => newSMS = 0;
}
