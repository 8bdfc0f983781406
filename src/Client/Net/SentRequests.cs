namespace Willowgate;

/// <summary>The requests that have no answer yet, in their order. From them follow which button waits, and which request an answer belongs
/// to. `Answers` has the rules; a feature needs no line of its own.</summary>
public static class SentRequests
{
    /// <summary>After this time without an answer or a refusal, the same deed may be sent again.</summary>
    public const double TimeoutSeconds = 5;

    /// <summary>A line that has gone silent counts as lost after that time at the latest.</summary>
    const double SilenceSeconds = 15;

    const int MostKept = 64, AnswersKept = 8;

    static readonly List<SentRequest> s_sent = [];

    /// <summary>The questions whose answers were lost with the connection to the world.</summary>
    static readonly List<SentRequest> s_lost = [];

    /// <summary>The last answers to questions, until their copies have come: by its content a copy is told from
    /// the answer to a newer question.</summary>
    static readonly List<(SentRequest Question, int Id, byte[] Content)> s_answers = [];

    sealed class SentRequest(IMessage request)
    {
        public readonly IMessage Request = request;
        public readonly int Kind = Answers.KindOf(request);
        public readonly double SentAt = Clock.Real;
        public readonly bool IsRepeatable = Answers.IsRepeatable(request);

        /// <summary>When the player wanted it: earlier than `SentAt` for a question that was lost and asked again.</summary>
        public double AskedAt = Clock.Real;

        /// <summary>A refusal in words names no request, so the answer may still come.</summary>
        public bool IsRefused;

        /// <summary>An answer that came since was taken for that of an earlier request.</summary>
        public bool IsPassedOver;

        /// <summary>The earlier request had timed out, so that answer may have been this one's.</summary>
        public bool MayBeAnswered;

        public bool HasTimedOut => Clock.Real - SentAt >= TimeoutSeconds;
        public bool IsRefusedDeed => IsRefused && !IsRepeatable;
        public bool IsDue => !IsRefused && !MayBeAnswered && !HasTimedOut;

        /// <summary>It goes with a connection that is lost now.</summary>
        public bool IsLostWithConnection => !IsRefused && !MayBeAnswered && Clock.Real - SentAt < SilenceSeconds;
    }

    /// <summary>What the message that is being handled answers; null when nobody has asked for it.</summary>
    public static IMessage? Answered { get; private set; }

    /// <summary>When the player asked for it.</summary>
    public static double AnsweredSentAt { get; private set; }

    /// <summary>The message that is being handled belongs to that request, or to the same one sent
    /// again; or nobody has asked for it.</summary>
    public static bool IsAnswerTo(IMessage? request) => Answered is null || (request is not null && Answers.AreSame(Answered, request));

    /// <summary>Such a request is under way: it has neither been answered nor refused, and not timed out.</summary>
    public static bool IsDue(Predicate<IMessage> which) => Find(which) is not null;

    /// <summary>The same for a button that must wait; the player is told.</summary>
    public static bool IsBlocked(Predicate<IMessage> by)
    {
        if (Find(by) is null)
            return false;
        UIEventManager.instance.OnEvent(UIEventEnum.RequestBlocked);
        return true;
    }

    static SentRequest? Find(Predicate<IMessage> which)
    {
        foreach (var sent in s_sent)
            if (sent.IsDue && which(sent.Request))
                return sent;
        return null;
    }

    /// <summary>With the connection that has just been lost a deed may have been lost too.</summary>
    internal static bool HasUnansweredDeed => s_sent.Exists(static sent => !sent.IsRepeatable && sent.IsLostWithConnection);

    /// <summary>False when the same deed is under way, and it is not sent.</summary>
    internal static bool TryAdd(IMessage request)
    {
        if (!Answers.AreKnown(request))
            return true;
        var added = new SentRequest(request);
        if (!added.IsRepeatable && IsBlocked(sent => Answers.Exclude(sent, request)))
            return false;
        // An answer was counted for a request that never got one, or a refusal in words was the answer.
        bool isMiscounted = s_sent.Exists(sent => sent.Kind == added.Kind && sent.IsPassedOver && sent.HasTimedOut);
        s_sent.RemoveAll(sent => sent.Kind == added.Kind && (isMiscounted || sent.IsRefusedDeed));
        if (s_sent.Count == MostKept)
            s_sent.RemoveAt(0);
        s_sent.Add(added);
        return true;
    }

    /// <summary>Before the message is handled.</summary>
    internal static void Receive(IMessage message)
    {
        Answered = null;
        if (FindAnswered(message) is { } sent)
        {
            TakeAnswer(sent);
            Keep(sent, message);
        }
        else if (TakeCopied(message) is { } question)
            (Answered, AnsweredSentAt) = (question.Request, question.AskedAt);
    }

    /// <summary>The earliest one. A refused deed was probably answered by its refusal, so it comes last.</summary>
    static SentRequest? FindAnswered(IMessage message)
    {
        SentRequest? refused = null;
        foreach (var sent in s_sent)
            if (Answers.Answer(sent.Request, message))
            {
                if (!sent.IsRefusedDeed)
                    return sent;
                refused ??= sent;
            }
        return refused;
    }

    /// <summary>After the message was handled: what happens from now on answers nothing.</summary>
    internal static void EndReceive() => Answered = null;

    /// <summary>The server has refused something in words or with a code that names no request: all may be sent again.</summary>
    public static void Refuse()
    {
        bool isAny = false;
        foreach (var sent in s_sent)
            if (sent.IsDue)
                isAny = sent.IsRefused = true;
        if (isAny)
            UIEventManager.instance.OnEvent(UIEventEnum.RequestsRefused);
    }

    /// <summary>A new connection answers nothing that was sent on the last one. In the world,
    /// `AskAgain` repeats what was only asked.</summary>
    internal static void Clear()
    {
        if (ClientSession.State == SessionState.Playing || ClientSession.IsRestoring)
            s_lost.AddRange(s_sent.Where(static sent => sent.IsLostWithConnection && Answers.IsQuestion(sent.Request)));
        else
            s_lost.Clear();
        s_sent.Clear();
        s_answers.Clear();
        Answered = null;
    }

    /// <summary>After a restored connection, when the shown pages have asked what they need.</summary>
    internal static void AskAgain()
    {
        foreach (var lost in s_lost)
            if (!s_sent.Exists(sent => Answers.AreSame(sent.Request, lost.Request)) && GatewayClient.Inst.Send(lost.Request))
                s_sent[^1].AskedAt = lost.AskedAt;
        s_lost.Clear();
    }

    static void Keep(SentRequest question, IMessage answer)
    {
        if (!question.IsRepeatable || MessageTable.AnswerTo(question.Request.MessageId) != answer.MessageId)
            return;
        // The equal answer to another question may be a copy itself, and the real one follows.
        int equal = IndexOfEqual(answer);
        if (equal >= 0 && !Answers.AreSame(s_answers[equal].Question.Request, question.Request))
            s_answers.RemoveAt(equal);
        if (s_answers.Count == AnswersKept)
            s_answers.RemoveAt(0);
        s_answers.Add((question, answer.MessageId, GatewayClient.Bytes(answer)));
    }

    static SentRequest? TakeCopied(IMessage message)
    {
        int equal = IndexOfEqual(message);
        if (equal < 0)
            return null;
        var question = s_answers[equal].Question;
        s_answers.RemoveAt(equal);
        return question;
    }

    static int IndexOfEqual(IMessage message)
    {
        byte[]? bytes = null;
        for (int i = 0; i < s_answers.Count; i++)
            if (s_answers[i] is var (_, id, content) && id == message.MessageId
                && content.AsSpan().SequenceEqual(bytes ??= GatewayClient.Bytes(message)))
                return i;
        return -1;
    }

    static void TakeAnswer(SentRequest first)
    {
        (Answered, AnsweredSentAt) = (first.Request, first.AskedAt);
        s_sent.Remove(first);
        for (int i = s_sent.Count - 1; i >= 0; i--)
        {
            var later = s_sent[i];
            if (later.Kind != first.Kind)
                continue;
            later.IsPassedOver = true;
            later.MayBeAnswered |= first.HasTimedOut;
            if (!Answers.AreSame(later.Request, first.Request))
                continue;
            AnsweredSentAt = Math.Max(AnsweredSentAt, later.AskedAt);
            // The same deed, sent again after a time-out: its button works again with the first answer.
            if (!later.IsRepeatable)
                s_sent.RemoveAt(i);
        }
    }
}
