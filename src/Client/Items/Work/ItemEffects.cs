namespace Willowgate;

/// <summary>Keeps one effect below its object in a window.</summary>
public class EffectHolder : Component
{
    [Own] public SceneObject? Effect { get => field.Live(); private set; }

    /// <summary>Null while the effect is missing or still being downloaded; a later call tries again.</summary>
    public SceneObject? Place(string name)
    {
        Remove();
        Effect = UnitTemplates.Place(ResourceType.DownEffectRes, name, Owner, this, static () => { }, sex: 0);
        Effect?.SetLayer(Owner.Layer);
        return Effect;
    }

    public void Remove()
    {
        UnitTemplates.Remove(Effect);
        Effect = null;
    }
}

/// <summary>The short effect with which a window shows a success.</summary>
public sealed class ResultEffect : EffectHolder
{
    [Field] string effectName = "";
    [Field] float seconds = 1;

    DelayedCall? _end;

    public void Play()
    {
        Place(effectName);
        _end?.Cancel();
        _end = After(seconds, Remove);
    }

    protected override void OnDisabled() => Remove();
}
