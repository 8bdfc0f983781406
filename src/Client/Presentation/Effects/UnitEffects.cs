namespace Willowgate;

/// <summary>Plays the effects that units cause. One-shot effects come from the pools; lasting ones are
/// instances that belong to the caller.</summary>
public sealed class UnitEffects : IUnitEffects
{
    static EffectManager Effects => EffectManager.instance;

    public SceneObject? On(SceneObject owner, string name, in EffectPlace place, bool once)
    {
        if (name.Length == 0)
            return null;
        if (once)
        {
            var unit = Effects.Play<ParticleSystemBase>(name);
            unit?.LockMesh(owner, place);
            unit?.AutoRemoveByLoopOnce();
            return unit?.Owner;
        }
        if (Effects.TemplateOf(name)?.Clone(owner) is not { } effect)
            return null;
        effect.Position = place.Position;
        effect.Angles = place.Angles;
        effect.Scale = new(place.Scale);
        return effect;
    }

    public SceneObject? At(Vector3 place, string name) => On(Effects.root, name, new(place, default), once: true);

    public bool Cast(MessageCharacterController caster, SkillDef skill, long target, long time)
    {
        if (!caster.IsShown)
            return false;
        long id = caster.m_info.m_ID;
        return Launch(caster, skill, target, () => ICastDisplay.Current?.Show(id, skill.m_id, time));
    }

    public void PlaySound(int id, SceneObject from) => AudioPlayHelper.PlayUnitSFX(id,
        SceneHelper.Followed.Live() is { } hero ? Vector3.Distance(hero.WorldPosition, from.WorldPosition) : 0);

    /// <summary>Plays a cast's effect towards its target, a unit's id or a cell. True when a missile is
    /// under way, which calls `arrived`.</summary>
    public static bool Launch(CharacterBase caster, SkillDef skill, long target, Action arrived)
    {
        if (skill.m_skillres.Length == 0)
            return false;
        var from = caster.Owner.WorldPosition;
        long role = caster.m_info.m_ID;
        if (skill.TargetType == CommonTargetType.MapUseAtSomePoint)
        {
            // The flames of a fire wall are the server's traps.
            var cell = SkillRows.CellOf(target);
            if (skill.Family != SkillFamily.FireWall)
                Effects.Play<PosEffect>(skill.m_skillres)
                    ?.Init(skill, role, Define.CellToWorld(cell), Define.CellToWorld(cell) - from, cell);
            return false;
        }
        var aim = CharacterManager.instance.GetCharacter(target);
        var way = aim is null || aim == caster ? caster.Owner.Forward : aim.Owner.WorldPosition - from;
        switch (skill.EffectKind)
        {
            case SkillEffectKind.Missile when aim is not null && Effects.Play<TargetEffect>(skill.m_skillres) is { } missile:
                missile.Init((caster.MeshController.Live()?.m_weaponBone ?? caster.Owner).WorldPosition, aim, skill.m_moveSpeed, arrived);
                return true;
            case SkillEffectKind.Directed:
                Effects.Play<DirEffectEX>(skill.m_skillres)?.Init(skill, role, from, way);
                break;
            case SkillEffectKind.AtTarget when aim is not null:
                Effects.Play<PosEffect>(skill.m_skillres)?.Init(skill, role, aim.Owner.WorldPosition, way);
                break;
            case SkillEffectKind.AtCaster:
                Effects.Play<PosEffect>(skill.m_skillres)?.Init(skill, role, from, caster.Owner.Forward);
                break;
        }
        return false;
    }

    /// <summary>Fills the pools of a skill's effects.</summary>
    public static void Preload(SkillDef skill)
    {
        Effects.LoadInitEffect<ParticleSystemBase>(skill.m_recipientRes);
        Effects.LoadInitEffect<ParticleSystemBase>(skill.m_casterRes);
        if (skill.EffectKind == SkillEffectKind.Missile)
            Effects.LoadInitEffect<TargetEffect>(skill.m_skillres);
        else if (skill.EffectKind == SkillEffectKind.Directed)
            Effects.LoadInitEffect<DirEffectEX>(skill.m_skillres);
        else
            Effects.LoadInitEffect<PosEffect>(skill.m_skillres);
    }
}
