/*
 * Lays out the dialogs for failed logins in a grid, to compare their texts side by side. The three
 * scenes collect LoginFailure values about the account, the server and the role, and pass them to
 * Show. Show clones the dialog template for each failure and sends the text as a Hint, which by
 * then only the newest clone hears.
 */
namespace Willowgate.Gallery;

/// <summary>The dialogs of a failed login.</summary>
static class LoginDialogScenes
{
    /// <summary>
    /// The places computed in Show are centred for four columns and three rows, so the twelve
    /// failures of each scene just fill the grid.
    /// </summary>
    const int Columns = 4;

    [Scene("login failures 1", Seconds = 0.5f)]
    static void Account(SceneObject stage) => Show(stage,
    [
        LoginFailures.LookupTimedOut(), LoginFailures.NoConnection(), LoginFailures.NotIdentified(), LoginFailures.LookupRefused("服务器维护中，请稍后再试"),
        LoginFailures.Refused(c2ls_login_test.Id, -1), LoginFailures.Refused(c2ls_login_test.Id, -16), LoginFailures.Refused(c2ls_login_test.Id, -20),
        LoginFailures.TimedOut(c2ls_login_test.Id),
        LoginFailures.TimedOut(c2ls_request_game_server_list.Id), LoginFailures.Refused(c2ls_request_game_server_list.Id, 0),
        LoginFailures.Refused(c2ls_register_test.Id, 1), LoginFailures.TimedOut(c2ls_register_test.Id),
    ]);

    [Scene("login failures 2", Seconds = 0.5f)]
    static void Server(SceneObject stage) => Show(stage,
    [
        LoginFailures.Refused(c2ls_request_sel_gameserver.Id, 1, 12, 5), LoginFailures.Refused(c2ls_request_sel_gameserver.Id, 2),
        .. Enumerable.Range(1, 8).Select(static code => LoginFailures.Refused(c2gs_login.Id, code)), LoginFailures.TimedOut(c2gs_enter_game.Id),
        LoginFailures.Refused(c2gs_delete_player.Id, 3),
    ]);

    [Scene("login failures 3", Seconds = 0.5f)]
    static void Role(SceneObject stage) => Show(stage,
    [
        .. Enumerable.Range(1, 4).Select(static code => LoginFailures.Refused(c2gs_create_player.Id, code)),
        .. ((int[])[760038, 760039, 760040, 10302, 20035, 902412, 10119, 10110]).Select(static text => new LoginFailure(Helpers.Language(text), true, false)),
    ]);

    /// <summary>The game has one dialog; here its template is cloned, and each clone stops listening before the next text.</summary>
    static void Show(SceneObject stage, LoginFailure[] failures)
    {
        for (int i = 0; i < failures.Length; i++)
        {
            // Has to stand before the clone: after it, the new dialog would lose its listeners too
            // and stay without text.
            UIEventManager.instance.RemoveAll();
            // Columns lie at x -705, -235, 235 and 705, rows at y 330, 0 and -330. For i = 5 the
            // column is 1 and the row 1, which gives (-235, 0).
            var dialog = Assets.Load<Template>("UI/UICommonHint")!.Clone(stage);
            (dialog.Position, dialog.Scale) = (new((i % Columns - 1.5f) * 470, (1 - i / Columns) * 330, 0), new(0.68f));
            // Each clone brings its own shade, and twelve of them would pile up over the grid.
            dialog.Child("shade")!.Active = false;
            new Hint(HintType.Text | HintType.Center, failures[i].Text, default, new(UIHelper.GetOkWord(), null), default).Show();
        }
    }
}
