/*
 * Plays the chat to moments worth a picture: the full window, an empty one, a private talk,
 * contacts, banners and a voice message. Most scenes enter the game, fill the chat with commands
 * and then press widgets by path. `Talk` does the entering and filling for those that need a
 * history, so it must come before they open a window.
 */
namespace Willowgate.Gallery;

static class ChatScenes
{
    const string Window = "UISocialSystem/";

    [Scene("chat")]
    static void Full(Driver game)
    {
        Talk(game);
        game.Open<UISocialSystem>();
        game.Type(Window + "m_input", "有人一起去打首领吗@2@");
        game.Press(Window + "position");
        game.Press(Window + "send");
        game.Press(Window + "emoji");
    }

    [Scene("chat-empty")]
    static void Empty(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Open<UISocialSystem>();
        game.Press(Window + "horn");
    }

    [Scene("chat-private")]
    static void Private(Driver game)
    {
        Talk(game);
        game.Command("voice 小满 今晚八点，渡口见");
        game.Command("voice 小满 别忘了带药");
        game.Open<UISocialSystem>();
        game.Press(Window + "recent/小满");
        game.Press(Window + "转文字");
        // One second of silence stands in for a recording, and must be set before the button goes
        // down. The button isn't released, so the picture shows it held.
        Microphone.Substitute = Sound.FromSamples(new float[Microphone.Rate], Microphone.Rate);
        game.PressDown(Window + "talk");
        game.Wait(1.5);
    }

    [Scene("chat-contacts")]
    static void Contacts(Driver game)
    {
        game.Enter();
        game.Open<UISocialSystem>();
        game.Press(Window + "contacts");
        game.Press(Window + "personCheck/白芷");
    }

    [Scene("chat-banners")]
    static void Banners(Driver game)
    {
        Talk(game);
        game.Command("announce 2 60003");
        game.Wait(4);
        game.Command("horn 楚天阔 听涛阁今晚攻城，有志者速来！@7@");
        game.Command("announce 3 60004");
    }

    [Scene("chat-voice-horn")]
    static void VoiceHorn(Driver game)
    {
        game.Enter();
        HornData.instance.Push(new(ChatChannel_Type.Horn, "file,file.data,4") { id = 1, name = "楚天阔", voice = true });
        game.Open<UIHorn>();
    }

    [Scene("chat-friend-page")]
    static void PrivatePage(Driver game)
    {
        Talk(game);
        // The lookup throws if 小满 is missing; the whisper in `Talk` is there to provide the entry.
        FriendScenes.ShowPage<FriendChat>(game, "私聊").StartChat(FriendManager.instance.recent["小满"]);
        game.Settle();
    }

    static void Talk(Driver game)
    {
        game.Enter();
        foreach (string line in (string[])["flood 7", "announce 10 60002", "whisper 小满 在吗？带我去一趟荒骨原吧 @9@", "whisper 白芷 你好", "say nearby 半夏 借过借过"])
            game.Command(line);
    }
}
