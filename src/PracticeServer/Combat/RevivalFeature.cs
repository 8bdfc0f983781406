namespace Willowgate.PracticeServer;

/// <summary>The ways back for a fallen role, and the buff of the revive ring. The dead stay dead until they ask.</summary>
sealed class RevivalFeature : IServerFeature
{
    const int NoRing = 1, NoGold = 2;
    const int RingPart = (int)EquipPart.FuHuoKing, RingCooldownSeconds = 300, OnTheSpotMapsRow = 4;

    /// <summary>The buff that the worn ring gives now; 0 = none.</summary>
    sealed class Ring
    {
        public bool IsWatched { get; set; }
        public int Buff { get; set; }
    }

    public void Register(Server server)
    {
        server.On<c2gs_recover_life>(Answer);
        server.Entered += static session =>
        {
            var states = session.States;
            if (!session.Of<Ring>().IsWatched)
                session.Of<WornItems>().Changed += _ => states.RunWhenOnline(UpdateRingBuff);
            session.Of<Ring>().IsWatched = true;
            UpdateRingBuff(session);
        };
    }

    static void UpdateRingBuff(Session session)
    {
        var ring = session.Of<Ring>();
        int buff = ItemDefManager.GetDataByID(session.Of<WornItems>()[RingPart]?.item_id ?? 0)?.m_param1 ?? 0;
        if (buff == ring.Buff)
            return;
        session.Of<Buffs>().Remove(ring.Buff);
        ring.Buff = buff;
        if (buff != 0)
            session.Of<Buffs>().Add(buff);
    }

    static void Answer(Session session, c2gs_recover_life request)
    {
        var (progress, run) = (session.Of<Progress>(), session.Of<ActivityVisit>().Run);
        var way = (Revival)request.recover_type;
        int[][] onTheSpot = Cells.Numbers(Map_conditonDefManager.GetDataByID(OnTheSpotMapsRow)?.m_function ?? "");
        bool isFallen = progress.Health <= 0;
        bool wantsToStay = way != Revival.InTheCity || onTheSpot.Any(entry => entry[0] == session.Of<RoleLocation>().Map);
        bool stays = wantsToStay && run?.HasRevival != false;
        int code = session.Refusal != 0 ? session.Refusal : isFallen && stays ? TakePrice(session, way) : 0;
        bool rises = isFallen && code == 0;
        if (rises)
        {
            progress.Set(Property_Type.Hp, progress.MaxHealth);
            session.Send(new gs2c_role_effect { effectList = { Fights.Effects(session.Role, (Effect_Type.RecoverLife, 0)) } });
        }
        session.Send(new gs2c_recover_life { ret_code = code });
        if (!rises)
            return;
        if (stays)
        {
            run?.CountRevival();
            return;
        }
        if (wantsToStay)
            session.Tip("复活次数已用完");
        session.Of<Travel>().Announce(TravelKind.Door, Travel.Town);
    }

    /// <summary>0, or the code of what he lacks.</summary>
    static int TakePrice(Session session, Revival type)
    {
        if (type == Revival.ForGold)
            return session.TryPay(new Goods(Purse.Gold, GlobalVariableDefManager.GetDataByID(1)?.m_recoverLifeGold ?? 0)) ? 0 : NoGold;
        if (type != Revival.ByRing)
            return 0;
        long now = session.Server.TimestampAt(session.Server.Uptime) / 1000;
        if (session.Of<Ring>().Buff == 0 || session.Of<PlayerValues>()[PlayerValue.RingReadyTime] > now)
            return NoRing;
        session.Of<PlayerValues>().Set(PlayerValue.RingReadyTime, now + RingCooldownSeconds);
        return 0;
    }
}
