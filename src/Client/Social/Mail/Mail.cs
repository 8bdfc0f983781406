namespace Willowgate;

/// <summary>The mail page of the social window: the list, and the selected mail beside it.</summary>
public sealed class Mail : PanelBase
{
    /// <summary>The capacity is only shown; the server may send more.</summary>
    const int Capacity = 48;
    internal const int OpenOperation = 1;
    const int DeleteOperation = 2;
    const int TakeSound = 4022, ItemsKeptText = 10090080;

    [Field] MailItem row = null!;
    [Field] ScrollView listScroll = null!;
    [Field] SceneObject empty = null!;
    [Field] Label countLab = null!;
    [Field] Label unreadCount = null!;
    [Field] Label unGetCount = null!;
    [Field] Button m_button = null!;
    [Field] MailPane m_information = null!;

    long? _selectedId;
    DelayedCall? _clock;

    static IReadOnlyList<MailItemData> Mails => MailManager.instance.data;

    MailItemData? Selected => _selectedId is { } id ? MailManager.instance.Find(id) : null;

    public static void GetEmailReward(int operation, long id) =>
        GatewayClient.Inst.Send(new c2gs_mail_op { op_type = operation, mail_id = id });

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.MailsChanged, OnMailsChanged);
        Listen(UIEventEnum.Reconnected, () =>
        {
            if (Selected is { } mail)
                Select(mail);
        });
        _clock = Every(1, 1, DrawTimeLeft, real: true);
        _selectedId = null;
        listScroll.ToStart();
        Draw();
    }

    protected override void OnDisabled() => _clock?.Cancel();

    /// <summary>"Take all" is answered with a message for each mail; the page is drawn once for all that come in a frame.</summary>
    void OnMailsChanged() => RedrawLate(Draw);

    void Draw()
    {
        if (Selected is null && Mails.Count > 0)
            Select(Mails[0]);
        Rows.Fill(row, Mails, (row, mail) => row.Init(mail, mail.mailId == _selectedId));
        row.Owner.Parent!.Get<Grid>()!.Layout();
        listScroll.Restrict(atOnce: true);
        empty.Active = Mails.Count == 0;

        int waiting = Mails.Count(mail => mail.HasWaitingItems);
        countLab.Text = $"{Mails.Count}/{Capacity}";
        unreadCount.Text = $"{Mails.Count(mail => mail.IsUnread)}";
        unGetCount.Text = $"{waiting}";
        m_button.Usable = waiting > 0;

        // An unread mail shows only when the server has opened it.
        m_information.Show(Selected is { IsUnread: false } opened ? opened : null);
    }

    void DrawTimeLeft()
    {
        for (int i = 0; i < Mails.Count; i++)
            Rows.Take(row, i).DrawTimeLeft();
        m_information.DrawTimeLeft();
    }

    void Select(MailItemData mail)
    {
        _selectedId = mail.mailId;
        if (mail.IsUnread)
            GetEmailReward(OpenOperation, mail.mailId);
    }

    internal void MailOnClick(MailItem clicked)
    {
        if (clicked.data is not { isDelete: false } mail)
            return;
        Select(mail);
        Draw();
    }

    void ReceiveOnClick()
    {
        if (Selected is { } mail)
            Take([mail]);
    }

    void ReceivesOnClick() => Take([.. Mails.Where(mail => mail.HasWaitingItems).Reverse()]);

    void Take(MailItemData[] mails)
    {
        if (mails.Length == 0)
            return;
        var request = new c2gs_get_mail_items();
        request.mail_ids.AddRange(mails.Select(mail => mail.mailId));
        if (GatewayClient.Inst.Send(request))
            AudioPlayHelper.PlaySFX(TakeSound);
    }

    void DeleteOnClick()
    {
        if (Selected is { } mail)
            GetEmailReward(DeleteOperation, mail.mailId);
    }

    void DeleteReadOnClick()
    {
        MailItemData[] finished = [.. Mails.Where(mail => mail.IsFinished).Reverse()];
        foreach (var mail in finished)
            GetEmailReward(DeleteOperation, mail.mailId);
        if (Mails.Any(mail => mail.HasWaitingItems))
            UIMessageNew.AddString(Helpers.Language(ItemsKeptText));
        else if (finished.Length == 0)
            UIMessageNew.AddString("没有可以删除的邮件");
    }
}
