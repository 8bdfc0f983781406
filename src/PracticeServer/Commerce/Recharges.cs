namespace Willowgate.PracticeServer;

/// <summary>What a role has paid for, and what follows from it: gold, the first-recharge gifts and the time cards.</summary>
sealed class Recharges : RoleState
{
    public const int WeekCard = 200, MonthCard = 201;

    const int Tiers = 3, AnyPrice = 0;

    sealed class Card(int activity, int days)
    {
        public ActivityDef Row => ActivityDefManager.GetDataByID(activity)!;
        public ActivityPrizeDef Prize => ActivityPrizeDefManager.GetDataByID(Cells.Numbers(Row.m_reward)[0][0])!;
        public int Days => days;

        /// <summary>The first day without it.</summary>
        public int EndDay { get; set; }
        public int ClaimedDay { get; set; }
    }

    readonly Card[] _cards = [new(WeekCard, 7), new(MonthCard, 30)];
    readonly Queue<RushValDef> _undelivered = [];

    /// <summary>The prices for which a scroll was used.</summary>
    readonly List<int> _doubles = [];
    long _firstBonuses, _gifts;
    int? _firstDay;

    int Today => Session.Server.Day;

    /// <summary>He paid for the first time yesterday and took that day's gift, and he has a month card.</summary>
    public void FurnishAsPayer()
    {
        _firstDay = Today - 1;
        _gifts = 0b11;
        _firstBonuses = 1 << 1 | 1 << 2;
        _cards[1].EndDay = Today + _cards[1].Days - 1;
    }

    public bool AddDouble(int price, int count)
    {
        _doubles.AddRange(Enumerable.Repeat(price, count));
        return true;
    }

    /// <summary>A role that is offline gets it when its client asks for it.</summary>
    public void Settle(RushValDef option)
    {
        _undelivered.Enqueue(option);
        if (Owner!.IsOnline)
            Deliver();
    }

    public void Deliver()
    {
        while (_undelivered.TryDequeue(out var option))
        {
            if (option.m_type == 0)
                GiveGold(option);
            if (Array.Find(_cards, card => card.Row.m_args == $"{option.m_id}") is { } bought)
            {
                bought.EndDay = Math.Max(bought.EndDay, Today) + bought.Days;
                Session.Give(bought.Prize.m_srcItems);
            }
            _firstDay ??= Today;
            SendState();
            Session.Did(DeedKind.Paid, option.m_id, option.m_realMoney);
        }
    }

    public string? ClaimGift(int tier)
    {
        int shift = 2 * (tier - 1);
        if (FirstRushValPrizeDefManager.GetDataByID(tier) is not { } row || (_gifts >> shift & 0b11) != 0b01)
            return "未满足领取条件";
        string ofCareer =
            Session.Of<Role>().Career switch { 1 => row.m_zhanShiAwardItems, 2 => row.m_faShiAwardItems, _ => row.m_daoShiAwardItems };
        Goods[] rewards = [.. Goods.Parse(row.m_awardItems), .. Goods.Parse(ofCareer)];
        if (!Session.Give(rewards))
            return Session.NoRoomFor(rewards);
        _gifts |= 0b10L << shift;
        SendState();
        return null;
    }

    public string? ClaimCard(int activity)
    {
        if (Array.Find(_cards, card => card.Row.m_iD == activity) is not { } card || card.EndDay <= Today || card.ClaimedDay == Today)
            return "未满足领取条件";
        if (!Session.Give(card.Prize.m_awardItems))
            return Session.NoRoomFor(Goods.Parse(card.Prize.m_awardItems));
        card.ClaimedDay = Today;
        SendState();
        return null;
    }

    public void SendState()
    {
        for (int tier = 0; tier < Tiers && Today >= _firstDay + tier; tier++)
            _gifts |= 1L << 2 * tier;
        long cards = _cards.Select((card, place) => (card.EndDay <= Today ? 0L : card.ClaimedDay == Today ? 0b11 : 0b01) << 2 * place)
            .Sum();
        Session.Of<PlayerValues>().Set(
            [(PlayerValue.FirstBonuses, _firstBonuses), (PlayerValue.FirstRechargeGifts, _gifts), (PlayerValue.TimeCards, cards)]);
        var days = new gs2c_time_card_info();
        days.time_card_infos.AddRange(_cards.Select(card =>
            new time_card { daily_gold = card.Row.m_iD, left_day = Math.Max(card.EndDay - Today, 0) }));
        Send(days);
    }

    void GiveGold(RushValDef option)
    {
        bool isFirst = (_firstBonuses >> option.m_id & 1) == 0;
        bool isDoubled = _doubles.Remove(option.m_realMoney) || _doubles.Remove(AnyPrice);
        _firstBonuses |= 1L << option.m_id;
        Session.Give(new Goods(Purse.Gold,
            option.m_gameMoney * (isDoubled ? 2 : 1) + (isFirst ? option.m_firstPayAward : option.m_extraAward)));
        Session.Of<Progress>().Gain(Property_Type.TotalTreasure, option.m_gameMoney);
    }
}
