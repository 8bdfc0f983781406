namespace Willowgate;

/// <summary>Two compact lists of contacts. In the first, a dot marks unread messages; a contact without a name
/// stands for the friend requests.</summary>
public sealed class FriendMinList : UIControl
{
    [Field] FriendItem row = null!, row2 = null!;
    [Field] ScrollView m_panel = null!, m_panel2 = null!;
    [Field] SceneObject m_show1 = null!, m_show2 = null!, m_reminder0 = null!, m_reminder = null!;

    IReadOnlyList<FriendData> _contacts = [];
    FriendData? m_select;

    public void Init(IReadOnlyList<FriendData> contacts)
    {
        _contacts = [.. contacts];
        m_panel.ToStart();
        Draw();
    }

    public void Init2(IReadOnlyList<FriendData> contacts)
    {
        m_panel2.ToStart();
        Rows.Fill(row2, contacts, static (row, contact) =>
        {
            row.Init(contact);
            row.Reminder(false);
        });
    }

    /// <summary>The row of that player among the first `count`, or else the first row.</summary>
    public FriendItem? Get(long id, int count) => Math.Min(count, _contacts.Count) is > 0 and var rows
        ? Rows.Take(row, Enumerable.Range(0, rows).FirstOrDefault(index => _contacts[index].friendId == id))
        : null;

    /// <summary>What is selected counts as read.</summary>
    public void Select(int index)
    {
        if (_contacts.ElementAtOrDefault(index) is not { } contact)
            return;
        m_select = contact;
        if (contact.name.Length == 0)
            FriendManager.instance.isExistNewValidate = false;
        Draw();
    }

    public void SelectItem(int index)
    {
        if (index < 0 || index >= _contacts.Count)
            return;
        var chosen = Rows.Take(row, index);
        chosen.SetSelected(true);
        EventDeleManager.instance.friendItemEvent?.Invoke(chosen);
    }

    public void Show1(bool isShown) => m_show1.Active = isShown;
    public void Show2(bool isShown) => m_show2.Active = isShown;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.FriendRequestsChanged, Draw);
        Listen(UIEventEnum.PartnerMessageStored, Draw);
        Listen(UIEventEnum.ConversationRead, Draw);
        Draw();
    }

    void Draw()
    {
        if (m_select is not null)
            SMSManager.instance.privateData.GetValueOrDefault(m_select.name)?.isNew = false;
        Rows.Fill(row, _contacts, (row, contact) =>
        {
            row.Init(contact);
            row.SetSelected(contact == m_select);
            if (contact.name.Length == 0)
                row.Reminder(FriendManager.instance.isExistNewValidate);
        });
        m_reminder0.Active = m_reminder.Active = FriendManager.instance.HasNews;
    }

    void BackToOnClick() => FriendOption.Select(Friend_Option_Type.Validate);
}
