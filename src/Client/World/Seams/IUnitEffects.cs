namespace Willowgate;

/// Plays the effects that units cause.
public interface IUnitEffects
{
    static IUnitEffects Current { get; set; } = new NoEffects();

    /// Attached to an object. With `once` it ends after one pass, else the caller destroys it. Null for an unknown name.
    SceneObject? On(SceneObject owner, string name, in EffectPlace place, bool once);

    /// Plays an effect once at a world position.
    SceneObject? At(Vector3 place, string name);

    /// Launches a cast's effect. True when a missile is under way, which shows the hit on arrival.
    bool Cast(MessageCharacterController caster, SkillDef skill, long target, long time);

    /// As loud as the distance between the hero and the object leaves it.
    void PlaySound(int id, SceneObject from);
}

/// The default: plays nothing.
public sealed class NoEffects : IUnitEffects
{
    public SceneObject? On(SceneObject owner, string name, in EffectPlace place, bool once) => null;
    public SceneObject? At(Vector3 place, string name) => null;
    public bool Cast(MessageCharacterController caster, SkillDef skill, long target, long time) => false;
    public void PlaySound(int id, SceneObject from) { }
}

/// An effect's local transform.
public readonly record struct EffectPlace(Vector3 Position, Vector3 Angles, float Scale = 1)
{
    public static readonly EffectPlace Plain = new(default, default);
}
