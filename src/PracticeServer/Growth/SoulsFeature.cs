namespace Willowgate.PracticeServer;

/// <summary>What the weapon souls and the paralysis rings do in a fight. Each acts at the first occasion after its
/// cooldown, which a soul's stage shortens.</summary>
sealed class SoulsFeature : IServerFeature
{
    const int FlameLine = 35, IceLine = 38, ThornLine = 41, ShieldLine = 44;
    const int BurningBuff = 40005, SlowedBuff = 40006, ShieldBuff = 40007, StunnedBuff = 30118;
    const int RingPart = (int)EquipPart.MaBiKing, Ring = 459, RingSeconds = 30, SuperRingSeconds = 15;
    const int BurnShare = 4, ShieldHealthPercent = 30;

    /// <summary>By a soul's stage line, or the ring's part: the server's uptime at which it can act again.</summary>
    sealed class Cooldowns : Dictionary<int, double>;

    public void Register(Server server)
    {
        var fights = server.Shared<Fights>();
        fights.Struck += (session, target, damage) =>
        {
            if (TryUse(session, FlameLine))
                fights.Afflict(session, target, BuffDefManager.GetDataByID(BurningBuff)!, Math.Max(damage / BurnShare, 1));
            if (TryUse(session, IceLine))
                fights.Afflict(session, target, BuffDefManager.GetDataByID(SlowedBuff)!, poison: 0);
            if (session.Of<WornItems>()[RingPart] is { } ring
                && TryUse(session, RingPart, ring.item_id == Ring ? RingSeconds : SuperRingSeconds))
                fights.Afflict(session, target, BuffDefManager.GetDataByID(StunnedBuff)!, poison: 0);
            // The blow is not reported yet, so this one must not kill.
            if (target.Health > 1 && TryUse(session, ThornLine))
                fights.Burn(session, target, Effect_Type.Cut, Math.Min(damage, target.Health - 1));
        };
        fights.RoleHurt += static session =>
        {
            var progress = session.Of<Progress>();
            if (progress.Health * 100L < progress.MaxHealth * (long)ShieldHealthPercent && TryUse(session, ShieldLine))
                session.Of<Buffs>().Add(ShieldBuff);
        };
    }

    static bool TryUse(Session session, int line) => session.Of<GrowthState>().LevelOf(line) is > 0 and var stage
        && TryUse(session, line, int.Parse(GlobalVariableDefManager.GetDataByID(1)!.m_lingRenCd.Split(';')[stage - 1].TrimEnd('秒'), null));

    static bool TryUse(Session session, int key, int cooldownSeconds)
    {
        var cooldowns = session.Of<Cooldowns>();
        if (session.Server.Uptime < cooldowns.GetValueOrDefault(key))
            return false;
        cooldowns[key] = session.Server.Uptime + cooldownSeconds;
        return true;
    }
}
