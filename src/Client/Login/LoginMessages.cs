namespace Willowgate;

/// <summary>Stores what the login and game servers send. `LoginFlow` decides which screen follows.</summary>
static class LoginMessages
{
    /// <summary>By the type of the kick-out.</summary>
    static readonly Dictionary<int, int> s_kickTexts = new() { [1] = 760038, [2] = 760039, [4] = 760040, [8] = 10302 };
    const int OtherKickText = 760041, CrossServerTimeOver = 8;

    [MessageHandler]
    static void Processerls2c_login_ret(ls2c_login_ret message) => LoginData.instance._isRealNameConfirm = message.account == "0";

    [MessageHandler]
    static void Processerls2c_gameserverlist_ret(ls2c_gameserverlist_ret message)
    {
        Game.verifyKey = message.ls_broadcast;
        Game.mRegionCnt = message.region_cnt;
    }

    [MessageHandler]
    static void Processerls2c_sel_gameserver_ret(ls2c_sel_gameserver_ret message)
    {
        Log.Info($"ls2c_sel_gameserver_ret {message.ret_code}, {WinMain.C_LocalTimeMs}, {WinMain.C_GetSystemTimeMs}");
        if (message.ret_code != 0)
            return;
        Game.mSign = message.sign;
        ServerDataManager.instance.ChoiceServerSuccess(message);
    }

    /// <summary>The notices open on the login screen, unless they are open already.</summary>
    [MessageHandler]
    static void Processerls2c_announcement(ls2c_announcement message) =>
        Login.m_needOpenNotice |= UIManager.instance.GetUI<UINotice>() is not { Owner.Active: true };

    [MessageHandler]
    static void Processerls2c_hide(ls2c_hide message) { }

    [MessageHandler]
    static void Processerls2c_rushval_type(ls2c_rushval_type message) { }

    [MessageHandler]
    static void Processerls2c_register_ret(ls2c_register_ret message) { }

    [MessageHandler]
    static void Processerls2c_cancellation_ret(ls2c_cancellation_ret message) { }

    [MessageHandler]
    static void Processergs2c_login_ret(gs2c_login_ret message)
    {
        if (message.ret_code != 0)
            return;
        Game.mPlayerList = message.player_list;
        Log.Info($"获取角色列表 == {message.player_list.Count}");
        ChoiceRoleData.instance.Init(message.player_list);
    }

    [MessageHandler]
    static void Processergs2c_return_select_role(gs2c_return_select_role message)
    {
        Game.mPlayerList = message.player_list;
        ChoiceRoleData.instance.Init(message.player_list);
        ChoiceRoleData.instance.useKey = ChoiceRoleData.NoKey;
    }

    [MessageHandler]
    static void Processergs2c_create_player_ret(gs2c_create_player_ret message)
    {
        if (message.ret_code != 0 || message.player is not { } role)
            return;
        ChoiceRoleData.instance.Add(role);
        GameStartTip.Remember(role.player_id);
        IPlatformServices.Current.Report("role created");
    }

    [MessageHandler]
    static void Processergs2c_delete_player_ret(gs2c_delete_player_ret message)
    {
        if (message.ret_code != 0)
            return;
        UILoginBroadcastEvent.instance.OnEvent(LoginBroadcast.Choie_DeleteSuccess);
        ChoiceRoleData.instance.Init(message.player_list);
        UILoginBroadcastEvent.instance.OnEvent(LoginBroadcast.Choie_Init);
    }

    [MessageHandler]
    static void Processergs2c_enter_game_ret(gs2c_enter_game_ret message)
    {
        LoginData.instance.IsRankingOpen = message.rank_open == 0;
        GameGlobalData.instance.mapData.m_mapID = message.map_data_id;
        GameGlobalData.instance.PlaceHero(Vector3SCChange.S2C(message.x, message.y, message.z));
    }

    [MessageHandler]
    static void Processergs2c_reconnect_key(gs2c_reconnect_key message)
    {
        ChoiceRoleData.instance.useKey = message.key;
        LoginFlow.RaiseReconnectKeyReceived();
    }

    /// <summary>The server sends the nearby units again.</summary>
    [MessageHandler]
    static void Processergs2c_reconnect(gs2c_reconnect message)
    {
        if (message.ret_code != 0)
            return;
        NetworkCheck.instance.OpenHeartbeatInit();
        WorldReset.Run(ResetStep.Units);
        ChoiceRoleData.instance.b = true;
        WinMain.OpenHeartBest();
    }

    [MessageHandler]
    static void Processergs2c_kick_out(gs2c_kick_out message)
    {
        Log.Info($"gs2c_kick_out {message.type}");
        string text = string.Format(null, Helpers.Language(s_kickTexts.GetValueOrDefault(message.type, OtherKickText)), message.type);
        LoginFlow.OnKicked(text, tearsDown: message.type != CrossServerTimeOver);
    }

    [MessageHandler]
    static void Processergs2c_cross_ret(gs2c_cross_ret message) => LoginFlow.HandOver(message);

    [MessageHandler]
    static void Processergs2c_announcement(gs2c_announcement message) => UIManager.instance.OpenUI<UINotice>();
}
