namespace Willowgate;

sealed class SocialFeature : IFeature
{
    public void Register()
    {
        Game.WorldEntered += static () => FriendManager.instance.FirstRequestInit();
        Relations.instance.IsEnemy = static id => FriendManager.instance.IsMyEnemy(id);
        Relations.instance.Team = static () => TeamManager.instance.GetMemberList();
        Relations.instance.TeamMemberChanged = static (id, code, value) => TeamManager.instance.ChangeInfo(id, code, value);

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
