namespace Willowgate;

/// <summary>The contacts of the chat window: friends, guild members, the blacklist and a search.</summary>
public sealed class ChatFriendList : Component
{
    public enum TogType { friend, functionFriend, blackList, search }

    /// <summary>The parent of the tabs, in the order of `TogType`.</summary>
    [Field] SceneObject togs = null!;
    [Field] ChatFriendItem chatItem = null!;
    [Field] ScrollView listScroll = null!;
    [Field] SceneObject searchPanel = null!;
    [Field] TextField inputName = null!;
    [Field] Label empty = null!;
    [Field] Menu m_menu = null!;

    TogType curType;
    IReadOnlyList<FriendData> _shown = [];

    static FriendManager Store => FriendManager.instance;

    public void ClickHead(FriendData player, SceneObject row) => PlayerMenu.Show(m_menu, row, player, PlayerMenu.WhileListed(IsShown,
        PlayerMenu.Chat(), PlayerMenu.See(BeforeSee_Type.Friend), PlayerMenu.AddFriend(), PlayerMenu.Invite(),
        new("加入黑名单", static contact => Store.AddIntoBlackList(contact.friendId), static contact =>
            !Store.BlackList.ContainsKey(contact.name)),
        new("移出黑名单", static contact => Store.OutIntoBlackList(contact.friendId), static contact =>
            Store.BlackList.ContainsKey(contact.name))));

    protected override void OnStart() => Store.RequestBlackList();

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.Reconnected, Store.RequestBlackList);
        Listen(() => ref EventDeleManager.instance.searchPlayer, GetSearchList);
        Listen(() => ref ChatGuild.instance.MembersArrived, GetGuildMember);
        Listen(() => ref EventDeleManager.instance.FriendAdd, _ => Draw());
        Listen(() => ref EventDeleManager.instance.DeleteFriend, _ => Draw());
        Listen(() => ref EventDeleManager.instance.updateFirendEvent, (_, _) => Draw());
        Listen(UIEventEnum.FriendListArrived, Draw);
        Listen(UIEventEnum.BlackListChanged, Draw);
        if (UIManager.instance.IsReturning)
            Draw();
        else
            ShowFriendList();
    }

    void OnToggleChange()
    {
        curType = Enum.GetValues<TogType>().FirstOrDefault(tab => togs.Child((int)tab).Get<Toggle>()!.Value);
        ShowFriendList();
    }

    void ShowFriendList()
    {
        searchPanel.Active = curType == TogType.search;
        m_menu.Close();
        listScroll.ToStart();
        ShowList(curType switch { TogType.friend => Store.friend, TogType.blackList => Store.BlackList.Values, _ => [] });
        if (curType == TogType.functionFriend && ChatGuild.instance.HasGuild())
            ChatGuild.instance.RequestMembers?.Invoke();
    }

    void GetGuildMember(IReadOnlyList<FriendData> members)
    {
        if (curType == TogType.functionFriend)
            ShowList(members);
    }

    void GetSearchList(FriendData found)
    {
        if (curType != TogType.search)
            return;
        CloseTipPanel();
        ShowList([found]);
    }

    bool IsShown(long id) => FriendManager.Get(_shown, id) is not null;

    void ShowList(IReadOnlyList<FriendData> contacts)
    {
        _shown = contacts;
        Draw();
    }

    void Draw()
    {
        Rows.Fill(chatItem, _shown, static (row, contact) => row.SetData(contact));
        empty.Owner.Active = _shown.Count == 0;
        empty.Text = curType switch
        {
            TogType.friend => "还没有好友",
            TogType.blackList => "黑名单是空的",
            TogType.search => "输入名字，查找玩家",
            _ => ChatGuild.instance.HasGuild() ? "" : Helpers.Language(ChatFacts.NoGuildText),
        };
    }

    void ClickSure() => Store.Search(inputName.Value);

    /// <summary>The search tab brings the box back.</summary>
    void CloseTipPanel() => searchPanel.Active = false;
}

/// <summary>One contact of the chat window.</summary>
public sealed class ChatFriendItem : Component
{
    [Field] Label lvLab = null!;
    [Field] SceneObject intoBlackList = null!, outBlackList = null!;

    FriendData _contact = null!;

    public void SetData(FriendData contact)
    {
        _contact = contact;
        Owner.Get<PlayerColumns>()!.Show(contact);
        lvLab.Text = $"LV:{contact.level}";
        outBlackList.Active = FriendManager.instance.BlackList.ContainsKey(contact.name);
        intoBlackList.Active = !outBlackList.Active;
    }

    void ClickHead() => Owner.Above<ChatFriendList>()!.ClickHead(_contact, Owner);
    void IntoHeimingdan() => FriendManager.instance.AddIntoBlackList(_contact.friendId);
    void OutHeimingdan() => FriendManager.instance.OutIntoBlackList(_contact.friendId);
}
