namespace Willowgate;

/// Plays the template of an effect's name, if there is one.
public sealed class TemplateEffects : IUnitEffects
{
    /// Seconds after which an effect that is played once has had its pass, and one that a cast has left on the ground.
    const float OnePass = 2, CastLasts = 4;

    /// How the effect of a cast goes, and skills that are meant for a place.
    const int Follows = 1, GoesStraight = 2, AtTarget = 3, AtCaster = 4;

    /// Those that were asked for; null when there is none of that name.
    readonly Dictionary<string, Template?> _known = [];

    public SceneObject? On(SceneObject owner, string name, in EffectPlace place, bool once)
    {
        if (Make(owner, name) is not { } effect)
            return null;
        (effect.Position, effect.Angles, effect.Scale) = (place.Position, place.Angles, new(place.Scale));
        if (once)
            effect.Destroy(OnePass);
        return effect;
    }

    SceneObject? Make(SceneObject owner, string name)
    {
        if (name.Length == 0)
            return null;
        if (!_known.TryGetValue(name, out var template) || template is { IsAlive: false })
        {
            var patch = HotPatchManager.instance;
            if (patch.IsNeedDownInGameAssets(name))
            {
                // This once it stays out; the next time it is there.
                patch.DownLoadAssetBundleThread(Crc32.GetCrc32(patch.GetFullPathByResourceType(ResourceType.DownEffectRes, name)), name, null);
                return null;
            }
            _known[name] = template = Assets.Load<Template>(name);
        }
        return template?.Clone(owner);
    }

    public SceneObject? At(Vector3 place, string name) => On(UnitRoot.instance.Owner, name, new(place, default), once: true);

    public bool Cast(MessageCharacterController caster, SkillDef skill, long target, long time)
    {
        var from = caster.Owner.WorldPosition;
        if (OtherSkillState.GroundTarget(skill, target) is { } ground)
        {
            var cell = CharacterMovePath.World(ground);
            Leave(skill, cell, cell - from);
            return false;
        }
        var aim = CharacterManager.instance.GetCharacter(target);
        var way = aim is null ? caster.Owner.Forward : aim.Owner.WorldPosition - from;
        switch (skill.m_effectType)
        {
            case Follows: return aim is not null && Throw(caster, skill, aim, time);
            case GoesStraight: Leave(skill, from, way)?.Add<Missile>().Go(Maths.Normal(way with { Y = 0 }), skill.m_moveSpeed); break;
            case AtTarget when aim is not null: Leave(skill, aim.Owner.WorldPosition, way); break;
            case AtCaster: Leave(skill, from, caster.Owner.Forward); break;
        }
        return false;
    }

    bool Throw(MessageCharacterController caster, SkillDef skill, CharacterBase aim, long time)
    {
        if (Make(UnitRoot.instance.Owner, skill.m_skillres) is not { } missile)
            return false;
        missile.WorldPosition = (caster.MeshController.Live()?.m_weaponBone ?? caster.Owner).WorldPosition;
        long id = caster.m_info.m_ID;
        missile.Add<Missile>().Follow(aim, skill.m_moveSpeed, () => ICastDisplay.Current.Show(id, skill.m_id, time));
        return true;
    }

    SceneObject? Leave(SkillDef skill, Vector3 place, Vector3 way)
    {
        if (Make(UnitRoot.instance.Owner, skill.m_skillres) is not { } effect)
            return null;
        effect.WorldPosition = place with { Y = 0 };
        if ((way with { Y = 0 }).LengthSquared() > 1e-6f)
            effect.Rotation = Maths.Look(way with { Y = 0 });
        effect.Destroy(CastLasts);
        return effect;
    }

    public void PlaySound(int id) => AudioPlayHelper.PlaySFX(id);
}
