namespace Willowgate.PracticeServer;

/// <summary>The schedule, the state of all reward activities, and the claim of a prize.</summary>
sealed class ActivitiesFeature : IServerFeature
{
    public const int PacksOfPage = 4;

    const int Done = 0, Closed = 1, NotDue = 2, CannotPay = 3;
    const int ResetDay = 1, ResetMonth = 2;

    /// <summary>Before the other features: what they send about an activity needs the client's catalogue.</summary>
    public int Order => -10;

    public void Register(Server server)
    {
        server.Values.Set(ServerValue.LevelLimit, Progress.MaxLevel);
        server.Entered += static session =>
        {
            session.Of<RewardBook>().StartOnlineTime();
            BeginDay(session);
            SendAll(session);
        };
        server.WentOffline += static session => session.Of<RewardBook>().StopOnlineTime();
        server.TimeChanged += OnTimeChanged;
        server.Every(1, server.Activities.Update);
        server.Activities.Changed += activity =>
        {
            foreach (var session in server.Playing.Where(session => IsOffered(session, activity)))
                SendState(session, activity);
        };
        server.On<c2gs_get_active_award>(Claim);
        RegisterCommands(server);
    }

    static void RegisterCommands(Server server)
    {
        server.Command("activity", "opens or closes an activity; \"end\" leaves it open with its end time past",
            (int id, ActivitySchedule.Override state) =>
            server.Activities.Force(ActivityDefManager.GetDataByID(id)?.m_iD ?? throw new CommandException($"there is no activity {id}"),
                state));
        server.Command("value", "sets a state value of the hero", static (Session session, int index, long value) =>
            session.Of<PlayerValues>().Set((PlayerValue)index, value));
        server.Command("online", "sets the hero's seconds online today", static (Session session, int seconds) =>
        {
            session.Of<RewardBook>().OnlineSeconds = seconds;
            PrizeRules.Report(session, Activity_Type.Online);
        });
    }

    static void OnTimeChanged(Session session)
    {
        session.Server.Activities.Update();
        var book = session.Of<RewardBook>();
        int month = book.Month;
        if (BeginDay(session))
        {
            session.Send(new gs2c_reset_sign_in_award { type = month == book.Month ? ResetDay : ResetMonth });
            session.Send(new gs2c_reset_online_award());
        }
        SendAll(session);
    }

    /// <summary>Resets what is counted by the day or the month. False when the role has seen this day already.</summary>
    public static bool BeginDay(Session session)
    {
        var (book, server) = (session.Of<RewardBook>(), session.Server);
        if (book.Day == server.Day)
            return false;
        (book.Day, book.OnlineSeconds, book.RechargedToday) = (server.Day, 0, 0);
        book.LoginDays.Add(server.Day);
        foreach (var key in book.Taken.Keys.Where(key => ActivityDefManager.GetDataByID(key.Activity) is { m_is_reset: 1 }).ToList())
            book.Taken.Remove(key);
        if (book.Month != server.LocalTime.Month)
            (book.Month, book.SignedDays, book.SerialRewards) = (server.LocalTime.Month, 0, 0);
        return true;
    }

    /// <summary>An activity that is always shown can be claimed also while it is closed.</summary>
    static bool IsOffered(Session session, ActivityDef activity) =>
        activity.m_alwaysShow == 1 || session.Server.Activities.IsOpen(activity.m_iD);

    static void SendAll(Session session)
    {
        session.Server.Values.SendAll(session);
        session.Server.Activities.SendAll(session);
        var open = ActivityDefManager.data.Values.Where(row => IsOffered(session, row) && PrizeRules.Of(row) is not null)
            .Select(row => (Row: row, Rule: PrizeRules.Of(row)!, Prizes: Prize.Of(session, row))).ToList();
        var values = session.Of<PlayerValues>();
        values.Store(open.SelectMany(activity => activity.Rule.Values(session, activity.Prizes)));
        values.SendAll();
        foreach (var (row, rule, _) in open)
            if (rule.Message is not null || row.Kind == Activity_Type.Exchange)
                SendState(session, row);
    }

    /// <summary>With the counts of an exchange, which never follow a claim: the client counts that one itself.</summary>
    static void SendState(Session session, ActivityDef activity)
    {
        PrizeRules.Report(session, activity);
        if (activity.Kind != Activity_Type.Exchange)
            return;
        var counts = new gs2c_activity_item_exchange_info();
        counts.item_exchange_infos.AddRange(Prize.Of(session, activity)
            .Select(offer => new item_exchange_info { id = offer.Index, cnt = offer.Taken }));
        session.Send(counts);
    }

    static void Claim(Session session, c2gs_get_active_award request)
    {
        var activity = ActivityDefManager.GetDataByID(request.id);
        var schedule = session.Server.Activities;
        int code = session.Refusal != 0 ? session.Refusal
            : activity is null || !IsOffered(session, activity) ? Closed
            : schedule.ClaimsOfKind.GetValueOrDefault(activity.Kind, Claim)(session, activity, request.order);
        session.Send(new gs2c_get_active_award { id = request.id, order = request.order, ret_code = code });
        if (code == Done)
            PrizeRules.Report(session, activity!);
    }

    static int Claim(Session session, ActivityDef activity, int index)
    {
        var all = Prize.Of(session, activity);
        if (all.ElementAtOrDefault(index - 1) is not { } prize || PrizeRules.Of(activity) is not { } rule)
            return Closed;
        List<Prize> taken = PrizeRules.IsWholePage(prize) ? all[^(PacksOfPage + 1)..] : [prize];
        if (!rule.IsDue(prize) || taken.Exists(PrizeRules.IsUsedUp))
            return NotDue;
        Goods[] rewards = activity.Kind == Activity_Type.TreasureBowlTable
            ? [new(Purse.Gold, prize.Book.Bowl)]
            : [.. taken.SelectMany(one => one.Rewards)];
        if (!session.HasRoomFor(rewards))
            return (int)PrizeResult.NoRoom;
        if (!session.TryPay(rule.Cost(prize)))
            return CannotPay;
        session.Give(rewards);
        taken.ForEach(PrizeRules.Take);
        return Done;
    }
}
