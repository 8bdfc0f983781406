namespace Willowgate;

/// <summary>The hero casts one skill. The first half of its time is locked; from then on steering by hand
/// breaks it off, unless it is a charge.</summary>
public sealed class MainCharacterSkillState(Skill skill, CastTarget aim) : HeroState
{
    const float ClipSpeed = 1.5f, TurningSpeed = 0.2f;

    readonly SkillDef m_sd = skill.m_info;
    readonly CastTimes _times = CastTimes.Of(skill.m_info, HeroCasts.AttackSpeed);
    SkillTrigger _trigger = null!;
    bool _isMissileFlying;

    /// <summary>Where he turns to while he casts.</summary>
    Quaternion? _look;

    public override CharacterStateType Kind => CharacterStateType.SKILL_STATE;

    public float SecondsLeft => _times.Seconds - ElapsedSeconds;
    public bool IsOver { get; private set; }

    bool IsCharge => m_sd.Family == SkillFamily.Charge;

    /// <summary>For these the start of the cast is only announced, and the request follows when it hits.</summary>
    bool IsAnnounced => m_sd is { m_delay_hurt: < 1, IsNamedPlainAttack: false, Family: not (SkillFamily.HalfMoon or SkillFamily.FireWall) }
        && m_sd.Kind is CommonType.Hurt or CommonType.CiShaJianFa or CommonType.Trap or CommonType.Fireball or CommonType.FireBang
            or CommonType.HellLeiGuang or CommonType.ThunderBolt or CommonType.ForLightFilm or CommonType.SoulFireSign;

    public override bool IsCanMove() => false;
    public override bool IsCanSkill() => IsOver;

    public override void Enter(MainCharacterController hero)
    {
        var from = hero.Next ?? hero.At;
        // A cast on himself turns him to the selected enemy.
        var at = aim.Cell == from && !IsCharge && TargetChoice.SelectedEnemy is { } enemy
            ? MainCharacterController.Round(enemy.m_info.m_pos)
            : aim.Cell;
        var way = Direction.Toward(new(at.X - from.X, from.Z - at.Z)) ?? hero.Facing;
        if (IsCharge)
            hero.Face(way, atOnce: true);
        else if (at != from)
            (hero.m_info.m_dir, _look) = (way.Vector, Maths.Look(Define.CellToWorld(at) - Define.CellToWorld(from)));
        base.Enter(hero);
        AudioPlayHelper.PlayUnitSFX(SkillDefManager.AttackEffectAudioStar(m_sd.m_id));
        skill.UseSucceed(_times.CooldownSeconds);

        // A charge's target is its direction, from 1 clockwise.
        _trigger = new(m_sd, IsCharge ? (int)way.Yaw / 45 + 1 : aim.Id);
        if (IsAnnounced)
            GatewayClient.Inst.Send(new c2gs_skill_effect_req { skill_id = m_sd.m_id, posx = aim.Cell.X, posy = aim.Cell.Z });
        else
            _trigger.Send();
        ReleaseEffect(hero);
        if (!IsCharge)
            return;
        hero.AwaitCharge();
        UIEventManager.instance.OnEvent(UIEventEnum.RemoteSensingReset);
        UIEventManager.instance.OnEvent(UIEventEnum.HideStickArrow);
        hero.MeshController.Live()?.OpenOrHideGhost(true);
    }

    void ReleaseEffect(MainCharacterController hero)
    {
        var shown = m_sd;
        var figure = hero.MeshController.Live();
        IUnitEffects.Current.On((m_sd.m_casterEffectPos == 1 ? figure?.m_weaponBone : null) ?? hero.Owner, m_sd.m_casterRes,
            EffectPlace.Plain, once: true);
        if (m_sd.IsNamedPlainAttack && MainCharacterBuffs.instance.RagingFireBuff is > 0 and var buff)
        {
            shown = MainCharacterSkills.instance.GetRagingFire()?.m_info ?? m_sd;
            MainCharacterBuffs.instance.Remove(buff);
        }
        AudioPlayHelper.PlayUnitSFX(SkillDefManager.AttackEffectAudioEnter(shown.m_id));
        _isMissileFlying = UnitEffects.Launch(hero, shown, aim.Id, _trigger.Hit);
    }

    public override void ResetAnimat(MainCharacterController hero)
    {
        hero.Pose = Pose.Cast(Math.Max(m_sd.m_animationID, 1));
        hero.SetSpeed(ClipSpeed * _times.Haste);
    }

    public override void Update(MainCharacterController hero)
    {
        base.Update(hero);
        if (_look is { } look)
            hero.Owner.Rotation = Maths.Slerp(hero.Owner.Rotation, look, 1 - MathF.Pow(1 - TurningSpeed, Clock.Delta * 60));
        bool isBrokenOff = ElapsedSeconds >= _times.Seconds / 2 && hero.Steering.IsManual && !IsCharge
            && HeroCasts.instance.Pending is null;
        if (SecondsLeft > 0.001f && !isBrokenOff)
            return;
        IsOver = true;
        // The next cast follows without an idle frame.
        HeroCasts.instance.Tick(hero);
        hero.FinishState(keepsStance: true);
    }

    public override void OnEvent(MainCharacterController hero, string text)
    {
        if (text == "Hit" && !_isMissileFlying)
            _trigger.Hit();
        else if (text == "EnterFightIdle" && !IsCharge && ElapsedSeconds > 0)
        {
            hero.Pose = Pose.Stance;
            hero.SetSpeed(1);
        }
    }

    public override void Release(MainCharacterController hero)
    {
        _trigger.Hit();
        hero.SetSpeed(1);
        if (IsCharge)
            hero.MeshController.Live()?.OpenOrHideGhost(false);
        EventDeleManager.instance.skillDefEvent?.Invoke(m_sd);
    }
}

/// <summary>The request of one cast of the hero. It goes out once: at the start, or when the cast hits.</summary>
public sealed class SkillTrigger(SkillDef row, long target)
{
    long? m_skillTime;

    public void Send()
    {
        if (m_skillTime is not null || Helpers.PlayerInfo.m_HP < 1)
            return;
        long time = WinMain.DelayServerSkillTime;
        m_skillTime = time;
        WinMain.c_attackProtocolTime = WinMain.C_LocalTimeMs;
        SkillUseCheckManager.instance.Use(Helpers.PlayerInfo.m_ID, row.m_id, time);
        GatewayClient.Inst.Send(new c2gs_use_skill { skill_id = row.m_id, targetid = target, time = time });
        UIEventManager.instance.OnEvent(UIEventEnum.SendSkillEnter);
    }

    /// <summary>The blow lands, the missile arrives, or the cast ends.</summary>
    public void Hit()
    {
        Send();
        if (m_skillTime is { } time)
            SkillUseCheckManager.instance.Show(Helpers.PlayerInfo.m_ID, row.m_id, time);
    }
}
