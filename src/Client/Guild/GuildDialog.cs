namespace Willowgate;

/// <summary>The guild's tips and texts.</summary>
static class GuildDialog
{
    public static void Tip(int text) => UIMessageNew.AddString(Helpers.Language(text));
    public static void Notice(int text) => UIHelper.ShowHintOnlyOK(Helpers.Language(text));

    /// <summary>A text of the language table, in which "/n" breaks the line.</summary>
    public static string Text(int id, params object[] values) => string.Format(Helpers.Language(id).Replace("/n", "\n"), values);
}
