namespace Willowgate;

/// A script window for an NPC dialogue. The world stays visible, and closing it deselects the NPC.
public sealed class LuaUINpc : LuaUIPanel
{
    protected override bool IsShieldByItself => false;

    protected override void HideByItself()
    {
        base.HideByItself();
        GameGlobalData.instance.mSeleteCharacter = null;
    }
}
