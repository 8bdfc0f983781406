namespace Willowgate.PracticeServer;

/// <summary>The high sample roles have, in each list, a prize that is claimed, one that waits and one out of reach.
/// Only the warrior has recharged.</summary>
sealed class SampleRewards : IServerFeature
{
    const int SignedDaysBefore = 3;

    /// <summary>After the features whose gifts decide which prizes are due.</summary>
    public int Order => 10;

    public void Register(Server server) => server.Furnishing += Furnish;

    static void Furnish(Session session, SampleRole sample)
    {
        ActivitiesFeature.BeginDay(session);
        if (sample == SampleRole.New)
            return;
        var book = session.Of<RewardBook>();
        int today = session.Server.LocalTime.Day;
        book.LoginDays.UnionWith([1, 2, 4]);
        book.SignedDays = Enumerable.Range(today - SignedDaysBefore, SignedDaysBefore).Where(day => day >= 1).Sum(day => 1L << day);
        (book.OnlineSeconds, book.GoldSpent, book.Bowl, book.FreeDraws) = (360, 1280, 128, 12);
        (book.Scores[120], book.Scores[121]) = (12, 12);
        book.Funds.Add(100);
        book.Firsts.UnionWith([(DeedKind.Wore, 21300), (DeedKind.Wore, 21500), (DeedKind.Killed, 2003), (DeedKind.Killed, 2004)]);
        if (sample == SampleRole.Warrior)
            (book.Recharged, book.RechargedToday, book.LargestRecharge, book.Rebates) = (36, 36, 30, 0b110);
        session.Give("80001,30;80002,24;80003,4");

        foreach (var activity in ActivityDefManager.data.Values.Where(row =>
            row.Kind is not (Activity_Type.SpecialPreferential or Activity_Type.BuyEverDay)))
            if (Prize.Of(session, activity) is [var first, ..] && PrizeRules.IsDue(first))
                while (!PrizeRules.IsUsedUp(first))
                    PrizeRules.Take(first);
    }
}
