namespace Willowgate;

/// <summary>The friend window's dialog that asks for a friend's name. A template may add a plain list of friends with a menu.</summary>
public sealed class FriendList : UIControl
{
    const int InviteText = 10127;

    [Field] TextField m_input = null!;
    [Field] FriendListItem? row = null;
    [Field] Menu? m_menu = null;

    IReadOnlyList<FriendData> _friends = [];
    long _selectedId;

    public void Init(IReadOnlyList<FriendData> friends)
    {
        _friends = friends;
        Draw();
    }

    public void UpdateFriend(Friend_Option_Type option, long id)
    {
        if (FriendManager.Get(_friends, id) is not null)
            Draw();
    }

    public void Select(FriendListItem clicked)
    {
        _selectedId = clicked.data.friendId;
        Draw();
    }

    public void FriendClick(FriendListItem clicked)
    {
        Select(clicked);
        if (m_menu is not null)
            PlayerMenu.Show(m_menu, clicked.Owner, clicked.data, PlayerMenu.Chat(), PlayerMenu.Invite(InviteText),
                FriendDialogs.DeleteEntry);
    }

    void Draw()
    {
        if (row is not null)
            Rows.Fill(row, _friends, (row, friend) => row.Init(friend, friend.friendId == _selectedId));
    }

    void MakeFriendOnClick()
    {
        FriendManager.instance.AddFriendByName(m_input.Value);
        m_input.Value = "";
        Hide();
    }
}

/// <summary>A row of the plain list of friends.</summary>
public sealed class FriendListItem : UIControl
{
    const int LevelText = 80004, NormalGround = 3, SelectedGround = 4;

    [Field] Sprite m_carrer = null!;
    [Field] Label m_name = null!, m_level = null!, m_onLineState = null!;

    /// <summary>The pictures of the three careers, then the two grounds.</summary>
    [Field] SpriteArray m_array = null!;

    [Own] public FriendData data { get; private set; } = null!;

    public void Init(FriendData friend, bool isSelected)
    {
        data = friend;
        Owner.Get<Sprite>()!.Picture = m_array.array[isSelected ? SelectedGround : NormalGround];
        m_carrer.Picture = (int)friend.m_career is >= 1 and <= 3 and var career ? m_array.array[career - 1] : "";
        m_name.Text = friend.name;
        m_level.Text = string.Format(Helpers.Language(LevelText), friend.level);
        m_onLineState.Text = FriendItem.OnlineState(friend);
    }

    void OperationOnClick() => Owner.Above<FriendList>()!.FriendClick(this);

    void SeeOnClick()
    {
        Owner.Above<FriendList>()!.Select(this);
        FriendManager.instance.See(data.friendId);
    }
}
