namespace Willowgate;

/// The same for a talk with an NPC, beside which the world stays in sight. Its end lets go of the NPC.
public sealed class LuaUINpc : LuaUIPanel
{
    protected override bool IsShieldByItself => false;

    protected override void HideByItself()
    {
        base.HideByItself();
        GameGlobalData.instance.mSeleteCharacter = null;
    }
}
