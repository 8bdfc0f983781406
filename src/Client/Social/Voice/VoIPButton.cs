/*
 * Records a voice message while a button is held and posts it to the chat once it is uploaded; a
 * second component joins and leaves the team's voice room. Pressing starts the recorder in
 * `VoiceChatManager`, and releasing, reaching the limit or hiding the page ends it. An accepted
 * recording is filed in `_uploads` under its path, and the manager's event later names that path,
 * which triggers the chat message. An active `m_voIP` marks that this button's own recording is
 * under way.
 */
namespace Willowgate;

/// <summary>The button of a chat page that records a voice message while it is held.</summary>
public sealed class VoIPButton : Component
{
    const int LeastSeconds = 1, TooShortText = 906517, TooLongText = 906516;

    /// <summary>A recording of this length is discarded.</summary>
    public float m_recMaxTime = 10;

    /// <summary>The music is no louder while it records.</summary>
    public float maxBgSoundVolume;

    [Field] SceneObject m_voIP = null!;
    [Field] Label m_recTime = null!;

    /// <summary>Where each file that is being uploaded goes: the page may show something else by then.</summary>
    readonly Dictionary<string, (ChatChannel_Type Channel, string Partner)> _uploads = [];

    (ChatChannel_Type Channel, string Partner) _receiver;
    double m_time;
    int _secondsShown;

    static VoiceChatManager Voice => VoiceChatManager.instance;

    double Elapsed => Clock.Real - m_time;

    protected override void OnCreated()
    {
        Ui.Listen(Owner).Press.Add((_, isDown) => Press(isDown));
        ListenAlways(() => ref EventDeleManager.instance.voiceChatInfo, OutRecResult);
    }

    /// <summary>
    /// Hiding the page in mid-recording discards the recording and restores the music.
    /// </summary>
    protected override void OnDisabled()
    {
        if (m_voIP.Active)
            VoIPRecResult(sends: false);
    }

    protected override void OnFrame()
    {
        if (!m_voIP.Active)
            return;
        // The manager can end a recording by itself, as at a login; `Release` then closes the
        // display and sends nothing. With a maximum of 10 the countdown runs from 9 in the first
        // second to 0 in the last.
        if (Elapsed >= m_recMaxTime || !Voice.isRecoring)
            Release();
        else if ((int)m_recMaxTime - 1 - (int)Elapsed is var left && left != _secondsShown)
            m_recTime.Text = $"{_secondsShown = left}";
    }

    /// <summary>
    /// A release after a refused start, or after the limit has ended the recording, finds `m_voIP`
    /// inactive and does nothing.
    /// </summary>
    void Press(bool isDown)
    {
        if (isDown)
            VoIPRecStart();
        else if (m_voIP.Active && Owner.ActiveInScene)
            Release();
    }

    void VoIPRecStart()
    {
        var page = Owner.Above<ChatPage>()!;
        if (!ChatFacts.CheckMap() || Voice.isRecoring || !Voice.CheckOutsideRoom()
            || !ChatFacts.Now(page.Partner is not null).Check(page.Channel, ChatLevelGates.Rebirth))
            return;
        if (Voice.StartRecording() is not 0 and var code)
        {
            UIMessageNew.AddString($"录音失败,错误码{code}");
            if (code == (int)VoiceCode.NoMicrophone)
                UIMessageNew.AddString("没有可用的麦克风");
            return;
        }
        // Taken at the start, so turning to another channel while speaking does not redirect the
        // message.
        _receiver = (page.Channel, page.Partner?.name ?? "");
        m_time = Clock.Real;
        _secondsShown = -1;
        m_voIP.Active = true;
        // Must follow `StartRecording`, which stops a message that is playing and thereby sets the
        // music back to full volume.
        AudioPlayHelper.SetMusicVol(Math.Min(LocallySaveFile.instance.SoundVolume, maxBgSoundVolume));
    }

    void Release()
    {
        // A hold of 0.6 seconds is too short and one of 10 too long by default; both give a tip
        // and are discarded.
        string? refusal = Elapsed < LeastSeconds ? string.Format(Helpers.Language(TooShortText), LeastSeconds)
            : Elapsed >= m_recMaxTime ? string.Format(Helpers.Language(TooLongText), m_recMaxTime)
            : null;
        if (refusal is not null)
            UIMessageNew.AddString(refusal);
        VoIPRecResult(sends: refusal is null && Voice.isRecoring);
    }

    void VoIPRecResult(bool sends)
    {
        m_voIP.Active = false;
        AudioPlayHelper.SetMusicVol(LocallySaveFile.instance.SoundVolume);
        if (sends)
            _uploads[Voice.StopRecording()] = _receiver;
        else
            Voice.CancleRecording();
    }

    void OutRecResult(VoiceChatInfo file)
    {
        // Paths that this button did not file are ignored, and removing the entry keeps a message
        // from being sent twice.
        if (_uploads.Remove(file.filePath, out var receiver))
            GatewayClient.Inst.Send(receiver.Channel == ChatChannel_Type.Private
                ? new c2gs_chat_private_by_name { recver_name = receiver.Partner, msg = file.Reference, voice = (int)ChatKind.Voice }
                : new c2gs_chat { channel_id = (int)receiver.Channel, msg = file.Reference, voice = (int)ChatKind.Voice });
    }
}

/// <summary>The buttons that join and leave the team's voice room. On the team channel they take the place of the switches.</summary>
public sealed class TeamRoom : Component
{
    [Field] SceneObject roomObj = null!, joinTrans = null!, quitTrans = null!, togsObj = null!;

    static TeamManager Store => TeamManager.instance;

    public void ShowObj()
    {
        roomObj.Active = Store.m_isCreate && SMSManager.instance.showChannel == ChatChannel_Type.Team;
        togsObj.Active = !roomObj.Active;
        quitTrans.Active = Store.isInVoiceRoom;
        joinTrans.Active = !Store.isInVoiceRoom;
    }

    protected override void OnEnabled()
    {
        // Raised on entering and on leaving the room, and also when a join fails.
        Listen(GEM.instance, GameEventEnum.JoinVoiceRoom, ShowObj);
        Listen(UIEventEnum.TeamChanged, ShowObj);
        ShowObj();
    }

    void OnClickRoom()
    {
        // Leaving is tested first, so it works even when the team no longer exists.
        if (Store.isInVoiceRoom)
            VoiceChatManager.instance.QuitTeamRoom();
        else if (Store.m_isCreate)
            VoiceChatManager.instance.JoinTeamRoom($"{Store.m_teamID}");
    }
}
