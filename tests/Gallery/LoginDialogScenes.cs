namespace Willowgate.Gallery;

/// What players read when the road to the world ends before it.
static class LoginDialogScenes
{
    const int Columns = 4;

    [Scene("login failures 1", Seconds = 0.5f)]
    static void Account(SceneObject stage) => Show(stage,
    [
        Failures.NobodyLooksUp(), Failures.NoConnection(), Failures.NotIdentified(), Failures.Told("服务器维护中，请稍后再试"),
        Failures.Refused(c2ls_login_test.Id, -1), Failures.Refused(c2ls_login_test.Id, -16), Failures.Refused(c2ls_login_test.Id, -20),
        Failures.Silent(c2ls_login_test.Id),
        Failures.Silent(c2ls_request_game_server_list.Id), Failures.Refused(c2ls_request_game_server_list.Id, 0),
        Failures.Refused(c2ls_register_test.Id, 1), Failures.Silent(c2ls_register_test.Id),
    ]);

    [Scene("login failures 2", Seconds = 0.5f)]
    static void Server(SceneObject stage) => Show(stage,
    [
        Failures.Refused(c2ls_request_sel_gameserver.Id, 1, 12, 5), Failures.Refused(c2ls_request_sel_gameserver.Id, 2),
        .. Enumerable.Range(1, 8).Select(static code => Failures.Refused(c2gs_login.Id, code)), Failures.Silent(c2gs_enter_game.Id),
        Failures.Refused(c2gs_delete_player.Id, 3),
    ]);

    [Scene("login failures 3", Seconds = 0.5f)]
    static void Role(SceneObject stage) => Show(stage,
    [
        .. Enumerable.Range(1, 4).Select(static code => Failures.Refused(c2gs_create_player.Id, code)),
        .. ((int[])[760038, 760039, 760040, 10302, 20035, 902412, 10119, 10110]).Select(static text => new Failure(Helpers.Language(text), true, false)),
    ]);

    /// The game has one dialog: here its template stands many times, and each forgets the questions to come.
    static void Show(SceneObject stage, Failure[] failures)
    {
        for (int i = 0; i < failures.Length; i++)
        {
            UIEventManager.instance.RemoveAll();
            var dialog = Assets.Load<Template>("UI/UICommonHint")!.Clone(stage);
            (dialog.Position, dialog.Scale) = (new((i % Columns - 1.5f) * 470, (1 - i / Columns) * 330, 0), new(0.68f));
            dialog.Child("shade")!.Active = false;
            new Hint(HintType.Text | HintType.Center, failures[i].Text, default, new(UIHelper.GetOkWord(), null), default).Show();
        }
    }
}
