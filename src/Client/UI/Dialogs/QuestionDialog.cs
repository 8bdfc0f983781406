namespace Willowgate;

/// A yes-or-no question in the common dialog.
static class QuestionDialog
{
    /// Closes before `confirmed` runs, so that a double click confirms once.
    public static void Ask(string text, Action confirmed, HintType extras = 0, bool confirmsLeft = false)
    {
        (string Caption, Action Pressed) no = (UIHelper.GetCancalWord(), Close), yes = (UIHelper.GetOkWord(), Confirm);
        var (left, right) = confirmsLeft ? (yes, no) : (no, yes);
        UIManager.instance.OpenUI<UICommonHint>()
            .SetHint(HintType.Both | HintType.Text | extras, text, left.Caption, left.Pressed, right.Caption, right.Pressed);

        void Confirm()
        {
            Close();
            confirmed();
        }
    }

    public static void Close() => UIManager.instance.CloseUI<UICommonHint>();
}
