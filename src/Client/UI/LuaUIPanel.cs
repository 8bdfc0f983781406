namespace Willowgate;

/// A window whose behaviour comes from the script module of its name. It takes the whole screen unless the script says otherwise.
public sealed class LuaUIPanel : UIPanelBase<UIPanelControl, UIDataInfoBase>
{
    internal static WindowAttribute Row { get; } = new() { FullScreen = true };

    protected override string Template => Owner.Name;
    public override bool IsShield() => true;
}
