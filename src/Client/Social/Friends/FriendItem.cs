using Option = Willowgate.Friend_Option_Type;

namespace Willowgate;

/// <summary>A contact's row. Which buttons it shows depends on the contact's list; a compact row has none.</summary>
public sealed class FriendItem : Component
{
    const int OnlineText = 10054, OfflineText = 10055;
    const float OfflineAlpha = 0.55f;

    [Field] SceneObject m_select = null!, m_reminder = null!;
    [Field] Label m_OnlineLabel = null!;
    [Field] Sprite head = null!;
    [Field] SceneObject? requestButtons = null, m_nearbyApply = null, revengeBtn = null;
    [Field] Toggle? selectToggle = null;

    [Own] public FriendData? data { get; private set; }

    public static string OnlineState(FriendData contact) => Helpers.Language(contact.IsOnline ? OnlineText : OfflineText);

    public void Init(FriendData contact, bool isTicked = false)
    {
        data = contact;
        Owner.Get<PlayerColumns>()!.Show(contact);
        m_OnlineLabel.Text = OnlineState(contact);
        m_OnlineLabel.Alpha = head.Alpha = contact.IsOnline ? 1 : OfflineAlpha;
        requestButtons?.Active = contact.option == Option.Validate;
        selectToggle?.SetQuietly(isTicked);
        m_nearbyApply?.Active = contact.option == Option.Nearby && !FriendManager.instance.HaveFriend(contact.friendId);
        revengeBtn?.Active = contact.option == Option.Enemy;
        Reminder(SMSManager.instance.HasUnreadFrom(contact.name));
    }

    public void SetSelected(bool isSelected) => m_select.Active = isSelected;
    public void Reminder(bool isOn) => m_reminder.Active = isOn;

    void OperationOnClick() => EventDeleManager.instance.friendItemEvent?.Invoke(this);
    void TickOnClick() => Owner.Above<Friend>()!.SetTicked(data!.friendId, selectToggle!.Value);
    void AgreeOnClick() => FriendManager.instance.Accept(data!.friendId);
    void RefuseOnClick() => FriendManager.instance.Respond(data!.friendId, accepts: false);
    void ApplyOnClick() => FriendManager.instance.AddFriend(data!.friendId);
    void Revenge() => FriendDialogs.Revenge(data!, Owner);
}
