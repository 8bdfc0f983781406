namespace Willowgate;

/// <summary>The states of the client-driven pet take over at once.</summary>
public sealed class PetCharacterMachine : FSMMachine<PetCharacterController, PetCharacterState>
{
    public void Enter(PetCharacterController pet, PetCharacterState state)
    {
        m_curState?.Release(pet);
        (m_preState, m_curState) = (m_curState, state);
        state.Enter(pet);
    }
}

public abstract class PetCharacterState(CharacterStateType kind, Pose pose) : CharacterState<CharacterStateType, PetCharacterController>
{
    readonly double _began = Clock.Time;

    public override CharacterStateType Kind => kind;

    protected double ElapsedSeconds => Clock.Time - _began;

    public override void Enter(PetCharacterController pet) => ResetAnimat(pet);
    public override void ResetAnimat(PetCharacterController pet) => pet.Pose = pose;
}

public sealed class PetCharacterIdleState() : PetCharacterState(CharacterStateType.IDLE_STATE, Pose.Stand);

public sealed class PetCharacterGrowState() : PetCharacterState(CharacterStateType.GROW_STATE, Pose.Grow);

public sealed class PetCharacterFightIdle() : PetCharacterState(CharacterStateType.FIGHT_IDLE_STATE, Pose.Stance)
{
    const double Seconds = 1;

    public override void Update(PetCharacterController pet)
    {
        if (ElapsedSeconds >= Seconds)
            pet.Idle();
    }
}

/// <summary>Tells the server of the walk five times a second and at every turn, and of its end.</summary>
public sealed class PetCharacterMoveState() : PetCharacterState(CharacterStateType.MOVE_STATE, Pose.Walk)
{
    const double IntervalSeconds = 0.2, TurnDelaySeconds = 0.1;
    const float WireUnits = 100_000, TurnDegrees = 30;

    Vector3 m_perDir;
    double _dueSeconds = IntervalSeconds;
    bool m_isStop;

    bool MaySend => !m_isStop && !GameGlobalData.instance.mapData.m_isChangingMap;
    static int MapId => GameGlobalData.instance.mapData.m_mapID;

    /// <summary>From now on this walk sends nothing.</summary>
    public void StopSendMove() => m_isStop = true;

    public override void Enter(PetCharacterController pet)
    {
        base.Enter(pet);
        SendMove(pet);
    }

    public override void FixedUpdate(PetCharacterController pet)
    {
        if (m_perDir != pet.m_info.m_dir
            && Vector3.Dot(Maths.Normal(m_perDir), Maths.Normal(pet.m_info.m_dir)) < MathF.Cos(float.DegreesToRadians(TurnDegrees)))
        {
            SendMove(pet);
            _dueSeconds += TurnDelaySeconds;
        }
        if (ElapsedSeconds <= _dueSeconds)
            return;
        SendMove(pet);
        _dueSeconds += IntervalSeconds;
    }

    public override void Release(PetCharacterController pet)
    {
        var place = pet.Owner.WorldPosition;
        if (MaySend)
            GatewayClient.Inst.Send(new c2gs_petstopmove { posX = Wire(place.X), posY = Wire(place.Z), curMapDataId = MapId });
    }

    static int Wire(float value) => (int)(value * WireUnits);

    /// <summary>The position is in world units, the step's target in cells.</summary>
    void SendMove(PetCharacterController pet)
    {
        m_perDir = pet.m_info.m_dir;
        var place = pet.Owner.Position;
        var step = pet.Next ?? new((int)pet.m_info.m_pos.X, (int)pet.m_info.m_pos.Z);
        if (MaySend)
            GatewayClient.Inst.Send(new c2gs_petmoveto
            {
                posX = Wire(place.X), posY = Wire(place.Z), pos_infos = new() { x = Wire(step.X), y = Wire(step.Z) }, curMapDataId = MapId,
            });
    }
}

/// <summary>One cast. The skill's animation time is also the key by which its hits are matched.</summary>
public sealed class PetCharacterSkillState(SkillDef skill, long target)
    : PetCharacterState(CharacterStateType.SKILL_STATE, Pose.Cast(skill.m_animationID))
{
    const int MissileEffect = 1;
    const float Haste = 1.5f, EarlySeconds = 0.2f, LeastSeconds = 0.1f;

    bool m_isCast;

    public static float Seconds(SkillDef skill, float attackSpeed) =>
        (skill.m_animatingCD != 0 ? skill.m_animatingCD / 1000f - EarlySeconds : 1) * attackSpeed * Haste is > 0 and var seconds
            ? seconds
            : LeastSeconds;

    public override void Enter(PetCharacterController pet)
    {
        var effects = IUnitEffects.Current;
        effects.PlaySound(SkillDefManager.AttackEffectAudioEnter(skill.m_id), pet.Owner);
        if (CharacterManager.instance.GetCharacter(target) is { } aim)
            pet.Face(aim.Owner.Position);
        if (skill.m_casterRes.Length > 0)
            effects.On(pet.Owner, skill.m_casterRes, EffectPlace.Plain, once: true);
        GatewayClient.Inst.Send(new c2gs_petuseskill { skillId = skill.m_id, targetId = target });
        if (target != 0)
            SkillUseCheckManager.instance.Use(pet.m_info.m_ID, skill.m_id, skill.m_animatingCD);
        base.Enter(pet);
        pet.SetSpeed(pet.m_info.m_animationSpeed * Haste);
    }

    public override void OnEvent(PetCharacterController pet, string text)
    {
        if (text.Contains("EnterFightIdle", StringComparison.Ordinal))
        {
            pet.Pose = Pose.Stance;
            pet.SetSpeed(1);
        }
        if (text.Contains("SkillCast", StringComparison.Ordinal))
        {
            m_isCast = true;
            if (!UnitEffects.Launch(pet, skill, target, () => ShowHits(pet)))
                ShowHits(pet);
        }
        if (text.Contains("Hit", StringComparison.Ordinal) && skill.m_effectType != MissileEffect)
            ShowHits(pet);
    }

    public override void Update(PetCharacterController pet)
    {
        if (ElapsedSeconds >= Seconds(skill, pet.m_info.m_attackSpeedPer))
            pet.FightIdle();
    }

    public override void Release(PetCharacterController pet)
    {
        pet.SetSpeed(1);
        if (!m_isCast)
            ShowHits(pet);
    }

    void ShowHits(PetCharacterController pet) => SkillUseCheckManager.instance.Show(pet.m_info.m_ID, skill.m_id, skill.m_animatingCD);
}

/// <summary>A pet that would dissolve stays lying while its killer is unknown; every other one goes.</summary>
public sealed class PetCharacterDeadState(long killer) : PetCharacterState(CharacterStateType.DEAD_STATE, Pose.Fall)
{
    public override bool IsCanMove() => false;
    public override bool IsCanSkill() => false;

    public override void Enter(PetCharacterController pet)
    {
        base.Enter(pet);
        var info = pet.m_info;
        IUnitEffects.Current.PlaySound(info.m_deadMusicID, pet.Owner);
        if (info.m_deadType != 0 && CharacterManager.instance.GetCharacter(killer) is null)
            return;
        if (info.m_deadType != 0)
            IUnitEffects.Current.At(pet.Owner.WorldPosition, info.m_deadEffect);
        pet.Destroy();
    }
}
