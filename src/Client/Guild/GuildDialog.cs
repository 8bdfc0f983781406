namespace Willowgate;

/// The guild's tips and texts.
static class GuildDialog
{
    public static void Tip(int text) => UIMessageNew.AddString(Helpers.Language(text));
    public static void Notice(int text) => UIHelper.ShowHintOnlyOK(Helpers.Language(text));

    /// A text of the language table, in which "/n" breaks the line.
    public static string Text(int id, params object[] values) => string.Format(Helpers.Language(id).Replace("/n", "\n"), values);
}
