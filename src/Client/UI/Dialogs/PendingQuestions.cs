namespace Willowgate;

/// <summary>Questions whose answer is awaited. There is one dialog, which any code may close or reuse: an optional question then ends with
/// "no", any other is shown again as soon as the dialog is free.</summary>
sealed class PendingQuestions : MonoSingleInstanceDontDestroy<PendingQuestions>
{
    public sealed record Question(HintType Type, string Text, string No, string Yes)
    {
        public bool IsOptional { get; init; }

        /// <summary>It came by itself, so it disturbs no other.</summary>
        public bool Waits { get; init; }
        public bool IsYesLeft { get; init; }

        /// <summary>When it ends with "no", by `Clock.Time`. The dialog counts down to it.</summary>
        public double End { get; init; } = double.PositiveInfinity;
        public bool Lapses => End < double.PositiveInfinity;

        /// <summary>Cancelled when events have answered the question: it ends with "no".</summary>
        public CancellationToken Answered { get; init; }

        public bool IsOver => Answered.IsCancellationRequested || Clock.Time >= End;
    }

    sealed record Entry(Question Question, TaskCompletionSource<bool> Answer);

    /// <summary>The last one is shown next.</summary>
    readonly List<Entry> _entries = [];
    Entry? _shown;
    Hint? _hint;

    static bool IsDialogOpen => UIManager.instance.GetUI<UICommonHint>() is { Owner.Active: true };

    bool IsShown => _shown is not null && IsDialogOpen && ReferenceEquals(Hint.Current, _hint);

    public Task<bool> Add(Question question)
    {
        if (!IsShown)
            Displace();
        // The same question asked twice is answered once. The player's own one begins anew.
        if ((question.Waits || !question.IsOptional) && _entries.Find(entry => entry.Question == question) is { } known)
            return known.Answer.Task;
        // Of the calls that end by themselves only the last counts: whoever follows one never sees the next.
        if (question.Lapses)
            foreach (var earlier in _entries.FindAll(static entry => entry.Question.Lapses))
                End(earlier, false);
        var added = new Entry(question, new(TaskCreationOptions.RunContinuationsAsynchronously));
        // A question must not change under the player's finger, unless he has just pressed a button of its dialog.
        bool isBusy = IsDialogOpen && Button.Current?.Owner.Above<UICommonHint>() is null;
        if (isBusy && (question.Waits || !question.IsOptional && IsShown && !_shown!.Question.IsOptional))
            _entries.Insert(0, added);
        else
        {
            _entries.Add(added);
            Show(added);
        }
        return added.Answer.Task;
    }

    /// <summary>What came by itself and still waits concerns the world that the player has left.</summary>
    public void ForgetNotices()
    {
        foreach (var entry in _entries.FindAll(static entry => entry.Question.Waits))
            Finish(entry, false);
    }

    protected override void OnLate()
    {
        if (_entries.Count == 0)
            return;
        if (!IsShown)
            Displace();
        for (int i = _entries.Count - 1; i >= 0; i--)
            if (_entries[i].Question.IsOver)
                End(_entries[i], false);
        if (_entries.Count > 0 && !IsDialogOpen)
            Show(_entries[^1]);
    }

    /// <summary>The shown question has lost the dialog.</summary>
    void Displace()
    {
        var shown = _shown;
        _shown = null;
        if (shown is { Question.IsOptional: true })
            Finish(shown, false);
    }

    void Show(Entry entry)
    {
        Displace();
        var question = entry.Question;
        var no = new HintButton(question.No, () => End(entry, false));
        // The dialog's usual colours lead to the right button; where the left one agrees, they change places.
        var colour = (question.Type & HintType.CustomColor) != 0 ? UICommonHintSprite.Danger : UICommonHintSprite.ReviveGreen;
        var yes = new HintButton(question.Yes, () => Agree(entry), colour);
        UIManager.instance.OpenUI<UICommonHint>();
        _shown = entry;
        var type = question.IsYesLeft ? question.Type | HintType.CustomColor : question.Type;
        _hint = new Hint(type, question.Text, question.IsYesLeft ? yes : no, yes, question.IsYesLeft ? no : yes)
        { TipsEnd = question.End, ComesByItself = question.Waits || !question.IsOptional };
        _hint.Show();
    }

    /// <summary>A call stays while the line is being restored: it could not be followed.</summary>
    void Agree(Entry entry)
    {
        if (entry.Question.Lapses && ClientSession.IsRestoring)
            UIEventManager.instance.OnEvent(UIEventEnum.RequestBlocked);
        else
            End(entry, true);
    }

    void End(Entry entry, bool agreed)
    {
        if (entry == _shown && IsShown)
            UIManager.instance.CloseUI<UICommonHint>();
        Finish(entry, agreed);
    }

    void Finish(Entry entry, bool agreed)
    {
        if (entry == _shown)
            _shown = null;
        _entries.Remove(entry);
        entry.Answer.TrySetResult(agreed);
    }
}
