namespace Willowgate;

/// Plays the effects that units cause.
public interface IUnitEffects
{
    static IUnitEffects Current { get; set; } = new TemplateEffects();

    /// On an object, with which it moves. It goes after one pass when it is played once, else with its destruction. Null: there is none of that name.
    SceneObject? On(SceneObject owner, string name, in EffectPlace place, bool once);

    /// At a place of the world, for one pass.
    SceneObject? At(Vector3 place, string name);

    /// A cast has reached the moment at which its effect leaves the caster. True: a missile is under way, which shows the blow when it arrives.
    bool Cast(MessageCharacterController caster, SkillDef skill, long target, long time);

    void PlaySound(int id);
}

/// How an effect sits on its owner.
public readonly record struct EffectPlace(Vector3 Position, Vector3 Angles, float Scale = 1)
{
    public static readonly EffectPlace Plain = new(default, default);
}
