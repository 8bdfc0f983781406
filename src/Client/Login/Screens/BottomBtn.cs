namespace Willowgate;

/// <summary>The buttons for changing the role, returning to the login screen and reading the notices.</summary>
public sealed class BottomBtn : Component
{
    public const string STR_CHANGE_ROLE = "确定要返回角色选择界面吗？", STR_EXITGAME = "确定要返回到游戏登录界面吗？";

    public static string STR_CANCEL => Helpers.Language(70002);
    public static string STR_SURE => Helpers.Language(70001);

    public static void LoginServerConnectSuccess() => _ = LoginFlow.To(LoginGoal.Servers, new());

    void ChangeRoleBtnClick() => Ask(STR_CHANGE_ROLE, static () => NetworkHelper.ChoiceRole(NetworkHelper.State.GamePlay));
    void ChangeServerBtnClick() => Ask(STR_EXITGAME, static () => NetworkHelper.AfreshLogin(NetworkHelper.State.GamePlay));

    void GameNoticeBtnClick()
    {
        UIManager.instance.CloseWindowOf(Owner);
        UIManager.instance.OpenUI<UINotice>();
    }

    async void Ask(string question, Action leave)
    {
        if (!await IStage.Current.Confirm(question, STR_CANCEL, STR_SURE))
            return;
        UIManager.instance.CloseWindowOf(Owner);
        leave();
    }
}
