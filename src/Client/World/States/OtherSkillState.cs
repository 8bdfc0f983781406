using System.Globalization;

namespace Willowgate;

/// <summary>A cast: faces the target, plays the clip, launches the effect, and ends after the skill's cast time.</summary>
public sealed class OtherSkillState(SkillDef skill, long target, long time) : RemoteState
{
    const int RagingFireSkill = 110301;
    const float SlideSeconds = 0.4f, DefaultHitSeconds = 0.6f, MinStanceSeconds = 0.08f;

    float _durationSeconds, _speed;
    bool _hasLaunched, _hasShownHit, _isSpeedSet;
    Vector3? _slideTo;
    double _slideBegan;

    public override CharacterStateType Kind => CharacterStateType.SKILL_STATE;

    Pose CastPose => Pose.Cast(Math.Max(skill.m_animationID, 1));

    /// <summary>A missile shows its hit on arrival.</summary>
    bool IsMissile => skill.EffectKind == SkillEffectKind.Missile;

    public override void Enter(MessageCharacterController unit)
    {
        var info = unit.m_info;
        var effects = IUnitEffects.Current;
        effects.PlaySound(Sound(skill.m_musicID), unit.Owner);
        if (target != 0 && CharacterManager.instance.GetCharacter(target) is { } aim && aim != unit && info.m_speed != 0)
            unit.FaceSnapped(aim.m_info.m_pos);
        if (skill.m_casterRes.Length > 0 && unit.IsShown)
            effects.On(unit.Owner, skill.m_casterRes, EffectPlace.Plain, once: true);
        unit.UnderTheMount();

        bool isPlayer = info.m_objType == OBJECT_TYPE.NTYPE_PLAYER;
        var times = CastTimes.Of(skill, isPlayer ? new(info.m_attackSpeedPer, info.m_attackSpeed_add) : default);
        _durationSeconds = times.Seconds;
        _speed = isPlayer ? times.Haste * info.m_animationSpeed : 1;
        unit.Pose = CastPose;
        unit.SetSpeed(_speed);
        if (skill.Family == SkillFamily.Charge)
            unit.ShowTrail(true);
    }

    /// <summary>The second of two sounds is that of the cast; a 0 there means the first.</summary>
    static int Sound(string ids)
    {
        string[] parts = ids.Split(';');
        if (parts.Length < 2)
            return 0;
        int.TryParse(parts[1], CultureInfo.InvariantCulture, out int second);
        int.TryParse(parts[0], CultureInfo.InvariantCulture, out int first);
        return second != 0 ? second : first;
    }

    /// <summary>Slides the caster to a cell.</summary>
    public void SetMovePos(Vector3 cell) => (_slideTo, _slideBegan) = (cell, Clock.Time);

    public override void CancelSlide() => _slideTo = null;

    public override void Skip(MessageCharacterController unit)
    {
        EndSlide(unit);
        ShowHit(unit);
    }

    /// <summary>The cell of a ground-targeted cast that has an effect of its own; a fire wall is shown by its traps.</summary>
    internal static Vector3? GroundTarget(SkillDef skill, long target) =>
        skill.TargetType == CommonTargetType.MapUseAtSomePoint && skill.Family != SkillFamily.FireWall
            && SkillRows.CellOf(target) is var cell
            ? new(cell.X, 0, cell.Z)
            : null;

    public override void Frame(MessageCharacterController unit, float seconds)
    {
        if (!_isSpeedSet)
            MatchClipSpeed(unit);
        if (_slideTo is not { } cell)
        {
            // A step that was under way is finished, so that the caster stands on its cell.
            if (!unit.MovePath.IsDone)
                unit.MovePath.Advance(unit, seconds);
            return;
        }
        var goal = CharacterMovePath.World(cell);
        float part = MathF.Sqrt((float)(Clock.Time - _slideBegan) / SlideSeconds);
        unit.Face(cell);
        unit.Owner.Position = Maths.Lerp(unit.Owner.Position, goal, part);
        if (part >= 1)
            EndSlide(unit);
    }

    /// <summary>Scales a monster's clip to the duration in the skill's row. The clip's length is known only once it plays.</summary>
    void MatchClipSpeed(MessageCharacterController unit)
    {
        if (unit.m_info.m_objType != OBJECT_TYPE.NTYPE_PLAYER && skill.m_attack_speed > 0)
        {
            float length = unit.CastLength;
            if (length == 0)
                return;
            unit.SetSpeed(_speed = length * 1000 / skill.m_attack_speed);
        }
        _isSpeedSet = true;
    }

    void EndSlide(MessageCharacterController unit)
    {
        if (_slideTo is { } cell)
            unit.SnapTo(cell, endsPath: unit.MovePath.IsDone);
        _slideTo = null;
    }

    public override void Update(MessageCharacterController unit)
    {
        if (!IsMissile && unit.m_info.m_objType != OBJECT_TYPE.NTYPE_PLAYER
            && unit.m_machine.ElapsedSeconds >= (skill.m_delay_hurt > 0 ? skill.m_delay_hurt / 1000f : DefaultHitSeconds))
            ShowHit(unit);
        if (unit.m_machine.ElapsedSeconds >= _durationSeconds)
            unit.FinishState(unit.m_info.m_objType is OBJECT_TYPE.NTYPE_PLAYER or OBJECT_TYPE.NTYPE_PET
                ? PoseState.Stance
                : PoseState.Idle);
    }

    public override void OnEvent(MessageCharacterController unit, string text)
    {
        switch (text)
        {
            case "SkillCast" when !_hasLaunched:
                _hasLaunched = true;
                LaunchEffect(unit);
                break;
            case "Hit" when !IsMissile:
                ShowHit(unit);
                break;
            case "EnterFightIdle" when unit.m_machine.ElapsedSeconds > MinStanceSeconds:
                unit.Pose = Pose.Stance;
                unit.SetSpeed(1);
                break;
        }
    }

    void LaunchEffect(MessageCharacterController unit)
    {
        bool isWarrior = unit.m_info.m_career == CommonEnum.Career_Type.Warrior;
        var shown = skill;
        if (isWarrior && unit.mIsRagingFire && skill.IsNamedPlainAttack)
            shown = SkillDefManager.GetDataByID(RagingFireSkill) ?? skill;
        else if (isWarrior && skill.Family == SkillFamily.RagingFire)
            return;
        if (unit is PlayerBase && GroundTarget(shown, target) is { } cell)
            unit.FaceSnapped(cell);
        if (!IUnitEffects.Current.Cast(unit, shown, target, time) && (IsMissile || unit.m_info.m_objType != OBJECT_TYPE.NTYPE_PLAYER))
            ShowHit(unit);
    }

    void ShowHit(MessageCharacterController unit)
    {
        if (_hasShownHit)
            return;
        _hasShownHit = true;
        ICastDisplay.Current?.Show(unit.m_info.m_ID, skill.m_id, time);
    }

    public override void Release(MessageCharacterController unit)
    {
        EndSlide(unit);
        unit.SetSpeed(1);
        if (skill.Family == SkillFamily.Charge)
            unit.ShowTrail(false);
        if (!_hasLaunched)
            ShowHit(unit);
        // If this cast killed the hero, he falls now at the latest.
        if (target != 0 && target == IHeroUnit.Current.Id)
            IHeroUnit.Current.RoleDeadState();
    }

    public override void ResetAnimat(MessageCharacterController unit)
    {
        unit.Pose = CastPose;
        unit.SetSpeed(_speed);
    }
}
