namespace Willowgate.PracticeServer;

sealed class ChatFeature : IServerFeature
{
    const int LongestText = 600, StampLength = 10, NeverLinked = 1, NoHornText = 760012, ChatterSeconds = 20;
    const int SystemChannel = 4, MaxFlood = 1000;
    const string Welcome = "欢迎来到青柳镇！点击这里聊天。";

    enum Channel { World = 2, Cross = 3, Guild = 4, Horn = 7, Team = 16, Nearby = 32 }

    static readonly string[] s_chatter =
    [
        "荒骨原的首领快刷新了，来几个帮手 @2@", "收星辰宝石，价钱好商量", "青柳会招人，每晚一起打首领 @0@", "武器终于上十星了 @1@@1@", "有没有道士带一带，药快喝完了 @5@",
        "渡口的柳树今天真好看", "刚才谁在沙场偷袭我 @6@", "新人求问，小飞鞋在哪里买？",
    ];

    static readonly string[] s_answers = ["在的，什么事？@0@", "好啊，等我交完这个任务", "哈哈，说得是 @1@"];

    /// <summary>The items that were shown in the chat, by instance id, also those that the role no longer has.</summary>
    readonly Dictionary<long, item_info> _linked = [];

    /// <summary>The main screen shows only the lines that come once it is there.</summary>
    readonly HashSet<Session> _awaitingWelcome = [];
    int _lines, _answers;

    public void Register(Server server)
    {
        server.On<c2gs_chat>(Say);
        server.On<c2gs_chat_private_by_name>(Whisper);
        server.Reply<c2gs_get_item_info, gs2c_item_info>((_, request) =>
            _linked.TryGetValue(request.item_id, out var item) ? new() { item = item } : new() { ret_code = NeverLinked });
        server.Furnishing += static (session, sample) => session.Give(new Goods(HornItem, sample == SampleRole.New ? 0 : 5));
        server.Entering += (session, _) => _awaitingWelcome.Add(session);
        server.Arrived += session =>
        {
            if (_awaitingWelcome.Remove(session))
                Announce(session, SystemChannel, [Welcome]);
        };

        // Tests and pictures must not depend on when somebody happens to speak.
        if (!server.IsClockByHand)
            server.Every(ChatterSeconds, () => Array.ForEach([.. server.Playing], session => Chatter(session, "")));
        RegisterCommands(server);
    }

    static int HornItem => GlobalVariableDefManager.GetDataByID(1)?.m_hornId ?? 0;

    /// <summary>A neighbour's private line, unless he is on the blacklist.</summary>
    internal static void WhisperFrom(Session session, Neighbour sender, string text, int voice = 0)
    {
        var cell = session.CellOf(sender);
        if (!session.Of<Contacts>().Blacklist.Contains(sender))
            session.Send(new gs2c_chat_private_to_recver
            {
                sender_id = sender.Id, sender_name = sender.Name, level = sender.Level, career = sender.Career, vip = sender.Vip,
                sex = sender.Sex, msg = text, voice = voice, pos_x = Ground.Wire(cell.X), pos_y = Ground.Wire(cell.Z),
            });
    }

    void RegisterCommands(Server server)
    {
        server.Command("say", "another player speaks on a channel", static (Session session, Channel channel, string name, string[] text) =>
            SayFrom(session, session.NeighbourNamed(name), channel, string.Join(' ', text)));
        server.Command("horn", "another player blows a horn", static (Session session, string name, string[] text) =>
            SayFrom(session, session.NeighbourNamed(name), Channel.Horn, string.Join(' ', text)));
        server.Command("whisper", "another player writes in private", static (Session session, string name, string[] text) =>
            WhisperFrom(session, session.NeighbourNamed(name), string.Join(' ', text)));
        server.Command("flood", "so many numbered lines on the world channel", (Session session, int lines) =>
        {
            CommandException.ThrowIfOutside(lines, 1, MaxFlood);
            for (int line = 1; line <= lines; line++)
                Chatter(session, $" #{line}");
        });
        server.Command("announce", "a system message of a display type: a text, or the code of a row", Announce);
    }

    void Say(Session session, c2gs_chat request)
    {
        if (GmButtonDefManager.data.Values.Any(button => button.m_gmdes == request.msg))
        {
            if (!session.Server.TryCommand(request.msg.TrimStart('@'), out string error))
                session.Tip(error);
            return;
        }
        var channel = (Channel)request.channel_id;
        var role = session.Of<Role>();
        if (RefusalOf(session, channel, request.msg) is { } refusal)
        {
            session.Tip(refusal);
            return;
        }
        if (channel == Channel.Horn && !session.TryPay(new Goods(HornItem)))
        {
            session.Send(new gs2c_chat_system { display_type = 1, args = { new chat_system { language_id = NoHornText } } });
            return;
        }
        KeepLinked(session, request.item_id);
        var place = session.Of<RoleLocation>();
        var line = new gs2c_chat
        {
            channel_id = request.channel_id, sender_id = role.Id, sender_name = role.Name, level = role.Level, career = role.Career,
            sex = role.Sex, vip = (int)role.Progress[Property_Type.VipLevel], leaguename = role.Guild, msg = request.msg,
            voice = request.voice, pos_x = Ground.Wire(place.At.X), pos_y = Ground.Wire(place.At.Z),
        };
        foreach (var listener in session.Server.Playing)
            if (channel switch
            {
                Channel.Team => listener == session,
                Channel.Guild => listener.Of<Role>().Guild == role.Guild,
                Channel.Nearby => listener.Of<RoleLocation>().Map == place.Map,
                _ => true,
            })
                listener.Send(line);
    }

    static string? RefusalOf(Session session, Channel channel, string text) => channel switch
    {
        _ when !Enum.IsDefined(channel) => "不能在这个频道发言",
        _ when text.Length > LongestText => "消息太长了",
        Channel.Team when session.Of<Teams>().Own is null => "你还没有队伍",
        Channel.Guild when session.Of<Role>().Guild.Length == 0 => "你还没有帮会",
        Channel.Horn when text.Length <= StampLength => "请输入喇叭的内容",
        _ => null,
    };

    void Whisper(Session session, c2gs_chat_private_by_name request)
    {
        var partner = session.Server.Neighbours.Find(request.recver_name);
        if (partner is null || !session.Of<Contacts>().IsOnline(partner) || session.Refusal != 0)
        {
            session.Send(new gs2c_chat_private_to_sender
            {
                ret_code = session.Refusal != 0 ? session.Refusal : (int)PrivateChatResult.PartnerAway,
                recver_name = request.recver_name, msg = "",
            });
            return;
        }
        KeepLinked(session, request.item_id);
        var cell = session.Of<RoleLocation>().At;
        session.Send(new gs2c_chat_private_to_sender
        {
            recver_id = partner.Id, recver_name = partner.Name, level = partner.Level, career = partner.Career, vip = partner.Vip,
            sex = partner.Sex, msg = request.msg, voice = request.voice, pos_x = Ground.Wire(cell.X), pos_y = Ground.Wire(cell.Z),
        });
        string? echo = request.voice == (int)ChatKind.Voice ? session.Server.Shared<VoiceFiles>().CopyOf(request.msg) : null;
        session.Server.Neighbours.Ask(session, (asker, _) =>
            WhisperFrom(asker, partner, echo ?? s_answers[_answers++ % s_answers.Length], echo is null ? 0 : (int)ChatKind.Voice));
    }

    void KeepLinked(Session session, long id)
    {
        if ((session.Of<Bag>().Find(id) ?? session.Of<WornItems>().Find(id)) is { } item)
            _linked[id] = item;
    }

    void Chatter(Session session, string ending)
    {
        const int Speakers = 17, Stride = 5;
        SayFrom(session, session.Server.Neighbours[_lines * Stride % Speakers], Channel.World,
            s_chatter[_lines++ % s_chatter.Length] + ending);
    }

    static void SayFrom(Session session, Neighbour sender, Channel channel, string text)
    {
        var cell = session.CellOf(sender);
        if (!session.Of<Contacts>().Blacklist.Contains(sender))
            session.Send(new gs2c_chat
            {
                channel_id = (int)channel, sender_id = sender.Id, sender_name = sender.Name, level = sender.Level, career = sender.Career,
                vip = sender.Vip, sex = sender.Sex, leaguename = sender.Guild, msg = text, pos_x = Ground.Wire(cell.X),
                pos_y = Ground.Wire(cell.Z),
            });
    }

    /// <summary>A code gets sample arguments.</summary>
    static void Announce(Session session, int type, string[] text)
    {
        var message = new gs2c_chat_system { display_type = type };
        var (first, second) = (session.Server.Neighbours[1], session.Server.Neighbours[3]);
        if (text is [var word] && int.TryParse(word, out int code))
            message.code = code;
        message.args.AddRange((message.code == 0 ? null : System_stringDefManager.GetDataByID(message.code)?.m_languageID) switch
        {
            null => [Text(string.Join(' ', text))],
            (int)SystemText.Kill => [Text(first.Name), Text(second.Name), Text("沙场"), Text(""), Text($"{first.Id};{second.Id}")],
            (int)SystemText.Drop =>
                [Text(first.Name), Text("荒骨原"), Text("(42,37)"), new() { language_id = 30001 }, new() { language_id = Flight.Shoe },
                    Text($"{first.Id}")],
            _ => [Text(first.Name), Text("10")],
        });
        session.Send(message);

        static chat_system Text(string text) => new() { common_str = text };
    }
}
