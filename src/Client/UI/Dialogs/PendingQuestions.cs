namespace Willowgate;

/// Questions whose answer is awaited. There is one dialog, which any code may close or reuse:
/// an optional question then ends with "no", any other is shown again as soon as the dialog is free.
sealed class PendingQuestions : MonoSingleInstanceDontDestroy<PendingQuestions>
{
    public sealed record Question(HintType Type, string Text, string No, string Yes, bool IsOptional = false);

    sealed record Entry(Question Question, TaskCompletionSource<bool> Answer);

    /// The newest is last, and is shown first.
    readonly List<Entry> _entries = [];
    Hint? _shown;

    static bool IsDialogOpen => UIManager.instance.GetUI<UICommonHint>() is { Owner.Active: true };

    public Task<bool> Add(Question question)
    {
        DismissOptional();
        // The same question asked twice is answered once.
        var entry = _entries.Find(entry => entry.Question == question) ?? new(question, new(TaskCreationOptions.RunContinuationsAsynchronously));
        _entries.Remove(entry);
        _entries.Add(entry);
        Show(entry);
        return entry.Answer.Task;
    }

    protected override void OnLate()
    {
        if (_entries.Count == 0 || IsDialogOpen && ReferenceEquals(Hint.Current, _shown))
            return;
        DismissOptional();
        if (_entries.Count > 0 && !IsDialogOpen)
            Show(_entries[^1]);
    }

    /// Only the newest entry can be optional, since each new one dismisses it.
    void DismissOptional()
    {
        if (_entries is [.., { Question.IsOptional: true } last])
            Finish(last, false);
    }

    void Show(Entry entry)
    {
        var question = entry.Question;
        var no = new HintButton(question.No, () => Press(entry, false));
        var yes = new HintButton(question.Yes, () => Press(entry, true), UICommonHintSprite.Danger);
        UIManager.instance.OpenUI<UICommonHint>();
        _shown = new Hint(question.Type, question.Text, no, yes, yes);
        _shown.Show();
    }

    void Press(Entry entry, bool agreed)
    {
        UIManager.instance.CloseUI<UICommonHint>();
        Finish(entry, agreed);
    }

    void Finish(Entry entry, bool agreed)
    {
        _entries.Remove(entry);
        entry.Answer.TrySetResult(agreed);
    }
}
