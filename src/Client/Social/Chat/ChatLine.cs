using Channel = Willowgate.ChatChannel_Type;

namespace Willowgate;

/// <summary>One message: channel icon, VIP mark, name, and behind them the text or a voice bubble. Its
/// origin is its upper left corner.</summary>
public abstract class ChatLine : Component
{
    const int Gap = 6;
    const string PlayingFrames = "voice.wave.1/voice.wave.2/voice.wave.3", IdlePicture = "voice.wave.3";

    public static readonly Vector4 selfCor = Rgb(246, 255, 2), worldCor = Rgb(255, 24, 24), crossCor = Rgb(255, 176, 24);
    public static readonly Vector4 funcCor = Rgb(31, 121, 255), privateCor = Rgb(255, 44, 23), teamCor = Rgb(25, 255, 63);

    public Vector4 systemColor = Vector4.One;

    [Field] Sprite m_channel = null!;
    [Field] Label vipLab = null!, nameLab = null!, m_voiceTime = null!;
    [Field] protected Label m_content = null!;
    [Field] protected Sprite m_voice = null!;
    [Field] FramePlayer playVoiceAni = null!;

    [Own] public SMSData? CurData { get; private set; }

    [Own] public virtual int Height => Math.Max(m_content.Height, m_voice.Owner.Active ? m_voice.Height : m_channel.Height);

    /// <summary>Null unless it shows a voice message whose text names a file.</summary>
    protected VoiceReference? Voice { get; private set; }

    public static Vector4 GetColorByChanel(bool isOwn, Channel channel) => isOwn ? selfCor : channel switch
    {
        Channel.World => worldCor,
        Channel.Cross => crossCor,
        Channel.Faction => funcCor,
        Channel.Private => privateCor,
        Channel.Team => teamCor,
        _ => Vector4.One,
    };

    public static string ChannelSprite(Channel channel) => channel switch
    {
        Channel.System => "xitong_icon",
        Channel.World or Channel.Horn => "shijie_icon",
        Channel.Cross => "kuafu_icon",
        Channel.Faction => "bangpai_icon",
        Channel.Private => "siliao_icon",
        Channel.Team => "duiwu_icon",
        Channel.Current => "fujin_icon",
        _ => "",
    };

    public static string VipMark(SMSData message) => message.vip > 0 ? $"vip{message.vip}" : "";

    public virtual void Init(SMSData message)
    {
        CurData = message;
        Voice = VoiceReference.Of(message);
        Owner.Active = true;

        bool isSystem = message.IsFromSystem;
        m_channel.Picture = ChannelSprite(IconChannelOf(message));
        vipLab.Text = isSystem ? "" : VipMark(message);
        nameLab.Text = isSystem ? "" : $"{(message.self ? "我" : ChatText.Name(message.name))}:";
        nameLab.Color = m_content.Color =
            isSystem ? systemColor : TextColours.OnDark(GetColorByChanel(message.self, message.channel));

        int x = Place(nameLab, Place(vipLab, m_channel.Width + Gap));
        m_content.Indent = x;
        m_content.Text = message.voice ? "" : message.text;
        m_voice.Owner.Active = message.voice;
        m_voice.Owner.Position = m_voice.Owner.Position with { X = x };
        m_voiceTime.Text = $"{Voice?.Seconds}s";
        ShowPlaying();
    }

    protected virtual Channel IconChannelOf(SMSData message) => message.channel;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.VoicePlaybackChanged, ShowPlaying);
        ShowPlaying();
    }

    protected void VoIPOnClick()
    {
        if (Voice is { FileId.Length: > 0 })
            Helpers.PlayVoIP(CurData!);
    }

    void ShowPlaying()
    {
        bool isPlaying = Voice is { } voice && voice.FileId == VoiceChatManager.instance.PlayingId;
        playVoiceAni.Frames = isPlaying ? PlayingFrames : "";
        if (!isPlaying)
            playVoiceAni.Owner.Get<Sprite>()!.Picture = IdlePicture;
    }

    /// <summary>Returns where the next piece begins.</summary>
    static int Place(Label label, int x)
    {
        label.Owner.Position = label.Owner.Position with { X = x };
        return label.Text.Length > 0 ? x + label.Width + Gap : x;
    }

    static Vector4 Rgb(int red, int green, int blue) => new Vector4(red, green, blue, 255) / 255;
}

/// <summary>A row of the chat window. Its links, its name and its voice bubble can be clicked.</summary>
public sealed class SMS : ChatLine
{
    /// <summary>Of a player's text; the system's show whole.</summary>
    const int MostLines = 6;

    [Field] SceneObject m_thatVoiceReminder = null!, thatSpeechTxtBtn = null!;
    [Field] Label thatSpeechTxt = null!;

    [Own]
    public override int Height =>
        thatSpeechTxt.Owner.Active ? thatSpeechTxt.Height - (int)thatSpeechTxt.Owner.Position.Y : base.Height;

    public override void Init(SMSData message)
    {
        m_content.MaxLines = message.IsFromSystem ? 0 : MostLines;
        base.Init(message);
        UpdateVoIPPlayState();
    }

    /// <summary>A text of the system carries the system's icon on every channel.</summary>
    protected override Channel IconChannelOf(SMSData message) => message.IsFromSystem ? Channel.System : message.channel;

    protected override void OnCreated()
    {
        ListenAlways(UIEventEnum.SpeechRecognised, RefreshSpeechText);
        ListenAlways(UIEventEnum.VoicePlayed, OnVoicePlayed);
    }

    void UpdateVoIPPlayState()
    {
        bool isConverted = Voice is not null && CurData!.yetVoiceToText;
        m_thatVoiceReminder.Active = CurData is { self: false, yetPlay: false, yetVoiceToText: false };
        thatSpeechTxtBtn.Active = Voice is not null && !isConverted;
        thatSpeechTxt.Owner.Active = isConverted;
        thatSpeechTxt.Text = isConverted ? VoiceChatManager.instance.GetSpeechText(Voice!.Value.FileId) : "";
    }

    void OnVoicePlayed(string fileId)
    {
        if (Voice?.FileId == fileId)
            UpdateVoIPPlayState();
    }

    void RefreshSpeechText(string fileId, string text)
    {
        if (Voice?.FileId != fileId)
            return;
        CurData!.yetVoiceToText = true;
        UIEventManager.instance.OnEvent(UIEventEnum.VoicePlayed, fileId);
        Owner.Above<ChatList>()!.Refresh();
    }

    void SpeechToText()
    {
        if (Voice is { } voice)
            VoiceChatManager.instance.VoiceToText(voice.FileId);
    }

    void OnClick()
    {
        if (CurData is { } message && m_content.LinkAt(Input.Pointer) is { } link)
            ChatLinks.Open(link, message, Owner);
    }

    void PortraitOnClick()
    {
        if (CurData is not { IsFromSystem: false } message)
            return;
        if (Owner.Above<FriendChat>() is { } page)
            page.PortraitOnClick(this);
        else
            ChatLinks.OpenPlayer(message.Sender, Owner);
    }
}
