namespace Willowgate;

public enum Mail_State_Type { unread, read, readunget, geted }

public static partial class UIEventEnum
{
    /// <summary>The mailbox has changed in any way; `isExistNewMail` is up to date.</summary>
    public static readonly UIEvent MailsChanged = new(14004);

    /// <summary>A single mail has come.</summary>
    public static readonly UIEvent MailArrived = new(14008);

    /// <summary>The mail with this id has another state.</summary>
    public static readonly UIEvent<long> MailStateChanged = new(14009);

    /// <summary>The mail with this id is gone.</summary>
    public static readonly UIEvent<long> MailDeleted = new(140101);
}

/// <summary>One mail. Its state is always the one that the server sent last.</summary>
public sealed class MailItemData(mail_info data)
{
    public mail_info data { get; } = data;
    public IReadOnlyList<PropData> attachment { get; } =
        [.. data.items.Select(item => new PropData(item.item_data_id, item.num, item.bind))];
    public long mailId => data.id;

    /// <summary>It has left the store.</summary>
    public bool isDelete { get; private set; }

    public Mail_State_Type State => (Mail_State_Type)data.read_state;
    public bool IsUnread => State == Mail_State_Type.unread;
    public bool HasWaitingItems => attachment.Count > 0 && State != Mail_State_Type.geted;

    /// <summary>It is read, and nothing is left to take.</summary>
    public bool IsFinished => State == Mail_State_Type.geted || (State == Mail_State_Type.read && attachment.Count == 0);

    public void Destroy() => isDelete = true;
}

/// <summary>The mails of the role, newest first.</summary>
public sealed class MailManager : RoleStore<MailManager>
{
    readonly List<MailItemData> _mails = [];

    public IReadOnlyList<MailItemData> data => _mails;
    public int Count => _mails.Count;

    /// <summary>At least one mail is unread.</summary>
    public bool isExistNewMail { get; private set; }

    public MailItemData? Find(long id) => _mails.Find(mail => mail.mailId == id);

    public static int Comparison(MailItemData first, MailItemData second) => second.data.send_time.CompareTo(first.data.send_time);

    /// <summary>The server sends the whole box after a login and after a lost connection; a second time replaces it.</summary>
    public void Init(gs2c_all_mails message)
    {
        HashSet<long> known = [.. _mails.Select(mail => mail.mailId)];
        _mails.ForEach(mail => mail.Destroy());
        _mails.Clear();
        _mails.AddRange(message.mails.DistinctBy(mail => mail.id).Select(mail => new MailItemData(mail)));
        _mails.Sort(Comparison);
        CheckIsExistNewMail();
        // The player may have dismissed the reminder of the others.
        if (_mails.Exists(mail => mail.IsUnread && !known.Contains(mail.mailId)))
            RemindOfUnread();
    }

    /// <summary>A mail that comes alone goes to the front whatever its date, in place of one with the same id.</summary>
    public void Add(gs2c_mail_info message)
    {
        if (message.mail is not { } mail)
            return;
        Remove(mail.id);
        _mails.Insert(0, new(mail));
        CheckIsExistNewMail();
        RemindOfUnread();
    }

    public void SetOpenMail(long id, int state)
    {
        Find(id)?.data.read_state = state;
        CheckIsExistNewMail();
    }

    public void DeleteMail(long id)
    {
        Remove(id);
        CheckIsExistNewMail();
    }

    public void CheckIsExistNewMail()
    {
        isExistNewMail = _mails.Exists(mail => mail.IsUnread);
        if (!isExistNewMail)
            RemindOfUnread();
        UIEventManager.instance.OnEvent(UIEventEnum.MailsChanged);
    }

    void Remove(long id)
    {
        if (Find(id) is not { } mail)
            return;
        mail.Destroy();
        _mails.Remove(mail);
    }

    void RemindOfUnread() => EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Mail, isExistNewMail);
}
