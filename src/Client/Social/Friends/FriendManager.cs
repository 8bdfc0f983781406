namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>`isExistNewValidate` has changed.</summary>
    public static readonly UIEvent FriendRequestsChanged = new(14003);
    public static readonly UIEvent FriendListArrived = new(14005);
    public static readonly UIEvent BlackListChanged = new(14007);
}

public sealed partial class EventDeleManager
{
    /// <summary>A contact was added to that list, or removed from it.</summary>
    public Action<Friend_Option_Type>? FriendAdd, DeleteFriend;

    /// <summary>The contact with this id has changed in that list.</summary>
    public Action<Friend_Option_Type, long>? updateFirendEvent;
    public Action<FriendData>? searchPlayer;
}

/// <summary>The role's contacts: friends, requests, players in view, enemies, recent chat partners and the blacklist.</summary>
public sealed class FriendManager : RoleStore<FriendManager>
{
    const int AddToBlackList = 1, RemoveFromBlackList = 2, ListBlackList = 3;

    readonly List<FriendData> m_friend = [], m_validate = [], m_nearby = [], m_enemydata = [];
    bool m_init;

    public IReadOnlyList<FriendData> friend => m_friend;

    /// <summary>Friend requests that wait for an answer, the newest first.</summary>
    public IReadOnlyList<FriendData> validate => m_validate;
    public IReadOnlyList<FriendData> nearby => m_nearby;
    public IReadOnlyList<FriendData> enemydata => m_enemydata;

    /// <summary>Private chat partners by name.</summary>
    public OrderedDictionary<string, FriendData> recent { get; } = [];
    public OrderedDictionary<string, FriendData> BlackList { get; } = [];

    /// <summary>When the players in view were last listed, by `Helpers.Time`.</summary>
    public float time { get; set; }
    public Friend_Option_Type mainOption { get; set; } = Friend_Option_Type.Friend;

    public bool isExistNewValidate
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            UIEventManager.instance.OnEvent(UIEventEnum.FriendRequestsChanged);
        }
    }

    public bool HasUnreadPrivateChat => recent.Keys.Any(SMSManager.instance.HasUnreadFrom);

    /// <summary>What the red dots of the friend windows stand for.</summary>
    public bool HasNews => isExistNewValidate || HasUnreadPrivateChat;

    /// <summary>Open menus ask each frame whether their player is still listed.</summary>
    public static FriendData? Get(IReadOnlyList<FriendData>? list, long id)
    {
        for (int i = 0; i < list?.Count; i++)
            if (list[i].friendId == id)
                return list[i];
        return null;
    }

    public bool HaveFriend(long id) => Get(m_friend, id) is not null;
    public bool IsMyEnemy(long id) => Get(m_enemydata, id) is not null;

    public IReadOnlyList<FriendData> ListOf(Friend_Option_Type option) => option switch
    {
        Friend_Option_Type.Friend => m_friend,
        Friend_Option_Type.Validate => m_validate,
        Friend_Option_Type.Nearby => m_nearby,
        Friend_Option_Type.Enemy => m_enemydata,
        _ => [],
    };

    /// <summary>The recent partner of that name; a copy of `contact` becomes one if there is none.</summary>
    public FriendData AddRecent(FriendData contact)
    {
        recent.TryAdd(contact.name, contact.CopyAs(Friend_Option_Type.Recent));
        return recent[contact.name];
    }

    // Requests

    public void FirstRequestInit()
    {
        if (!m_init)
            Ask();
    }

    /// <summary>Again after a lost connection: what has changed meanwhile was not reported.</summary>
    public void Ask() => Send(new c2gs_friend_list());

    public void AddFriend(long id) => Send(new c2gs_add_friend { player_id = id });
    public void AddFriendByName(string name) => Send(new c2gs_add_friend_by_name { name = name });
    public void Search(string name) => Send(new c2gs_search_player { playerName = name });
    public void Respond(long id, bool accepts) => Send(new c2gs_respond_add_friend { player_id = id, respond = accepts ? 1 : 0 });

    /// <summary>The request of one who is a friend already is only dropped.</summary>
    public void Accept(long id)
    {
        if (HaveFriend(id))
            ValidateDelete(id);
        else
            Respond(id, accepts: true);
    }

    /// <summary>Invites the player into the hero's team.</summary>
    public void Team(long id) => Send(new c2gs_invite_team { invitee_id = id });
    public void See(long id) => Helpers.SeePlayer(id, BeforeSee_Type.Friend);

    public void RequestBlackList() => Send(new c2gs_addordelorinitblacklistmember { type = ListBlackList });
    public void AddIntoBlackList(long id) => Send(new c2gs_addordelorinitblacklistmember { type = AddToBlackList, playerId = id });
    public void OutIntoBlackList(long id) => Send(new c2gs_addordelorinitblacklistmember { type = RemoveFromBlackList, playerId = id });

    // What the server tells

    public void Init(gs2c_friend_list message)
    {
        Replace(m_friend, message.friend_list.Select(info => new FriendData(info, Friend_Option_Type.Friend)));
        SortFriends(m_friend);
        bool isAnyNew = message.apply_list.Exists(info => Get(m_validate, info.player_id) is null);
        Replace(m_validate, message.apply_list.Select(info => new FriendData(info, Friend_Option_Type.Validate)));
        // The player may have seen the others.
        isExistNewValidate = isAnyNew || (isExistNewValidate && m_validate.Count > 0);
        // After a lost connection the list comes before the players are in view again.
        if (!m_init)
            NearbyRefresh();
        Replace(m_enemydata, message.army_list.Select(info => new EnemyData(info)));
        OnEnemyAdded(TeamManager.Everybody);
        if (!m_init)
            foreach (string name in recent.Keys.Where(name => !SMSManager.instance.HasUnreadFrom(name)).ToArray())
                recent.Remove(name);
        m_init = true;
        UIEventManager.instance.OnEvent(UIEventEnum.FriendListArrived);
    }

    public void NearbyRefresh()
    {
        Replace(m_nearby, PlayerManager.instance.players.Values.Select(player => FriendData.Of(player.m_info))
            .Where(player => player.friendId != Helpers.PlayerInfo.m_ID));
        SortFriends(m_nearby);
    }

    public void AddFriend(friend_info info)
    {
        Remove(m_friend, info.player_id);
        m_friend.Add(new(info, Friend_Option_Type.Friend));
        SortFriends(m_friend);
        EventDeleManager.instance.FriendAdd?.Invoke(Friend_Option_Type.Friend);
    }

    public void FriendRefresh(gs2c_friend_update message)
    {
        Get(m_friend, message.player_id)?.Update(message.level, message.leaguename, message.camp_id, message.online);
        SortFriends(m_friend);
        EventDeleManager.instance.updateFirendEvent?.Invoke(Friend_Option_Type.Friend, message.player_id);
    }

    public void FriendDelete(long id)
    {
        Remove(m_friend, id);
        EventDeleManager.instance.DeleteFriend?.Invoke(Friend_Option_Type.Friend);
    }

    /// <summary>A second request of the same player keeps its place.</summary>
    public void ValidateRefresh(friend_info info)
    {
        var request = new FriendData(info, Friend_Option_Type.Validate);
        if (m_validate.FindIndex(listed => listed.friendId == info.player_id) is >= 0 and var index)
            m_validate[index] = request;
        else
        {
            m_validate.Insert(0, request);
            if (m_validate.Count > Bounded.MostWaiting)
                m_validate.RemoveAt(m_validate.Count - 1);
            isExistNewValidate = true;
            // Also when the dot of an earlier request is still there, whose reminder went when the window was seen.
            EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Friend, true);
        }
        EventDeleManager.instance.FriendAdd?.Invoke(Friend_Option_Type.Validate);
    }

    public void ValidateDelete(long id)
    {
        Remove(m_validate, id);
        isExistNewValidate = m_validate.Count > 0;
        EventDeleManager.instance.DeleteFriend?.Invoke(Friend_Option_Type.Validate);
    }

    public void AddEnemyData(army_info info)
    {
        Remove(m_enemydata, info.player_id);
        m_enemydata.Add(new EnemyData(info));
        OnEnemyAdded(info.player_id);
    }

    public void UpdateEnemyData(gs2c_army_update message)
    {
        Get(m_enemydata, message.player_id)?.Update(message.level, message.leaguename, message.camp_id, message.online);
        SortEnemies();
        EventDeleManager.instance.updateFirendEvent?.Invoke(Friend_Option_Type.Enemy, message.player_id);
    }

    public void DeleteEnemyData(long id)
    {
        Remove(m_enemydata, id);
        UIEventManager.instance.OnEvent(UIEventEnum.FellowsChanged, id);
        EventDeleManager.instance.DeleteFriend?.Invoke(Friend_Option_Type.Enemy);
    }

    public void GetBlackList(gs2c_initeblacklist message)
    {
        BlackList.Clear();
        message.list.ForEach(Ban);
        UIEventManager.instance.OnEvent(UIEventEnum.BlackListChanged);
    }

    public void UpdateBlackList(gs2c_blacklistupdate message)
    {
        if (message.type == AddToBlackList)
            Ban(message.info);
        else
            BlackList.Remove(message.info.name);
        UIEventManager.instance.OnEvent(UIEventEnum.BlackListChanged);
    }

    void Ban(blacklistinfo info) =>
        BlackList.TryAdd(info.name, new(info.playerId, (CommonEnum.Career_Type)info.career, info.name, info.level,
        info.reinlev, (Online_State_Type)info.onLine, Friend_Option_Type.BlackList, info.leaguename, (CommonEnum.Sex_Type)info.sex));

    void OnEnemyAdded(long id)
    {
        SortEnemies();
        UIEventManager.instance.OnEvent(UIEventEnum.FellowsChanged, id);
        EventDeleManager.instance.FriendAdd?.Invoke(Friend_Option_Type.Enemy);
    }

    void SortEnemies() => Replace(m_enemydata, m_enemydata.OrderByDescending(enemy => enemy.online));

    /// <summary>Online first, then the higher rebirth, then the lower level.</summary>
    static void SortFriends(List<FriendData> list) =>
        Replace(list, list.OrderByDescending(contact => contact.online).ThenByDescending(contact => contact.m_reinLev)
            .ThenBy(contact => contact.level));

    static void Replace(List<FriendData> list, IEnumerable<FriendData> contacts)
    {
        FriendData[] distinct = [.. contacts.DistinctBy(contact => contact.friendId)];
        list.Clear();
        list.AddRange(distinct);
    }

    static void Remove(List<FriendData> list, long id) => list.RemoveAll(contact => contact.friendId == id);
    static void Send(IMessage request) => GatewayClient.Inst.Send(request);
}
