namespace Willowgate;

/// Plays the template of an effect's name, if there is one. Casts show none.
public sealed class TemplateEffects : IUnitEffects
{
    /// Seconds after which an effect that is played once has had its pass.
    const float OnePass = 2;

    /// Those that were asked for; null when there is none of that name.
    readonly Dictionary<string, Template?> _known = [];

    public SceneObject? On(SceneObject owner, string name, in EffectPlace place, bool once)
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
        if (template?.Clone(owner) is not { } effect)
            return null;
        (effect.Position, effect.Angles, effect.Scale) = (place.Position, place.Angles, new(place.Scale));
        if (once)
            effect.Destroy(OnePass);
        return effect;
    }

    public SceneObject? At(Vector3 place, string name) => On(UnitRoot.instance.Owner, name, new(place, default), once: true);

    public void Cast(MessageCharacterController caster, SkillDef skill, long target, long time) { }
    public void PlaySound(int id) => AudioPlayHelper.PlaySFX(id);
}
