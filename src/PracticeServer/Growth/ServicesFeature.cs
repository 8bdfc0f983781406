namespace Willowgate.PracticeServer;

/// <summary>The gold that was donated for the castle war.</summary>
sealed class CastleDonations
{
    public int Total { get; set; } = 12_800;
}

/// <summary>What the town's NPCs do for gold.</summary>
sealed class ServicesFeature : IServerFeature
{
    const int CastleCoins = 20000, RageTitle = 11;

    static readonly Goods s_exchanged = new(40015, 80);

    sealed class Services
    {
        public bool HasBroken { get; set; }
        public int? BreakDay { get; set; }
    }

    sealed class CastleReward
    {
        public bool IsTaken { get; set; }
    }

    public void Register(Server server)
    {
        server.Entering += static (session, property) =>
            property.grade.Add(new() { id = (int)GradeEntry.Rage, value = session.Of<GrowthState>().HasRage ? 1 : 0 });
        server.OnNpcOperation(NpcOperation.ExchangeGold, static (session, _) => ExchangeGold(session));
        server.OnNpcOperation(NpcOperation.BuyRage, static (session, _) => OpenRage(session));
        server.OnNpcOperation(NpcOperation.AskCastleDonation, static (session, _) => Donate(session, 0));
        server.OnNpcOperation(NpcOperation.DonateLittle, static (session, _) => Donate(session, 100));
        server.OnNpcOperation(NpcOperation.DonateMuch, static (session, _) => Donate(session, 1000));
        server.OnNpcOperation(NpcOperation.ClaimCastleReward, static (session, _) => Claim(session));
        server.OnNpcOperation(NpcOperation.AskBreak, static (session, _) => Shorten(session, days: 0, gold: 0));
        server.OnNpcOperation(NpcOperation.ShortenBreakByOneDay, static (session, _) => Shorten(session, days: 1, gold: 50));
        server.OnNpcOperation(NpcOperation.ShortenBreakByThreeDays, static (session, _) => Shorten(session, days: 3, gold: 120));
        server.OnNpcOperation(NpcOperation.EndBreak, static (session, _) => Shorten(session, days: 99, gold: 300));
        server.OnNpcOperation(NpcOperation.ChangeSex, static (session, _) => SwapSex(session));
        server.OnNpcOperation(NpcOperation.ChangeCareer, static (session, content) =>
            SetCareer(session, GrowthRules.Numbers(content).FirstOrDefault()));
        server.On<c2gs_change_career>(static (session, request) => SetCareer(session, request.career));
        server.DayBegan += BreakWhenDue;
    }

    static bool PayGold(Session session, int gold) => session.TryPayOrTip(new Goods(Purse.Gold, gold));

    static void ExchangeGold(Session session)
    {
        if (!session.HasRoomFor(s_exchanged))
            session.Tip(session.NoRoomFor(s_exchanged));
        else if (PayGold(session, 300) && session.Give(s_exchanged))
            session.AnswerNpc(NpcResult.Exchanged);
    }

    static void OpenRage(Session session)
    {
        var state = session.Of<GrowthState>();
        if (state.HasRage)
            session.AnswerNpc(NpcResult.HasRage);
        else if (session.TryPayOrTip(Goods.Parse(Rage_powerDefManager.GetDataByID(1)!.m_consume)))
        {
            state.HasRage = true;
            session.Of<Progress>().ChangeTogether(() =>
            {
                GrowthState.Recount(session);
                TitlesFeature.Grant(session, RageTitle);
            });
            session.Of<Progress>().Set(Property_Type.BerserkTitle, 1);
        }
    }

    static void Donate(Session session, int gold)
    {
        if (PayGold(session, gold))
            session.AnswerNpc(NpcValue.CastleDonation, session.Server.Shared<CastleDonations>().Total += gold);
    }

    static void Claim(Session session)
    {
        var reward = session.Today<CastleReward>();
        if (reward.IsTaken)
            session.Tip("今天的奖励已经领过了");
        else
            session.Give(new Goods(Purse.Coin, CastleCoins));
        reward.IsTaken = true;
        Donate(session, 0);
    }

    /// <summary>The break comes a week after the first question about it, or sooner for gold.</summary>
    static void Shorten(Session session, int days, int gold)
    {
        const int WaitDays = 7, Broken = -1;
        var services = session.Of<Services>();
        services.BreakDay ??= session.Server.Day + WaitDays;
        if (!services.HasBroken)
        {
            if (!PayGold(session, gold))
                return;
            services.BreakDay -= days;
            BreakWhenDue(session);
        }
        session.AnswerNpc(NpcValue.BreakTime, services.HasBroken ? Broken : services.BreakDay.Value - session.Server.Day);
    }

    /// <summary>It makes the role hardier.</summary>
    static void BreakWhenDue(Session session)
    {
        const int Health = 500;
        var services = session.Of<Services>();
        if (services.HasBroken || !(services.BreakDay <= session.Server.Day))
            return;
        services.HasBroken = true;
        session.Of<Progress>().SetBonus("break", (Progress.MaxHealthId, Health));
    }

    static void SwapSex(Session session)
    {
        const int LookPart = (int)EquipPart.Fashion;
        if (!PayGold(session, 200))
            return;
        var worn = session.Of<WornItems>();
        if (ItemDefManager.GetDataByID(worn[LookPart]?.item_id ?? 0) is { m_sex: not 0 })
            worn.TakeOff(LookPart);
        session.Of<Progress>().Set(Property_Type.ResetSex, session.Of<Role>().Sex ^= 1);
    }

    /// <summary>What the new career cannot wear goes into the bag, as it is.</summary>
    static void SetCareer(Session session, int career)
    {
        var (worn, bag) = (session.Of<WornItems>(), session.Of<Bag>());
        var unsuited = worn.Items.Where(item =>
            ItemDefManager.GetDataByID(item.item_id)?.m_usecareer is > 0 and var needed && needed != career).ToList();
        if (career is < 1 or > 3 || career == session.Of<Role>().Career)
            session.AnswerNpc(NpcResult.Invalid);
        else if (bag.FreeSlots(BagKind.Equipment).Count() < unsuited.Count)
            session.Tip(Bag.NoRoomIn(BagKind.Equipment));
        else if (PayGold(session, 500))
        {
            foreach (var item in unsuited)
                bag.Put(BagKind.Equipment, bag.FreeSlots(BagKind.Equipment).First(), worn.TakeOff(item.index)!, isQuiet: true);
            session.Of<SkillBook>().ChangeCareer(session.Of<Role>().Career, career);
            session.Of<Role>().Career = career;
            GrowthState.Recount(session);
            session.Of<Progress>().Set(Property_Type.ResetCareer, career);
        }
    }
}
