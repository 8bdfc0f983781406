namespace Willowgate;

/// <summary>The parent of all NPCs.</summary>
public sealed class NPCRoot : MonoSingleInstanceDontDestroy<NPCRoot>
{
    protected override void OnCreated()
    {
        base.OnCreated();
        Owner.Layer = LayerDefault.CharacterLayer;
    }
}
