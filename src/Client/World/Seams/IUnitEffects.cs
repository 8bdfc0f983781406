namespace Willowgate;

/// <summary>Plays the effects that units cause.</summary>
public interface IUnitEffects
{
    static IUnitEffects Current { get; set; } = new NoEffects();

    /// <summary>Attached to an object. With `once` it ends after one pass, else the caller destroys it. Null for an unknown name.</summary>
    SceneObject? On(SceneObject owner, string name, in EffectPlace place, bool once);

    /// <summary>Plays an effect once at a world position.</summary>
    SceneObject? At(Vector3 place, string name);

    /// <summary>Launches a cast's effect. True when a missile is under way, which shows the hit on arrival.</summary>
    bool Cast(MessageCharacterController caster, SkillDef skill, long target, long time);

    /// <summary>As loud as the distance between the hero and the object leaves it.</summary>
    void PlaySound(int id, SceneObject from);
}

/// <summary>The default: plays nothing.</summary>
public sealed class NoEffects : IUnitEffects
{
    public SceneObject? On(SceneObject owner, string name, in EffectPlace place, bool once) => null;
    public SceneObject? At(Vector3 place, string name) => null;
    public bool Cast(MessageCharacterController caster, SkillDef skill, long target, long time) => false;
    public void PlaySound(int id, SceneObject from) { }
}

/// <summary>An effect's local transform.</summary>
public readonly record struct EffectPlace(Vector3 Position, Vector3 Angles, float Scale = 1)
{
    public static readonly EffectPlace Plain = new(default, default);
}
