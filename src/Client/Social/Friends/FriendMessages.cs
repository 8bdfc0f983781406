namespace Willowgate;

static class FriendMessages
{
    const int EnemyRemovedText = 10064;

    static readonly Dictionary<int, int> s_refusalTexts = new()
    {
        [(int)FriendResult.Unknown] = 760001, [(int)FriendResult.Himself] = 760002, [(int)FriendResult.AlreadyFriends] = 760003,
        [(int)FriendResult.OwnListFull] = 760004, [(int)FriendResult.OtherListFull] = 760005,
        [(int)FriendResult.RefusesRequests] = 760006, [(int)FriendResult.Offline] = 760042,
    };

    static FriendManager Store => FriendManager.instance;

    [MessageHandler]
    static void Processergs2c_friend_list(gs2c_friend_list message) => Store.Init(message);

    [MessageHandler]
    static void Processergs2c_friend_add(gs2c_friend_add message) => Store.AddFriend(message.friend);

    [MessageHandler]
    static void Processergs2c_friend_update(gs2c_friend_update message) => Store.FriendRefresh(message);

    [MessageHandler]
    static void Processergs2c_add_friend(gs2c_add_friend message) => Succeeded(message.ret_code, s_refusalTexts);

    [MessageHandler]
    static void Processergs2c_add_friend_by_name(gs2c_add_friend_by_name message) => Succeeded(message.ret_code, s_refusalTexts);

    [MessageHandler]
    static void Processergs2c_add_friend_to_be_adder(gs2c_add_friend_to_be_adder message) => Store.ValidateRefresh(message.friend);

    [MessageHandler]
    static void Processergs2c_respond_add_friend(gs2c_respond_add_friend message)
    {
        if (Succeeded(message.ret_code, s_refusalTexts))
            Store.ValidateDelete(message.player_id);
    }

    [MessageHandler]
    static void Processergs2c_del_friend(gs2c_del_friend message)
    {
        if (Succeeded(message.ret_code))
            Store.FriendDelete(message.player_id);
    }

    [MessageHandler]
    static void Processergs2c_army_add(gs2c_army_add message) => Store.AddEnemyData(message.army);

    [MessageHandler]
    static void Processergs2c_army_update(gs2c_army_update message) => Store.UpdateEnemyData(message);

    [MessageHandler]
    static void Processergs2c_del_army(gs2c_del_army message)
    {
        if (!Succeeded(message.ret_code))
            return;
        Store.DeleteEnemyData(message.player_id);
        Helpers.SendMessage(EnemyRemovedText);
    }

    [MessageHandler]
    static void Processergs2c_revenge_army(gs2c_revenge_army message)
    {
        if (message.map_data_id == 0)
            return;
        if (MapDefManager.GetDataByID(message.map_data_id) is null)
        {
            Log.Warn($"Revenge leads to the unknown map {message.map_data_id}.");
            UIMessageNew.AddString("无法前往仇人所在的地图");
            return;
        }
        MapVisits.instance.EnemysLine = message.line_id;
        Travel.Fly(message.map_data_id, message.x, message.y, (int)FlightReason.ToEnemy, message.triangle_index, message.line_id);
    }

    [MessageHandler]
    static void Processergs2c_initeblacklist(gs2c_initeblacklist message) => Store.GetBlackList(message);

    [MessageHandler]
    static void Processergs2c_blacklistupdate(gs2c_blacklistupdate message) => Store.UpdateBlackList(message);

    [MessageHandler]
    static void Processergs2c_search_friend(gs2c_search_friend message)
    {
        if (message.playerId == 0)
            UIMessageNew.AddString("没有找到该玩家");
        else
            EventDeleManager.instance.searchPlayer?.Invoke(new(message.playerId, (CommonEnum.Career_Type)message.car, message.name,
                message.level,
                message.reinlev, Online_State_Type.Offline, Friend_Option_Type.Search, message.leaguename));
    }

    /// <summary>Shows a refusal in a dialog.</summary>
    static bool Succeeded(int code, Dictionary<int, int>? texts = null)
    {
        if (code != 0)
            UIHelper.ShowHintOnlyOK(texts?.GetValueOrDefault(code) is > 0 and var text ? Helpers.Language(text) : "操作失败");
        return code == 0;
    }
}
