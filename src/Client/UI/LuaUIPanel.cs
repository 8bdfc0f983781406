namespace Willowgate;

/// <summary>A window whose behaviour comes from the script table of its name. It takes the whole screen unless the script says otherwise.
/// The default behaviour applies wherever the script has no handler or its handler does not return true.</summary>
public class LuaUIPanel : UIPanelBase<UIPanelControl, UIDataInfoBase>
{
    internal static WindowAttribute Row { get; } = new() { FullScreen = true };

    protected override string Template => Owner.Name;

    [Own] WindowScript Script => field ??= new(this);

    protected override void OnStart()
    {
        Script.OnStart();
        base.OnStart();
    }

    public override bool IsShield() => Script.TakesWholeScreen ?? true;

    public override void Show()
    {
        if (!Script.TryShow())
            base.Show();
    }

    public override void Hide()
    {
        if (!Script.TryHide())
            base.Hide();
    }

    public override void SetCommand(string Command) => Script.TrySetCommand(Command);

    public override void MeshSetOver()
    {
        if (!Script.TryMeshSetOver())
            base.MeshSetOver();
    }
}
