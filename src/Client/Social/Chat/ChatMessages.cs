namespace Willowgate;

static class ChatMessages
{
    const int PlainText = 0, FloatingTip = 1;

    /// Only a plain text as a floating tip is shown so far.
    [MessageHandler]
    static void Processergs2c_chat_system(gs2c_chat_system message)
    {
        if (message is { code: PlainText, display_type: FloatingTip, args: [var first, ..] })
            UIMessageNew.AddString(first.language_id != 0 ? Helpers.Language(first.language_id) : first.common_str);
    }
}
