namespace Willowgate;

/// Plays the template of an effect's name, if there is one. Casts show none.
public sealed class TemplateEffects : IUnitEffects
{
    /// Seconds after which an effect that is played once has had its pass.
    const float OnePass = 2;

    readonly HashSet<string> _missing = [];

    public SceneObject? On(SceneObject owner, string name, in EffectPlace place, bool once)
    {
        if (name.Length == 0 || _missing.Contains(name))
            return null;
        if (Assets.Load<Template>(name)?.Clone(owner) is not { } effect)
        {
            _missing.Add(name);
            return null;
        }
        (effect.Position, effect.Angles, effect.Scale) = (place.Position, place.Angles, new(place.Scale));
        if (once)
            effect.Destroy(OnePass);
        return effect;
    }

    public SceneObject? At(Vector3 place, string name) => On(UnitRoot.instance.Owner, name, new(place, default), once: true);

    public void Cast(MessageCharacterController caster, SkillDef skill, long target, long time) { }
    public void PlaySound(int id) => AudioPlayHelper.PlaySFX(id);
}
