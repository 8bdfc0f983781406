namespace Willowgate;

sealed class SocialFeature : IFeature
{
    public void Register()
    {
        RegisterChat();
        RegisterFriends();
        RegisterTeamAndCamp();

        // The role is on another server now: the list takes the one that the login server names.
        NpcOperations.On(NpcResult.ServerChanged, static _ => ServerDataManager.instance.choiceServer = null);
    }

    static void RegisterChat()
    {
        OtherGoodsTips.ShowInChat = static item => UISocialSystem.Open(SocialSystem_Type.Chat).SetInsertItem(item);
        LoginFlow.ServersListed += static account => VoiceChatManager.instance.VoiceInit(account);
    }

    static void RegisterFriends()
    {
        Game.WorldEntered += static () => FriendManager.instance.FirstRequestInit();
        UIEventEnum.Reconnected.Subscribe(static () => FriendManager.instance.Ask());
        Relations.instance.IsEnemy = static id => FriendManager.instance.IsMyEnemy(id);
        RedDotManager.instance.Register(new RedDot_Friend());
    }

    static void RegisterTeamAndCamp()
    {
        Relations.instance.Team = static () => TeamManager.instance.GetMemberList();
        Relations.instance.TeamMemberChanged = static (id, code, value) => TeamManager.instance.ChangeInfo(id, code, value);
        Relations.instance.JoinedCamp = static () => CampManager.instance.m_campID;

        // The team store hears the buttons of the main screen only once it exists.
        SceneHelper.At(Stage.Over, static () => _ = TeamManager.instance);
        PlayerData.Entering += static (_, message) =>
        {
            TeamManager.instance.ChangeAutoState(message.team_set);
            CampManager.instance.Enter(message);
        };
        PlayerData.HeroPropertyChanged += static (code, value) => CampManager.instance.OnPropertyChanged(code, value);
    }
}
