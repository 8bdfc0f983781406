namespace Willowgate.PracticeServer;

/// <summary>Requests that only a member can make.</summary>
static class GuildRequests
{
    /// <summary>Answers for a member of at least that rank; anybody else gets a tip. `answer`
    /// returns its refusal in words, or null.</summary>
    public static void OnGuild<T>(this Server server, GuildRank least, Func<Session, Guild, T, string?> answer)
        where T : class, IMessage, new() =>
        server.On<T>((session, request) =>
        {
            var membership = session.Of<Membership>();
            string? refusal = membership.Guild is not { } guild ? "你还没有加入帮会"
                : membership.Rank < least || session.Refusal != 0 ? "你没有这项权限"
                : answer(session, guild, request);
            if (refusal is not null)
                session.Tip(refusal);
        });

    /// <summary>A question that is never refused. Without a guild it goes unanswered: it may have
    /// crossed the news of an expulsion.</summary>
    public static void ReplyGuild<T>(this Server server, Func<Session, Guild, IMessage> answer) where T : class, IMessage, new() =>
        server.On<T>((session, _) =>
        {
            if (session.Of<Membership>().Guild is { } guild)
                session.Send(answer(session, guild));
        });

    /// <summary>Sends the reply; for the last line of an answer.</summary>
    public static string? Done(this Session session, IMessage reply)
    {
        session.Send(reply);
        return null;
    }
}
