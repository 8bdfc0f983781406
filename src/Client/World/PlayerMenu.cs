namespace Willowgate;

/// What the target frame offers to do with another player. Features set their entries in `IFeature.Register`.
public sealed class PlayerMenu : SingleInstance<PlayerMenu>
{
    public Action<GamePlayerInfo>? See, InviteToTeam, AddFriend, PrivateChat;

    /// Those that are set, in the order of the menu.
    public List<(string Caption, Action<GamePlayerInfo> Run)> Entries =>
    [
        .. from entry in new[] { ("查看", See), ("组队", InviteToTeam), ("加好友", AddFriend), ("私聊", PrivateChat) }
           where entry.Item2 is not null
           select (entry.Item1, entry.Item2),
    ];
}
