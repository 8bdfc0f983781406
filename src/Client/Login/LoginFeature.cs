namespace Willowgate;

/// <summary>Connects the login flow to the start-up, the connection and the world reset.</summary>
sealed class LoginFeature : IFeature, ILoginFlow
{
    public void Register()
    {
        LoginFlow.Reset();
        ILoginFlow.Current = this;
        WinMain.AskPrivacy = UIPrivacyPolicy.Ask;
        HoldOn.TimedOut -= OpenTimeout;
        HoldOn.TimedOut += OpenTimeout;
        WorldReset.Register(ResetStep.Stop, StopHeartbeat);
        WorldReset.Register(ResetStep.Save, Save);
        WorldReset.Register(ResetStep.Disconnect, LoginFlow.LeaveServer);
        WorldReset.Register(ResetStep.Windows, ClearWindows);
        WorldReset.Register(ResetStep.Stores, ClearStores);
        WorldReset.Register(ResetStep.Effects, ClearPools);
        UIEventEnum.Reconnected.Subscribe(AskForMails);
    }

    public async Task<bool> ReachLoginGateway() => await LoginFlow.ReachGateway() == LoginOutcome.Reached;

    public void ConnectionLost() => LoginFlow.OnLost();

    public void Unreachable() => NetworkHelper.OpenNotReachable("");

    public void ShowLogin() => LoginFlow.ShowLogin();

    public void SingleGatewayAnswered(bool needsLogin)
    {
        if (!needsLogin)
        {
            NetworkHelper.CloseHoldOn();
        }
        else if (GameStateMachine.instance.In(GameStateEnum.Game_Play) && !NetworkHelper.isReturnLogin)
            NetworkHelper.ReturnLogin(auto: true, "");
    }

    public void WorldLoaded()
    {
        UIRootInstrance.instance.bIsBottomFlag = false;
        UIRootInstrance.instance.ShieldAllUI(true);
        NoticeDataManager.instance.notice.Clear();
        AskForMails();
        if (GameStartTip.IsWaiting(ChoiceRoleData.instance.usePlayerId))
            UIManager.instance.OpenUI<UIGameStartTip>();
    }

    static void AskForMails() => GatewayClient.Inst.Send(new c2gs_init_need());

    static void OpenTimeout() => UIManager.instance.OpenUI<UINetworkTimeout>();

    static void Save() => LocallySaveFile.instance.Save();
    static void StopHeartbeat() => WinMain.CloseHeartBest(true);

    static void ClearWindows()
    {
        GainNews.Forget();
        UIManager.instance.DelAllUI();
        UIManager.instance.ClearState();
        PendingQuestions.instance.ForgetNotices();
        RedDotManager.instance.Clear();
    }

    static void ClearStores()
    {
        ChoiceRoleData.instance.useKey = ChoiceRoleData.NoKey;
        GameGlobalData.instance.Destroy();
        Helpers.instance.Destroy();
    }

    static void ClearPools() => PoolManager.instance.Clear();
}
