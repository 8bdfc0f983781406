namespace Willowgate;

/// The guild's tips and questions.
static class GuildDialog
{
    public static void Tip(int text) => UIMessageNew.AddString(Helpers.Language(text));
    public static void Notice(int text) => UIHelper.ShowHintOnlyOK(Helpers.Language(text));

    /// A text of the language table, in which "/n" breaks the line.
    public static string Text(int id, params object[] values) => string.Format(Helpers.Language(id).Replace("/n", "\n"), values);

    /// Closes before `confirmed` runs, so that a double click confirms once.
    public static void Ask(string question, Action confirmed, bool confirmsLeft = false)
    {
        if (confirmsLeft)
            UIManager.instance.OpenUI<UICommonHint>()
                .SetHint(HintType.Both | HintType.Text, question, UIHelper.GetOkWord(), Confirm, UIHelper.GetCancalWord(), Close);
        else
            UIHelper.ShowHintOkCancal(question, Close, Confirm);

        void Confirm()
        {
            Close();
            confirmed();
        }
    }

    public static void Close() => UIManager.instance.CloseUI<UICommonHint>();
}
