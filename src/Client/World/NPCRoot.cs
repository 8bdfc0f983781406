namespace Willowgate;

/// The parent of all NPCs.
public sealed class NPCRoot : MonoSingleInstanceDontDestroy<NPCRoot>
{
    protected override void OnCreated()
    {
        base.OnCreated();
        Owner.Layer = LayerDefault.CharacterLayer;
    }
}
