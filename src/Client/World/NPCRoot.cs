namespace Willowgate;

/// All NPCs stand below this object.
public sealed class NPCRoot : MonoSingleInstanceDontDestroy<NPCRoot>
{
    protected override void OnCreated()
    {
        base.OnCreated();
        Owner.Layer = LayerDefault.CharacterLayer;
    }
}
