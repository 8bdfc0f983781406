namespace Willowgate.PracticeServer;

/// <summary>Blows that roles deal and take. Other features reach it by `server.Shared`.</summary>
sealed partial class Fights
{
    const int CriticalOdds = 10, DodgeOdds = 20, CriticalPercent = 180, RagingFirePercent = 120, MaxWardPercent = 80,
        PercentPerBlessing = 8;
    const int DefenceId = (int)Attribute_Type.Phy_Defen, PushCells = 2, WhirlwindFamily = 1105, IceSpikeFamily = 1204;

    /// <summary>Attributes in ten-thousandths.</summary>
    const int IgnoreDefenceId = (int)Attribute_Type.DefenOverLook, LeechId = (int)Attribute_Type.SuckBlood,
        CriticalChanceId = (int)Attribute_Type.CRI, CriticalDamageId = (int)Attribute_Type.CriticalHit, Whole = 10_000;
    const double PushSeconds = 0.6, PlayerReviveSeconds = 5, RoleFlinchPauseSeconds = 3;

    /// <summary>Other dice give another course of all fights.</summary>
    internal Random Dice { private get; set; } = new(17);

    Server _server = null!;

    /// <summary>A flinching role can neither walk nor cast. However many strike him, he flinches only now and then, and can get away. Nor
    /// does a pack push him across the map: one of its blows moves him, and not the one at which he flinches.</summary>
    sealed class Balance
    {
        public double NextFlinchTime { get; set; }
        public double NextPushTime { get; set; }
    }

    /// <summary>A role has cast a skill that summons.</summary>
    public event Action<Session, SkillDef>? Summoning;

    /// <summary>A role's blow has done that damage, or more if it was critical, to a target, which lives.</summary>
    public event Action<Session, Entity, int>? Struck;

    /// <summary>A role has taken a blow, and lives.</summary>
    public event Action<Session>? RoleHurt;

    /// <summary>A role has fallen to somebody's blow.</summary>
    public event Action<Session, Entity>? RoleKilled;

    /// <summary>How much later than due the blows of roles land.</summary>
    public double LagSeconds { get; set; }

    Population World => _server.Shared<Population>();

    public void Start(Server server) => _server = server;

    /// <summary>One blow of a role's skill, or of his beast's if `caster` names that. It is reported at once.</summary>
    public void Strike(Session by, Entity target, SkillDef skill, long? caster = null) =>
        Report(by, new gs2c_skill_effect
        {
            casterid = caster ?? by.Role, skillid = skill.m_id, time = World.Timestamp(World.Now),
            effectList = { Blow(by, target, skill, 0) },
        });

    /// <summary>The same with exactly that damage.</summary>
    public void Strike(Session by, Entity target, int damage) =>
        Report(by, new gs2c_skill_effect
        {
            casterid = by.Role, skillid = by.Of<SkillBook>().Entries.FirstOrDefault(entry => entry.Row.IsPlainAttack)?.Row.m_id ?? 0,
            time = World.Timestamp(World.Now), effectList = { Wound(by, target, Effect_Type.Hit, damage) },
        });

    /// <summary>To the role, and to the others on his map.</summary>
    void Report(Session about, IMessage message)
    {
        about.Send(message);
        SendToOthers(about, message);
    }

    public void SendToOthers(Session about, IMessage message)
    {
        foreach (var other in _server.Playing)
            if (other != about && other.Of<RoleLocation>() is { IsOnMap: true } place && place.Map == about.Of<RoleLocation>().Map)
                other.Send(message);
    }

    /// <summary>The career's own attack, which blessing moves toward its upper bound, times the skill's percentage.</summary>
    int Damage(Session by, SkillDef skill, int extraPercent = 0)
    {
        int bottomId = 4 + 2 * by.Of<Role>().Career;
        var attributes = by.Of<Progress>().Attributes;
        int bottom = attributes.GetValueOrDefault(bottomId), top = Math.Max(attributes.GetValueOrDefault(bottomId + 1), bottom);
        var book = by.Of<SkillBook>();
        int percent = (skill.m_powerPercent + extraPercent) * (100 + book.DamageBonusPercent(skill))
            * (100 + book.PassivePercent(CommonTargetType.UseOnATarget)) / 10_000;
        int attack = Dice.Next(bottom, top + 1);
        return (attack + (top - attack) * by.Of<GrowthState>().BlessingLevel * PercentPerBlessing / 100) * percent / 100;
    }

    skill_effect Blow(Session by, Entity target, SkillDef skill, int extraPercent)
    {
        var progress = by.Of<Progress>();
        int Share(int amount, int attribute) => (int)((long)amount * progress.Attributes.GetValueOrDefault(attribute) / Whole);
        int damage = Math.Max(Damage(by, skill, extraPercent) - target.Defence + Share(target.Defence, IgnoreDefenceId), 1);
        if (Dice.Next(DodgeOdds) == 0)
            return Effects(target.Id, (Effect_Type.Elude, damage));
        bool isCritical = Dice.Next(Whole) < Whole / CriticalOdds + Share(Whole, CriticalChanceId);
        var kind = isCritical ? Effect_Type.Boom_Hit : skill.Family switch
        {
            WhirlwindFamily => Effect_Type.Cut,
            IceSpikeFamily => Effect_Type.Role_Effect_bingdong,
            _ => Effect_Type.Hit,
        };
        var result = Wound(by, target, kind, isCritical ? damage * CriticalPercent / 100 + Share(damage, CriticalDamageId) : damage);
        if (Share(damage, LeechId) is > 0 and var leeched && progress.Health > 0 && progress.Health < progress.MaxHealth)
            progress.Gain(Property_Type.Hp, leeched);
        if (target.Health > 0)
            Struck?.Invoke(by, target, damage);
        if (target.Health > 0 && skill.Family != SkillFamily.RagingFire)
            foreach (var buff in BuffsOf(skill))
                Afflict(by, target, buff, Math.Max(damage / 2, 1));
        return result;
    }

    static IEnumerable<BuffDef> BuffsOf(SkillDef skill) =>
        Cells.Numbers(skill.m_buffs).Select(entry => BuffDefManager.GetDataByID(entry[0])).OfType<BuffDef>();

    /// <summary>Takes health and tells it; returns the target's part of the report.</summary>
    skill_effect Wound(Session by, Entity target, Effect_Type kind, int damage, bool mayFlinch = true)
    {
        target.Health = Math.Max(target.Health - damage, 0);
        Sync(target, Property_Type.Hp, target.Health);
        bool flinches = target.OnStruck(by, mayFlinch);
        if (target.Health > 0)
            return flinches ? Effects(target.Id, (kind, damage), (Effect_Type.HitAni, 0)) : Effects(target.Id, (kind, damage));
        if (target is WildMonster monster)
            RewardKill(by, monster);
        else
            _server.After(PlayerReviveSeconds, () => Revive(target));
        return Effects(target.Id, (kind, damage), (Effect_Type.Dead, 0));
    }

    public static skill_effect Effects(long target, params (Effect_Type Kind, int Amount)[] effects)
    {
        var result = new skill_effect { targetid = target };
        result.effects.AddRange(effects.Select(effect => new role_effect_info { effect_type = (int)effect.Kind, data = effect.Amount }));
        return result;
    }

    void Sync(Entity about, Property_Type property, long value) =>
        World.Broadcast(about, new gs2c_player_single_property_sync { player_id = about.Id, type = (int)property, value = value });

    static void RewardKill(Session session, WildMonster killed)
    {
        int bonus = session.Of<Buffs>().PercentOf(Buffs.Experience) * (Whole / 100) + session.Of<Membership>().ExperienceBonus;
        session.Of<Progress>().GainExperience((long)killed.Row.m_exp * (Whole + bonus) / Whole);
        if (killed.Bounty > 0)
            session.Give(new Goods(Purse.Silver, killed.Bounty));
        session.Did(DeedKind.Killed, killed.Row.m_id);
    }

    void Revive(Entity player)
    {
        Sync(player, Property_Type.Hp, player.Health = player.MaxHealth);
        World.Broadcast(player, new gs2c_role_effect { effectList = { Effects(player.Id, (Effect_Type.RecoverLife, 0)) } });
    }

    /// <summary>Sets a buff's condition on an entity, or renews it. Poison hurts each second, except while its caster is offline.</summary>
    public void Afflict(Session by, Entity target, BuffDef buff, int poison)
    {
        var caster = by.States;
        long id = target.Id, bit = 1L << buff.m_effect1;
        bool isRunning = (target.Conditions & bit) != 0;
        target.ConditionEnds[buff.m_effect1] = World.Now + buff.m_duration / 1000.0;
        if (isRunning)
            return;
        Change(target.Conditions | bit);
        _server.After(1, Tick);

        void Change(long conditions)
        {
            Sync(target, Property_Type.StateFlag, target.Conditions = conditions);
            if (buff.m_effect1 == ConditionBit.Slowed)
                Sync(target, Property_Type.Speed, target.Speed);
        }

        void Tick()
        {
            if (target.Id != id)
                return;
            if (target.Health > 0 && buff.m_type == Buffs.Poison && caster.IsOnline)
                Burn(caster.Session!, target, Effect_Type.Role_Effect_du, poison);
            if (target.Health > 0 && World.Now < target.ConditionEnds[buff.m_effect1])
                _server.After(1, Tick);
            else
                Change(target.Conditions & ~bit);
        }
    }

    /// <summary>Damage of poison or flames, which has no caster on the wire.</summary>
    public void Burn(Session by, Entity target, Effect_Type kind, int damage) =>
        World.Broadcast(target, new gs2c_role_effect { effectList = { Wound(by, target, kind, damage, mayFlinch: false) } });

    /// <summary>The last free cell on the way from `from` in that direction.</summary>
    static Cell Pushed(int map, Cell from, Cell direction, int cells)
    {
        for (int i = 0; i < cells && new Cell(from.X + direction.X, from.Z + direction.Z) is var next && Ground.IsFree(map, next); i++)
            from = next;
        return from;
    }

    static Cell DirectionTo(Cell from, Cell to) => new(Math.Sign(to.X - from.X), Math.Sign(to.Z - from.Z));

    static push_role_info PushOf(long id, Cell to) => new() { id = id, target_x = to.X, target_y = to.Z };

    // Blows on roles

    /// <summary>An entity's skill hits a role, and does to him what its row says.</summary>
    public void Hurt(Session session, Entity by, SkillDef skill, int attack, long time)
    {
        var (progress, place, buffs) = (session.Of<Progress>(), session.Of<RoleLocation>(), session.Of<Buffs>());
        if (progress.Health <= 0 || !place.IsOnMap || place.Map != by.Map)
            return;
        int ward = Math.Min(buffs.PercentOf(Buffs.Ward) + session.Of<SkillBook>().PassivePercent(CommonTargetType.UseItOnYourSelf),
            MaxWardPercent);
        int damage = Math.Max(Math.Max(attack - progress.Attributes.GetValueOrDefault(DefenceId), attack / 10) * (100 - ward) / 100, 1);
        var balance = session.Of<Balance>();
        bool flinches = World.Now >= balance.NextFlinchTime;
        if (flinches)
            balance.NextFlinchTime = World.Now + RoleFlinchPauseSeconds;
        session.Send(new gs2c_skill_effect
        {
            casterid = by.Id, skillid = skill.m_id, time = time,
            effectList = { WoundRole(session, Effect_Type.Hit, damage, flinches) },
        });
        if (progress.Health <= 0)
        {
            RoleKilled?.Invoke(session, by);
            return;
        }
        RoleHurt?.Invoke(session);
        foreach (var buff in BuffsOf(skill))
            buffs.Add(buff.m_id, poison: Math.Max(damage / 4, 1));
        if (skill.Kind != CommonType.BossAttack || flinches || World.Now < balance.NextPushTime)
            return;
        balance.NextPushTime = World.Now + RoleFlinchPauseSeconds;
        PushRole(session, by.Id, skill.m_id, DirectionTo(by.At, place.At));
    }

    public static void PushRole(Session session, long caster, int skill, Cell direction)
    {
        var place = session.Of<RoleLocation>();
        place.Put(Pushed(place.Map, place.At, direction, PushCells), session.Server.Uptime);
        session.Send(new gs2c_skill_push_role_list
        {
            castid = caster, skill_id = skill,
            affect_roles = { PushOf(session.Role, place.At) }
        });
    }

    public static void HurtWithoutCaster(Session session, Effect_Type kind, int damage) =>
        session.Send(new gs2c_role_effect { effectList = { WoundRole(session, kind, damage, flinches: false) } });

    static skill_effect WoundRole(Session session, Effect_Type kind, int damage, bool flinches)
    {
        var progress = session.Of<Progress>();
        progress.Gain(Property_Type.Hp, -damage);
        BuffsFeature.PauseRecovery(session);
        if (progress.Health > 0)
            return flinches ? Effects(session.Role, (kind, damage), (Effect_Type.HitAni, 0)) : Effects(session.Role, (kind, damage));
        session.Of<Buffs>().RemoveAll(buff => buff.m_isRemoveDead == 1);
        return Effects(session.Role, (kind, damage), (Effect_Type.Dead, 0));
    }
}
