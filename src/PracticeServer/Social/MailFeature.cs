namespace Willowgate.PracticeServer;

/// <summary>A role's mails.</summary>
public sealed class Mailbox : RoleState
{
    public const int Unread = 0, Read = 1, ItemsWaiting = 2, ItemsTaken = 3;

    const int KeptSeconds = 15 * 24 * 3600;

    readonly List<mail_info> _mails = [];

    /// <summary>The item of a mail that is more than its id and count, by the mail's id.</summary>
    readonly Dictionary<long, item_info> _pieces = [];
    long _lastId;

    public IReadOnlyList<mail_info> Mails => _mails;

    public static bool HasWaitingItems(mail_info mail) => mail.items.Count > 0 && mail.read_state != ItemsTaken;

    public mail_info? Find(long id) => _mails.Find(mail => mail.id == id);

    public void Remove(mail_info mail) => _mails.Remove(mail);

    /// <summary>False where the bag has no room.</summary>
    public bool TryTakeItems(mail_info mail)
    {
        bool isTaken = _pieces.TryGetValue(mail.id, out var piece)
            ? Session.Give(piece)
            : Session.Give(mail.items.Select(item => new Goods(item.item_data_id, item.num, item.bind)));
        if (isTaken)
        {
            _pieces.Remove(mail.id);
            mail.read_state = ItemsTaken;
        }
        return isTaken;
    }

    public mail_info Deliver(string sender, string title, string body, IEnumerable<Goods> items)
    {
        int now = Session.Server.NowSeconds;
        var mail = new mail_info
        {
            id = ++_lastId, send_name = sender, title = title, content = body, send_time = now,
            expire_time = now + KeptSeconds
        };
        mail.items.AddRange(items.Select(goods => new mail_item { item_data_id = goods.Id, num = goods.Count, bind = goods.Bind }));
        _mails.Add(mail);
        Send(new gs2c_mail_info { mail = mail });
        return mail;
    }

    /// <summary>The item arrives as it is, with its stars and attributes.</summary>
    public void Deliver(string sender, string title, string body, item_info piece) =>
        _pieces[Deliver(sender, title, body, [new Goods(piece.item_id, piece.count, piece.bind)]).id] = piece;
}

public sealed partial class Session
{
    const string Station = "青柳驿站";

    /// <summary>Sends the role a mail from the system.</summary>
    public void Mail(string title, string body, params IEnumerable<Goods> items) => Of<Mailbox>().Deliver(Station, title, body, items);
    public void Mail(string title, string body, item_info piece) => Of<Mailbox>().Deliver(Station, title, body, piece);

    /// <summary>Gives the rewards, or mails them where the bag has no room.</summary>
    public void GiveOrMail(string title, Goods[] rewards)
    {
        if (!Give(rewards))
            Mail(title, "背包已满，奖励随信奉上。", rewards);
    }
}

sealed class MailFeature : IServerFeature
{
    const int Open = 1;
    const int Minute = 60, Hour = 60 * Minute;

    public void Register(Server server)
    {
        server.Furnishing += Furnish;
        server.Reply<c2gs_init_need, gs2c_all_mails>(AllMails);
        server.Reply<c2gs_mail_op, gs2c_mail_op>(OpenOrDelete, refuse: static (request, _) =>
            new() { op_type = (int)MailResult.DeleteRefused, mail_id = request.mail_id });
        server.On<c2gs_get_mail_items>(TakeItems);
        server.Every(Minute, () => Array.ForEach([.. server.Playing], RemoveExpired));
        server.TimeChanged += RemoveExpired;
        server.Entered += RemoveExpired;
        server.Command("mail", "the hero gets mails, every second one with coins", Post);
    }

    static gs2c_all_mails AllMails(Session session, c2gs_init_need request)
    {
        var reply = new gs2c_all_mails();
        reply.mails.AddRange(session.Of<Mailbox>().Mails);
        return reply;
    }

    static gs2c_mail_op OpenOrDelete(Session session, c2gs_mail_op request)
    {
        var box = session.Of<Mailbox>();
        var mail = box.Find(request.mail_id);
        if (mail is not null && request.op_type == Open)
        {
            if (mail.read_state == Mailbox.Unread)
                mail.read_state = Mailbox.HasWaitingItems(mail) ? Mailbox.ItemsWaiting : Mailbox.Read;
            return new() { op_type = mail.read_state, mail_id = mail.id };
        }
        if (mail is null || Mailbox.HasWaitingItems(mail))
            return new() { op_type = (int)MailResult.DeleteRefused, mail_id = request.mail_id };
        box.Remove(mail);
        return new() { op_type = (int)MailResult.Deleted, mail_id = mail.id };
    }

    static void RemoveExpired(Session session)
    {
        var box = session.Of<Mailbox>();
        foreach (var mail in box.Mails.Where(mail => mail.expire_time <= session.Server.NowSeconds).ToArray())
        {
            box.Remove(mail);
            session.Send(new gs2c_mail_op { op_type = (int)MailResult.Deleted, mail_id = mail.id });
        }
    }

    static void TakeItems(Session session, c2gs_get_mail_items request)
    {
        foreach (long id in request.mail_ids)
        {
            if (session.Of<Mailbox>().Find(id) is not { } mail || !Mailbox.HasWaitingItems(mail))
                continue;
            if (session.Refusal != 0 || !session.Of<Mailbox>().TryTakeItems(mail))
            {
                session.Tip("背包空间不足，附件仍留在邮件中");
                continue;
            }
            session.Send(new gs2c_mail_op { op_type = mail.read_state, mail_id = id });
        }
    }

    static void Post(Session session, int count = 1)
    {
        CommandException.ThrowIfOutside(count, 1, 200);
        for (int number = 1; number <= count; number++)
            session.Mail($"驿站来信 第{number}封", "少侠安好。近来郊野多狼，出镇还请结伴而行。", number % 2 == 0 ? [new Goods(Purse.Coin, 100)] : []);
    }

    static void Furnish(Session session, SampleRole sample)
    {
        if (sample == SampleRole.New)
            return;
        Goods[] arms = [new(10111), new(10112), new(10121), new(10131), new(10212), new(10213), new(10222), new(10233, Bind: 1)];
        Add(96, Mailbox.Read, "青柳镇长", "欢迎来到青柳镇", "少侠远道而来，一路辛苦。\n镇上商铺齐全，若有难处，只管来柳门前寻我。");
        Add(72, Mailbox.ItemsTaken, "青柳驿站", "远行盘缠", "些许盘缠，聊表心意。", new Goods(Purse.Silver, 200));
        Add(48, Mailbox.ItemsWaiting, "铸刃匠", "新打的兵甲", "你订的兵甲都已打好，一共[3C9F85]八件[-]，请清点。", arms);
        Add(24, Mailbox.Unread, "猎户", "郊野狼患", "柳门郊野的狼群又多了起来，苍狼王也出了穴。\n少侠若得空，还请来营地一叙。");
        Add(5, Mailbox.Read, "青柳驿站", "今夜柳下设宴", "酒席已经摆好，得空便来坐坐。").expire_time = session.Server.NowSeconds + 50 * Minute;
        Add(1, Mailbox.Unread, "悬赏官", "剿狼赏金", "少侠为民除害，镇上父老感激不尽。\n赏金随信奉上，请查收。", new Goods(Purse.Coin, 8800));

        mail_info Add(int hoursAgo, int state, string sender, string title, string body, params Goods[] items)
        {
            var mail = session.Of<Mailbox>().Deliver(sender, title, body, items);
            mail.read_state = state;
            mail.send_time -= hoursAgo * Hour;
            mail.expire_time -= hoursAgo * Hour;
            return mail;
        }
    }
}
