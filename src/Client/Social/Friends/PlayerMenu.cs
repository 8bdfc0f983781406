namespace Willowgate;

/// <summary>One thing that can be done with a player. Without `When` it is always offered.</summary>
public sealed record PlayerMenuEntry(string Text, Action<FriendData> Run, Func<FriendData, bool>? When = null)
{
    public bool IsOfferedFor(FriendData player) => When?.Invoke(player) != false;
}

/// <summary>Menus of what can be done with another player. A menu is a list of entries, and acts on the player that it was opened for. It
/// closes when none of them is offered any more.</summary>
public static class PlayerMenu
{
    /// <summary>Language ids of captions.</summary>
    public const int ChatText = 10124, SeeText = 10125, AddFriendText = 80016, InviteText = 80018;

    /// <summary>The lower edge of a full window's content; the upper one is as far from the middle.</summary>
    const float LowestY = -374;

    /// <summary>From the middle of a clicked button to a menu above it.</summary>
    const float AboveClicked = 50;

    public static PlayerMenuEntry Chat() => new(Helpers.Language(ChatText), Helpers.PrivateChat);

    /// <summary>Closing the chat leads back to the window of that name.</summary>
    public static PlayerMenuEntry ChatFrom(string window, int text = ChatText) => new(Helpers.Language(text), player =>
    {
        Helpers.PrivateChat(player);
        UIManager.instance.PushRelevan(nameof(UISocialSystem), window);
    });

    public static PlayerMenuEntry See(BeforeSee_Type from) =>
        new(Helpers.Language(SeeText), player => Helpers.SeePlayer(player.friendId, from));

    /// <summary>Not offered for a friend, nor for one whose own request waits.</summary>
    public static PlayerMenuEntry AddFriend(int text = AddFriendText) => new(Helpers.Language(text), Befriend,
        static player => player.option != Friend_Option_Type.Validate && !FriendManager.instance.HaveFriend(player.friendId));

    /// <summary>Not offered for a team mate.</summary>
    public static PlayerMenuEntry Invite(int text = InviteText) =>
        new(Helpers.Language(text), InviteToTeam, static player =>
            !(TeamManager.instance.m_isCreate && TeamManager.instance.HaveID(player.friendId)));

    /// <summary>The four buttons of a name in the chat, and of the target's frame.</summary>
    public static PlayerMenuEntry[] Usual(BeforeSee_Type from) =>
    [
        new("查看", player => Helpers.SeePlayer(player.friendId, from)),
        new("组队", InviteToTeam),
        new("加好友", Befriend),
        new("私聊", Helpers.PrivateChat),
    ];

    /// <summary>The entries of a player in a list: they go with his row.</summary>
    public static IEnumerable<PlayerMenuEntry> WhileListed(Func<long, bool> isListed, params IEnumerable<PlayerMenuEntry> entries) =>
        entries.Select(entry => entry with { When = player => isListed(player.friendId) && entry.IsOfferedFor(player) });

    /// <summary>Fills and opens a `Shared/Menu` that lies directly in its window.</summary>
    public static void Show(Menu menu, SceneObject at, FriendData player, params IEnumerable<PlayerMenuEntry> entries)
    {
        var offered = Offered(player, entries);
        menu.Clear();
        foreach (var entry in offered)
            menu.AddItem(entry.Text, _ => entry.Run(player));
        menu.StaysWhile = () => OffersAny(offered, player);
        menu.Show();
        Place(menu.Owner, at, menu.m_background?.Height ?? 0);
    }

    /// <summary>Opens the button list; nothing when no entry is offered.</summary>
    public static void ShowButtons(SceneObject at, FriendData player, params IEnumerable<PlayerMenuEntry> entries)
    {
        if (Offered(player, entries) is not [_, ..] offered)
            return;
        var list = UIManager.instance.OpenUI<UIButtonList>();
        Place(list.Owner, at, offered.Length * UIButtonListControl.Pitch);
        list.SetButtons([.. offered.Select(entry => entry.Text)], [.. offered.Select(Action (entry) => () => entry.Run(player))]);
        list.StaysWhile = () => OffersAny(offered, player);
    }

    static PlayerMenuEntry[] Offered(FriendData player, IEnumerable<PlayerMenuEntry> entries) =>
        [.. entries.Where(entry => entry.IsOfferedFor(player))];

    /// <summary>Asked each frame.</summary>
    static bool OffersAny(PlayerMenuEntry[] entries, FriendData player)
    {
        foreach (var entry in entries)
            if (entry.IsOfferedFor(player))
                return true;
        return false;
    }

    /// <summary>Below the middle of what was clicked, or above it where there is no room: the
    /// pointer must not be on the last entry.</summary>
    static void Place(SceneObject menu, SceneObject at, float height)
    {
        menu.WorldPosition = at.WorldPosition;
        if (menu.Position.Y < LowestY + height)
            menu.Position = menu.Position with { Y = Math.Min(menu.Position.Y + height + AboveClicked, -LowestY) };
    }

    static void Befriend(FriendData player) => FriendManager.instance.AddFriend(player.friendId);
    static void InviteToTeam(FriendData player) => FriendManager.instance.Team(player.friendId);
}
