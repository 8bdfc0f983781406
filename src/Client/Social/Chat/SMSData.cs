namespace Willowgate;

/// <summary>Bits, but for `Cross` and `Horn`, which combine the low ones.</summary>
public enum ChatChannel_Type
{
    System = 1, World = 2, Cross = 3, Faction = 4, Horn = 7, Private = 8, Team = 16, Current = 32, Camp = 64, General = 128, Command = 256,
    Anchor = 512,
}

/// <summary>One chat message. Without a sender it is a text of the system.</summary>
public sealed class SMSData(ChatChannel_Type channel, string text)
{
    const float WireUnits = 100000;

    public ChatChannel_Type channel { get; } = channel;

    /// <summary>With its links and emoji codes; of a voice message, the reference to its file.</summary>
    public string text { get; } = text;

    public long id { get; init; }
    public string name { get; init; } = "";
    public CommonEnum.Career_Type Car { get; init; }
    public CommonEnum.Sex_Type? Sex { get; init; }
    public int level { get; init; }
    public int vip { get; init; }

    /// <summary>The receiver's name, in a private message.</summary>
    public string recver { get; init; } = "";

    /// <summary>The hero has sent it.</summary>
    public bool self { get; init; }
    public bool voice { get; init; }

    /// <summary>Where the sender stood, in the units of the wire.</summary>
    public int m_pos_x { get; init; }

    /// <summary>Where the sender stood, in the units of the wire.</summary>
    public int m_pos_z { get; init; }

    public int posIndex { get; init; }

    public bool yetPlay { get; set; }
    public bool yetVoiceToText { get; set; }

    /// <summary>The sender's cell.</summary>
    public float posX => m_pos_x / WireUnits;

    /// <summary>The sender's cell.</summary>
    public float posZ => m_pos_z / WireUnits;

    public bool IsFromSystem => channel == ChatChannel_Type.System || id == 0;

    public FriendData Sender => new(id, Car, name, level, 0, Online_State_Type.Offline, Friend_Option_Type.Recent, "", Sex);
}

/// <summary>Where the list of a history was left.</summary>
public sealed class ScrollViewData
{
    /// <summary>The oldest message in view. Older ones may go meanwhile.</summary>
    public SMSData? anchor { get; set; }

    /// <summary>How far the list is scrolled past the top of `anchor`.</summary>
    public float offset { get; set; }

    /// <summary>The list follows new messages.</summary>
    public bool lockScreen { get; set; } = true;
}

/// <summary>The last messages of one channel, or of one private conversation.</summary>
public sealed class ChannelData(ChatChannel_Type channel)
{
    public const int Capacity = 50;

    readonly List<SMSData> m_data = [];

    public ChatChannel_Type channel { get; } = channel;
    public ScrollViewData sv_data { get; } = new();

    /// <summary>The oldest first.</summary>
    public IReadOnlyList<SMSData> data => m_data;

    /// <summary>It holds something that the player has not looked at.</summary>
    public bool isNew { get; set; }

    /// <summary>Messages of others since the count was reset.</summary>
    public int newSMS { get; private set; }
    public int limitNewSMS => Math.Min(newSMS, Capacity);

    /// <summary>The index of the oldest unread message.</summary>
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
