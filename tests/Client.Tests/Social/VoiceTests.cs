using Willowgate.PracticeServer;

namespace Willowgate.Tests.Social;

public sealed class VoiceTests : InGame
{
    const string Window = "UISocialSystem/", Talk = Window + "talk";
    const int Rate = Microphone.Rate, Pitch = 440;

    static VoiceChatManager Voice => VoiceChatManager.instance;

    static string[] VoiceFiles => Directory.Exists(VoiceChatManager.m_saveFoldPath) ? Directory.GetFiles(VoiceChatManager.m_saveFoldPath) : [];

    int FileRequests => Server.Record.Count("/voice/files");

    /// <summary>By the upward crossings of zero in the middle half.</summary>
    static double PitchOf(float[] samples)
    {
        var middle = samples[(samples.Length / 4)..(samples.Length * 3 / 4)];
        return middle.Zip(middle.Skip(1)).Count(pair => pair.First < 0 && pair.Second >= 0) * (double)Rate / middle.Length;
    }

    void OpenConversation()
    {
        Enter();
        Microphone.Substitute = Sound.FromSamples([.. Enumerable.Range(0, Rate).Select(i => 0.5f * MathF.Sin(MathF.Tau * Pitch * i / Rate))], Rate);
        Helpers.PrivateChat(FriendManager.instance.friend.Single(friend => friend.name == "小满"));
        Settle();
    }

    /// <summary>A socket's bytes are under way without any thread at work, so the hand-moved clock must wait for them.</summary>
    void WaitForTheRoom(Func<bool> condition, double seconds) => Until(() =>
    {
        Thread.Sleep(3);
        return condition();
    }, seconds, "the room");

    [Fact]
    public void A_held_button_sends_one_message_and_the_answer_is_downloaded_once_and_heard()
    {
        Enter();
        LoginFlow.Leave(LoginGoal.Servers, "");
        Until(() => IsOpen<UIRecentServer>() && !LoginFlow.IsRunning);
        var roles = LoginFlow.To(LoginGoal.Roles, new(Server: ServerDataManager.instance.choiceServer));
        Until(() => roles.IsCompleted);
        Assert.Equal(2, Server.Record.Count("/voice/key"));
        OpenConversation();
        Hold(Talk, 0.5);
        Hold(Talk, 10.1);
        Assert.Equal(0, FileRequests);

        PressDown(Talk);
        Wait(2.04);
        Fake.Release();
        App.Step(0);
        Find(Window + "chat").Get<ChatSystem>()!.ChannelOnClick(ChatChannel_Type.World);
        Wait(2);
        var sent = Assert.Single(Sent<c2gs_chat_private_by_name>());
        Assert.Equal(("小满", 1), (sent.recver_name, sent.voice));
        Assert.Matches(@"^\w+,\d+_0\.data,2$", sent.msg);

        Press(Window + "recent/小满");
        var answer = FindAll(Window + "m_list/row").Single(row => !row.Get<SMS>()!.CurData!.self).Child("m_voice")!;
        Press(answer);
        Press(answer);
        Assert.NotNull(Voice.PlayingId);
        Assert.Equal(2, FileRequests);
        float[] heard = Voice.Owner.Get<SoundSource>()!.Sound!.ToSamples(Rate);
        Assert.InRange((double)heard.Length / Rate, 1.9, 2.1);
        Assert.InRange(PitchOf(heard), Pitch - 5, Pitch + 5);
        Until(() => Voice.PlayingId is null, 3);
    }

    [Fact]
    public void Failures_are_told_and_leave_nothing_behind()
    {
        OpenConversation();
        string noise = OnServer(session => session.Server.Shared<VoiceFiles>().Add([.. Enumerable.Range(0, 5000).Select(i => (byte)(i * i / 7))]));
        foreach (string id in (string[])[noise, "../x"])
        {
            Helpers.PlayVoIP(new(ChatChannel_Type.World, $"{id},../../y,1e9") { voice = true });
            Settle();
            Assert.Contains("语音下载失败", Tips, StringComparison.Ordinal);
            Wait(4, frame: 0.2);
        }
        Assert.Empty(VoiceFiles);

        Command("voice 小满 渡口见");
        Command("voice off");
        Press(Window + "转文字");
        Assert.Contains("语音转文字失败", Tips, StringComparison.Ordinal);
        Hold(Talk, 1.5);
        Assert.Contains("语音上传失败", Tips, StringComparison.Ordinal);
        Command("voice on");
        Press(Window + "转文字");
        Assert.Equal("渡口见", Read(Window + "thatSpeechTxt"));

        PressDown(Talk);
        Wait(1.5);
        UIManager.instance.CloseUI<UISocialSystem>();
        Release();
        Assert.False(Voice.isRecoring);
        Open<UISocialSystem>();
        Microphone.Substitute = null;
        Hold(Talk, 0.1);
        Assert.Contains("没有可用的麦克风", Tips, StringComparison.Ordinal);
        Assert.Empty(Sent<c2gs_chat_private_by_name>());
    }

    [Fact]
    public void In_the_room_a_mate_is_heard_and_nothing_is_recorded()
    {
        OpenConversation();
        FriendManager.instance.Team(Server.Neighbours[0].Id);
        Until(() => TeamManager.instance.m_isCreate);
        Open<UISocialSystem>();
        Press(Window + "tabs/Team");
        List<float> heard = [];
        SoundStream.Monitor = block => heard.AddRange(block);
        Find(Window + "joinTrans").Get<Button>()!.OnClick();
        WaitForTheRoom(() => TeamManager.instance.isInVoiceRoom || Tips.Contains("失败", StringComparison.Ordinal), 20);
        Assert.True(TeamManager.instance.isInVoiceRoom, Voice.debugInfo);
        WaitForTheRoom(() => heard.Exists(sample => sample > 0.2f), 20);
        heard.Clear();
        WaitForTheRoom(() => heard.Count > Rate / 2, 1);
        Assert.InRange(PitchOf([.. heard]), Pitch * 0.8, Pitch * 1.1);

        Hold(Talk, 0.1);
        Assert.Contains("不能使用语音消息", Tips, StringComparison.Ordinal);
        Command("team expel");
        Assert.False(TeamManager.instance.isInVoiceRoom);
    }
}
